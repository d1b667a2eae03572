/*
 * Guides the player through his first visit to the arena with a mask, which limits what can be
 * touched, and a box of text. Steps are chained by callbacks: a box runs the next step when its
 * texts are done, and awaitTap then leaves one button open, whose own handler carries on.
 * `_tutorialMask` is set while the guide is at work, and the battle code asks it whether to follow
 * the guided path. After the first battle goOnWithTutorial chooses between starting over and the
 * closing words.
 */
#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/Layers.h"
#include "app/parts/mission/MissionHelper.h"
#include "app/parts/novel/Novel.h"
#include "app/parts/pvp/PvpArena.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/SceneManager.h"
#include "app/scene/pvp/PvpTop.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::scene {

using parts::TutorialMask;

namespace {

using Texts = std::vector<std::string>;

// The battle's status.
constexpr int TUTORIAL_UNSEEN = 1;

// Of the guide's box, from the middle of the screen.
constexpr float ABOVE_BUTTONS = 70, BELOW_FIRST_RIVAL = -100, BELOW_DECK = -150;
// Above the rivals' list.
constexpr int MASK_Z = layer::POPUP_TOP;

// A position is given in the space of the parent, so the parent converts it; the node must have
// one.
Vec2 worldPlace(const SceneNode* node) { return node->getParent()->toWorld(node->getPosition()); }

// The guide is silent, and the player can touch nothing but this.
void awaitTap(TutorialMask* mask, SceneNode* node) {
    mask->hideArrow();
    mask->hideTextBox(nullptr);
    mask->showAlert(node, {});
    mask->letOnly(node);
}

}  // namespace

void PvpTop::addTutorialMask() {
    _tutorialMask = TutorialMask::create();
    addChild(_tutorialMask, MASK_Z);
}

void PvpTop::removeTutorialMask() { std::exchange(_tutorialMask, nullptr)->removeFromParent(); }

void PvpTop::runTutorialNovel() {
    addTutorialMask();
    auto* const story = parts::Novel::createWithScript("script/tutorial/pvp_tutorial.lua");
    // Without the script the visit goes on at once, and the mask stays up for the next steps.
    if (!story) return updateUserInfo();
    addChild(story, MASK_Z);
    story->setFooterVisible(false);
    _tutorialMask->letOnly(story);
    story->_scriptFinishedCallback = [this](parts::Novel* player) {
        updateUserInfo();
        _layout->setVisible(true);
        // The story is removed last, because it holds the lambda that is running.
        player->removeFromParent();
    };
    story->start();
}

void PvpTop::introduceArena() {
    TutorialMask* const mask = _tutorialMask;
    mask->letNothing();
    TutorialManager::getInstance()->_pvpBattleTutorialState = TutorialManager::PVP_RUNNING;
    // Written first but run last: the box below calls it after its three texts.
    const auto pointAtSkillTest = [mask, button = _layout->getVariable("nodeArena")] {
        mask->showArrow(worldPlace(button) + Vec2(0, 30), TutorialMask::DOWN, "");
        mask->showTextBox(
            "이번에는 먼저 「실력 테스트」를 해보자!", [mask, button] { awaitTap(mask, button); }, ABOVE_BUTTONS);
    };
    mask->showTextBox(Texts{"여기가 투기장이야! 여기서 다른 벨모라들과 대전할 수도 있어!",
                            "투기장에는 「리그 대전」과「실력 테스트」이 2종류가 있어!",
                            "각각 대전결과에 따른 보상을 받으니까, 도전해 보라고!"},
                      pointAtSkillTest, ABOVE_BUTTONS);
}

void PvpTop::pointAtFirstRival() {
    TutorialMask* const mask = _tutorialMask;
    mask->hideAlert();
    mask->letNothing();
    // letNothing has just shut off all touches, so with no rival to point at the mask must go, or
    // the player would be stuck.
    if (!_rivalList->getFirstRival()) return removeTutorialMask();
    SceneNode* const button = _rivalList->getFirstRival()->layout()->getVariable("nodeBattleBtn");
    mask->showArrow(worldPlace(button) - Vec2(0, 12), TutorialMask::UP, "");
    mask->showTextBox(
        "여기서 대전 상대를 선택할 수 있어! 좋아, 이 녀석하고 싸워볼까~!", [mask, button] { awaitTap(mask, button); },
        BELOW_FIRST_RIVAL);
}

// It ends after the first battle, and begins anew if that could not be fought.
void PvpTop::goOnWithTutorial() {
    const auto* const tutorial = player().getUserTutorial(player().auth.userId);
    // A status of 2, say, leads to the rewards; a status of 1, or no record for this user, puts
    // the mask up again for a new start.
    if (tutorial && tutorial->pvpBattleTutorialStatusType != TUTORIAL_UNSEEN) return explainRewards();
    TutorialManager::getInstance()->_pvpBattleTutorialState = TutorialManager::PVP_UNKNOWN;
    addTutorialMask();
    updateUserInfo();
}

// After the first battle.
void PvpTop::explainRewards() {
    TutorialManager::getInstance()->_pvpBattleTutorialState = TutorialManager::PVP_ENDED;
    showUserInfo();
    addTutorialMask();
    TutorialMask* const mask = _tutorialMask;
    // The lambdas stand in the reverse of their running order: the texts lead to pointAtRewards,
    // then to takeLeave, finish and leadOn.
    const auto leadOn = [this] {
        if (parameter::EventManager::getInstance()->isChampionshipPeriod())
            return Manager::getInstance()->changeScene("ChampionshipTop", nullptr, Manager::REPLACE);
        updateUserInfo();
    };
    const auto finish = [this, leadOn] {
        // The mask goes before the popup opens, or it would still decide what can be touched.
        removeTutorialMask();
        // The battle has cleared one.
        parts::MissionHelper::openClearedStoryMissionPopup(whileAlive(this, leadOn));
    };
    const auto takeLeave = [mask, finish] {
        mask->hideArrow();
        mask->showTextBox("이걸로 투기장 설명은 끝이야! 자주 싸우러 와!", finish, ABOVE_BUTTONS);
    };
    const auto pointAtRewards = [mask, takeLeave, button = _layout->getVariable("nodeReward")] {
        mask->showArrow(worldPlace(button) + Vec2(0, 20), TutorialMask::DOWN, "");
        mask->showTextBox("보상 내용은 「이번 주의 보상」을 보면 돼!", takeLeave, ABOVE_BUTTONS);
    };
    mask->showTextBox(Texts{"첫 배틀을 끝냈구나!", "실력 테스트에서 승리하면  「무지개석」을 준다!",
                            "「리그 대전」은 성적에 따라 최상의 보상을 받을 수 있어!"},
                      pointAtRewards, ABOVE_BUTTONS);
}

// The first time that the defence is looked at; the guide has chosen one.
void PvpTop::explainDefense() {
    // This mask is kept out of `_tutorialMask`, which the other methods take as the sign of the
    // first visit; it removes itself after the last text.
    TutorialMask* const mask = TutorialMask::create();
    addChild(mask, MASK_Z);
    const std::string fighter = localized(Localized::BATTLE_CHARACTER);
    const Texts texts{
        sentence("여기서는 「방어%s」를 편성할 수 있다고!", fighter.c_str()),
        "다른 유저의 공격을 받을 때, 이 파티로 싸우게 되지!",
        sentence("이번에는 우리쪽에서 편성해 뒀어! 스스로 편성해서 자랑스러운 방어%s을 조합해 보라고!", fighter.c_str())};
    mask->showTextBox(
        texts, [mask] { mask->hideTextBox([mask] { mask->removeFromParent(); }); }, BELOW_DECK);
    // This runs as soon as the box is up and does not wait for the texts to be read.
    TutorialManager::getInstance()->updateInitPvpDefenseDeck();
}

}  // namespace talvek::scene
