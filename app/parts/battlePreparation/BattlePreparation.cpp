/*
 * Puts the player's deck, the enemy's deck and a fighter picker on one screen, and carries the
 * party between them. A tap on a player slot copies the current deck into the picker, which then
 * takes the decks' place; the picker's choice comes back through `onPicked`, and `applyDeck`
 * writes it to the player deck. `_isLocked` stops slot taps and closing, while `_isDecided` stops
 * a second decision, so the two are set and cleared at different moments. The restriction and the
 * theme event have to be set before `setupSlot` and `setDeck`, which read them. Starting the
 * battle and removing the screen are left to the owner's callbacks.
 */
#include "app/parts/battlePreparation/BattlePreparation.h"

#include <algorithm>

#include "app/AppData.h"
#include "app/api/pvp/ApiPvp.h"
#include "app/api/quest/ApiQuest.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/ControlButton.h"
#include "app/parts/Loading.h"
#include "app/parts/battlePreparation/BattleCharacterSelect.h"
#include "app/parts/battlePreparation/BattlePreparationDeck.h"
#include "app/parts/cell/TapListener.h"
#include "app/parts/character/PopupBattleCharacterInfo.h"
#include "app/parts/event/ThemeEventBattleBonus.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/base/Text.h"
#include "engine/base/Variant.h"
#include "engine/event/Listeners.h"
#include "engine/widget/Control.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/Localized.h"
#include "lib/cc/BuilderNode.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace master = parameter::master;

namespace {

// A larger request fails the check in `setupSlot` and is cut to these: 7 player slots become 5.
constexpr int MAX_PLAYER_SLOTS = 5, MAX_ENEMY_SLOTS = 4;
// Taken off an extra area's id to get the number in the deck's name: area 203 gives 3.
constexpr int FIRST_EXTRA_AREA_BASE = 200;
// Integer division leaves the kind in front: 300012 / 100000 is 3, a monster, while 100101 /
// 100000 is 1 and is not.
constexpr int IDS_PER_KIND = 100000, MONSTER_KIND = 3;

// The tutorial's party: the one that the player raised, and two companions.
constexpr int TUTORIAL_HERO = 100101, FIRST_COMPANION = 102801, SECOND_COMPANION = 102501;
// `advanceTutorial` goes through these by adding one, so their order is the order of the guide.
// They start at 1 because a `_tutorialStep` of 0 means that no guided party is being made.
enum TutorialStep { TAP_SLOT = 1, PICK_FIRST, PICK_SECOND, CONFIRM_DECK };
constexpr float GUIDE_Y = 80;

void showEnemy(const parameter::user::BattleCharacter& enemy, bool isLarge) {
    const bool isMonster = enemy.master->characterId / IDS_PER_KIND == MONSTER_KIND;
    auto* const popup = PopupBattleCharacterInfo::createFromCCB();
    popup->_isLargeThumbnail = isLarge;
    popup->setParameter(&enemy, isMonster ? PopupBattleCharacterInfo::ENEMY : PopupBattleCharacterInfo::OTHER);
    popup->open();
}

}  // namespace

// Has to succeed before any other call, since the setters use the layout, both decks and the
// picker made here without checking them. When the layout does not load it returns before looking
// anything up in it.
bool BattlePreparation::init(ModeType mode, const master::QuestStage* stage) {
    _mode = mode;
    _questStage = stage;
    appData().addFileDataCache("ccbi/parts/commmon/CharacterRankIcon.ccbi");
    if (!BuilderPart::init("ccbi/parts/battle/BattlePreparation.ccbi")) return false;

    _playerDeck = BattlePreparationDeck::create();
    layout()->getVariable("_nodePlayer")->addChild(_playerDeck);
    _enemyDeck = BattlePreparationDeckCell::create();
    layout()->getVariable("_nodeEnemy")->addChild(_enemyDeck);
    showMembers(layout(), false, {"_playerName", "_rivalName", "outEffectNode"});

    // The sound of a decision is played by `runDecideAniamtion`, so the button itself stays silent
    // and a party that `decide` turns down does not get that sound.
    layout()->getVariableAs<ControlButton*>("_decideButton")->soundKind = ControlButton::SILENT;
    setHandler("_decideButton", [this] { decide(); });
    layout()->getVariableAs<ButtonReturn*>("_returnButton")->returnCallback = [this] { close(); };
    addCharacterSelect();

    const bool isProduce = mode == ModeType::PRODUCE;
    showMembers(layout(), isProduce, {"_elementSprite"});
    showMembers(layout(), !isProduce, {"energyNode"});
    layout()->setSpriteTexture("_energyIcon", "2d/common/header/common_header_icon_%s.png",
                               mode == ModeType::VERSUS ? "arena_p" : "stamina");
    if (isProduce) {
        _characterSelect->setProduceMode();
        // The energy display is hidden in this mode, so the caption moves to the middle of the
        // button, at half its content size.
        layout()->getVariable("_decideButtonText")->setPosition(Vec2(getButtonNode()->getContentSize()) / 2);
    }

    addModalListener(this, [this](Touch*) { return isVisible(); });
    return true;
}

void BattlePreparation::addCharacterSelect() {
    _characterSelect = BattleCharacterSelect::createFromCCB();
    _characterSelect->setVisible(false);
    addChild(_characterSelect);
    // The picker's visibility tells which view is up: from the picker the player goes back to the
    // decks, otherwise the whole screen closes.
    _characterSelect->_returnCallback = [this] { _characterSelect->isVisible() ? showPicker(false) : close(); };
    _characterSelect->_reloadCallback = [this] { reloadSupport(); };
    _characterSelect->_decideCallback = [this](const BattleDeck& deck) { onPicked(deck); };
    _characterSelect->_tabCallback = [this](bool ownCharacters) { switchTab(ownCharacters); };
}

// Before the picker's table asks for its fighters. Those of a run are not the player's yet.
void BattlePreparation::onEnter() {
    // `std::exchange` returns the old value, so the first entry skips this and later ones, such as
    // the return from the detail page, run it. The deck finds its fighters first, because the
    // restriction marks and the bonus total are worked out from them.
    if (std::exchange(_hasEntered, true) && _mode != ModeType::PRODUCE) {
        _playerDeck->findFightersAgain();
        _playerDeck->setBattleCharacterRestricitionConditionList(_restrictionConditions, _restrictionMaskLayout);
        culculateThemeEventBonus();
        _characterSelect->findFightersAgain();
    }
    BuilderPart::onEnter();
}

void BattlePreparation::onEnterTransitionDidFinish() {
    BuilderPart::onEnterTransitionDidFinish();
    call(_enterCallback);
}

// --- Set-up.

void BattlePreparation::showName(const char* label, const std::string& name) {
    layout()->setLabelText(label, name);
    showMembers(layout(), true, {label});
}

// `restriction` must not be null. The picker gets the conditions at once, the player deck not
// until `setDeck` or a later `onEnter`. Each call adds another button, so call it once.
void BattlePreparation::setQuestBattleCharacterRestriction(const master::QuestBattleCharacterRestriction* restriction) {
    _restrictionPopText = restriction->popText;
    _restrictionMaskLayout = restriction->thumbnailCcbiPath;
    _restrictionConditions = rules().getBattleCharacterRestrictionConditionPtrList(restriction->restrictionConditionGroupId);
    _characterSelect->setBattleCharacterRestricitionConditionList(_restrictionConditions, _restrictionMaskLayout);
    addRestrictionButton();
}

void BattlePreparation::addRestrictionButton() {
    BuilderNode* const button = BuilderNode::createFromFile("ccbi/parts/battle/BattlePreparationDeckCellLimitedBtn.ccbi");
    button->setHandler("_button", [this] { PopupUtil::showTextPopup(localized(Localized::CONFIRM), _restrictionPopText); });
    layout()->getVariable("_restrictionButtonNode")->addChild(button);
}

// A null event is passed on to the picker and the deck too. `_totalBonus` is made only for an
// event with bonus characters and is null otherwise, which `culculateThemeEventBonus` relies on.
void BattlePreparation::setThemeEvent(const master::ThemeEvent* event) {
    _themeEvent = _characterSelect->_themeEvent = event;
    _playerDeck->setThemeEvent(event);
    if (!event || !event->hasThemeEventBonusCharacter()) return;
    _totalBonus = ThemeEventBattlePreparationTotalBonus::create();
    _totalBonus->setIconTexture(event);
    _totalBonus->setBonusValue(0);
    layout()->getVariable("_eventBonusNode")->addChild(_totalBonus);
}

// Reads the total from the deck as it stands, so a caller changes the deck first and calls this
// afterwards.
void BattlePreparation::culculateThemeEventBonus() {
    if (_totalBonus) _totalBonus->setBonusValue(_playerDeck->getTotalEventBonusValue());
}

void BattlePreparation::setupSlot(int playerSlotNumber, int enemySlotNumber, bool useSupporter, bool enemyLeaderBadge,
                                  bool enemyLarge, bool enemyLeaderSkill) {
    if (!ASSERTED(playerSlotNumber <= MAX_PLAYER_SLOTS)) playerSlotNumber = MAX_PLAYER_SLOTS;
    if (!ASSERTED(enemySlotNumber <= MAX_ENEMY_SLOTS)) enemySlotNumber = MAX_ENEMY_SLOTS;
    // The picker and the deck get the same count, after the cut, because `onSlotTouched` copies
    // slot by slot from one to the other.
    _characterSelect->setup(playerSlotNumber, useSupporter);
    _playerDeck->_targetType = getTargetType();
    // The name is worked out here, once: a theme event set later would not turn a quest deck's
    // name into the event's.
    _playerDeck->setup(playerSlotNumber, getDeckName(), true);
    _playerDeck->_tapCallback = [this](const BattleDeck& deck, auto* thumbnail, TapCase tapCase) {
        onSlotTouched(deck, thumbnail, tapCase);
    };

    _enemyDeck->_slotNumber = enemySlotNumber;
    _enemyDeck->_showLeaderBadge = enemyLeaderBadge;
    _enemyDeck->_isLarge = enemyLarge;
    _enemyDeck->_showLeaderSkill = enemyLeaderSkill;
    _enemyDeck->_showSupporterMark = false;
    _enemyDeck->_isEditable = false;
    _enemyDeck->setLeaderSkillTargetType(getTargetType());
    // `enemyLarge` is captured by value, as the parameter is gone when a tap arrives. An empty
    // slot has no fighter and shows nothing.
    _enemyDeck->_tapCallback = [enemyLarge](ThumbnailBattleCharacter* thumbnail, TapCase tapCase) {
        const BattleCharacter* const enemy = thumbnail->getThumnailCharacterInfo();
        if (enemy && tapCase == TapCase::LONG_TAP) showEnemy(*enemy, enemyLarge);
    };
}

void BattlePreparation::setDeck(const BattleDeck& deck) {
    _playerDeck->setDeck(deck, 0);
    _playerDeck->setBattleCharacterRestricitionConditionList(_restrictionConditions, _restrictionMaskLayout);
    culculateThemeEventBonus();
}

void BattlePreparation::setPvpCharacterDeck(int index) {
    // The stored decks have to be in place before `index` can choose one. The page chosen is also
    // the one under which `applyDeck` saves.
    _playerDeck->setPvpDeckList();
    _playerDeck->setCurrentDeck(index);
}

void BattlePreparation::addMyCharacter(Slot slot, BattleCharacter* character) {
    _playerDeck->addCharacter(slot, character);
    culculateThemeEventBonus();
}

void BattlePreparation::setReturnButtonEnabled(bool enabled) {
    layout()->getVariableAs<ButtonReturn*>("_returnButton")->getVariableAs<Control*>("_returnButton")->setEnabled(enabled);
}

// Positions are lost here: fighters in slots 0 and 2 come out at 0 and 1, so an index into the
// result is not a slot number.
BattleDeck BattlePreparation::makePlayerDeck() const { return withoutGaps(_playerDeck->getCurrentDeck()); }

BattleDeck BattlePreparation::makeEnemyDeck() const { return withoutGaps(_enemyDeck->getDeck()); }

LeaderSkillTarget BattlePreparation::getTargetType() const {
    if (_mode == ModeType::VERSUS) return LeaderSkillTarget::PVP;
    return _mode == ModeType::EXTRA_QUEST ? LeaderSkillTarget::EXTRA_QUEST : LeaderSkillTarget::ALL;
}

std::string BattlePreparation::getDeckName() const {
    // Without a stage there is no area, and the cases below have to do without one: the extra
    // quest then shows the number 0.
    const master::QuestArea* const area = _questStage ? rules().findQuestArea(_questStage->questAreaId) : nullptr;
    switch (_mode) {
        case ModeType::QUEST:
            if (_themeEvent) return "이벤트 덱";
            return area && area->areaType == master::QuestArea::Type::BOOST ? "강화옥 퀘스트 덱" : "퀘스트 덱";
        case ModeType::VERSUS: return "투기장 덱";
        case ModeType::EXTRA_QUEST: return format("황천 덱:%d", area ? area->questAreaId - FIRST_EXTRA_AREA_BASE : 0);
        case ModeType::PRODUCE: return "수행 배틀 덱";
        case ModeType::CHALLENGE_QUEST: return "잔경의 신전 덱";
    }
    // Each enumerator returns above, so this is reached only by a value outside the enum.
    return "";
}

// --- Choosing the party.

void BattlePreparation::showPicker(bool visible) {
    // The picker and the decks are shown in turn, never together; the return callback depends on
    // this.
    _characterSelect->setVisible(visible);
    showMembers(layout(), !visible, {"_deckNode"});
}

void BattlePreparation::onSlotTouched(const BattleDeck& deck, ThumbnailBattleCharacter* thumbnail, TapCase tapCase) {
    if (!isVisible() || _isLocked) return;
    // During the tutorial a long tap does nothing, since the detail page would lead the player
    // away from the guide.
    if (tapCase == TapCase::LONG_TAP && !_tutorialMask) showDetail(*thumbnail);
    if (tapCase != TapCase::TAP) return;

    // Empty slots are sent as well, as null, so that nothing remains in the picker from a choice
    // that was given up.
    for (size_t slot = 0; slot < deck.size(); ++slot) _characterSelect->setSlot(int(slot), deck[slot]);
    showPicker(true);
    _characterSelect->updateView();
    if (_mode != ModeType::PRODUCE) _characterSelect->sort(false);
    // Comes last because the next step looks for a companion's thumbnail in the table that was
    // just filled.
    if (_tutorialStep == TAP_SLOT) advanceTutorial();
}

// A run's fighters are not yet the player's, so they get a popup instead of the detail page. That
// page receives the original record, not the one the thumbnail shows, and `onEnter` looks the
// fighters up again on return.
void BattlePreparation::showDetail(const ThumbnailBattleCharacter& thumbnail) {
    const BattleCharacter* const shown = thumbnail.getThumnailCharacterInfo();
    if (!shown) return;
    if (_mode != ModeType::PRODUCE) {
        auto* const argument = scene::createArgument<scene::BattleCharacterDetailArgument>();
        argument->battleCharacter = thumbnail.getThumnailCharacterOriginalInfo();
        return scene::Manager::getInstance()->pushScene("BattleCharacterDetail", argument);
    }
    auto* const popup = PopupBattleCharacterInfo::createFromCCB();
    popup->setParameter(shown, PopupBattleCharacterInfo::OTHER);
    const BattleCharacter* const leader = _characterSelect->getLeaderCharacter();
    if (leader && leader->master == shown->master) popup->setRankVisible(false);
    popup->open();
}

void BattlePreparation::onPicked(const BattleDeck& deck) {
    // A changed defense deck is applied only after the player agrees and the request succeeds.
    // Until then the picker stays open and the deck is as before. The lambdas copy `deck`, because
    // the reference does not outlive this call.
    if (!isDefenseDeckChanged(deck)) return applyDeck(deck);
    const auto update = [this, deck](PopupFrame* popup) {
        auto* const request = api::PvpDeckUpdate::create();
        request->_onSuccess = whileAlive(this, [this, deck, closePopup = popup->closer()](const std::string&, VariantValue&) {
            closePopup();
            applyDeck(deck);
        });
        request->request(deck);
    };
    PopupUtil::showYesNoPopup(localized(Localized::CONFIRM), "방어 덱이 변경됩니다. 변경하시겠습니까?", whileAlive(this, update));
}

bool BattlePreparation::isDefenseDeckChanged(const BattleDeck& deck) const {
    if (_mode != ModeType::VERSUS || !scene::TutorialManager::getInstance()->isEndedPvpDefenseDeckTutorial()) return false;
    if (getCurrentDeckIndex() != appData().getPvpDefenseDeckIndex()) return false;
    // Gaps do not count: fighters in slots 0 and 2 equal the same two in slots 0 and 1, so moving
    // an empty slot asks nothing.
    return withoutGaps(appData().getPvpDefenseDeck()) != withoutGaps(deck);
}

void BattlePreparation::applyDeck(const BattleDeck& deck) {
    // The old supporter goes before the new deck arrives; the other way round, this would take out
    // one that was just picked.
    clearSupporter();
    _playerDeck->setCurrentDeck(deck);
    culculateThemeEventBonus();
    showPicker(false);
    if (_mode == ModeType::VERSUS) {
        // Reads the deck back from the screen and stores it under the open page, then saves the
        // list. Other modes store nothing here.
        appData().setPvpDeck(_playerDeck->getCurrentDeck(), getCurrentDeckIndex());
        appData().savePvpDeckList();
    }
    if (_tutorialStep >= CONFIRM_DECK) tutorialFocusDecide(true);
}

void BattlePreparation::switchTab(bool ownCharacters) {
    _characterSelect->switchTab(ownCharacters);
    _characterSelect->updateView();
    _characterSelect->sort(true);
    // An empty list is asked for again whenever the supporter tab is opened; once supporters have
    // arrived, switching tabs asks for nothing.
    if (!ownCharacters && _supporterList.empty()) _characterSelect->requestSupporterReload();
}

void BattlePreparation::reloadSupport() {
    const auto show = whileAlive(this, [this](const std::vector<std::shared_ptr<BattleCharacter>>& supporters) {
        // `_supporterList` keeps the supporters alive for the decks, so they leave the deck and
        // the picker's slots before the list is replaced. An empty answer keeps the previous list,
        // which is then shown again.
        clearSupporter();
        _characterSelect->clearSupport();
        if (!supporters.empty()) _supporterList = supporters;
        _characterSelect->setSupportCharacterList(_supporterList);
        _characterSelect->sort(true);
    });
    Loading::show();
    auto* const request = api::QuestSupporterListGet::create();
    request->_onFailure = [](const std::string&, VariantValue&, int) { Loading::remove(); };
    // The tab asks again when it is opened empty.
    request->_onGivenUp = whileAlive(this, [this] {
        _characterSelect->endRecast();
        if (_supporterList.empty()) switchTab(true);
    });
    // The loading display is removed outside `show`, which is tied to this screen, so that it also
    // goes away when the screen has gone before the answer.
    request->_onGotResponse = [show](auto&& supporters) {
        Loading::remove();
        show(supporters);
    };
    request->request();
}

// --- Opened, decided, closed.

void BattlePreparation::open() {
    _isLocked = true;
    runAnimation(_mode == ModeType::VERSUS || _mode == ModeType::PRODUCE ? "in_vs" : "in_vs_quest", [this] {
        layout()->getVariableAs<BuilderNode*>("vs")->runAnimation("idling");
        // Not simply false: `decide` does not look at `_isLocked`, so a decision can fall during
        // the animation, and its lock must survive the end of it.
        _isLocked = _isDecided;
    });
    _playerDeck->startInAnimation(false);
    _enemyDeck->startInAnimation(true);
}

void BattlePreparation::decide() {
    if (_isDecided) return;
    const BattleDeck deck = makePlayerDeck();
    if (deck.empty()) return AlertMessage::showInMiddle("덱이 비어있습니다.");
    for (const BattleCharacter* const character : deck) {
        for (const auto* const condition : _restrictionConditions) {
            // A condition that matches bars the fighter, so one match with one fighter is enough
            // to turn the party down.
            if (!condition->checkBattleCharacter(character)) continue;
            PopupUtil::showTextPopup(localized(Localized::CONFIRM),
                                     "이 배틀에 데려갈 수 없는\n캐릭터가 포함되어 있습니다.\n덱을 다시 조합해 주세요.");
            return;
        }
    }
    // Without a callback the decision stands. If the owner returns false, both flags are cleared
    // and the player can go on; if true, they stay set. They are written after the callback
    // returns, so clearing them inside it has no effect when it returns true.
    _isLocked = _isDecided = !_decideCallback || call(_decideCallback);
}

// Leaves the button disabled and the effect showing until `cancelDecideAniamtion` undoes both. The
// tutorial's mask is lifted first, as its work ends with the decision.
void BattlePreparation::runDecideAniamtion(std::function<void()> callback) {
    if (_tutorialMask) {
        _tutorialMask->letAll();
        _tutorialMask->hide();
    }
    Audio::getInstance()->playSE("se_4006");
    showMembers(layout(), true, {"outEffectNode"});
    runAnimation("out_vs", std::move(callback));
    layout()->getVariableAs<Control*>("_decideButton")->setEnabled(false);
}

void BattlePreparation::cancelDecideAniamtion() {
    showMembers(layout(), false, {"outEffectNode"});
    layout()->getVariableAs<Control*>("_decideButton")->setEnabled(true);
}

void BattlePreparation::close() {
    if (_isLocked) return;
    if (!isVisible() && _hiddenReturnCallback) return call(_hiddenReturnCallback);
    // The owner may remove the screen in `_closeCallback`; this reference keeps it alive until the
    // function has returned.
    const RefPtr<BattlePreparation> kept(this);
    _playerDeck->startOutAnimation(true);
    layout()->getVariable("vs")->stopActions();
    stopActions();
    // Locked before the callback, so that a second tap on return cannot close it again.
    _isLocked = true;
    clearSupporter();
    call(_closeCallback, true);
}

// --- The tutorial.

void BattlePreparation::startTutorial() {
    if (!ASSERTED(!_tutorialMask)) return;
    _tutorialMask = TutorialMask::create();
    addChild(_tutorialMask);
    // At other points of the tutorial the decide button is just pointed at; `_tutorialStep` stays
    // 0 and the party is left alone.
    if (!scene::TutorialManager::getInstance()->isEqual(scene::TutorialManager::GO_TO_QUEST)) return tutorialFocusDecide(false);

    _tutorialStep = TAP_SLOT;
    _characterSelect->_guideCallback = [this] { advanceTutorial(); };
    const BattleDeck heroes = player().findBattleCharacterByCharacterId(TUTORIAL_HERO);
    // The hero takes slot 0, which is null if the player has none, and so the guide points at slot
    // 1 next.
    _playerDeck->setCurrentDeck(BattleDeck{heroes.empty() ? nullptr : heroes.front()});
    std::vector<TutorialMask::Text> texts{{localized(Localized::GUIDE_NOT_ALONE), "doriro_nv_022", 2},
                                          {localized(Localized::GUIDE_JUST_THIS_TIME), "", 1},
                                          {localized(Localized::GUIDE_COMPANIONS), "", 6}};
    const auto pointToSlot = [this] {
        _tutorialMask->hideTextBox(nullptr);
        tutorialFocus(getMyCharacterThumbnail(1));
    };
    _tutorialMask->showTextBox(std::move(texts), pointToSlot, GUIDE_Y);
}

// Called for the slot tap and then for each tap in the picker's table: 1 becomes 2 and points at
// 102801, 3 points at 102501, 4 at the picker's decide button. A companion missing from the table
// is skipped by calling itself, which ends because the step grows each time. Further taps keep
// pointing at that button.
void BattlePreparation::advanceTutorial() {
    if (++_tutorialStep >= CONFIRM_DECK) return tutorialFocus(getSelectionDecideNode()->getParent());
    SceneNode* const companion =
        _characterSelect->findThumbnailBattleCharacter(_tutorialStep == PICK_FIRST ? FIRST_COMPANION : SECOND_COMPANION);
    companion ? tutorialFocus(companion) : advanceTutorial();
}

// Needs the mask that `startTutorial` makes; the other callers get here only once a step has been
// set, which happens after that.
void BattlePreparation::tutorialFocus(SceneNode* node) {
    _tutorialMask->letOnly(node);
    _tutorialMask->showAlert(node, {});
}

// The text is for the return from the picker with the party complete; `startTutorial` asks for the
// pointer alone.
void BattlePreparation::tutorialFocusDecide(bool showText) {
    tutorialFocus(getButtonNode());
    if (!showText) return;
    std::vector<TutorialMask::Text> texts{{localized(Localized::GUIDE_MISSION_READY), "doriro_nv_024", 6}};
    _tutorialMask->showTextBox(
        std::move(texts), [this] { _tutorialMask->hideTextBox(nullptr); }, GUIDE_Y);
}

}  // namespace talvek::parts
