/*
 * Gives story scripts control of background, sound, a reference picture, fades, coloured layers
 * and layouts with timelines. Most commands start something and return at once. Those that the
 * script has to wait for pass player.awaitStep() to the end of their animation and then yield. The
 * player keeps the objects that later commands need: one fade layer, a list of named colour layers
 * and one current layout. Covers are added either in front of the characters or behind them.
 */
#include <algorithm>
#include <utility>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/novel/CharacterAnimation.h"
#include "app/parts/novel/Novel.h"
#include "app/parts/novel/NovelBackgraound.h"
#include "app/parts/novel/NovelScreenAnimation.h"
#include "app/parts/novel/commands/Commands.h"
#include "engine/action/Actions.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Layer.h"
#include "lib/Audio.h"

namespace talvek::parts::novel {

namespace {

using lua::Arguments;
using lua::Result;

// Limits the named layers only; the layer of sceneFade is not counted.
constexpr size_t MOST_LAYERS = 32;

// 0xRRGGBB.
Color3B colorOf(int value) { return {uint8_t(value >> 16), uint8_t(value >> 8), uint8_t(value)}; }

// A true flag means behind the characters.
int depthAt(const Arguments& in, int position) { return in.flag(position) ? Novel::Z_BEHIND : Novel::Z_FRONT; }

// --- Background and sound

void setBg(Novel& player, const Arguments& in) { player._background->setBg(rules().findNovelBackBackground(integerAt(in, 1))); }

void removeBg(Novel& player, const Arguments&) { player._background->removeBg(); }

void bgm(const Arguments& in) {
    // An empty name stops the music. A missing name is reported and also arrives as an empty one,
    // so it stops the music too. Without a second argument the fade is 0.
    const std::string sheet = textAt(in, 1);
    const float fade = optionalSecondsAt(in, 2);
    if (sheet.empty())
        Audio::getInstance()->stopBGM(fade);
    else
        Audio::getInstance()->playBGM(sheet, fade);
}

void bgmVolume(const Arguments& in) { Audio::getInstance()->setCurrentBgmVolume(std::clamp(numberAt(in, 1), 0.f, 1.f), 0); }

// The last argument names the sound, so with two arguments the first is passed over. The lower
// bound of 1 makes a call without arguments report the missing first one.
void se(const Arguments& in) { Audio::getInstance()->playSE(textAt(in, std::max(in.count(), 1))); }

void voice(Novel& player, const Arguments& in) {
    player._voice = Audio::getInstance()->playSingleVoice(textAt(in, 1), in.text(2));
}

// --- The picture

Result showImage(Novel& player, const Arguments& in) {
    const std::string path = fileAt(in, 1);
    // Leaves without yielding. No animation has started, so nothing would wake the script again.
    if (path.empty()) return {};
    Sprite* const picture = player._referenceImage;
    picture->setTexture(path);
    picture->setScale(0);
    picture->setVisible(true);
    // Grows from nothing to full size in 0.2 seconds. The step ends as the last part of the
    // sequence, so the script goes on once the picture stands.
    picture->runAction(Sequence::create({ScaleTo::create(0.2f, 1), Call::create(player.awaitStep())}));
    player.dimSpeakers();
    return lua::yield();
}

Result hideImage(Novel& player, const Arguments&) {
    Sprite* const picture = player._referenceImage;
    player.restoreSpeakers();
    const auto hide = [picture] { picture->setVisible(false); };
    // The picture is hidden before the step ends, so the script's next line already finds it
    // invisible. The speakers, dimmed by showImage, are restored at the start and not after the
    // shrinking.
    picture->runAction(Sequence::create({ScaleTo::create(0.1f, 0), Call::create(hide), Call::create(player.awaitStep())}));
    return lua::yield();
}

// --- The whole screen

Result screenAnimation(Novel& player, const Arguments& in) {
    using Screen = NovelScreenAnimation;
    const auto type = Screen::AnimationType(integerAt(in, 1));
    in.check(type >= Screen::WHITE_IN && type <= Screen::WAITING, "there is no such animation");
    // These three clear the stage: text and text box go, and both characters fade out. The two out
    // types leave them as they are.
    if (type == Screen::WHITE_IN || type == Screen::DARK_IN || type == Screen::WAITING) {
        player.clearText();
        player.outTextBox();
        player._rightCharacter->runCharacterAnimation(CharacterAnimation::FADE_OUT, nullptr);
        player._leftCharacter->runCharacterAnimation(CharacterAnimation::FADE_OUT, nullptr);
    }
    // The script waits until the animation calls back.
    player._screenAnimation->runAnimation(type, player.awaitStep());
    return lua::yield();
}

ColorLayer* addColorLayer(Novel& player, int z) {
    const Size size = player.getContentSize();
    // Covers the whole player and starts as opaque black; callers set colour and opacity straight
    // after.
    ColorLayer* const layer = ColorLayer::create(Color4B::BLACK, size.width, size.height);
    player.usePrivateClock(layer);
    player.addCover(layer, z);
    return layer;
}

// From, to, seconds, colour, whether behind the characters.
void sceneFade(Novel& player, const Arguments& in) {
    // Made on first use and kept, so later fades work on the same layer.
    if (!player._fadeLayer) player._fadeLayer = addColorLayer(player, Novel::Z_FRONT);
    ColorLayer* const layer = player._fadeLayer;
    // Set on every call, because the kept layer may have been on the other side of the characters
    // before.
    layer->setLocalZOrder(depthAt(in, 5));
    // An earlier fade that is still running would go on changing the opacity against the new one.
    layer->stopActions();
    layer->setColor(colorOf(in.integer(4)));
    layer->setOpacity(opacityAt(in, 1));
    // From 0 to 1 in 2 seconds, the opacity climbs from 0 to 255. The script does not wait for it.
    layer->runAction(FadeTo::create(secondsAt(in, 3), opacityAt(in, 2)));
}

// Null without one of that name.
ColorLayer* findLayer(const Novel& player, const std::string& name) {
    for (ColorLayer* const layer : player._layerColorAnimations)
        if (layer->getName() == name) return layer;
    return nullptr;
}

void addLayerColorAnimation(Novel& player, const Arguments& in) {
    const std::string name = textAt(in, 1);
    ColorLayer* layer = findLayer(player, name);
    // A known name is only given a new colour and opacity; its depth stays, and the fourth
    // argument is not read. Only a new name counts towards the limit.
    if (!layer) {
        if (!in.check(player._layerColorAnimations.size() < MOST_LAYERS, "there are too many layers")) return;
        layer = addColorLayer(player, depthAt(in, 4));
        layer->setName(name);
        player._layerColorAnimations.push_back(layer);
    }
    layer->setColor(colorOf(integerAt(in, 2)));
    layer->setOpacity(opacityAt(in, 3));
}

void animateLayerColor(Novel& player, const Arguments& in) {
    // Fades from the opacity the layer has now. An unknown name is passed over without a report.
    if (ColorLayer* const layer = findLayer(player, textAt(in, 1)))
        layer->runAction(FadeTo::create(secondsAt(in, 3), opacityAt(in, 2)));
}

void removeLayerColorAnimation(Novel& player, const Arguments& in) {
    ColorLayer* const layer = findLayer(player, textAt(in, 1));
    if (!layer) return;
    auto& layers = player._layerColorAnimations;
    // The list is searched by later commands, so the layer has to leave it before it leaves the
    // scene; otherwise findLayer could return a layer that is gone. The search here cannot miss,
    // since the layer came from this list.
    layers.erase(std::find(layers.begin(), layers.end(), layer));
    layer->removeFromParent();
}

// --- Layouts

// Null when the first argument names none.
BuilderNode* loadLayout(const Arguments& in) {
    const std::string path = fileAt(in, 1);
    // fileAt has already reported the missing file; the check below reports one that exists but
    // cannot be loaded.
    if (path.empty()) return nullptr;
    BuilderNode* const layout = BuilderNode::createFromFile(path.c_str());
    in.check(layout, "the file is no layout");
    return layout;
}

void playTimeline(BuilderNode& layout, const Arguments& in, int position) {
    const std::string name = textAt(in, position);
    // Reports and still goes on to run the name, so that a script waiting in ccbAnimation is not
    // left without an end.
    in.check(layout.getAnimationManager()->has(name), "there is no timeline of that name");
    // An unknown one ends at once.
    layout.runAnimation(name.c_str());
}

void removeLayout(Novel& player) {
    // The member is emptied before the node is removed, so anything that looks at it during the
    // removal finds null.
    if (player._ccbNode) std::exchange(player._ccbNode, nullptr)->removeFromParent();
}

void removeLayoutAtItsEnd(Novel& player) {
    // Needs a current layout, so callers test for one first.
    player._ccbNode->_animationCompletedCallback = [&player](const std::string&) { removeLayout(player); };
}

void ccb(Novel& player, const Arguments& in) {
    // There is one current layout at a time. The old one goes first, so a failed load leaves none.
    removeLayout(player);
    player._ccbNode = loadLayout(in);
    if (!player._ccbNode) return;
    // Unless the script passes false, the layout disappears when its timeline ends. Pass false to
    // keep it for ccbPlay and ccbTexture.
    if (in.flag(2, true)) removeLayoutAtItsEnd(player);
    player.addCover(player._ccbNode, depthAt(in, 3));
    // Loading takes time that would count towards the next frame, and the timeline would then skip
    // its beginning.
    Engine::getInstance()->setNextDeltaTimeZero(true);
}

void ccbPlay(Novel& player, const Arguments& in) {
    if (!player._ccbNode) return;
    playTimeline(*player._ccbNode, in, 1);
    if (in.flag(2, true)) removeLayoutAtItsEnd(player);
}

void ccbTexture(Novel& player, const Arguments& in) {
    if (!player._ccbNode) return;
    auto* const sprite = player._ccbNode->getVariableAs<Sprite*>(textAt(in, 1).c_str());
    if (in.check(sprite, "there is no such sprite")) sprite->setTexture(fileAt(in, 2));
}

Result ccbAnimation(Novel& player, const Arguments& in) {
    // Kept apart from _ccbNode, so this neither replaces nor removes the layout of ccb.
    BuilderNode* const layout = loadLayout(in);
    if (!layout) return {};
    playTimeline(*layout, in, 2);
    layout->_animationCompletedCallback = [&player, layout, done = player.awaitStep()](const std::string&) {
        layout->_animationCompletedCallback = nullptr;
        player._novelLayout->setVisible(true);
        done();
    };
    // Without this flag the command does not remove the layout at the end.
    if (in.flag(3)) layout->autoReleaseWithAnimation();
    player.addCover(layout, Novel::Z_FRONT);
    // The story's own layout is hidden while the timeline plays, and the completion callback shows
    // it again.
    player._novelLayout->setVisible(false);
    return lua::yield();
}

}  // namespace

// The wrapper takes functions with or without the player, and with or without a result, so each
// command declares only what it uses.
const luaL_Reg SCREEN_COMMANDS[] = {
    {"setBg", lua::native<setBg>},
    {"removeBg", lua::native<removeBg>},
    {"bgm", lua::native<bgm>},
    {"bgmVolume", lua::native<bgmVolume>},
    {"se", lua::native<se>},
    {"voice", lua::native<voice>},
    {"showImage", lua::native<showImage>},
    {"hideImage", lua::native<hideImage>},
    {"screenAnimation", lua::native<screenAnimation>},
    {"sceneFade", lua::native<sceneFade>},
    {"addLayerColorAnimation", lua::native<addLayerColorAnimation>},
    {"animateLayerColor", lua::native<animateLayerColor>},
    {"removeLayerColorAnimation", lua::native<removeLayerColorAnimation>},
    {"ccb", lua::native<ccb>},
    {"ccbPlay", lua::native<ccbPlay>},
    {"ccbTexture", lua::native<ccbTexture>},
    {"ccbAnimation", lua::native<ccbAnimation>},
    {nullptr, nullptr},
};

}  // namespace talvek::parts::novel
