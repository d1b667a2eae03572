/*
 * Shows one fighter with its model, its status and three pages of details, and offers renaming and
 * rune editing for the player's own. pushScene puts the fighter into the argument, either from the
 * player's list or from an answer to a request; without an argument the run in progress supplies
 * it. The first entry builds the view, and later ones only refresh it. For an own fighter the id
 * is the lasting link: setBattleCharacterStatus looks the pointer up again from it, and the entry,
 * the return from another scene and the rune event all pass through there.
 */
#include "app/scene/character/BattleCharacterDetail.h"

#include "app/3d/CharacterModel.h"
#include "app/AppData.h"
#include "app/api/character/ApiCharacter.h"
#include "app/api/user/ApiUser.h"
#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/Loading.h"
#include "app/parts/button/ButtonYellow.h"
#include "app/parts/character/BattleCharacterPages.h"
#include "app/parts/character/BattleCharacterStatus.h"
#include "app/parts/character/PopupBattleCharacterInfo.h"
#include "app/parts/character/PopupBattleCharacterNameEntry.h"
#include "app/parts/common/ListRows.h"
#include "app/parts/common/PagerDot.h"
#include "app/parts/popup/base/PopupBgAnimation.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/rune/RuneTutorial.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/SceneManager.h"
#include "app/scene/character/CharacterViews.h"
#include "app/scene/rune/RuneTop.h"
#include "app/scene/tutorial/TutorialControllers.h"
#include "engine/base/Text.h"
#include "engine/scene/Layer.h"
#include "lib/Assert.h"
#include "lib/Events.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/cc/Listen.h"
#include "lib/cc/Members.h"
#include "lib/cc/ScrollPageView.h"
#include "lib/cc/graphics/MultiCamera.h"

namespace talvek::scene {

using parameter::user::BattleCharacter;

namespace {

// The order must match that in which initPages adds the pages. The count taken from here sets the
// dots and decides where the arrows end, so a new page needs a title here and a part there.
constexpr const char* PAGE_TEXT[] = {"곡옥&스테이터스", "보유 스킬", "수행했을 때의 동료"};
constexpr int PAGE_COUNT = int(std::size(PAGE_TEXT));
constexpr float DOT_SPACING = 15;
// The first is an offset from the model's chest, the second a fixed position for models in which
// no chest is found. A chest at height 100 puts the camera at about 65.4, since 100 - 34.64 =
// 65.36.
const Vec3 CAMERA_FROM_CHEST{-5.513068f, -34.639847f, 677.9339f}, CAMERA_WITHOUT_CHEST{-5.513068f, 61.226555f, 676.80383f};
// Paler than the orange buttons on it.
constexpr Color4B GROUND_COLOR{248, 204, 147};
const Vec3 CAMERA_ROTATION{-8.841705f, -0.325472f, 0};

// Finds the fighter by id, because it may have been dismissed between sending the name and the
// answer. The list is marked dirty in either case.
void bookName(int64_t userBattleCharacterId, const std::string& name) {
    if (auto* const fighter = player().findBattleCharacterById(userBattleCharacterId)) fighter->name = name;
    appData().setDirtyBattleCharacterList(true);
}

}  // namespace

// Id 0 gets a message and goes no further. An own fighter is taken from the player's list without
// a request, and one missing there is reported as deleted; anyone else's is requested first and
// opened view-only.
void BattleCharacterDetail::pushScene(int64_t userBattleCharacterId, int64_t userId) {
    const char* const word = localized(Localized::BATTLE_CHARACTER);
    if (userBattleCharacterId == 0) return parts::AlertMessage::showInMiddle(sentence("%s을 확인할 수 없습니다", word));
    if (userId == player().auth.userId) {
        auto* const argument = createArgument<Argument>();
        argument->battleCharacter = player().findBattleCharacterById(userBattleCharacterId);
        if (argument->battleCharacter)
            Manager::getInstance()->pushScene("BattleCharacterDetail", argument);
        else
            parts::PopupUtil::showTextPopup(localized(Localized::CONFIRM), format("이미 삭제된 %s입니다.", word));
        return;
    }
    parts::Loading::show();
    api::User* const request = api::User::create();
    // Failure has to take the loading display away just as success does, or it would stay over the
    // scene.
    request->_onFailure = [](const std::string&, VariantValue&, int) { parts::Loading::remove(); };
    request->getBattleCharacterDetail(userId, userBattleCharacterId, [](const std::shared_ptr<BattleCharacter>& fighter) {
        parts::Loading::remove();
        auto* const argument = createArgument<Argument>();
        argument->battleCharacter = fighter.get();
        // Shares ownership, so the fetched fighter lives as long as the argument; battleCharacter
        // beside it is only a raw pointer to the same object.
        argument->sharedBattleCharacter = fighter;
        argument->isViewOnly = true;
        Manager::getInstance()->pushScene("BattleCharacterDetail", argument);
    });
}

// Builds what does not depend on the fighter, which is found only in onEnter. The handlers bound
// here therefore read the members when they run and not now.
bool BattleCharacterDetail::init() {
    if (!Base::init()) return false;
    activate3dLayer(CHARACTER_FIELD_OF_VIEW, 1);
    _layout = BuilderNode::createFromFile("ccbi/scene/battleCharacter/SceneBattleCharacterDetail.ccbi");
    if (!ASSERTED(_layout)) return false;
    addChild(_layout);
    _status = _layout->getVariableAs<parts::BattleCharacterStatus*>("_partsBattleCharacterStatus");
    _runeEditButton = _layout->getVariableAs<parts::ButtonYellow*>("_partsButtonYellowEditRune");
    if (!ASSERTED(_status && _runeEditButton)) return false;
    initBackground();
    // The event may come before the first entry has built the pages; setBattleCharacterStatus then
    // finds no graph table and returns.
    listen(this, event::RUNES_CHANGED, [this] { setBattleCharacterStatus(); });
    for (const int step : {-1, 1}) {
        auto* const arrow = _layout->getVariableAs<BuilderNode*>(step < 0 ? "_ccbNodeArrowLeft" : "_ccbNodeArrowRight");
        // Adds the step without a range check. It relies on updatePageView hiding the left arrow
        // on the first page and the right one on the last.
        arrow->setHandler("arrow", [this, step] { _pageView->scrollToPage(_pageView->getCurPageIndex() + step); });
    }
    return true;
}

void BattleCharacterDetail::initBackground() {
    getBackgroundLayer()->addChild(ColorLayer::create(GROUND_COLOR));
    auto* const pattern = parts::PopupBgAnimation::create();
    pattern->changeTexture("2d/battleCharacter/battlechara_detail_bg_scroll_design.png");
    pattern->setClippedToParent(false);
    getBackgroundLayer()->addChild(pattern);
}

void BattleCharacterDetail::onEnter() {
    const auto* const argument = getArgument<Argument>();
    const bool isViewOnly = argument && argument->isViewOnly;
    if (isViewOnly) setChatAllowed(false);
    Base::onEnter();
    // The page view doubles as the sign that the first entry has already built everything.
    if (_pageView) return comeBack();
    _fighter = findCharacter();
    if (!ASSERTED(_fighter && _fighter->master)) return;
    // Compares the objects and not just their ids, so only a fighter that is the very one in the
    // player's list gets an _ownId. One that was fetched, or that the run is making, keeps 0 and
    // is not looked up again.
    if (player().findBattleCharacterById(_fighter->userBattleCharacterId) == _fighter) _ownId = _fighter->userBattleCharacterId;

    const bool isEditable = !isViewOnly && !_fighter->isOtherUserCharacter();
    _runeEditButton->setVisible(isEditable);
    // Decides at the tap: while the tutorial's mask is up the tap continues the tutorial,
    // afterwards it opens the runes directly.
    _runeEditButton->setTapCallback([this] { _mask ? tutorialRuneEdit() : runeEdit(); });
    initModel();
    initStatus();
    // Must come before the next three calls: the bonus and the status go into the graph table, and
    // updatePageView sets the dots, all of which are made here.
    initPages(isEditable);
    showThemeEventBonus();
    updatePageView();
    setBattleCharacterStatus();
    // The tutorial ends by asking for a tap on the rune button, so it starts only where that
    // button is shown.
    if (isEditable && TutorialRuneController::isRuneTutorial()) startRuneTutorial();
}

void BattleCharacterDetail::comeBack() {
    // A fighter that is not in the player's list cannot have been changed from another scene, so
    // nothing is refreshed.
    if (_ownId == 0) return;
    setBattleCharacterStatus();
    // The lookup just made found nobody, so the fighter was dismissed and the scene leaves, on the
    // next frame and not in the middle of its own entry.
    if (!_fighter) return returnNextFrame();
    // The name is set here because setBattleCharacterStatus refreshes only the graph table and the
    // rune button.
    _status->setBattleCharacterName(_fighter->name);
}

// Within the argument the plain pointer goes before the shared one. If both are null the result is
// null, which onEnter checks before it builds anything.
const BattleCharacter* BattleCharacterDetail::findCharacter() const {
    if (const auto* const argument = getArgument<Argument>())
        return argument->battleCharacter ? argument->battleCharacter : argument->sharedBattleCharacter.get();
    return &thisRun::characters().detailBattleCharacter;
}

void BattleCharacterDetail::initModel() {
    auto* const model = parts::CharacterModel::create();
    get3dLayer()->addChild(model);
    model->initWithData(_fighter->master);
    model->animateBasic(parts::AnimBattleDefault, nullptr, 0);
    Vec3 chest;
    getCamera()->setPosition3D(findChest(model, chest) ? chest + CAMERA_FROM_CHEST : CAMERA_WITHOUT_CHEST);
    getCamera()->setRotation3D(CAMERA_ROTATION);
}

void BattleCharacterDetail::initStatus() {
    _status->setBattleCharacterData(_fighter);
    if (_fighter->produce) _status->setProduceTitle(_fighter->produce->produceTitle);
    _status->setVisiableChangeNameNode(_fighter->userId == player().auth.userId);
    _status->setHandler("_buttonEditName", [this] { rename(); });

    auto* const license = _layout->getVariableAs<parts::ButtonYellow*>("_partsButtonYellowLicense");
    license->setTextImage("2d/common/09_text/btn/battlechara_text_btn_p_license.png");
    // Reads _fighter at the tap instead of capturing it, since a later lookup may have replaced
    // the pointer.
    license->setTapCallback([this] {
        auto* const card = parts::PopupBattleCharacterInfo::createFromCCB();
        card->setParameter(_fighter, parts::PopupBattleCharacterInfo::OWN);
        card->open(this);
    });
}

void BattleCharacterDetail::initPages(bool isEditable) {
    // Gets no data yet. setBattleCharacterStatus fills it, because runes change what it shows,
    // while the skills and the deck are filled once below.
    _graphTable = parts::BattleCharacterParameterGraphTable::create();
    auto* const skills = parts::BattleCharacterSkillTable::create();
    skills->setSkillData(_fighter);
    auto* const deck = parts::BattleCharacterProduceDeckTable::create();
    deck->setTranningData(_fighter->produceDeck);
    deck->isViewOnly = !isEditable;

    SceneNode* const area = _layout->getVariable("skillListTable");
    _pageView = ScrollPageView::create();
    _pageView->setContentSize(area->getContentSize());
    _pageView->onPageChangedCallback = [this](ScrollPageView*, int) { updatePageView(); };
    area->addChild(_pageView);
    for (SceneNode* const part : std::initializer_list<SceneNode*>{_graphTable, skills, deck}) {
        _pageView->addPage(parts::createHolder(part->getContentSize(), part));
    }

    _dots = make<parts::PagerDot>();
    _dots->setSpacing(DOT_SPACING);
    _dots->setup(PAGE_COUNT, parts::ACTIVE_ICON_FILE, parts::INACTIVE_ICON_FILE);
    _layout->getVariable("pagerDotNode")->addChild(_dots);
}

void BattleCharacterDetail::showThemeEventBonus() {
    const auto* const event = parameter::EventManager::getInstance()->getActiveThemeEvent();
    // Stays 0 without an active theme event, so past the return below the event is not null.
    const float bonus = event ? _fighter->findEventBonusValueByEventId(event->event->eventId) : 0;
    if (bonus <= 0) return;
    _status->setThemeEventBonus(event, bonus);
    _graphTable->setThemeEventBonus(event, bonus);
}

void BattleCharacterDetail::updatePageView() {
    const int page = _pageView->getCurPageIndex();
    if (!ASSERTED(page >= 0 && page < PAGE_COUNT)) return;
    _dots->setCurrentIndex(page);
    // With three pages, page 0 has only the right arrow, page 1 has both and page 2 has only the
    // left one.
    showMembers(_layout, page > 0, {"_ccbNodeArrowLeft"});
    showMembers(_layout, page < PAGE_COUNT - 1, {"_ccbNodeArrowRight"});
    _layout->setLabelText("_tableName", "%s", PAGE_TEXT[page]);
}

void BattleCharacterDetail::setBattleCharacterStatus() {
    // He may have been dismissed.
    if (_ownId != 0) _fighter = player().findBattleCharacterById(_ownId);
    // The graph table is null until initPages has run, and the fighter is null once dismissed. In
    // the latter case the old values stay on screen, and comeBack leaves the scene.
    if (!_graphTable || !_fighter) return;
    _graphTable->setBattleCharacterData(_fighter);
    lockUnlessRunesAreOpen(_runeEditButton);
    if (!_fighter->isOtherUserCharacter() && !parameter::user::release_condition::rune()) _graphTable->setDisableRuneEdit();
}

// Splits the answer in two: bookName stores the name even if the scene has gone, while the label
// is changed only through the callback bound to the scene. The id is captured because the
// fighter's pointer may not last until the answer.
void BattleCharacterDetail::rename() {
    const auto show = whileAlive(this, [this](const std::string& name) { _status->setBattleCharacterName(name); });
    const auto send = [id = _fighter->userBattleCharacterId, show](const std::string& name) {
        auto* const request = api::BattleCharacterNameChange::create();
        request->_onSuccess = [id, show, name](const std::string&, VariantValue&) {
            bookName(id, name);
            show(name);
        };
        request->request(name, id);
    };
    parts::PopupBattleCharacterNameEntry::create(_fighter->name, send)->open();
}

// --- Runes. Coming back from them shows the fighter anew.

void BattleCharacterDetail::runeEdit() { RuneTop::pushScene(_fighter->userBattleCharacterId); }

// Shows three texts in turn, then asks for a tap on the rune button. Setting _mask is also what
// sends that tap to tutorialRuneEdit.
void BattleCharacterDetail::startRuneTutorial() {
    std::vector<std::string> texts;
    for (const int index : {0, 1, 2}) texts.push_back(TutorialRuneController::getTutorialText(index));
    _mask = parts::RuneTopTutorialState::beginOn(this);
    _mask->showTextBox(
        texts,
        [this] {
            _mask->hide();
            _mask->askForTap(_layout->getVariable("_nodeEditRune"));
        },
        0);
}

void BattleCharacterDetail::tutorialRuneEdit() {
    // Also when no runes come, the player is not held here.
    std::exchange(_mask, nullptr)->removeFromParent();
    // The rune scene opens only when the runes have come, and their ids travel there in the
    // tutorial state.
    TutorialRuneController::getTutorialRune(whileAlive(this, [this](const std::vector<int64_t>& runeIds) {
        RuneTop::pushScene(_fighter->userBattleCharacterId, std::make_unique<parts::RuneTopTutorialState>(runeIds));
    }));
}

}  // namespace talvek::scene
