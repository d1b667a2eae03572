/*
 * Runs the three screens before a run: the main character, the companions, and the start with its
 * automatic option. The steps do not call each other; each keeps its own choice, offers it through
 * getters and reports changes or the start through callbacks. The second step holds two views of
 * the decks: _decks has them in full, while the deck view gets a copy without the main character's
 * group. Changes therefore go to _decks first and to the view after that, and saving reads the
 * view.
 */
#include "app/parts/produce/preparation/ProducePreparationSteps.h"

#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "app/parts/ControlButton.h"
#include "app/parts/character/ProduceCharacterPageView.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/common/CharacterInfo.h"
#include "app/parts/event/ThemeEventTop.h"
#include "app/parts/produce/PopupProducePolicy.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "engine/base/Text.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
using parameter::ProduceLocalSave;
using Player = parameter::user::Data;

// An empty slot is no supporter, so null is a valid argument.
bool isSupporter(const parameter::user::ProduceCharacter* character) {
    return character && character->ownerType != parameter::user::ProduceCharacter::OWN;
}

void showEventGuide(int eventId) {
    // The chat is hidden while the guide is open and comes back when it closes.
    ThemeEventTop::showGuide(eventId)->setCloseCallback([] { Chat::getInstance()->setVisible(true); });
    Chat::getInstance()->setVisible(false);
}

}  // namespace

// --- The main character.

bool ProducePreparationStep1::init() {
    if (!BuilderPart::init("ccbi/parts/produce/ProducePreparationStep1.ccbi")) return false;
    _pageView = layout()->getVariableAs<ProduceCharacterPageView*>("_selectMainCharacterPageView");
    // Tap, long tap and sorting share one handler, since after each of them the view may have
    // another character selected.
    _pageView->tapCallback = _pageView->longTapCallback = _pageView->sortCallback = [this](ProduceCharacterPageView* view) {
        setProduceCharacter(view->getSelectedCharacter());
        call(_characterChangedCallback);
    };
    _pageView->setProduceCharacterList(Player::getInstance()->getPlayableCharacterList());
    setHandler("_producePolicyBtn", [this] { showPolicy(); });
    // Sorting waits until the player has answered the question for the order.
    setHandler("sort", [this] { _order.ask(this, [this] { sortPageView(); }); });
    return true;
}

void ProducePreparationStep1::setThemeEvent(const master::ThemeEvent* event) {
    if (!event) return;
    // Copied out so that the button's callback holds a plain number and does not depend on the
    // event object later.
    const int eventId = event->event->eventId;
    _pageView->setThemeEventCharacterEventBonusList(eventId);
    layout()->getVariableAs<CharacterInfo*>("characterInfo")->setThemeEvent(event);
    auto* const button = ControlButton::create();
    button->setBackground(event->themeEventImagePath);
    button->setAnchor({0.5f, 0.5f});
    button->setCallback([eventId](ControlButton*, Control::EventType) { showEventGuide(eventId); });
    layout()->getVariable("_eventNode")->addChild(button);
}

void ProducePreparationStep1::setProduceRecommendLevel(const master::ProduceRecommendLevel* level) {
    layout()
        ->getVariableAs<ProducePreparationRecommendLevel*>("_recommendLevel")
        ->setProduceRecommendLevel(level, ProducePreparationRecommendLevel::A);
}

void ProducePreparationStep1::sortPageView() {
    _pageView->sortPossessionCharacterCell(_order.key, _order.direction);
    layout()->setLabelText("sortLabel", _order.getCaption());
    // Sorting changes the selection, so the character and its info panel are taken from the view
    // again.
    setProduceCharacter(_pageView->getSelectedCharacter());
}

void ProducePreparationStep1::setPageViewProduceCharacter(ProduceCharacter* character) {
    setProduceCharacter(character);
    _pageView->setSelectedCharacter(character);
}

void ProducePreparationStep1::setProduceCharacter(ProduceCharacter* character) {
    // Null is ignored, so once a character is chosen _character does not become null again.
    if (!character) return;
    _character = character;
    layout()->getVariableAs<CharacterInfo*>("characterInfo")->setProduceCharacter(character);
}

void ProducePreparationStep1::showPolicy() const {
    // The policy belongs to the character's data as a main character, so both have to exist before
    // the popup is made.
    if (!_character || !ASSERTED(_character->produceMainCharacter)) return;
    auto* const popup = make<PopupProducePolicy>();
    popup->setGrowthId(_character->produceMainCharacter->growthId);
    popup->open();
}

void ProducePreparationStep1::runInAnimation(bool back) {
    _pageView->setOpacity(0);
    // Ends whatever still runs on the view, such as an earlier fade, so that it can't work against
    // the fade that starts next from opacity 0.
    _pageView->stopActions();
    _pageView->runFadeInAnimation();
    runAnimation(back ? "back_in" : "in");
    if (back) _pageView->reloadPageView();
}

void ProducePreparationStep1::runOutAnimation() {
    _pageView->runFadeOutAnimation(nullptr);
    // Hidden only once the timeline has ended, or the player would not see it leave.
    runAnimation("out", [this] { setVisible(false); });
}

// --- The companions.

bool ProducePreparationStep2::init() {
    if (!BuilderPart::init("ccbi/parts/produce/ProducePreparationStep2.ccbi")) return false;
    layout()->getVariable("_nodeDeck")->addChild(_deckView = make<ProducePreparationDeck>());
    _deckView->_pageCallback = [this] {
        // Turning the page is enough to remember the deck number; the decks themselves are written
        // by saveDeck.
        thisRun::localSave().saveDeckNo(_deckView->getCurrentDeckNo());
        call(_deckChangedCallback);
    };
    loadDeck();
    return true;
}

// Turns the saved ids into characters, slot by slot. It appends to _decks, so it must run just
// once, from init.
void ProducePreparationStep2::loadDeck() {
    ProduceLocalSave::Decks saved;
    thisRun::localSave().loadDeck(&saved);
    // Gives every page an entry in _decks even if fewer were saved; setCurrentDeck and
    // setTutorialDeck index the list without a check.
    saved.resize(ProduceLocalSave::DECK_COUNT);
    for (const auto& ids : saved) {
        ProduceDeck& deck = _decks.emplace_back();
        for (const int32_t id : ids) deck.push_back(Player::getInstance()->findProduceCharacter(id));
    }
    showDecks(thisRun::localSave().loadDeckNo());
}

// Writes the deck on the current page. It loads the saved decks first and replaces a single entry,
// so the others keep what they had, including characters that the view leaves out at the moment.
void ProducePreparationStep2::saveDeck() const {
    ProduceLocalSave::Decks saved;
    thisRun::localSave().loadDeck(&saved);
    const auto deckNo = size_t(_deckView->getCurrentDeckNo());
    // With one deck saved and deck 3 showing, the list grows to three and the second stays empty.
    if (saved.size() < deckNo) saved.resize(deckNo);
    std::vector<int32_t>& ids = saved[deckNo - 1];
    ids.clear();
    // Each slot writes an id, with 0 for an empty one or a supporter, so that the others keep
    // their places: own character 7, a supporter and a gap become 7, 0, 0.
    for (const auto* const character : getCurrentDeck())
        ids.push_back(!character || isSupporter(character) ? 0 : character->master->characterId);
    thisRun::localSave().saveDeck(&saved);
}

void ProducePreparationStep2::showDecks(int deckNo) {
    // Works on a copy, so a companion blanked here is still in _decks and returns when the main
    // character changes.
    std::vector<ProduceDeck> shown = _decks;
    for (ProduceDeck& deck : shown) {
        for (auto*& character : deck) {
            // Compares the group rather than the id, so that other costumes of the main character
            // go too. The slot is set to null and not erased, which keeps the rest in place.
            if (character && _mainCharacter && character->master->characterGroup == _mainCharacter->characterGroup)
                character = nullptr;
        }
    }
    _deckView->setDeckList(shown, deckNo);
}

void ProducePreparationStep2::setThemeEvent(const master::ThemeEvent* event) {
    _themeEvent = event;
    _deckView->setThemeEvent(event);
}

// Needs a character, as null is not checked. The theme event has to be set earlier, because the
// bonus on the thumbnail is worked out only here.
void ProducePreparationStep2::setMainCharacter(const ProduceCharacter* character) {
    _mainCharacter = character->master;
    auto* const thumbnail = layout()->getVariableAs<ThumbnailEventCharacter*>("_partsThumbnailMainCharacter");
    thumbnail->setUserCharacter(character);
    if (_themeEvent)
        thumbnail->setThemeEventBonus(
            _themeEvent->findThemeEventCharacterEventBonus(_mainCharacter->characterId, character->awakenCount));
    const auto* const typeInfo = layout()->getVariableAs<BuilderNode*>("_ccbNodeTypeInfo");
    typeInfo->getVariableAs<BuilderNode*>("_ccbNodeStyle")->setLabelText("_labelType", _mainCharacter->style->name + "타입");
    typeInfo->getVariableAs<BuilderNode*>("_ccbNodeTypeLink")->runAnimation("on");
    _deckView->setMainCharacter(_mainCharacter);
    // Filters all decks again for the new main character and stays on the same page.
    showDecks(_deckView->getCurrentDeckNo());
}

void ProducePreparationStep2::setCurrentDeck(const ProduceDeck& deck) {
    // The order matters: _decks keeps the choice for later filtering, the view shows it, and
    // saveDeck then reads it back from the view.
    _decks[_deckView->getCurrentDeckNo() - 1] = deck;
    _deckView->setCurrentDeck(deck);
    saveDeck();
}

void ProducePreparationStep2::resetSupportCharacterInDeckList() {
    // Nothing has to be saved afterwards, since saveDeck never writes a supporter's id.
    for (ProduceDeck& deck : _decks) std::replace_if(deck.begin(), deck.end(), isSupporter, nullptr);
    showDecks(_deckView->getCurrentDeckNo());
}

// Fills the first deck with the player's first six characters other than the tutorial's. If that
// one is second of ten, the deck gets the first and the third to seventh. The result is shown but
// not saved.
void ProducePreparationStep2::setTutorialDeck() {
    ProduceDeck& deck = _decks.front();
    deck.clear();
    for (const auto& character : Player::getInstance()->produceCharacters) {
        if (character->master->characterId != TUTORIAL_CHARACTER_ID && deck.size() < PRODUCE_DECK_SIZE)
            deck.push_back(&*character);
    }
    showDecks(1);
}

void ProducePreparationStep2::startInAnimation(bool back) {
    runAnimation(back ? "back_in" : "in");
    _deckView->setTouchEnabled(true);
}

void ProducePreparationStep2::startOutAnimation(bool back) {
    // Touch goes off before the animation, so the deck can't change while the step leaves;
    // startInAnimation turns it on again.
    _deckView->setTouchEnabled(false);
    runAnimation(back ? "back_out" : "out", [this] { setVisible(false); });
}

// --- The start.

bool ProducePreparationStep3::init() {
    if (!BuilderPart::init("ccbi/parts/produce/ProducePreparationStep3.ccbi")) return false;
    // A tap toggles the flag while there are tickets. With none it shows the alert and leaves the
    // flag as it is.
    setHandler("_autoBtn",
               [this] { _ticketCount > 0 ? setAutoProduceFlag(!_isAuto) : showAlert("추천 수행 티켓이 부족합니다"); });
    setHandler("_completeBtn", [this] { call(_startCallback); });
    // The start values go through the setters so that label, check mark and button picture match
    // the fields from the beginning.
    setAutoProducePoint(0);
    setAutoProduceFlag(false);
    return true;
}

void ProducePreparationStep3::setAutoProducePoint(int count) {
    _ticketCount = count;
    layout()->setLabelText("_autoProducePointLabel", "%d", count);
}

// Keeps the flag, the check mark and the button picture together. It does not look at the tickets;
// the button's handler does that.
void ProducePreparationStep3::setAutoProduceFlag(bool isAuto) {
    _isAuto = isAuto;
    showMembers(layout(), isAuto, {"_autoCheckIcon"});
    setButtonImage(layout(), "_autoBtn",
                   isAuto ? "2d/common/01_btn/common_btn_sub_m_p_w226.png" : "2d/common/01_btn/common_btn_sub_m_g_w226.png");
}

}  // namespace talvek::parts
