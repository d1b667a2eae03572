/*
 * Plays one scripted story with the run's header over it. onEnter builds the stage and the player,
 * and the story starts when the transition has finished. At the end of the script endStory removes
 * a title banner, applies the reward and finishes its animation; the player's finish callback then
 * goes to changeScene, which hands control back to the opener. A pause can be requested before the
 * player exists, so _isNovelPaused remembers it for addPlayer.
 */
#include "app/scene/produce/ProduceNovel.h"

#include "app/parameter/produce/ThisRun.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/produce/header/ProduceHeader.h"
#include "app/parts/produce/story/ProduceNovel.h"
#include "app/scene/produce/PlainStage.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/Events.h"
#include "lib/cc/Listen.h"

namespace talvek::scene {

namespace {

constexpr auto DEFAULT_SCRIPT = "script/produce/main/common/initialize01.lua";

}  // namespace

void ProduceNovel::onEnter() {
    Base::onEnter();
    // It enters again after each scene that was pushed over it.
    if (_player) return parts::ProduceHeader::shared()->updateView();
    activate3dLayer(FIELD_OF_VIEW, FLAT_DEPTH);
    const Argument* const argument = getArgument<Argument>();
    // Without an argument a default one stands in, and addPlayer replaces an empty script path
    // with DEFAULT_SCRIPT, so there is a story to play.
    addPlayer(ASSERTED(argument) ? *argument : *createArgument<Argument>());

    parts::ProduceHeader* const header = parts::ProduceHeader::moveTo(this);
    header->setVisible(true);
    header->setDate();
    header->updateView();
    parts::addLayout(this, "ccbi/parts/novel/NovelExpAnimation.ccbi");
}

void ProduceNovel::addPlayer(const Argument& argument) {
    _player =
        parts::ProduceNovel::createWithScript(ASSERTED(!argument.scriptPath.empty()) ? argument.scriptPath : DEFAULT_SCRIPT);
    _player->_ownerScene = this;
    // Catches up on a pauseNovel that came before the player was there, ahead of start().
    if (_isNovelPaused) _player->novelPause(parts::Novel::SECTION_START);
    addChild(_player);
    _player->_scriptFinishedCallback = [this](parts::Novel*) { endStory(); };
    _player->_finishCallback = [this] { changeScene(); };
    if (argument.discountSkillAnimation) _player->setDiscountSkillAnimation(argument.discountSkillAnimation);
    if (argument.expAnimation) _player->setExpAnimation(argument.expAnimation);
    if (!argument.messageCallback) return;
    // The callback is copied into the lambda, since the argument itself may be gone when the
    // player becomes idle.
    _player->_idleCallback = [showMessage = argument.messageCallback](parts::Novel* player) {
        // The message lets the story go on when it has been read.
        listen(player, event::STORY_TAPPED, player->awaitStep());
        showMessage();
    };
}

void ProduceNovel::onEnterTransitionDidFinish() {
    Base::onEnterTransitionDidFinish();
    const std::string music = thisRun::progress().getBgmPath();
    // A run without music of its own leaves the current music playing.
    if (!music.empty()) Audio::getInstance()->playBGM(music, 0);
    _player->start();
}

void ProduceNovel::pauseNovel() {
    _isNovelPaused = true;
    if (_player) _player->novelPause(parts::Novel::SECTION_START);
}

void ProduceNovel::resumeNovel() {
    _isNovelPaused = false;
    if (_player) _player->novelResume(parts::Novel::SECTION_START);
}

void ProduceNovel::endStory() {
    // The reward waits until a visible banner has been removed; without a banner it is given at
    // once.
    const auto giveReward = [this] { _player->applyReward([this] { _player->finishConfigAnimation(); }); };
    _player->isTitleShown() ? _player->removeEventTitleBanner(giveReward) : giveReward();
}

void ProduceNovel::changeScene() {
    if (const Argument* const argument = getArgument<Argument>()) call(argument->finishCallback);
}

}  // namespace talvek::scene
