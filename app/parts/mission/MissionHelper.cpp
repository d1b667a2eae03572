/*
 * Turns a kind and a list of numbers into a scene change or a popup, and opens the popup for newly
 * cleared story missions. transitionScene() first asks whether the running scene holds the player
 * back, then hands the values to one helper for the kind. The helpers check the length of the list
 * before they read from it, since what the values mean depends on the kind.
 * openClearedStoryMissionPopup() is separate: it gathers the updated records, resets their flags
 * and shows what it found.
 */
#include "app/parts/mission/MissionHelper.h"

#include "app/parameter/QuestHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/gift/PopupGift.h"
#include "app/parts/home/HomeBattle.h"
#include "app/parts/mission/PopupMissionClearNext.h"
#include "app/parts/mission/PopupMissionList.h"
#include "app/parts/popup/base/OnTop.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/shop/PopupShop.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneBase.h"
#include "app/scene/SceneManager.h"
#include "app/scene/produce/ProduceHelper.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
using parameter::QuestHelper;
using Values = std::vector<int>;

constexpr int FIRST_COURSE = 1;

// The numbers come from outside as plain ints and are matched by position: NONE is 0, QUEST 1 and
// SHOP 11. A new kind therefore belongs at the end, as one put in between would shift those after
// it.
enum Jump : int {
    NONE,
    QUEST,
    PRODUCE,
    ARENA,
    CHAMPIONSHIP,
    HOME,
    BATTLE_CHARACTERS,
    PRODUCE_CHARACTERS,
    EVENT,
    MISSIONS,
    GIFTS,
    SHOP
};

// As near to the stage as the player may go.
void goToQuest(const Values& valueList) {
    // The values are area, difficulty and stage number. A longer list is reported too but goes on
    // with its first three; a shorter one would be read past its end.
    if (!ASSERTED(valueList.size() == 3) && valueList.size() < 3) return;
    const auto difficulty = parameter::DifficultyType(valueList[1]);
    const master::QuestArea* const area = rules().findQuestArea(valueList[0]);
    const master::QuestStage* const stage = rules().findQuestStage(valueList[0], difficulty, valueList[2]);
    auto* const argument = scene::createArgument<scene::QuestTopArgument>();
    // Falls back step by step. An open stage gives mode STAGE with area, difficulty and stage. If
    // the stage is closed but its difficulty is open in the area, the mode is AREA and the
    // difficulty is kept. If the area is open only otherwise, the area alone is passed. With
    // nothing open the argument keeps its defaults and the scene still changes.
    const bool isStageOpen = stage && QuestHelper::isQuestStageReleased(stage);
    const bool isDifficultyOpen = isStageOpen || (area && QuestHelper::isQuestAreaReleased(area, difficulty));
    if (isDifficultyOpen || (area && QuestHelper::isQuestAreaReleased(area))) {
        argument->mode = isStageOpen ? scene::QuestTopArgument::STAGE : scene::QuestTopArgument::AREA;
        argument->area = area;
    }
    if (isDifficultyOpen) argument->difficultyType = valueList[1];
    if (isStageOpen) argument->stage = stage;
    scene::Manager::getInstance()->changeScene("QuestTop", argument);
}

void goToArena() {
    if (player().isReleasedPvp()) return HomeBattle::openPvp();
    PopupUtil::showTextPopup("확인", "투기장 미개방입니다.");
}

void goHome(const Values& values) {
    auto* const argument = scene::createArgument<scene::HomeArgument>();
    if (!values.empty()) argument->page = values[0];
    // The second value counts for the gacha page alone, where it picks what is shown first among
    // the offers for paid gems.
    if (argument->page == scene::HomeArgument::GACHA && values.size() > 1) {
        argument->firstViewPriceType = int(master::PriceType::PAID_GEM);
        argument->firstViewValue = values[1];
    }
    scene::Manager::getInstance()->changeScene("Home", argument);
}

// Its way back leads home.
void goToList(const char* sceneName) {
    scene::Manager::getInstance()->clearHistory();
    scene::Manager::getInstance()->changeScene(sceneName);
}

void goToEvent(const Values& values) {
    const master::Event* const event = values.empty() ? nullptr : rules().findEventByEventId(values[0]);
    if (!event) return;
    if (event->isActive()) return event->action();
    PopupUtil::showTextPopup("확인", "기간 외 이벤트입니다.");
}

// The player reads why. Results lead away from a fight all the same, though nothing may lie on it.
bool isKeptHere() {
    // canLeave() is asked last, so a scene without a leaving alert never gets that far and does
    // not hold the player.
    const auto* const running = dynamic_cast<scene::Base*>(Engine::getInstance()->runningScene());
    return running && !running->getLeavingAlert().empty() && !scene::Manager::getInstance()->canLeave();
}

}  // namespace

void MissionHelper::openClearedStoryMissionPopup(std::function<void()> callback) {
    // Its button would lead away from the lesson, or out of the tutorial. The home tells it later.
    if (TutorialMask::isTeaching() || !scene::TutorialManager::getInstance()->isTutorialFinished()) return call(callback);
    std::vector<const parameter::user::StoryMission*> cleared;
    for (const auto& record : player().getStoryMissionsSorted())
        if (record->updated && record->getGroup() && record->getLatestClearedStoryMission()) cleared.push_back(record.get());
    // Must come after the records are gathered, as the loop goes by their updated flag. It resets
    // the flags of records that were passed over as well, so the next call does not find them
    // either.
    player().setUpdateFlagToAllMissions(false);
    auto* const popup = cleared.empty() ? nullptr : make<PopupMissionClearNext>();
    if (!popup) return call(callback);
    popup->setStoryMissions(cleared);
    popup->_onClose = std::move(callback);
    addOnTop(Engine::getInstance()->runningScene(), popup);
}

void MissionHelper::moveStoryMission(const master::StoryMission* mission) {
    if (mission) transitionScene(mission->transitionType, mission->transitionValue);
}

void MissionHelper::transitionScene(int kind, std::vector<int> values) {
    // NONE is tested first, so a mission that leads nowhere does not trouble the player with the
    // scene's leaving alert.
    if (kind == NONE || isKeptHere()) return;
    switch (kind) {
        case QUEST: return goToQuest(values);
        case PRODUCE: return scene::ProduceHelper::pressedGotoProducePreparation(FIRST_COURSE);
        case ARENA:
        case CHAMPIONSHIP: return goToArena();
        case HOME: return goHome(values);
        case BATTLE_CHARACTERS: return goToList("BattleCharacterList");
        case PRODUCE_CHARACTERS: return goToList("ProduceCharacterList");
        case EVENT: return goToEvent(values);
        case MISSIONS: return PopupMissionList::show(values.empty() ? 0 : values[0]);
        case GIFTS: return openOnTop(PopupGift::create());
        case SHOP:
            return openOnTop(PopupShop::create(values.empty() ? master::ShopType::GEM : master::ShopType(values[0]), nullptr));
    }
    // A kind that is not in the list, perhaps from newer data, is reported and leads home instead
    // of leaving the tap without effect.
    ASSERTED(false);
    scene::Manager::getInstance()->changeScene("Home");
}

}  // namespace talvek::parts
