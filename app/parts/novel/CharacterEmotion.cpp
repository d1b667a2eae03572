/*
 * Prepares and plays the mark of an emotion from a table with one row per EmotionType.
 * setAnimation() sets pictures, anchors and timeline, and runEmotionAnimation() plays them and
 * forgets the emotion, so another run needs another setAnimation(). The character reads its own
 * matching timeline in between.
 */
#include "app/parts/novel/CharacterEmotion.h"

#include <iterator>

#include "lib/Audio.h"

namespace talvek::parts {

namespace {

// Row 0 is empty and stands for NONE. The two timelines can differ, as for ANGRY with "ira" and
// "angry".
struct Mark {
    // Of the character, and the beginning of the mark's own.
    const char *characterTimeline, *timeline;
    // The ends of the pictures' names, for as many icons.
    const char* images[3];
    // All three icons get this anchor, whether they have a picture or not.
    Vec2 anchor;
    // Null plays no sound.
    const char* sound;
};

// By `EmotionType`.
const Mark MARKS[] = {
    {},
    {"gloomy", "gloomy", {"gloomy"}, {0.5f, 0.5f}, "se_2011"},
    {"question", "question", {"question"}, {0.5f, 0.3f}, "se_2006"},
    {"notice", "notice", {"notice"}, {0.5f, 0.5f}, "se_2005"},
    {"sweatA", "sweatA", {"sweat_a", "sweat_a"}, {0.8f, 0.45f}, nullptr},
    {"exclamation", "exclamation", {"exclamation", "exclamation"}, {0.5f, 0.2f}, nullptr},
    {"inspire", "inspire", {"inspire"}, {0.5f, 0.2f}, "se_2002"},
    {"lively", "lively", {"lively_a", "lively_b"}, {0.5f, 0.5f}, nullptr},
    {"ira", "angry", {"angry", "angry"}, {0.5f, 0.2f}, "se_2008"},
    {"pentup", "pentup", {"pentup_a", "pentup_b", "pentup_c"}, {0.5f, 0.5f}, nullptr},
    {"sweatB", "sweatB", {"sweat_b"}, {0.5f, 0.5f}, nullptr},
    {"heart", "heart", {"heart", "heart"}, {0.45f, 0.2f}, "se_2009"},
    {"note", "note", {"note", "note"}, {0.4f, 0.23f}, "se_2010"},
};
constexpr const char* ICONS[] = {"_icon1", "_icon2", "_icon3"};

}  // namespace

void CharacterEmotion::setAnimation(EmotionType emotion, bool left) {
    // Numbers outside the table become NONE, so _emotion is a valid index everywhere else.
    _emotion = emotion > NONE && emotion < int(std::size(MARKS)) ? emotion : NONE;
    if (_emotion == NONE) return;
    const Mark& mark = MARKS[_emotion];
    // GLOOMY on the left gives "gloomy_L".
    _timeline = std::string(mark.timeline) + (left ? "_L" : "_R");
    for (size_t i = 0; i < std::size(ICONS); ++i) {
        if (mark.images[i]) setSpriteTexture(ICONS[i], "2d/novel/produce_novel_emotion_%s.png", mark.images[i]);
        if (SceneNode* const icon = getVariable(ICONS[i])) icon->setAnchor(mark.anchor);
    }
}

// This is null for NONE, so callers check getEmotion() first.
const char* CharacterEmotion::getCharacterTimeline() const { return MARKS[_emotion].characterTimeline; }

void CharacterEmotion::runEmotionAnimation() {
    if (_emotion == NONE) return;
    const char* const sound = MARKS[_emotion].sound;
    // The sound has been read before this, as row 0 has none. After the reset a second call does
    // nothing.
    _emotion = NONE;
    runAnimation(_timeline.c_str());
    if (sound) Audio::getInstance()->playSE(sound);
}

// This one plays a timeline by name, without a sound and without touching the emotion.
void CharacterEmotion::runEmotionAnimation(const std::string& name) {
    _timeline = name;
    runAnimation(name.c_str());
}

}  // namespace talvek::parts
