// What the map tells after an area has been cleared: its epilogue, the areas that open, the features that come with it.

#include "app/parameter/QuestHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/PopupManagerNode.h"
#include "app/parts/common/UserInfoHeader.h"
#include "app/parts/novel/Novel.h"
#include "app/parts/quest/FunctionReleasePopups.h"
#include "app/parts/quest/QuestAreaMap.h"
#include "app/scene/quest/QuestTop.h"
#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "lib/Assert.h"
#include "lib/Audio.h"

namespace talvek::scene {

namespace master = parameter::master;
using parameter::QuestHelper;

namespace {

// Those of the area's conditions that the player has met.
std::vector<const master::QuestArea*> findClearedAreasBefore(const master::QuestArea* area) {
    // The condition's values are read as area ids and kept in their order, so back() is the
    // cleared area that is listed last. Ids without an area are skipped, and only a clear on
    // normal difficulty counts. With the values 3, 7 and 9, of which 3 and 7 are cleared, the
    // result is 3, 7.
    std::vector<const master::QuestArea*> cleared;
    if (const auto* const condition = rules().findQuestAreaReleaseCondition(area)) {
        for (const int areaId : condition->conditionValues) {
            const master::QuestArea* const before = rules().findQuestArea(areaId);
            if (before && QuestHelper::isAreaCleared(before, parameter::DifficultyType::NORMAL)) cleared.push_back(before);
        }
    }
    return cleared;
}

// An area without conditions, which opens by its date, stands for itself.
const master::QuestArea* findAreaThatOpened(const master::QuestArea* area) {
    const auto cleared = findClearedAreasBefore(area);
    return cleared.empty() ? area : cleared.back();
}

}  // namespace

// front() is read without a check, so this state may be entered only while an area waits in
// _releasedThumbnails. The first cleared area that has a script is played and the stories of the
// others are passed over; without a script the map opens at once.
void QuestTop::stateEpilogueNovel() {
    // The map is shown in place of what the scene was asked for.
    _presetStage = nullptr;
    _presetDifficulty = 0;
    for (const QuestArea* const area : findClearedAreasBefore(_releasedThumbnails.front()->area)) {
        const std::string script = format("script/qst/1/qst_%d_epi.lua", area->questAreaId);
        if (FileUtils::fileExists(script)) return playEpilogue(script);
    }
    changeState(OPEN_MAP);
}

void QuestTop::playEpilogue(const std::string& script) {
    parts::Novel* const story = parts::Novel::createWithScript(script);
    if (!story) return changeState(OPEN_MAP);
    _isWaiting = true;
    _header->setVisible(false);
    // The story holds this closure, so it is removed last: after that neither the closure nor its
    // captures may be used.
    story->_scriptFinishedCallback = [this](parts::Novel* player) {
        playBgm();
        _header->setVisible(true);
        changeState(OPEN_MAP);
        player->removeFromParent();
    };
    addChild(story);
    story->showSkipButton();
    story->start();
}

// Comes round twice: at step 0 it starts the animations and waits, and at a later step it moves on
// to the features. With no area to announce it moves on at once.
void QuestTop::stateReleaseAreaAnimation() {
    if (_step > 0 || _releasedThumbnails.empty()) {
        if (_eventMap) _eventMap->showBoss();
        return changeState(CHECK_FUNCTION_RELEASE);
    }
    _isWaiting = true;
    for (const auto& thumbnail : _releasedThumbnails) playReleaseAnimation(thumbnail);
    if (_eventMap) _eventMap->runBossAnimationIfNeed();
}

void QuestTop::playReleaseAnimation(parts::ThumbnailQuestArea* thumbnail) {
    const QuestArea* const area = thumbnail->area;
    // The animations start together, and the one for the back of the list alone moves the step on,
    // so that it moves once however many areas open.
    const bool isLast = thumbnail == _releasedThumbnails.back().get();
    thumbnail->setVisibleLock(false);
    Audio::getInstance()->playSE("se_6001");

    if (area->releaseAnimationCcbiPath.empty()) {
        BuilderNode* const overScreen = BuilderNode::createFromFile(area->getReleaseAnimationCcbiPath(2).c_str());
        overScreen->autoReleaseWithAnimation();
        addChild(overScreen);
    }
    BuilderNode* const unlocking = BuilderNode::createFromFile(area->getReleaseAnimationCcbiPath(1).c_str());
    // Without the layout no completion would be reported, so the last area has to move the step on
    // here, or the state would wait for good.
    if (!unlocking) return isLast ? nextStep() : void();
    const SceneNode* const lock = thumbnail->getVariable("_lockSprite");
    unlocking->setPosition(lock->getPosition());
    unlocking->autoReleaseWithAnimation();
    if (isLast) unlocking->_animationCompletedCallback = [this](const std::string&) { nextStep(); };
    lock->getParent()->addChild(unlocking);
}

void QuestTop::stateCheckFunctionRelease() {
    const QuestArea* const released = _releasedThumbnails.empty() ? nullptr : _releasedThumbnails.back()->area;
    const QuestArea* const untold = isEventMap() ? nullptr : player().findFirstTimeClearNormalArea();
    if (!released && !untold) return changeState(MONITOR_AREA_ANIMATION);

    _isWaiting = true;
    // A clear that has been told brings nothing again, though another area has opened since.
    const QuestArea* const cleared = untold ? untold : isEventMap() ? findAreaThatOpened(released) : released;
    // One area is announced in a pass: the state stays, and clearing _isWaiting lets it run again
    // for the next one from the back. With A and B listed, B is told first, then A, and the pass
    // that finds nothing left goes to MONITOR_AREA_ANIMATION. An area is saved as told only here,
    // after the popups.
    addChild(parts::createFunctionReleasePopupGroup(cleared, released, [this, released, untold] {
        if (untold) player().resetFirstTimeClearNormalStage();
        if (released) {
            isEventMap() ? QuestHelper::setLastReleasedEventAreaIds({released->questAreaId})
                         : QuestHelper::setLastReleasedAreaId(released->questAreaId);
            _releasedThumbnails.pop_back();
        }
        showButtons(true);
        _isWaiting = false;
    }));
}

}  // namespace talvek::scene
