/*
 * Shows decks of fighters before a battle, one deck to a page, with arrows and dots for turning
 * them. BattlePreparationDeck makes its cells on demand in getCell, and addPage copies the slot
 * number, name, badge, event and skill target into each new one, so these are best set before the
 * first page is asked for. A cell keeps its fighters and thumbnails in step by slot: setDeck and
 * addCharacter change the fighters and then have updateView redraw the row. Taps travel back from
 * thumbnail to cell to deck, and _currentPage decides which deck goes with them.
 */
#include "app/parts/battlePreparation/BattlePreparationDeck.h"

#include <algorithm>

#include "app/AppData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/common/PagerDot.h"
#include "app/parts/skill/CellLeaderSkillInfo.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "engine/base/Text.h"
#include "engine/widget/Widget.h"
#include "lib/Assert.h"
#include "lib/cc/BuilderNode.h"
#include "lib/cc/Members.h"
#include "lib/cc/ScrollPageView.h"

namespace talvek::parts {

namespace master = parameter::master;
namespace user = parameter::user;

namespace {

constexpr float PAGE_ICON_STEP = 15, MIDDLE_PAGE = 2.5f;

void playOut(BuilderPart* part, bool backward) {
    part->runAnimation(backward ? "back_out" : "out", [part] {
        part->setVisible(false);
        part->stopActions();
    });
}

}  // namespace

// Works on its own copy, so the caller's deck keeps its gaps. The order stays: {null, A, null, B}
// becomes {A, B}.
BattleDeck withoutGaps(BattleDeck deck) {
    deck.erase(std::remove(deck.begin(), deck.end(), nullptr), deck.end());
    return deck;
}

void showEventBonus(ThumbnailBattleCharacter* thumbnail, const master::ThemeEvent* event) {
    // Hidden first, because a reused thumbnail may still show the bonus of an earlier fighter or
    // event.
    thumbnail->setVisibleEventBonusNode(false);
    const auto* const character = thumbnail->getThumnailCharacterInfo();
    if (!character || !event) return;
    for (const auto& bonus : character->eventBonuses) {
        if (bonus.eventId != event->event->eventId) continue;
        thumbnail->setThemeEventBonus(event, bonus.eventBonus);
        return thumbnail->setVisibleEventBonusNode(true);
    }
}

// --- One deck.

bool BattlePreparationDeckCell::init() {
    if (!BuilderPart::init("ccbi/parts/battle/BattlePreparationDeckCell.ccbi")) return false;
    showMembers(layout(), false, {"_bg", "_deckNameNode"});
    return true;
}

// May be called again. Named cells keep their thumbnails at height 0: those already made move
// here, later ones follow _isNamed.
void BattlePreparationDeckCell::setDeckName(const std::string& name) {
    _isNamed = true;
    showMembers(layout(), true, {"_bg", "_deckNameNode"});
    showMembers(layout(), false, {"_miniSizeNode"});
    for (ThumbnailBattleCharacter* const thumbnail : _thumbnails) thumbnail->setPositionY(0);
    layout()->setLabelText("_labelDeckName", name);
}

void BattlePreparationDeckCell::setLeaderSkillTargetType(LeaderSkillTarget target) {
    layout()->getVariableAs<CellLeaderSkillInfo*>("_leaderSkill")->setLeaderSkillTargetType(target);
}

void BattlePreparationDeckCell::setDeck(const BattleDeck& deck) {
    // The empty check must precede front(). {null, A, null, B} closes up so that A leads, while
    // {A, null, B} keeps its gap; updateView then brings either to the slot number.
    _characters = deck.empty() || deck.front() ? deck : withoutGaps(deck);
    updateView();
}

void BattlePreparationDeckCell::addCharacter(int slot, user::BattleCharacter* character) {
    if (!ASSERTED(slot >= 0 && slot < _slotNumber)) return;
    _characters.resize(_slotNumber);
    _characters[slot] = character;
    updateView();
}

void BattlePreparationDeckCell::clearSupporter() {
    for (size_t slot = 0; slot < _characters.size(); ++slot) {
        // The thumbnail's copy is asked: the supporter's own record may be gone.
        const auto* const shown = _thumbnails[slot]->getThumnailCharacterInfo();
        if (!shown || !shown->isOtherUserCharacter()) continue;
        _characters[slot] = nullptr;
        _thumbnails[slot]->reset();
    }
}

// Swaps the pointer of each own fighter for the one the player's data gives now for the same id;
// supporters stay. If the first fighter is no longer found, setDeck closes the gap; if no own
// fighter is left, the deck is emptied.
void BattlePreparationDeckCell::findFightersAgain() {
    for (size_t slot = 0; slot < _characters.size(); ++slot) {
        // The thumbnail's copy knows who it was.
        const auto* const shown = _thumbnails[slot]->getThumnailCharacterInfo();
        if (shown && !shown->isOtherUserCharacter())
            _characters[slot] = player().findBattleCharacterById(shown->userBattleCharacterId);
    }
    // A supporter doesn't fight alone.
    const auto isOwn = [](const auto* character) { return character && !character->isOtherUserCharacter(); };
    setDeck(std::any_of(_characters.begin(), _characters.end(), isOwn) ? _characters : BattleDeck());
}

void BattlePreparationDeckCell::updateView() {
    // Cuts or pads to the slot number: three fighters in five slots get two nulls. Loops that use
    // one index for _characters and _thumbnails rely on this.
    _characters.resize(_slotNumber);
    auto* const leaderSkill = layout()->getVariableAs<CellLeaderSkillInfo*>("_leaderSkill");
    leaderSkill->setVisible(_showLeaderSkill);
    showMembers(layout(), _showLeaderSkill, {"_cardWithSkill"});
    showMembers(layout(), !_showLeaderSkill, {"_bareCard"});
    for (int slot = 0; slot < _slotNumber; ++slot) {
        const user::BattleCharacter* const character = _characters[slot];
        ThumbnailBattleCharacter* const thumbnail = getThumbnail(slot);
        // Thumbnails are kept between draws, so what the last fighter left on them, restriction
        // masks included, goes first.
        thumbnail->reset();
        thumbnail->setBattleCharacter(character);
        thumbnail->setVisibleSupporterMark(_showSupporterMark);
        if (!_isLarge) showMembers(thumbnail, _isEditable, {"_blankSign"});
        showEventBonus(thumbnail, _themeEvent);
        thumbnail->setVisibleLeaderBadge(slot == 0 && _showLeaderBadge);
        // The tap callback gets the thumbnail but no slot; the tag tells it.
        thumbnail->setTag(slot);
        if (slot == 0 && _showLeaderSkill) leaderSkill->setup(character ? character->getLeaderSkill() : nullptr);
    }
}

void BattlePreparationDeckCell::setBattleCharacterRestricitionConditionList(const RestrictionConditions& conditions,
                                                                            const std::string& maskLayout) {
    for (ThumbnailBattleCharacter* const thumbnail : _thumbnails)
        if (thumbnail->getThumnailCharacterInfo() && thumbnail->setRestrictionFlag(conditions))
            thumbnail->setVisibleMaskWithCcb(true, maskLayout);
}

float BattlePreparationDeckCell::getTotalEventBonusValue() const {
    float total = 0;
    for (const user::BattleCharacter* const character : _characters)
        if (character && _themeEvent) total += character->findEventBonusValueByEventId(_themeEvent->event->eventId);
    return total;
}

// The layout has numbered groups of locators, and the one with as many children as there are slots
// is used: with three slots, slot 1 is the second child of the group of three. The search ends at
// the first number without a node, so the numbering must have no holes.
SceneNode* BattlePreparationDeckCell::getThumbnailLocator(int slot) const {
    for (int number = 1; SceneNode* const group = layout()->getVariable(format("_locator%d", number).c_str()); ++number) {
        if (int(group->getChildrenCount()) != _slotNumber) continue;
        int place = 0;
        for (SceneNode* const locator : group->getChildren())
            if (place++ == slot) return locator;
    }
    return nullptr;
}

ThumbnailBattleCharacter* BattlePreparationDeckCell::getThumbnail(int slot) {
    if (!ASSERTED(slot >= 0 && getThumbnailLocator(slot))) return nullptr;
    while (int(_thumbnails.size()) <= slot) addThumbnail();
    return _thumbnails[slot];
}

// Makes the thumbnail for the next slot, whose number is the count so far. Its size and height are
// chosen here, so _isLarge and _showLeaderSkill must be set before the first draw.
void BattlePreparationDeckCell::addThumbnail() {
    auto* const thumbnail = _isLarge ? ThumbnailBattleCharacter::createLarge() : ThumbnailBattleCharacter::create();
    const SceneNode* const height =
        layout()->getVariable(_showLeaderSkill ? "_miniThumbLocator" : "_leaderInvisibleThumbLocator");
    thumbnail->setPosition(0, _isNamed ? 0 : height->getPositionY());
    thumbnail->setVisibleLeaderBadge(false);
    thumbnail->_touchClipNode = layout()->getVariable("nodeDeck");
    thumbnail->setThumbnailTapEventCallback([this](auto* tapped, auto tapCase) { call(_tapCallback, tapped, tapCase); });
    getThumbnailLocator(int(_thumbnails.size()))->addChild(thumbnail);
    _thumbnails.push_back(thumbnail);
}

void BattlePreparationDeckCell::startOutAnimation(bool backward) { playOut(this, backward); }

// --- The pages.

bool BattlePreparationDeck::init() {
    if (!BuilderPart::init("ccbi/parts/battle/BattlePreparationDeck.ccbi")) return false;
    _pageView = ScrollPageView::create();
    _pageView->setContentSize(getContentSize());
    layout()->getVariable("_nodeContainer")->addChild(_pageView);
    _pageView->onPageChangedCallback = [this](ScrollPageView*, int page) {
        // The page is marked before the listener is told, so getCurrentDeck already gives it the
        // new deck. A report of the page already marked is dropped.
        if (page == _currentPage) return;
        markPage(page);
        call(_pageChangedCallback, this);
    };
    _pageIcons = make<PagerDot>();
    _pageIcons->setSpacing(PAGE_ICON_STEP);
    _pageIcons->setPosition(layout()->getVariable("pageIconPos")->getPosition());
    layout()->getVariable("nodePage")->addChild(_pageIcons);
    for (const auto& [side, step] : {std::pair{"left", -1}, std::pair{"right", 1}}) {
        auto* const arrow = layout()->getVariableAs<BuilderNode*>(side);
        arrow->setVisible(false);
        // With three pages, a step right from page 2 gives 3 and is clamped back to 2. The init
        // capture is there because a C++17 lambda can't capture a structured binding by name.
        arrow->setHandler("arrow",
                          [this, step = step] { _pageView->scrollToPage(std::clamp(_currentPage + step, 0, getDeckNum() - 1)); });
    }
    return true;
}

// Only stored: pages already made keep the settings they were made with.
void BattlePreparationDeck::setup(int slotNumber, const std::string& deckName, bool showLeaderBadge) {
    _slotNumber = slotNumber;
    _deckName = deckName;
    _showLeaderBadge = showLeaderBadge;
}

// Pages are made in order, so asking for page 3 when there is one makes 1, 2 and 3. The page must
// not be negative.
BattlePreparationDeckCell* BattlePreparationDeck::getCell(int page) {
    while (getDeckNum() <= page) addPage();
    return _cells[page];
}

void BattlePreparationDeck::addPage() {
    const int page = getDeckNum();
    auto* const cell = _cells.emplace_back(BattlePreparationDeckCell::create());
    cell->setDeckName(format("%s:%d", _deckName.c_str(), page + 1));
    // All of this has to be set before updateView, which makes the thumbnails from it.
    cell->_slotNumber = _slotNumber;
    cell->_showLeaderBadge = _showLeaderBadge;
    cell->_showLeaderSkill = true;
    cell->_themeEvent = _themeEvent;
    cell->setLeaderSkillTargetType(_targetType);
    cell->_tapCallback = [this](auto* thumbnail, auto tapCase) { call(_tapCallback, getCurrentDeck(), thumbnail, tapCase); };
    cell->updateView();

    Widget* const holder = make<Widget>();
    holder->setContentSize(_pageView->getContentSize());
    holder->addChild(cell);
    _pageView->addPage(holder);

    _pageIcons->setup(page + 1, ACTIVE_ICON_FILE, INACTIVE_ICON_FILE);
    // -2.5 * 15 = -37.5: the first dot starts there whatever the page count, so six dots would end
    // at 37.5 and lie centred.
    _pageIcons->setFirstDotX(-MIDDLE_PAGE * PAGE_ICON_STEP);
    _pageIcons->setVisible(page > 0);
    changeActivePageIcon(_currentPage);

    // A lone page bears the bare name. With the name Deck, adding a second page turns the first
    // from Deck into Deck:1 beside Deck:2.
    _cells.front()->setDeckName(page > 0 ? format("%s:%d", _deckName.c_str(), 1) : _deckName);
}

void BattlePreparationDeck::setDeckList(const std::vector<BattleDeck>& decks) {
    for (size_t page = 0; page < decks.size(); ++page) getCell(int(page))->setDeck(decks[page]);
    // Marks the page again, since pages made above may call for the right arrow.
    setCurrentDeck(_currentPage);
}

void BattlePreparationDeck::setPvpDeckList() { setDeckList(appData().loadPvpDeckList()); }

void BattlePreparationDeck::setDeck(const BattleDeck& deck, int page) {
    getCell(page)->setDeck(deck);
    setCurrentDeck(page);
}

void BattlePreparationDeck::setCurrentDeck(int page) {
    if (page < 0 || page >= getDeckNum()) return;
    _pageView->setPage(page);
    markPage(page);
}

void BattlePreparationDeck::markPage(int page) {
    _currentPage = page;
    changeActivePageIcon(page);
    // With three pages, page 0 shows the right arrow, page 1 both and page 2 the left.
    showMembers(layout(), page > 0, {"left"});
    showMembers(layout(), page + 1 < getDeckNum(), {"right"});
}

void BattlePreparationDeck::changeActivePageIcon(int page) { _pageIcons->setCurrentIndex(page); }

bool BattlePreparationDeck::isCurrentDeckEmpty() {
    const BattleDeck deck = getCurrentDeck();
    return std::all_of(deck.begin(), deck.end(), [](const auto* character) { return !character; });
}

void BattlePreparationDeck::clearSupporter() {
    for (auto* const cell : _cells) cell->clearSupporter();
}

void BattlePreparationDeck::findFightersAgain() {
    for (auto* const cell : _cells) cell->findFightersAgain();
}

void BattlePreparationDeck::setThemeEvent(const master::ThemeEvent* event) {
    _themeEvent = event;
    // The cells aren't redrawn: getTotalEventBonusValue counts the event at once, while the marks
    // follow at the next updateView.
    for (auto* const cell : _cells) cell->_themeEvent = event;
}

void BattlePreparationDeck::setBattleCharacterRestricitionConditionList(const RestrictionConditions& conditions,
                                                                        const std::string& maskLayout) {
    for (auto* const cell : _cells) cell->setBattleCharacterRestricitionConditionList(conditions, maskLayout);
}

void BattlePreparationDeck::startInAnimation(bool backward) {
    getCell(_currentPage)->startInAnimation(backward);
    runAnimation(backward ? "back_in" : "in");
}

// The cell and the view around it play out together, and each hides itself at its own end.
void BattlePreparationDeck::startOutAnimation(bool backward) {
    getCell(_currentPage)->startOutAnimation(backward);
    playOut(this, backward);
}

}  // namespace talvek::parts
