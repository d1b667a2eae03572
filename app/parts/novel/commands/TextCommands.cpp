/*
 * Gives scripts their commands for text, speakers, the title, choices and waiting. The table at
 * the end binds a script name to a function here, which reads its arguments through Arguments and
 * works on the Novel it is handed. Commands that take time start their work on the player and then
 * yield, while those that only read or set a value return at once. The speaker commands set the
 * name in the text box first and then copy it from there into the log. State that must outlast a
 * command, such as the banner, the hidden names or the choice result, is held by the Novel.
 */
#include <algorithm>
#include <utility>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/Layers.h"
#include "app/parts/novel/CharacterAnimation.h"
#include "app/parts/novel/EventTitleBanner.h"
#include "app/parts/novel/Novel.h"
#include "app/parts/novel/NovelTextBox.h"
#include "app/parts/novel/commands/Commands.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/action/Actions.h"
#include "engine/base/Random.h"
#include "engine/scene/Scheduler.h"
#include "lib/AudioHandle.h"

namespace talvek::parts::novel {

namespace {

using lua::Arguments;
using lua::Result;

// The upper limit for one choice command; options beyond it are dropped.
constexpr int MOST_OPTIONS = 20;

// --- Waiting

// A wait of more than a minute is a slip in the script, and is left out.
constexpr float WHEN_TOO_LONG = 0;

// The time is read from the last argument: with two arguments, position 2 counts. With none,
// std::max still asks for position 1, so no position below 1 is read.
Result wait(Novel& player, const Arguments& in) {
    player.wait(secondsAt(in, std::max(in.count(), 1), WHEN_TOO_LONG));
    return lua::yield();
}

// Reads the time from the first argument, unlike wait. The delay runs as an action on the player,
// and its end calls what awaitStep gave, which is fetched before the script yields.
Result forceWait(Novel& player, const Arguments& in) {
    player.runAction(Sequence::create({Delay::create(secondsAt(in, 1, WHEN_TOO_LONG)), Call::create(player.awaitStep())}));
    return lua::yield();
}

// Without a callback the script goes on without a yield. The field is emptied before the callback
// is called, so it runs once, and a new one it may set for the next idle is not wiped out
// afterwards.
Result idle(Novel& player, const Arguments&) {
    if (!player._idleCallback) return {};
    call(std::exchange(player._idleCallback, nullptr), &player);
    return lua::yield();
}

// --- Speaking

Result yieldWithEmotions(Novel& player) {
    // Both sides run their emotion, whichever of them is speaking.
    player._leftCharacter->runEmotion();
    player._rightCharacter->runEmotion();
    return lua::yield();
}

// The arguments after the text are passed on as integers.
Result speak(Novel& player, const Arguments& in) {
    player.setText(textAt(in, 1), in.integersFrom(2));
    return yieldWithEmotions(player);
}

// The old text is cleared before the box changes to its narration shape. No emotions are run here,
// since no character speaks.
Result narrate(Novel& player, const Arguments& in) {
    player.clearText();
    player._textBox->setTextBoxShape(NovelTextBox::NARRATION);
    player.pushLog("\n");
    player.setText(textAt(in, 1), in.integersFrom(2));
    return lua::yield();
}

Result speakWithSpeed(Novel& player, const Arguments& in) {
    const int speed = integerAt(in, 2);
    in.check(speed > 0, "the speed must be above 0");
    player.setTextWithSpeed(textAt(in, 1), float(speed));
    return yieldWithEmotions(player);
}

Result speakComment(Novel& player, const Arguments& in) {
    const CharacterAnimation* const stand = player.getCharacterAnimation(integerAt(in, 1));
    // A missing stand gives no character, so the one check below covers an empty place, an unknown
    // character id and a character without a group. In these cases no text is set and the command
    // does not yield.
    const auto* const character = stand ? rules().findCharacterById(stand->getCharacterId()) : nullptr;
    if (!in.check(character && character->characterGroup, "nobody stands there")) return {};
    const auto type = parameter::master::ProduceGenericComment::Type(integerAt(in, 2));
    // Comments are looked up by character group and type, so characters of one group share them.
    player.setText(rules().findProduceGenericCommentText(character->characterGroup->characterGroupId, type));
    return yieldWithEmotions(player);
}

Result textSize(Novel& player, const Arguments& in) {
    player._textSize = integerAt(in, 1);
    return lua::yield();
}

Result outTextBox(Novel& player, const Arguments&) {
    // The step is completed by the end of the box's animation, but the voice is stopped at once.
    // There may be no voice.
    player._textBox->runOutAnimation(player.awaitStep());
    if (player._voice) player._voice->stop();
    return lua::yield();
}

// --- Who speaks

void logSpeaker(Novel& player) { player.pushLog("\n - " + player._textBox->getNameText()); }

// Whatever is not LEFT counts as right. The speaker gets the larger scale, the higher z-order and
// the arrow, and the listener the opposite, so both sides have to be changed together.
Result setSpeaker(Novel& player, const Arguments& in) {
    const bool isLeft = integerAt(in, 1) == CharacterAnimation::LEFT;
    CharacterAnimation* const speaker = isLeft ? player._leftCharacter : player._rightCharacter;
    CharacterAnimation* const listener = isLeft ? player._rightCharacter : player._leftCharacter;
    // Both animations are queued here, before runCharacterAnimation is called for either side
    // below.
    speaker->_animationQueue.push_back(CharacterAnimation::SCALE_90);
    listener->_animationQueue.push_back(CharacterAnimation::SCALE_70);
    player._leftLocator->setLocalZOrder(isLeft ? 1 : 0);
    player._rightLocator->setLocalZOrder(isLeft ? 0 : 1);
    player._textBox->setArrowLocation(isLeft ? NovelTextBox::ARROW_LEFT : NovelTextBox::ARROW_RIGHT);
    // A name in the second argument takes the place of the character's own, for example while the
    // player should not know who speaks.
    if (in.has(2))
        player._textBox->setNameLabel(textAt(in, 2));
    else
        player.setTextBoxName(speaker->getCharacterId());
    // The log takes the name from the text box, so this must come after the name is set.
    logSpeaker(player);
    speaker->runCharacterAnimation(nullptr);
    listener->runCharacterAnimation(nullptr);
    player.enterState(&Novel::stateCharacterAnimation);
    return lua::yield();
}

// For a voice from neither side: an integer is a character id, and other values are shown as the
// name itself. The arrow is taken away, and the characters' scale and z-order stay as they are.
void setOtherSpeaker(Novel& player, const Arguments& in) {
    if (in.isInteger(1))
        in.check(player.setTextBoxName(in.integer(1)), "there is no such character");
    else
        player._textBox->setNameLabel(textAt(in, 1));
    logSpeaker(player);
    player._textBox->setArrowLocation(NovelTextBox::ARROW_NONE);
}

void hideName(Novel& player, const Arguments& in) { player._hiddenNameCharacterIds.push_back(integerAt(in, 1)); }

// Takes out one entry and ignores an id that is not hidden. As hideName adds an entry on each
// call, an id hidden twice must be shown twice.
void showName(Novel& player, const Arguments& in) {
    std::vector<int>& hidden = player._hiddenNameCharacterIds;
    const auto found = std::find(hidden.begin(), hidden.end(), integerAt(in, 1));
    if (found != hidden.end()) hidden.erase(found);
}

// --- The title and choices

Result title(Novel& player, const Arguments& in) {
    // The banner is made for the first title and then reused. The field is set only after the
    // banner has a parent, so a failed try leaves it null and the next title tries again.
    if (!player._eventTitleBanner) {
        SceneNode* const place = player._novelLayout->getVariable("eventTitleBanner");
        EventTitleBanner* const banner = EventTitleBanner::create();
        if (!in.check(place && banner, "there is no banner")) return {};
        place->addChild(banner);
        player._eventTitleBanner = banner;
    }
    player._eventTitleBanner->setVisible(true);
    // Set for each title, as the speed may have changed since the banner was made.
    player._eventTitleBanner->getScheduler()->setTimeScale(player.getSpeedRate());
    player.enterState(&Novel::stateAnimation);
    player.startTitleAnimation();
    return lua::yield();
}

// The mask is a child of the player until its texts are through. Then the text box is hidden
// first, and the mask is removed only when that is done.
void explainChoices(Novel& player) {
    constexpr float OFFSET = -100;
    TutorialMask* const mask = TutorialMask::create();
    if (!mask) return;
    player.addChild(mask, layer::POPUP);
    const std::vector<std::string> texts = {"스토리의 방향에 따라 받을 수 있는 것이 달라진다!",
                                            "강력한 스킬을\n받을 수도 있으니\n선택은 신중하게!"};
    mask->showTextBox(
        texts, [mask] { mask->hideTextBox([mask] { mask->removeFromParent(); }); }, OFFSET);
}

Result choice(Novel& player, const Arguments& in) {
    in.check(in.count() > 0 && in.count() <= MOST_OPTIONS, "there are no options, or too many");
    std::vector<std::string> options;
    // Positions count from 1. With 25 arguments the loop ends at 20 and the last five are left
    // out; with none the list stays empty and is still passed to the player.
    for (int position = 1; position <= std::min(in.count(), MOST_OPTIONS); ++position) options.push_back(textAt(in, position));
    player.choice(options);
    // The explanation needs options to explain, and comes only at the PRODUCE step of the
    // tutorial.
    if (!options.empty() && scene::TutorialManager::getInstance()->isEqual(scene::TutorialManager::PRODUCE))
        explainChoices(player);
    return lua::yield();
}

// --- Values

float getChoiceResult(Novel& player, const Arguments&) { return float(player._choiceResult + 1); }

std::string getText(Novel& player, const Arguments&) { return player._text; }

bool shortcut(Novel& player, const Arguments&) { return player._shortcut; }

int randomValue(Novel& player, const Arguments&) { return player.getRandomValue(); }

bool mainCharacterManFlg(const Arguments&) { return randomInt(0, 1) == 1; }

int mainCharacterId(Novel& player, const Arguments&) { return player.getMainCharacterId(); }

int param(const Arguments&) { return 70; }

}  // namespace

// A function can be called from a script only if it has an entry here. The pair of null pointers
// marks the end of the list, so new entries go above it.
const luaL_Reg TEXT_COMMANDS[] = {
    {"wait", lua::native<wait>},
    {"forceWait", lua::native<forceWait>},
    {"idle", lua::native<idle>},
    {"speak", lua::native<speak>},
    {"narrate", lua::native<narrate>},
    {"speakWithSpeed", lua::native<speakWithSpeed>},
    {"speakComment", lua::native<speakComment>},
    {"textSize", lua::native<textSize>},
    {"outTextBox", lua::native<outTextBox>},
    {"setSpeaker", lua::native<setSpeaker>},
    {"setOtherSpeaker", lua::native<setOtherSpeaker>},
    {"hideName", lua::native<hideName>},
    {"showName", lua::native<showName>},
    {"title", lua::native<title>},
    {"choice", lua::native<choice>},
    {"getChoiceResult", lua::native<getChoiceResult>},
    {"getText", lua::native<getText>},
    {"shortcut", lua::native<shortcut>},
    {"random", lua::native<randomValue>},
    {"mainCharacterManFlg", lua::native<mainCharacterManFlg>},
    {"mainCharacterId", lua::native<mainCharacterId>},
    {"param", lua::native<param>},
    {nullptr, nullptr},
};

}  // namespace talvek::parts::novel
