/*
 * Runs the home screen of a produce run: it shows the main character and the run's hints, and
 * passes taps on to callbacks set from outside. init loads the layout and binds the buttons; setup
 * then reads the run's state into the view. Buttons wired here go through bind, which drops taps
 * once the run is over and records the button, so setTouchEnabled can stop them together.
 * updateHintFlg keeps the result of the skill check, which goToBattle reads later.
 */
#include "app/parts/produce/hub/ProduceHome.h"

#include <algorithm>

#include "app/AppData.h"
#include "app/parameter/CharacterBonusCalculator.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Points.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/novel/NovelFooter.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/produce/Curtain.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/produce/hub/GlobalMenu.h"
#include "app/parts/produce/hub/ProduceHomeCharacterDetail.h"
#include "app/parts/produce/hub/RainbowBridgeMap.h"
#include "app/parts/produce/menu/ProduceMenuContainer.h"
#include "app/parts/produce/training/ProduceHomeSubMenu.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacterSmall.h"
#include "engine/base/Text.h"
#include "engine/widget/Control.h"
#include "lib/Assert.h"
#include "lib/Localized.h"
#include "lib/cc/Members.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

namespace master = parameter::master;
using namespace thisRun;

namespace {

constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/produce/ProduceHome.ccbi";
constexpr int POINTS_WORTH_A_NOTICE = 700;
// Without the leader's skill.
constexpr size_t SKILL_SLOTS = 4;
constexpr float HEADER_Z = 100;
constexpr int MAP_BUTTON_TAG = 0;

bool hasPointsToSpend() {
    // One kind is enough, and the limit counts: 700 in a single kind gives true, 699 in all of
    // them false.
    return std::any_of(std::begin(parameter::POINT_FIELDS), std::end(parameter::POINT_FIELDS),
                       [](auto kind) { return condition().experiencePoint.*kind >= POINTS_WORTH_A_NOTICE; });
}

bool hasUnequippedSkill() {
    const auto& skills = mainCharacter().skills;
    // Leader skills take none of the four slots. With 2 others held and 3 in the possession list
    // the result is true; with 4 held it is false however long the list is.
    const size_t held = std::count_if(skills.begin(), skills.end(),
                                      [](const auto& owned) { return owned.skill->skillType != master::Skill::TYPE_LEADER; });
    return held < SKILL_SLOTS && characters().possessionSkillList.size() > held;
}

ThumbnailBattleCharacterSmall* thumbnailOf(const BuilderNode* panel) {
    return panel->getVariableAs<ThumbnailBattleCharacterSmall*>("_partsThumbnail");
}

}  // namespace

bool ProduceHome::init() {
    appData().addFileDataCache(LAYOUT_FILE_PATH);
    if (!BuilderPart::init(LAYOUT_FILE_PATH)) return false;
    _subMenu = layout()->getVariableAs<ProduceHomeSubMenu*>("_subMenu");
    setBattleCharacterName(mainCharacter().name);
    layout()->setSpriteTexture("_icon", mainCharacter().master->element->imagePath);
    bindButtons();

    _footer = NovelFooter::create();
    _footer->addQuadSpeedButton();
    // This screen is the owner, so opening the log pauses its parent.
    GlobalMenu::bind(_footer, this);
    layout()->addChild(_footer);
    return true;
}

// --- The buttons.

Control* ProduceHome::bind(const BuilderNode* holder, const char* name, Callback onTap) {
    auto* const button = holder->getVariableAs<Control*>(name);
    if (!ASSERTED(button)) return nullptr;
    // The run may have ended while the finger was still down.
    listener()->add(button, [onTap = std::move(onTap)](Control*, Control::EventType) {
        if (isUnderWay()) onTap();
    });
    // Kept for setTouchEnabled, which pauses and resumes what is in this list.
    return _buttons.emplace_back(button);
}

void ProduceHome::bindButtons() {
    _buttonStatusUp = bind(group("_ccbNodeStatusUp"), "_buttonStatusUp", [this] {
        // The notice is hidden before the callback, so one that ends in updateHintFlg can bring it
        // back.
        showMembers(group("_ccbNodeStatusUp"), false, {"_nodePointNotice"});
        call(_powerUpCallback);
    });
    _buttonSkillEquip = bind(group("_ccbNodeSkillEquip"), "_buttonSkillEquip", [this] {
        // Hides the mark only. _hasUnequippedSkill is unchanged, so goToBattle still asks.
        showMembers(group("_ccbNodeSkillEquip"), false, {"_nodeSkillNotice"});
        call(_skillEquipCallback);
    });
    _buttonTraining = bind(group("_ccbNodeTraining"), "_buttonTraining", [this] { call(_trainingCallback); });
    bind(group("_ccbNodeGoBattle"), "_buttonGoBattle", [this] { goToBattle(); });
    bind(layout(), "_optionButton", [] { ProduceMenuContainer::create()->open(); });
}

void ProduceHome::goToBattle() {
    // Without a callback the question would lead nowhere, so it isn't asked.
    if (!_battleCallback) return;
    if (!_hasUnequippedSkill) return call(_battleCallback);
    // whileAlive ties the answer to this screen, which may be gone when the popup is answered.
    PopupUtil::showYesNoPopup(localized(Localized::CONFIRM), "미장비 스킬이 있습니다.\n이대로 개시할까요?",
                              PopupFrame::closing(whileAlive(this, [this] { call(_battleCallback); })));
}

void ProduceHome::setSleepButtonCallback(Callback callback) { _subMenu->_sleepCallback = std::move(callback); }

void ProduceHome::setRefreshButtonCallback(Callback callback) { _subMenu->_refreshCallback = std::move(callback); }

void ProduceHome::setTeacherButtonCallback(Callback callback) { _subMenu->_teacherCallback = std::move(callback); }

SceneNode* ProduceHome::getSleepBtn() const { return _subMenu->getVariable("_buttonSleep"); }

// --- What it shows of the run.

void ProduceHome::setup() {
    showMembers(group("_ccbNodeTraining"), training().specialTagFlag, {"_ccbNodeTrainingSpecialTag"});
    setTrickMarkVisible(characters().isTrickEnable());
    setStatusTable(&mainCharacter());
}

void ProduceHome::setTrickMarkVisible(bool visible) {
    showMembers(group("_ccbNodeTraining"), visible, {"_spriteTrainingEventIcon"});
}

void ProduceHome::setStatusTable(const parameter::user::BattleCharacter* character) {
    layout()->getVariableAs<ProduceHomeCharacterDetail*>("_partsProduceHomeCharacterDetail")->setup(character);
    // The notices go by the run's main character, not by the one passed in.
    updateHintFlg();
}

void ProduceHome::updateHintFlg() {
    _hasUnequippedSkill = hasUnequippedSkill();
    showMembers(group("_ccbNodeStatusUp"), hasPointsToSpend(), {"_nodePointNotice"});
    showMembers(group("_ccbNodeSkillEquip"), _hasUnequippedSkill, {"_nodeSkillNotice"});
}

void ProduceHome::setBattleCharacterName(const std::string& name) {
    layout()->setLabelText("_labelName", name);
    // The panel exists only after showCompleteBtn, while init already sets a name.
    if (_completePanel) thumbnailOf(_completePanel)->setCharacterName(name);
}

void ProduceHome::addChildToHeaderNode(SceneNode* node) {
    SceneNode* const holder = layout()->getVariable("_headerNode");
    holder->setGlobalZOrder(HEADER_Z);
    holder->addChild(node);
}

// --- A turn.

void ProduceHome::setTrainingBtnVisible(bool visible) { showMembers(layout(), visible, {"_trainingBtnNode"}); }

void ProduceHome::setMainBtnEnable(bool enabled) { _buttonTraining->setEnabled(enabled); }

void ProduceHome::setMasterFlag(bool hasMaster) { _subMenu->_masterFlag = hasMaster; }

void ProduceHome::setCampFlag(bool isStormy) {
    _subMenu->_campFlag = isStormy;
    // False clears the flag alone and leaves the button's look as it is.
    if (isStormy) setTrainingLook("rorezo", "TrainingRorezoHomeBtn");
}

void ProduceHome::setAppearMonsterButton() { setTrainingLook("kegare", "TrainingKegareHomeBtn"); }

// The last call wins. The old caption is removed before the new one is added, or the two would lie
// on each other. With "kegare" the picture is produce_home_btn_training_base_kegare.png.
void ProduceHome::setTrainingLook(const char* picture, const char* caption) {
    const BuilderNode* const holder = group("_ccbNodeTraining");
    setButtonImage(holder, "_buttonTraining", format("2d/produce/home/produce_home_btn_training_base_%s.png", picture));
    showMembers(holder, false, {"_defaultText"});
    SceneNode* const captionNode = holder->getVariable("_subInfoNode");
    captionNode->removeAllChildren();
    addLayout(captionNode, format("ccbi/parts/produce/animation/%s.ccbi", caption));
}

void ProduceHome::showLimitTrainingInfo(const parameter::LimitTrainingCondition* gauge, Callback onTap) {
    _subMenu->setLimitTrainingButton(gauge, std::move(onTap));
    // The button may be new, so the present touch state is applied again.
    _subMenu->setEnabled(listener()->isEnabled());
}

void ProduceHome::showRainbow(const Callback& onTap) {
    // While touches are off nothing is added, so the caller has to enable them first.
    if (!listener()->isEnabled()) return;
    _subMenu->setRainbowButton(onTap);
    SceneNode* const holder = layout()->getVariable("_extraButtonNode");
    // The tag finds a map button from an earlier call, so a second one isn't laid over it. With a
    // turn of 0 or less none is made.
    if (rainbow()->turn <= 0 || holder->getChildByTag(MAP_BUTTON_TAG)) return;
    BuilderNode* const mapButton = addLayout(holder, "ccbi/parts/produce/specified/03/ProduceRainbowMapBtn.ccbi");
    mapButton->setTag(MAP_BUTTON_TAG);
    bind(mapButton, "btn", [this] { showBridgeMap(); });
}

void ProduceHome::showBridgeMap() {
    SceneNode* const guard = NodeUtil::createTouchGuard(this);
    BuilderNode* const popup = addLayout(guard, "ccbi/parts/produce/specified/03/ProduceRainbowMapPopup.ccbi");
    popup->runAnimation("in");
    // The popup is a child of the guard, so removing the guard when "out" has played takes both
    // away.
    popup->setHandler("back", [popup, guard] { playTimeline(popup, "out", [guard] { guard->removeFromParent(); }); });
    showBridgeStage(popup->getVariableAs<BuilderNode*>("map"), rainbow()->turn);
}

void ProduceHome::updateSubMenuButton() { _subMenu->updateView(); }

// --- A match, and the end of the run.

void ProduceHome::setStartBattleBtnVisible(bool visible) { showMembers(layout(), visible, {"_startBattleBtnNode"}); }

void ProduceHome::showCompleteBtn() {
    showMembers(layout(), true, {"_completeBtnNode"});
    // Built once. Later calls only show the node again, and the buttons are not bound twice.
    if (_completePanel) return;
    _completePanel = addLayout(layout()->getVariable("_ccbNodeComplete"), "ccbi/parts/produce/top/PartsProduceCompleteBtn.ccbi");
    _buttonComplete = bind(_completePanel, "_buttonComplete", [this] { call(_completeCallback); });
    bind(_completePanel, "_buttonChangeName", [this] { call(_changeNameCallback); });

    master::ProduceTotalRank lowest;
    parameter::CharacterBonusCalculator::getMinProduceTotalRank(&lowest);
    ThumbnailBattleCharacterSmall* const thumbnail = thumbnailOf(_completePanel);
    thumbnail->setCharacter(mainCharacter().master, lowest.rank);
    thumbnail->setCharacterName(mainCharacter().name);
    thumbnail->_isTouchEnabled = false;
}

void ProduceHome::setCompleteBtnEnabled(bool enabled) {
    // The button is made by showCompleteBtn, which has to come first.
    if (ASSERTED(_buttonComplete)) _buttonComplete->setEnabled(enabled);
}

// --- Coming and going.

void ProduceHome::setTouchEnabled(bool enabled) {
    // Pausing reaches only buttons recorded by bind; the footer and the sub menu have their own
    // switch, and the listener's state is what showRainbow and showLimitTrainingInfo read.
    for (Control* const button : _buttons) enabled ? button->resume() : button->pause();
    listener()->setEnabled(enabled);
    _footer->setTouchEnabled(enabled);
    _subMenu->setEnabled(enabled);
}

void ProduceHome::runFadeOutAnimation(Callback done) {
    // The steps are chained: the out timeline, then the curtain, then done with the curtain
    // already taken away.
    runAnimation(KEY_ANIMATION_OUT, [this, done = std::move(done)] {
        auto* const curtain = make<Curtain>();
        layout()->getVariable("_statusButton")->addChild(curtain);
        curtain->wipeIn([curtain, done] {
            // Removal may drop the last other reference to the curtain; this one keeps it alive
            // until done has returned.
            const RefPtr<Curtain> kept(curtain);
            curtain->removeFromParent();
            call(done);
        });
    });
}

}  // namespace talvek::parts
