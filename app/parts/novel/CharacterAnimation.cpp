/*
 * Shows a story character in its panel and plays its motions. A look consists of panel, pose, face
 * and an emotion laid ready in the nested CharacterEmotion. Motions are taken from _animationQueue
 * one by one, and each calls back when it ends to start the next, while _isAnimating tells the
 * owner to wait. Fades and scalings are actions on this node, whereas slides and emotions are
 * timelines that share the one _animationCompletedCallback. With _isShortening set, queued motions
 * jump to their end state and call back before they return.
 */
#include "app/parts/novel/CharacterAnimation.h"

#include <iterator>
#include <utility>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "engine/action/Actions.h"
#include "lib/cc/NodeUtil.h"
#include "lib/cc/ShaderSprites.h"

namespace talvek::parts {

namespace {

constexpr int DEFAULT_CHARACTER_ID = 100101;
// The instant motions run this timeline, and a waiting slide knows by its name that it was cut
// off.
constexpr auto REST_TIMELINE = "default";
constexpr float REST_SCALE = 0.7f;
constexpr float FADE_SECONDS = 0.2f;
constexpr Color3B MASK_COLOR{100, 100, 100};

// The numbers go to setCharacterExpression(), setBg() and setEmotion(). Preset 16 is {4, 3, 5}:
// expression 4, the picture novel_koma_03 and EXCLAMATION.
struct Preset {
    int expression, panel, emotion;
};
// By `Set`.
constexpr Preset PRESETS[] = {
    {1, 1, 0},  {1, 1, 0}, {2, 4, 0}, {2, 5, 0},  {3, 2, 0},  {4, 3, 0},  {4, 4, 0},  {6, 3, 0}, {6, 6, 0}, {5, 1, 0},
    {7, 1, 0},  {8, 1, 0}, {9, 1, 0}, {10, 1, 0}, {11, 1, 0}, {12, 1, 0}, {4, 3, 5},  {2, 4, 1}, {6, 3, 6}, {5, 1, 12},
    {6, 6, 11}, {3, 2, 8}, {2, 5, 9}, {1, 1, 2},  {4, 3, 3},  {2, 1, 4},  {2, 7, 10}, {5, 1, 7},
};

}  // namespace

// Opacity has to pass down to the children, as the fades change it on this node alone.
void CharacterAnimation::onNodeLoaded(SceneNode*, NodeLoader*) { NodeUtil::setCascadeOpacityEnabledRecursion(true, this); }

// --- Looks.

void CharacterAnimation::setType(PositionType type) {
    // The side also picks the slide's timeline and the side of the emotion's mark, so it has to be
    // set before either is used.
    _type = type;
    SceneNode* const panel = getVariable("_bg");
    if (panel && type == RIGHT) panel->setScale(-1, 1);
}

void CharacterAnimation::setCharacter(int characterId, int expressionId) {
    // The id is stored before the expression is looked up, because the lookup goes by
    // _characterId.
    _characterId = characterId ? characterId : DEFAULT_CHARACTER_ID;
    setCharacterExpression(expressionId);
}

void CharacterAnimation::setCharacter(int characterId, Set preset) {
    // Numbers outside 1 to 27 fall back to entry 0, which looks the same as preset 1.
    const Preset& look = PRESETS[preset > 0 && preset < int(std::size(PRESETS)) ? preset : 0];
    setCharacter(characterId, look.expression);
    setBg(BgType(look.panel));
    setEmotion(EmotionType(look.emotion));
}

void CharacterAnimation::setCharacterExpression(int expressionId) {
    // Without a record both pictures are hidden. With a record that has an empty face path, the
    // pose shows and only the face is hidden.
    const auto* const expression = rules().findCharacterExpression(_characterId, expressionId);
    const auto show = [this](const char* member, const std::string& image) {
        setSpriteTexture(member, image);
        if (SceneNode* const sprite = getVariable(member)) sprite->setVisible(!image.empty());
    };
    show("_character", expression ? expression->poseImagePath : "");
    show("_characterFace", expression ? expression->faceImagePath : "");
}

void CharacterAnimation::setBg(BgType panel) { setSpriteTexture("_bg", "2d/novel/novel_koma_%02d.png", int(panel)); }

void CharacterAnimation::setEmotion(EmotionType type) {
    if (emotion()) emotion()->setAnimation(type, _type == LEFT);
}

void CharacterAnimation::setMask(bool masked) {
    for (const char* member : {"_bg", "_character", "_characterFace"}) {
        // White leaves the pictures in their own colours.
        if (SceneNode* const sprite = getVariable(member)) sprite->setColor(masked ? MASK_COLOR : Color3B::WHITE);
    }
}

// --- Motions.

void CharacterAnimation::runCharacterAnimation(Callback done) {
    // Each call takes one motion and passes itself on as that motion's callback. With FADE_IN and
    // SCALE_110 queued, the third call finds the queue empty, clears both flags and calls `done`,
    // which thus already sees the character at rest.
    _isAnimating = _isQueueRunning = !_animationQueue.empty();
    if (!_isAnimating) return call(done);
    const AnimationType next = _animationQueue.front();
    // It leaves the queue before it runs, as an instant motion comes back here within the call
    // below and would otherwise find itself again.
    _animationQueue.erase(_animationQueue.begin());
    runCharacterAnimation(next, [this, done = std::move(done)] { runCharacterAnimation(done); });
}

// This overload leaves _isAnimating alone. An owner that waits for the flag has to go through the
// queue.
void CharacterAnimation::runCharacterAnimation(AnimationType type, Callback done) {
    switch (type) {
        case SCALE_60: return runScaleAnimation(0.6f, done);
        case SCALE_70: return runScaleAnimation(0.7f, done);
        case SCALE_90: return runScaleAnimation(0.9f, done);
        case SCALE_110: return runScaleAnimation(1.1f, done);
        case SCALE_120: return runScaleAnimation(1.2f, done);
        case SLIDE_IN: return runSlideAnimation(true, done);
        case SLIDE_OUT: return runSlideAnimation(false, done);
        case FADE_IN_60: return runFadeInAnimation(0.6f, done);
        case FADE_IN_70: return runFadeInAnimation(0.7f, done);
        case FADE_IN_90: return runFadeInAnimation(0.9f, done);
        case FADE_IN_110: return runFadeInAnimation(1.1f, done);
        case FADE_IN_120: return runFadeInAnimation(1.2f, done);
        case FADE_OUT: return runFadeOutAnimation(done);
        case FADE_IN: return runFadeInAnimation(REST_SCALE, done);
    }
    // Unknown to this version: the story goes on.
    call(done);
}

void CharacterAnimation::runScaleAnimation(float scale, const Callback& done) {
    if (_isShortening) {
        setScale(scale);
        return call(done);
    }
    runAction(Sequence::create({ScaleTo::create(0.1f, scale), Call::create(done)}));
}

void CharacterAnimation::runFadeInAnimation(float scale, const Callback& done) {
    if (_isShortening) return runShorteningInAnimation(scale, done);
    // One that shows already must not blink.
    IntervalAction* const fade = isVisible() ? FadeTo::create(FADE_SECONDS, 255) : FadeIn::create(FADE_SECONDS);
    setVisible(true);
    // Each fade-in grows from 0.6: FADE_IN_110 goes from 0.6 to 1.1 within 0.2 seconds, and
    // FADE_IN_60 keeps its size.
    setScale(0.6f);
    // The picture returns to the middle of the panel, wherever an earlier timeline has left it.
    if (SceneNode* const picture = getVariable("_baseNode")) picture->setPosition(Vec2(getContentSize()) / 2);
    runAction(Sequence::create({Together::create({fade, ScaleTo::create(FADE_SECONDS, scale)}), Call::create(done)}));
}

void CharacterAnimation::runFadeOutAnimation(const Callback& done) {
    if (_isShortening) return runShorteningOutAnimation(done);
    // The shrinking is relative, so a character at 0.7 ends at 0.63. The node stays visible at
    // opacity 0, and a later fade-in therefore starts from there with FadeTo.
    runAction(Sequence::create({Together::create({FadeOut::create(FADE_SECONDS), ScaleBy::create(FADE_SECONDS, 0.9f)}),
                                Call::create(done), ScaleTo::create(0, 1)}));
}

void CharacterAnimation::runSlideAnimation(bool in, const Callback& done) {
    if (_isShortening) return in ? runShorteningInAnimation(REST_SCALE, done) : runShorteningOutAnimation(done);
    if (in) {
        // An earlier fade-out may have left the opacity at 0, and the slide would then not be
        // seen.
        setOpacity(255);
        setScale(REST_SCALE);
    }
    _animationCompletedCallback = [this, in, done](const std::string& name) {
        // It is cleared before `done`, since `done` may start the next slide, which puts its own
        // callback here.
        _animationCompletedCallback = nullptr;
        // An instant motion that cut in has settled that.
        if (name != REST_TIMELINE) setVisible(in);
        call(done);
    };
    // The name joins direction and side, such as "SlideInLeft" or "SlideOutRight".
    runAnimation((std::string(in ? "SlideIn" : "SlideOut") + (_type == LEFT ? "Left" : "Right")).c_str());
    // This holds for sliding out as well, as the character must be seen while it leaves. The
    // callback hides it at the end.
    setVisible(true);
}

void CharacterAnimation::runShorteningInAnimation(float scale, const Callback& done) {
    setOpacity(255);
    setVisible(true);
    setScale(scale);
    // This replaces a slide still under way. Its callback then gets the rest timeline's name and
    // leaves the visibility set here alone.
    runAnimation(REST_TIMELINE);
    call(done);
}

void CharacterAnimation::runShorteningOutAnimation(const Callback& done) {
    setOpacity(0);
    setVisible(false);
    runAnimation(REST_TIMELINE);
    call(done);
}

void CharacterAnimation::runEmotion() {
    if (!emotion() || emotion()->getEmotion() == CharacterEmotion::NONE) return;
    _isAnimating = true;
    // It may cut off a slide, whose owner still waits.
    _animationCompletedCallback = [this, slide = std::move(_animationCompletedCallback)](const std::string& name) {
        _animationCompletedCallback = nullptr;
        // The character may still be in the middle of its queue, so the flag goes back to what the
        // queue says and not simply to false.
        _isAnimating = _isQueueRunning;
        call(slide, name);
    };
    // The timeline's name has to be read first: runEmotionAnimation() resets the emotion to NONE,
    // which has no timeline.
    runAnimation(emotion()->getCharacterTimeline());
    emotion()->runEmotionAnimation();
}

void CharacterAnimation::blinkCharacter() {
    auto* const character = getVariableAs<Sprite*>("_character");
    if (!character || !character->getTexture() || !character->getParent()) return;
    // The flash is a silhouette of the pose laid over it in the same parent, hence the copied
    // position and scale. It appears after 0.09 seconds at opacity 140, fades for 0.5 and removes
    // itself.
    auto* const flash = SpriteSilhouette::createWithTexture(character->getTexture());
    if (!flash) return;
    flash->setBlend(BlendMode::additive);
    flash->setOpacity(0);
    flash->setPosition(character->getPosition());
    flash->setScale(character->getScaleX(), character->getScaleY());
    character->getParent()->addChild(flash);
    flash->runAction(
        Sequence::create({Delay::create(0.09f), FadeTo::create(0, 140), FadeOut::create(0.5f), RemoveSelf::create()}));
}

}  // namespace talvek::parts
