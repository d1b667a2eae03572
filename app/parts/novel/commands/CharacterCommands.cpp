/*
 * Lets story scripts dress, move and swap the characters on the left and right. Each side has two
 * stands in the player's _stands, 0 and 1 for the left, 2 and 3 for the right, while
 * _leftCharacter and _rightCharacter point at the one in use. Motions are first queued on a
 * speaker and run later by startAnimation or changeCharacter. Commands that start motions or
 * emotions suspend the script; the others return to it at once.
 */
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/novel/CharacterAnimation.h"
#include "app/parts/novel/Novel.h"
#include "app/parts/novel/commands/Commands.h"
#include "engine/action/Actions.h"

namespace talvek::parts::novel {

namespace {

using lua::Arguments;
using lua::Result;

constexpr size_t LONGEST_QUEUE = 32;
constexpr int PANEL_COUNT = 7;
constexpr float SCALE_SECONDS = 0.1f;

// The speaker of the side that the first argument names, or null.
CharacterAnimation* speakerOf(const Novel& player, const Arguments& in) {
    // A wrong side is reported here, so callers only need to test for null and leave.
    CharacterAnimation* const speaker = player.getCharacterAnimation(integerAt(in, 1));
    in.check(speaker, "the side is neither L nor R");
    return speaker;
}

// 0 stands for the main character.
int characterAt(Novel& player, const Arguments& in, int position) {
    const int id = integerAt(in, position);
    if (id == 0) return player.getMainCharacterId();
    in.check(rules().findCharacterById(id), "there is no such character");
    return id;
}

// Only adds to the queue; nothing moves until the queue is run.
void enqueue(CharacterAnimation& stand, const Arguments& in, int position) {
    stand._animationQueue.push_back(CharacterAnimation::AnimationType(integerAt(in, position)));
}

Result awaitCharacters(Novel& player) {
    // The state is entered before the yield, so the player is already watching the characters when
    // the script stops. A command has to return this result, or the script would run on.
    player.enterState(&Novel::stateCharacterAnimation);
    return lua::yield();
}

// --- Looks

void setCharacter(Novel& player, const Arguments& in) {
    CharacterAnimation* const speaker = speakerOf(player, in);
    if (!speaker) return;
    speaker->setCharacter(characterAt(player, in, 2), CharacterAnimation::Set(integerAt(in, 3)));
    player.clearText();
}

void showCharacter(Novel& player, const Arguments& in) {
    CharacterAnimation* const speaker = speakerOf(player, in);
    if (!speaker) return;
    // Unlike setCharacter, this passes the expression on as a plain number, leaves the text alone
    // and makes the speaker visible.
    speaker->setCharacter(characterAt(player, in, 2), integerAt(in, 3));
    speaker->setVisible(true);
}

void setCharacterBg(Novel& player, const Arguments& in) {
    CharacterAnimation* const speaker = speakerOf(player, in);
    const int panel = integerAt(in, 2);
    // Colours run from 1 to 7, the numbers that the script constants beige to blue02 have.
    if (speaker && in.check(panel >= 1 && panel <= PANEL_COUNT, "there is no such colour"))
        speaker->setBg(CharacterAnimation::BgType(panel));
}

void emotion(Novel& player, const Arguments& in) {
    if (CharacterAnimation* const speaker = speakerOf(player, in))
        speaker->setEmotion(CharacterAnimation::EmotionType(integerAt(in, 2)));
}

template <bool isMasked>
void setMask(Novel& player, const Arguments& in) {
    if (CharacterAnimation* const speaker = speakerOf(player, in)) speaker->setMask(isMasked);
}

// --- Motions

void animateCharacter(Novel& player, const Arguments& in) {
    CharacterAnimation* const speaker = speakerOf(player, in);
    // Either all motions of the call are queued or none. The count includes the side: with 29
    // waiting, a side and two motions give 29 + 3 = 32, which still passes.
    if (!speaker || !in.check(speaker->_animationQueue.size() + in.count() <= LONGEST_QUEUE, "there are too many motions"))
        return;
    // Position 1 is the side, so motions begin at 2.
    for (int position = 2; position <= in.count(); ++position) enqueue(*speaker, in, position);
}

Result startAnimation(Novel& player, const Arguments&) {
    player._leftCharacter->runCharacterAnimation(nullptr);
    player._rightCharacter->runCharacterAnimation(nullptr);
    return awaitCharacters(player);
}

Result startEmotion(Novel& player, const Arguments&) {
    player._leftCharacter->runEmotion();
    player._rightCharacter->runEmotion();
    return awaitCharacters(player);
}

void scaleCharacter(Novel& player, const Arguments& in) {
    const float scales[] = {numberAt(in, 1), numberAt(in, 2)};
    // Halving the index picks the side: stands 0 and 1 take the first scale, 2 and 3 the second.
    // The stand not in use is scaled too, so a later changeCharacter brings in one of the same
    // size.
    for (size_t i = 0; i < player._stands.size(); ++i)
        player._stands[i]->runAction(ScaleTo::create(SCALE_SECONDS, scales[i / 2]));
}

// Side, motion out, motion in, one that is ignored, character, expression.
Result changeCharacter(Novel& player, const Arguments& in) {
    CharacterAnimation* const outgoing = speakerOf(player, in);
    if (!outgoing) return {};
    const bool isLeft = outgoing == player._leftCharacter;
    const size_t first = isLeft ? 0 : 2;
    // Takes the other stand of the same side. If the left uses stand 0, stand 1 comes in, and the
    // next change goes back to 0.
    CharacterAnimation* const incoming = player._stands[outgoing == player._stands[first] ? first + 1 : first];
    enqueue(*outgoing, in, 2);
    enqueue(*incoming, in, 3);
    incoming->setCharacter(characterAt(player, in, 5), CharacterAnimation::Set(integerAt(in, 6)));
    (isLeft ? player._leftCharacter : player._rightCharacter) = incoming;
    // The newcomer's motion starts only when the outgoing one has ended. The side's pointer has
    // been switched before this, so later commands already reach the newcomer.
    outgoing->runCharacterAnimation([incoming] { incoming->runCharacterAnimation(nullptr); });
    (isLeft ? player._rightCharacter : player._leftCharacter)->runCharacterAnimation(nullptr);
    return awaitCharacters(player);
}

}  // namespace

// Scripts call these names, so renaming one breaks them. The pair of nulls marks the end of the
// list for Lua.
const luaL_Reg CHARACTER_COMMANDS[] = {
    {"setCharacter", lua::native<setCharacter>},
    {"showCharacter", lua::native<showCharacter>},
    {"setCharacterBg", lua::native<setCharacterBg>},
    {"emotion", lua::native<emotion>},
    {"showMask", lua::native<setMask<true>>},
    {"hideMask", lua::native<setMask<false>>},
    {"animateCharacter", lua::native<animateCharacter>},
    {"startAnimation", lua::native<startAnimation>},
    {"startEmotion", lua::native<startEmotion>},
    {"scaleCharacter", lua::native<scaleCharacter>},
    {"changeCharacter", lua::native<changeCharacter>},
    {nullptr, nullptr},
};

}  // namespace talvek::parts::novel
