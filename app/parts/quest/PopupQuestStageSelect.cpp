/*
 * Lets the player pick a stage of one area at one difficulty. _areaInfo holds that pair and is
 * what the list, the title, the difficulty button and the drop popup read, so setParameter and
 * changeDifficulty update it before they refresh the views. init builds the list and the handlers
 * and must have succeeded before setup, which fills the list and then hangs callbacks on its
 * cells. A chosen stage leaves through stageSelectedCallback. The first visit to a boost area
 * takes a detour through a novel scene, and the explanation of these quests follows on return.
 */
#include "app/parts/quest/PopupQuestStageSelect.h"

#include <utility>

#include "app/gui/GuiUtil.h"
#include "app/parameter/QuestHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/popup/PopupWebview.h"
#include "app/parts/quest/BoostQuestNotices.h"
#include "app/parts/quest/QuestStageList.h"
#include "app/parts/quest/ThumbnailQuestArea.h"
#include "app/parts/quest/drop/PopupQuestRewardInformation.h"
#include "app/parts/quest/ranking/UsageRanking.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Engine.h"
#include "engine/widget/ControlButton.h"
#include "lib/Korean.h"
#include "lib/LocalStorage.h"
#include "lib/Localized.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace master = parameter::master;
using parameter::DifficultyType;
using parameter::QuestHelper;
using parameter::user::QuestProgress;

namespace {

using AreaType = master::QuestArea::Type;

constexpr int TUTORIAL_AREA = 101;
constexpr float ALERT_BELOW_MIDDLE = 100;

// Relies on the difficulties being numbered without gaps. Above the hardest one the result names
// no difficulty, so callers check it with hasStages or compare first.
DifficultyType harderThan(DifficultyType difficulty) { return DifficultyType(int(difficulty) + 1); }

bool hasStages(const master::QuestArea* area, DifficultyType difficulty) {
    return !rules().getQuestStageList(area->questAreaId, difficulty).empty();
}

// Normal areas always offer the choice, extra and boost areas never. An event does only if it has
// hard stages.
bool offersDifficulties(const master::QuestArea* area) {
    if (area->areaType == AreaType::EVENT) return hasStages(area, DifficultyType::HARD);
    return area->areaType != AreaType::EXTRA && area->areaType != AreaType::BOOST;
}

// The tables have no words about an area, so its kind speaks for it.
std::string describe(const master::QuestArea* area) {
    switch (area->areaType) {
        case AreaType::NORMAL: return format("에어리어 %d", gui::util::getAreaId(area->questAreaId));
        case AreaType::EXTRA: return localized(Localized::UNDERWORLD);
        case AreaType::EVENT: return "이벤트 퀘스트";
        case AreaType::BOOST: return "강화옥 퀘스트";
    }
    return "";
}

// Reached by the information button and, once, after the prologue.
void explainBoostQuests() {
    PopupWebview* const page = PopupWebview::createWithPath("assets/html/kyokadamaquest.html", "강화옥 퀘스트란",
                                                            PopupFrame::PopupType::Large, PopupFrame::ButtonNum::Close);
    if (page) page->open();
}

}  // namespace

bool PopupQuestStageSelect::init() {
    if (!initWithCCBNode("ccbi/parts/quest/PopupQuestStageSelect.ccbi", false)) return false;
    // The area's scenery shows behind the list.
    hideBackGround(true);
    // The list is built on a node of the layout, so it can't exist before the layout is loaded.
    _stageList = QuestStageList::create(layout()->getVariable("_stageListNode"));
    if (!_stageList) return false;
    _stageList->stageChosenCallback = [this](const master::QuestStage* stage) { select(stage); };
    _alert = AlertMessage::create();
    addChild(_alert);

    layout()->getVariableAs<ButtonReturn*>("_returnButton")->returnCallback = [this] { close(); };
    setHandler("_difficultyButton", [this] { changeDifficulty(); });
    setHandler("_dropInformationButton", [this] { showDrops(); });
    setHandler("_captureInformationButton", [] { SkillRankingTopContainer::openPopup(); });
    setHandler("_boostInformationButton", [] { explainBoostQuests(); });
    return true;
}

void PopupQuestStageSelect::setup(const master::QuestArea* area, const std::function<void()>& listShown,
                                  DifficultyType difficulty) {
    // Must come first: it fills the list, and both getLastCell and pointAtFirstStage look for
    // cells in it.
    setParameter(area, difficulty);
    if (CellQuestStage* const last = _stageList->getLastCell()) {
        // An empty list has no last cell, and then listShown is not called.
        last->appearedCallback = [this, listShown] {
            call(listShown);
            // The exchange clears the flag as it reads it, so the explanation opens once and not
            // each time the last cell comes in.
            if (std::exchange(_returnedFromBoostPrologue, false)) explainBoostQuests();
        };
    }
    if (scene::TutorialManager::getInstance()->isEqual(scene::TutorialManager::GO_TO_QUEST)) pointAtFirstStage();
}

// --- What it shows.

void PopupQuestStageSelect::setParameter(const master::QuestArea* area, DifficultyType difficulty) {
    _areaInfo.area = area;
    // The difficulty may be one that the player's store remembers from other tables.
    _areaInfo.setDifficulty(hasStages(area, difficulty) ? difficulty : DifficultyType::NORMAL);
    showArea();
    _stageList->refresh(_areaInfo);

    const bool isBoost = area->areaType == AreaType::BOOST;
    SceneNode* const caution = layout()->getVariable("_boostQuestLocator");
    caution->setVisible(isBoost);
    layout()->getVariable("_boostInformationButton")->getParent()->setVisible(isBoost);
    // This can run again for another area, so the caution is added only while its place is empty
    // and is merely shown or hidden after that.
    if (isBoost && caution->getChildren().empty()) caution->addChild(BoostQuestCaution::create());
    if (isBoost) doStrengthBallQuestProcess();

    showMembers(layout(), offersDifficulties(area), {"difficultNode"});
    // The button's text, colour and hint are left alone where the choice is hidden, since nobody
    // sees them.
    if (offersDifficulties(area)) updateDifficultyButton();
}

void PopupQuestStageSelect::showArea() {
    const master::QuestArea* const area = _areaInfo.area;
    layout()->setLabelText("_title", area->areaName);
    layout()->setLabelText("_description", describe(area));
    showMembers(layout(), area->isOnceClearableArea(), {"_clearOnceNode"});
    showMembers(layout(), QuestHelper::isQuestRewardAwakenNew(area), {"_dropNewBadge"});

    auto* const thumbnail = layout()->getVariableAs<ThumbnailQuestArea*>("_selectedArea");
    thumbnail->area = area;
    // Here the thumbnail is only a heading, so it takes no taps. The area has to be set before
    // updateView.
    thumbnail->_isTouchEnabled = false;
    thumbnail->updateView();
    thumbnail->setVisibleName(true);
    thumbnail->setVisibleLock(false);
    thumbnail->setVisibleStar(offersDifficulties(area));
}

// --- Difficulty.

void PopupQuestStageSelect::updateDifficultyButton() {
    SceneNode* const holder = layout()->getVariable("_difficultyTextNode");
    // Takes out the text of the previous difficulty, which would otherwise stay under the new one.
    holder->removeAllChildren();
    Sprite* const text = Sprite::create(gui::util::getDifficultySpritePath(_areaInfo.difficulty));
    text->setAnchor({0.5f, 0});
    holder->addChild(text);

    // The letter picks one of two backgrounds. It only shows whether the area is open at this
    // difficulty, the button can be tapped either way.
    const bool isReleased = QuestHelper::isQuestAreaReleased(_areaInfo.area, _areaInfo.difficulty);
    layout()
        ->getVariableAs<engine::ControlButton*>("_difficultyButton")
        ->setBackground(format("2d/common/01_btn/common_btn_sub_s_%c_w226.png", isReleased ? 'p' : 'g'));
    showMembers(layout(), isReleaseDificultNodeActive(), {"_releaseDeficultNode"});
}

bool PopupQuestStageSelect::isReleaseDificultNodeActive() const {
    const DifficultyType next = harderThan(_areaInfo.difficulty);
    // The first comparison guards the others: at the hardest difficulty `next` names nothing and
    // is never looked up. The hint goes away with the first stage cleared at the next difficulty.
    return _areaInfo.difficulty < DifficultyType::SUPER_HARD && QuestHelper::isQuestAreaReleased(_areaInfo.area, next) &&
           player().getNumberOfClearedStages(_areaInfo.area->questAreaId, next) == 0;
}

void PopupQuestStageSelect::changeDifficulty() {
    const DifficultyType next = harderThan(_areaInfo.difficulty);
    // Goes round in a circle: one step harder if the area has stages there, otherwise back to
    // normal.
    _areaInfo.setDifficulty(hasStages(_areaInfo.area, next) ? next : DifficultyType::NORMAL);
    updateDifficultyButton();
    _stageList->refresh(_areaInfo);
    const Vec2 middle = Vec2(Engine::getInstance()->visibleSize()) / 2;
    _alert->alert(middle - Vec2(0, ALERT_BELOW_MIDDLE),
                  sentence("%s로 변경했습니다.", gui::util::getDifficultyText(_areaInfo.difficulty)));
}

// --- Where it leads.

void PopupQuestStageSelect::select(const master::QuestStage* stage) {
    // The mask exists only in the tutorial. It lets nothing but one button be tapped, so it is
    // lifted before the choice is passed on and other input works again.
    if (_tutorialMask) {
        _tutorialMask->hide();
        _tutorialMask->letAll();
    }
    call(stageSelectedCallback, stage);
}

void PopupQuestStageSelect::showDrops() {
    PopupFrame* const popup = PopupQuestRewardInformation::create(_areaInfo.area, _areaInfo.difficulty);
    if (!popup) return;
    if (popup->getTitle().empty()) popup->setTitle(PopupQuestRewardInformation::getTitle(*_areaInfo.area));
    // The drops count as seen when the popup really opens, not when it is made. The badge is then
    // hidden here as well, without building the view anew.
    if (layout()->getVariable("_dropNewBadge")->isVisible()) {
        popup->setOpenCallback(whileAlive(this, [this] {
            QuestHelper::updateQuestAwakenRewardNew(_areaInfo.area);
            showMembers(layout(), false, {"_dropNewBadge"});
        }));
    }
    popup->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Confirm);
    popup->open();
}

void PopupQuestStageSelect::doStrengthBallQuestProcess() {
    // Without a stored value this counts as the first visit. The check for stages protects front()
    // below, which needs at least one.
    const bool isFirst = LocalStorage::getInstance()->getBoolForKey(QuestProgress::KEY_FIRST_TRSNSITION_TO_BOOST, true);
    if (!isFirst || _areaInfo.stages.empty()) return;
    auto* const story = scene::createArgument<scene::NovelArgument>();
    story->scriptPath = _areaInfo.stages.front()->stage->getPrologueNovelScriptPath();
    // Only the note is tied to this popup's life. The return and the stored value must happen even
    // if the popup is gone, or the player would be left in the novel scene. The note comes before
    // the return, so it is set when the list shows again. As the value is stored only at the end,
    // a prologue that was broken off plays again.
    story->finishCallback = [noteReturn = whileAlive(this, [this] { _returnedFromBoostPrologue = true; })] {
        noteReturn();
        scene::Manager::getInstance()->returnScene();
        LocalStorage::getInstance()->setBoolForKey(QuestProgress::KEY_FIRST_TRSNSITION_TO_BOOST, false);
    };
    scene::Manager::getInstance()->pushScene("Novel", story);
}

void PopupQuestStageSelect::pointAtFirstStage() {
    // The lesson always points at stage 1 of the tutorial area. If the list shows another area,
    // there is no such cell and no mask is made.
    const auto* const stage = rules().findQuestStage(TUTORIAL_AREA, DifficultyType::NORMAL, 1);
    CellQuestStage* const cell = _stageList->getCell(stage);
    if (!cell) return;
    _tutorialMask = TutorialMask::create();
    addChild(_tutorialMask);
    // Waits until the cell has come in, so that the pointer finds the button in its place. From
    // then on only this button takes taps, until select lifts the mask.
    cell->appearedCallback = [this, button = _stageList->getCellButton(stage)] {
        _tutorialMask->showAlert(button, {});
        _tutorialMask->letOnly(button);
    };
}

}  // namespace talvek::parts
