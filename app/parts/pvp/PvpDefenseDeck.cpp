/*
 * Lets the player edit his arena decks and choose the one that defends him. The deck view shows
 * the pages, and a tap on it swaps the layout for the picker, whose choice goes back into the
 * current page. Deciding asks for confirmation, sends the current deck, and stores all decks
 * locally only after success. Fighters are carried as ids across the request and looked up again
 * afterwards. setup must follow init before the decks can be shown.
 */
#include "app/parts/pvp/PvpDefenseDeck.h"

#include <algorithm>

#include "app/AppData.h"
#include "app/api/pvp/ApiPvp.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/Layers.h"
#include "app/parts/battlePreparation/BattleCharacterSelect.h"
#include "app/parts/battlePreparation/BattlePreparationDeck.h"
#include "app/parts/character/PopupBattleCharacterInfo.h"
#include "app/parts/pvp/DefenseQuestion.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "app/scene/SceneManager.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/widget/Control.h"

namespace talvek::parts {

using Deck = PvpDefenseDeck::Deck;

namespace {

constexpr int DECK_SIZE = 4;
constexpr float DESIGN_WIDTH = 320;
constexpr float SECONDS_WITHOUT_INPUT = 0.5f;

// Gives one entry for each id in the same order, so every fighter keeps his place in the deck.
Deck findFighters(const std::vector<int64_t>& ids) {
    Deck deck;
    for (const int64_t id : ids) deck.push_back(player().findBattleCharacterById(id));
    return deck;
}

// With three decks and defenseIndex 1, deck 1 is stored as the defence and decks 0 and 2 as
// ordinary ones. The list is saved once, after all of them are set.
void saveDecks(const std::vector<std::vector<int64_t>>& decks, int defenseIndex) {
    for (int i = 0; i < int(decks.size()); ++i) {
        if (i == defenseIndex)
            appData().setPvpDefenseDeck(findFighters(decks[i]), i);
        else
            appData().setPvpDeck(findFighters(decks[i]), i);
    }
    appData().savePvpDeckList();
}

void showFighter(const parameter::user::BattleCharacter* fighter) {
    PopupBattleCharacterInfo::show(fighter, PopupBattleCharacterInfo::OWN, layer::POPUP);
}

}  // namespace

bool PvpDefenseDeck::init() {
    if (!BuilderPart::init("ccbi/parts/pvp/PvpDefenseDeck.ccbi")) return false;
    addDeckView();
    addPicker();
    layout()->getVariableAs<ButtonReturn*>("_closeButton")->returnCallback = [this] { close(); };
    setDecideButtonEnable(false);
    setHandler("decide", [this] { onTappedDecideButton(); });
    setHandler("btcharaListBtn", [] { scene::Manager::getInstance()->pushScene("BattleCharacterList"); });
    blockTouchEvent();
    return true;
}

void PvpDefenseDeck::addDeckView() {
    SceneNode* const holder = layout()->getVariable("_deckNode");
    // The layout is made for a width of 320, so the deck moves by half of what the screen has
    // beyond that: 40 to the right on a screen 400 wide.
    holder->setPositionX(holder->getPositionX() + (Engine::getInstance()->visibleSize().width - DESIGN_WIDTH) / 2);
    _deckView = BattlePreparationDeck::create();
    holder->addChild(_deckView);
    _deckView->_targetType = LeaderSkillTarget::PVP;
    _deckView->_pageChangedCallback = [this](auto*) { setDecideButtonEnable(true); };
    _deckView->_tapCallback = [this](const Deck& deck, ThumbnailBattleCharacter* thumbnail, ThumbnailBase::TapCase tapCase) {
        if (tapCase == ThumbnailBaseDelegate::TAP) openPicker(deck);
        if (tapCase == ThumbnailBaseDelegate::LONG_TAP) showFighter(thumbnail->getThumnailCharacterInfo());
    };
}

void PvpDefenseDeck::addPicker() {
    _picker = BattleCharacterSelect::createFromCCB();
    // A child of the editor, not of the layout, or it would vanish when showPicker hides the
    // layout.
    addChild(_picker);
    _picker->setVisible(false);
    _picker->setup(DECK_SIZE, false);
    _picker->_returnCallback = [this] { showPicker(false); };
    _picker->_decideCallback = [this](const Deck& deck) {
        showPicker(false);
        _deckView->setCurrentDeck(deck);
    };
}

void PvpDefenseDeck::setup() {
    _deckView->setup(DECK_SIZE, "투기장 덱", true);
    _deckView->setPvpDeckList();
    _deckView->setCurrentDeck(appData().getPvpDefenseDeckIndex());
    // Comes after the decks are set, so that a page change reported on the way does not leave the
    // button on.
    setDecideButtonEnable(false);
    _picker->_battleRestrictionType = parameter::master::BattleRestrictionType::UNIQUE_CHARACTER;
}

void PvpDefenseDeck::close() {
    // The callback runs while the editor is still in the scene. Removal may destroy the editor, so
    // nothing may follow it.
    call(_closedCallback);
    removeFromParent();
}

// Before the picker's table asks for its fighters.
void PvpDefenseDeck::onEnter() {
    // On a return, for example from the character list, the fighters may have changed, so both
    // views look them up again. The first time there is nothing to renew.
    if (_hasEntered) {
        _deckView->findFightersAgain();
        _picker->findFightersAgain();
    }
    BuilderPart::onEnter();
}

void PvpDefenseDeck::onEnterTransitionDidFinish() {
    BuilderPart::onEnterTransitionDidFinish();
    // Called on every entry, whereas the pause in input below belongs to the first one only.
    call(_enteredCallback);
    if (std::exchange(_hasEntered, true)) return;
    // A hasty second tap does nothing. Not at once: the button that opened the editor switches the input on after its work.
    const auto switchInput = [this](bool isOn) {
        _isInputOff = !isOn;
        Engine::getInstance()->dispatcher()->setEnabled(isOn);
    };
    // A delay of 0 puts this off to the next update, and input comes back after half a second.
    scheduleOnce([switchInput](float) { switchInput(false); }, "inputOff", 0);
    scheduleOnce([switchInput](float) { switchInput(true); }, "inputOn", SECONDS_WITHOUT_INPUT);
}

void PvpDefenseDeck::onExit() {
    // Leaving within that half second could keep "inputOn" from running, and the dispatcher would
    // stay off for the whole app. The flag makes sure that only a pause begun here is ended here.
    if (std::exchange(_isInputOff, false)) Engine::getInstance()->dispatcher()->setEnabled(true);
    BuilderPart::onExit();
}

void PvpDefenseDeck::openPicker(const Deck& deck) {
    showPicker(true);
    // The picker starts from the deck as it stands, empty slots included, and is refreshed only
    // when all slots are set.
    for (size_t slot = 0; slot < deck.size(); ++slot) _picker->setSlot(int(slot), deck[slot]);
    _picker->updateView();
    _picker->sort(false);
    setDecideButtonEnable(true);
}

void PvpDefenseDeck::showPicker(bool isShown) {
    _picker->setVisible(isShown);
    layout()->setVisible(!isShown);
}

void PvpDefenseDeck::setDecideButtonEnable(bool isEnabled) { layout()->getVariableAs<Control*>("decide")->setEnabled(isEnabled); }

// One list for each page, with 0 for an empty slot so that places are kept: fighters 7, none, 9
// become {7, 0, 9}.
std::vector<PvpDefenseDeck::DeckIds> PvpDefenseDeck::getDeckIds() const {
    std::vector<DeckIds> decks(_deckView->getDeckNum());
    for (size_t page = 0; page < decks.size(); ++page)
        for (const auto* const fighter : _deckView->getDeck(int(page)))
            decks[page].push_back(fighter ? fighter->userBattleCharacterId : 0);
    return decks;
}

void PvpDefenseDeck::onTappedDecideButton() {
    const Deck deck = _deckView->getCurrentDeck();
    // Empty slots are null and do not count: four slots with one null make 3 fighters.
    const size_t fighters = deck.size() - std::count(deck.begin(), deck.end(), nullptr);
    pvp::confirmDefense(fighters, "최소 1체는 편성해주세요.", whileAlive(this, [this] { onDecidedDeck(); }));
}

void PvpDefenseDeck::onDecidedDeck() {
    const auto tell = whileAlive(this, [this](const Deck& deck) { call(_decidedCallback, deck); });
    auto* const request = api::PvpDeckUpdate::create();
    // Ids and page are taken when the request is sent, so later edits do not change what is
    // stored. Storing does not need the editor and happens even if it has been closed; only `tell`
    // checks for it.
    request->_onSuccess = [tell, decks = getDeckIds(), index = _deckView->getCurrentPage()](auto&&...) {
        saveDecks(decks, index);
        tell(findFighters(decks[index]));
    };
    request->request(_deckView->getCurrentDeck());
}

}  // namespace talvek::parts
