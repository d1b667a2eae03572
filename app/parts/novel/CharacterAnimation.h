#pragma once

#include <functional>
#include <vector>

#include "app/parts/novel/CharacterEmotion.h"
#include "engine/layout/NodeLoadedListener.h"

namespace talvek::parts {

// A flat character of a story, in a panel of its own: its pose and face, how it comes, goes and steps forward, and what
// it feels. Its owner queues motions, starts them, and waits until it is no longer animating.
class CharacterAnimation : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "CharacterAnimation";
    using EmotionType = CharacterEmotion::EmotionType;
    using Callback = std::function<void()>;

    // The numbers of these types stand in story scripts.
    enum PositionType { LEFT, RIGHT };
    enum AnimationType : int {
        SCALE_60 = 1,
        SCALE_70,
        SCALE_90,
        SCALE_110,
        SCALE_120,
        SLIDE_IN,
        SLIDE_OUT,
        FADE_IN_60,
        FADE_IN_70,
        FADE_IN_90,
        FADE_IN_110,
        FADE_IN_120,
        FADE_OUT,
        FADE_IN
    };
    // An expression, a panel and an emotion that go together; 1 to 27.
    enum Set : int;
    // The number of the panel's picture.
    enum BgType : int;

    // A panel on the right is mirrored.
    void setType(PositionType type);
    // A master character; 0 is the trainer's first partner. Without a picture of the expression nothing shows.
    void setCharacter(int characterId, int expressionId);
    void setCharacter(int characterId, Set preset);
    void setCharacterExpression(int expressionId);
    int getCharacterId() const { return _characterId; }
    void setBg(BgType panel);
    void setEmotion(EmotionType emotion);
    // Darkens who is not speaking.
    void setMask(bool masked);

    // One after another; `done` follows the last one.
    void runCharacterAnimation(Callback done);
    void runCharacterAnimation(AnimationType type, Callback done);
    // Reacts to the emotion that was set last.
    void runEmotion();
    // A white flash.
    void blinkCharacter();

    std::vector<AnimationType> _animationQueue;
    bool _isAnimating = false;
    // All motions take effect at once: the story is skipped through.
    bool _isShortening = false;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void runScaleAnimation(float scale, const Callback& done);
    void runFadeInAnimation(float scale, const Callback& done);
    void runFadeOutAnimation(const Callback& done);
    void runSlideAnimation(bool in, const Callback& done);
    void runShorteningInAnimation(float scale, const Callback& done);
    void runShorteningOutAnimation(const Callback& done);
    CharacterEmotion* emotion() const { return getVariableAs<CharacterEmotion*>("_emotion"); }

    PositionType _type = LEFT;
    int _characterId = 1;
    bool _isQueueRunning = false;
};

}  // namespace talvek::parts
