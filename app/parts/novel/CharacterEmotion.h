#pragma once

#include <string>

#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// The mark above a story character's head that shows what it feels.
class CharacterEmotion : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "CharacterEmotion";
    // Story scripts name them by number.
    enum EmotionType : int {
        NONE,
        GLOOMY,
        QUESTION,
        NOTICE,
        SWEAT_A,
        EXCLAMATION,
        INSPIRE,
        LIVELY,
        ANGRY,
        PENT_UP,
        SWEAT_B,
        HEART,
        NOTE
    };

    // Lays a mark ready, for a character on the left or on the right. An unknown one counts as none.
    void setAnimation(EmotionType emotion, bool left);
    // Plays it once, with its sound.
    void runEmotionAnimation();
    void runEmotionAnimation(const std::string& name);

    EmotionType getEmotion() const { return _emotion; }
    // How the character itself moves with it.
    const char* getCharacterTimeline() const;

private:
    EmotionType _emotion = NONE;
    std::string _timeline;
};

}  // namespace talvek::parts
