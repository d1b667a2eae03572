/*
 * Sets up a story player from the scene's argument and hands control back when the script has
 * finished. onEnter builds the player once, startStory fills in its callbacks and texts before
 * starting it, and every way out passes through end. The chosen speed is kept in the key-value
 * store from one story to the next.
 */
#include "app/scene/novel/Novel.h"

#include <utility>

#include "app/AppData.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/novel/EventTitleBanner.h"
#include "app/parts/novel/Novel.h"
#include "app/parts/novel/NovelFooter.h"
#include "app/parts/novel/NovelTextBox.h"
#include "app/scene/SceneManager.h"
#include "lib/Assert.h"
#include "lib/Events.h"
#include "lib/cc/Listen.h"

namespace talvek::scene {

namespace {

constexpr auto KEY_SPEED = "KEY_SCENE_NOVEL_SPEED_TYPE";

// A player whose banner tells a time in words, and has no headline.
class NovelParts : public parts::Novel {
public:
    // Must be set before start, since the title's animation reads it.
    std::string timeText;

    void startTitleAnimation() override {
        parts::Novel::startTitleAnimation();
        // Checked after the base call, as a story may have no banner.
        if (!_eventTitleBanner) return;
        _eventTitleBanner->setTimeLabel(timeText);
        _eventTitleBanner->setVisibleHeadline(false);
    }
};

// A stored number outside X1 to X4 counts as X1. The footer's own callback is wrapped rather than
// replaced, so a change of speed still takes effect before it is stored.
void keepSpeed(parts::Novel& player) {
    auto stored = NovelSpeedType(AppData::getKVS()->getIntegerForKey(KEY_SPEED, int(NovelSpeedType::X1)));
    if (stored < NovelSpeedType::X1 || stored > NovelSpeedType::X4) stored = NovelSpeedType::X1;
    player._footer->setSpeedType(stored);
    player._footer->speedCallback = [apply = player._footer->speedCallback](NovelSpeedType type) {
        apply(type);
        AppData::getKVS()->setIntegerForKey(KEY_SPEED, int(type));
    };
    player.setSpeedRate(stored);
}

}  // namespace

void Novel::onEnter() {
    const auto* const argument = getArgument<Argument>();
    const bool isChatShown = argument && argument->showChat;
    setChatAllowed(isChatShown);
    if (argument && argument->isBattleAhead) setLeavingAlert(TEXT_NOT_IN_BATTLE);
    Base::onEnter();
    if (isChatShown) parts::Chat::getInstance()->show();
    // It enters again after each scene that was pushed over it.
    if (std::exchange(_isBuilt, true)) return;
    // Only its end and the skip button lead out of a story, also while that button is hidden.
    setBackAction(nullptr);
    if (ASSERTED(argument && argument->finishCallback))
        startStory(*argument);
    else
        scheduleOnce([this](float) { end(); }, "end", 0);
}

void Novel::startStory(const Argument& argument) {
    auto* const player = make<NovelParts>();
    if (!player) return scheduleOnce([this](float) { end(); }, "end", 0);
    player->loadScript(argument.scriptPath);
    keepSpeed(*player);
    player->_idleCallback = argument.idleCallback;
    // Takes the place of idleCallback if both are given. The callback receives what awaitStep
    // returns for the waiting player.
    if (argument.nameEntryCallback)
        player->_idleCallback = [ask = argument.nameEntryCallback](parts::Novel* waiting) { ask(waiting->awaitStep()); };
    addChild(player);
    // A story that stays at its end keeps its characters and loses only the footer and the text
    // box; otherwise the characters are hidden.
    player->_scriptFinishedCallback = [this, stays = argument.staysAtEnd](parts::Novel* finished) {
        if (stays) {
            finished->setFooterVisible(false);
            finished->_textBox->setVisible(false);
        } else {
            finished->hideCharacters();
        }
        end();
    };
    player->_bannerStatus = argument.title;
    player->timeText = argument.timeText;
    player->_ownerScene = this;
    player->start();
    if (argument.showSkip) player->showSkipButton();
    // Pausing and resuming name the same reason, CHAT, so that they match each other.
    listen(player, event::CHAT_OPENED, [player] { player->novelPause(parts::Novel::CHAT); });
    listen(player, event::CHAT_CLOSED, [player] { player->novelResume(parts::Novel::CHAT); });
}

// With a finishCallback, the opener decides what comes next; without one, the scene before
// returns.
void Novel::end() {
    const auto* const argument = getArgument<Argument>();
    if (argument && argument->finishCallback)
        call(argument->finishCallback);
    else
        Manager::getInstance()->returnScene();
}

}  // namespace talvek::scene
