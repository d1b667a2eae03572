/*
 * Shows the player's companion decks as pages to swipe through, with arrows and dots, and a
 * balloon with the recommended level. Data flows down: the pager hands each deck to its cell, and
 * the cell pads it to six slots and fills one thumbnail per slot. Taps flow up through callbacks,
 * from thumbnail to cell to pager to the owner. The pager's _page decides which cell counts as the
 * current deck, and showPage is the one place that changes it.
 */
#include "app/parts/produce/preparation/ProducePreparationDeck.h"

#include <algorithm>

#include "app/gui/GuiUtil.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ProduceLocalSave.h"
#include "app/parameter/user/Data.h"
#include "app/parts/common/ListRows.h"
#include "app/parts/common/PagerDot.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "engine/base/Text.h"
#include "lib/cc/Members.h"
#include "lib/cc/ScrollPageView.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;

constexpr int DECK_COUNT = parameter::ProduceLocalSave::DECK_COUNT;
constexpr int HIGHEST_LEVEL = 40;
constexpr float ICON_SPACING = 15;

}  // namespace

void ProducePreparationRecommendLevel::setProduceRecommendLevel(const master::ProduceRecommendLevel* level, ArrowType arrow) {
    if (!level) return setVisible(false);
    setSpriteTexture("_rank", gui::util::getCommonRankIconMPath(level->nextTargetRankInitialId));
    setLabelText("_level", "%d", level->recommendLevel);
    // Just level 40 swaps the background; for other levels it stays as it is. The arrow type picks
    // the file, so B ends in B_max.png.
    if (level->recommendLevel == HIGHEST_LEVEL)
        setSpriteTexture("_bg", "2d/produce/preparetion/baloon_recommendationLv_base_%c_max.png", arrow == A ? 'A' : 'B');
}

// --- One deck.

bool ProducePreparationDeckCell::init() {
    if (!BuilderPart::init("ccbi/parts/produce/preparation/ProducePreparationDeckCell.ccbi")) return false;
    for (size_t slot = 0; slot < PRODUCE_DECK_SIZE; ++slot) {
        // The layout counts its nodes from 1, so slot 0 is _partsThumbnail1.
        _thumbnails[slot] = layout()->getVariableAs<ThumbnailEventCharacter*>(format("_partsThumbnail%zu", slot + 1).c_str());
        _thumbnails[slot]->_tapCallback = [this](ThumbnailEventCharacter*, const Vec2&) { call(_tapCallback); };
    }
    // Gives _deck its six null entries at once. The other methods index it without a check, and
    // setMainCharacter may come before any deck does.
    setDeck({});
    return true;
}

void ProducePreparationDeckCell::setDeck(const ProduceDeck& deck) {
    _deck = deck;
    // Four companions get two null slots behind them, and anything past the sixth is dropped.
    _deck.resize(PRODUCE_DECK_SIZE);
    for (size_t slot = 0; slot < PRODUCE_DECK_SIZE; ++slot) showSlot(slot);
    updateView();
}

void ProducePreparationDeckCell::showSlot(size_t slot) {
    const auto* const character = _deck[slot];
    typeInfoOf(slot)
        ->getVariableAs<BuilderNode*>("_ccbNodeStyle")
        ->setLabelText("_labelType", character ? character->master->style->name + "타입" : "");
    // The icon is cleared first because the callback below sets it just when there is a theme
    // event, and the thumbnail may still show it for the previous companion.
    _thumbnails[slot]->setLimitedScriptIconVisible(false);
    if (!character) return _thumbnails[slot]->resetCharacterData();
    // The callback keeps the companion it was started with, but reads _themeEvent at the time it
    // runs.
    _thumbnails[slot]->setUserCharacterDeferred(character, [this, character](ThumbnailEventCharacter* thumbnail) {
        thumbnail->showLevelAndTraining();
        showMembers(thumbnail, character->ownerType != parameter::user::ProduceCharacter::OWN, {"_supportBadge"});
        showMembers(thumbnail, false, {"awakenCount"});
        if (_themeEvent)
            thumbnail->setLimitedScriptIconVisible(_themeEvent->hasThemeEventCharacterScript(character->master->characterId));
    });
}

// Refreshes what depends on the deck as a whole or on the main character, without loading the
// thumbnails again.
void ProducePreparationDeckCell::updateView() {
    // The hint plays on the first gap alone: with slots 0 and 1 taken and 2 and 4 empty, it is the
    // third thumbnail. A full deck gets none.
    const auto empty = std::find(_deck.begin(), _deck.end(), nullptr);
    if (empty != _deck.end()) _thumbnails[empty - _deck.begin()]->runHintAnimation();
    for (size_t slot = 0; slot < PRODUCE_DECK_SIZE; ++slot) {
        _thumbnails[slot]->setMaskVisible(false, "");
        // Without a main character no slot is linked.
        const bool isLinked = _deck[slot] && _mainCharacter && _deck[slot]->master->style == _mainCharacter->style;
        typeInfoOf(slot)->getVariableAs<BuilderNode*>("_ccbNodeTypeLink")->runAnimation(isLinked ? "on" : "off");
    }
}

BuilderNode* ProducePreparationDeckCell::typeInfoOf(size_t slot) const {
    return layout()->getVariableAs<BuilderNode*>(format("_ccbNodeTypeInfo%zu", slot + 1).c_str());
}

void ProducePreparationDeckCell::setMainCharacter(const master::Character* character) {
    _mainCharacter = character;
    updateView();
}

void ProducePreparationDeckCell::setThemeEvent(const master::ThemeEvent* event) {
    _themeEvent = event;
    // The script icons are set in showSlot, so the whole deck has to be set again. The copy keeps
    // the argument apart from _deck, which setDeck overwrites.
    setDeck(ProduceDeck(_deck));
}

void ProducePreparationDeckCell::setProduceRecommendLevel(const master::ProduceRecommendLevel* level) {
    layout()
        ->getVariableAs<ProducePreparationRecommendLevel*>("_recommendLevel")
        ->setProduceRecommendLevel(level, ProducePreparationRecommendLevel::B);
}

void ProducePreparationDeckCell::setTouchEnabled(bool enabled) {
    for (auto* const thumbnail : _thumbnails) thumbnail->_isTouchEnabled = enabled;
}

// --- All of them.

bool ProducePreparationDeck::init() {
    if (!BuilderPart::init("ccbi/parts/produce/preparation/ProducePreparationDeck.ccbi")) return false;
    _pager = ScrollPageView::create();
    // Must come before addPage, which sizes each page's holder by the pager.
    _pager->setContentSize(getContentSize());
    layout()->getVariable("_nodeContainer")->addChild(_pager);
    for (int page = 0; page < DECK_COUNT; ++page) addPage();
    _pageIcons = PagerDot::create(DECK_COUNT, ICON_SPACING);
    _pageIcons->setPosition(layout()->getVariable("pageIconPos")->getPosition());
    layout()->getVariable("nodePage")->addChild(_pageIcons);
    // The arrows just scroll. _page follows when the pager reports the new page, and showPage
    // hides the arrow that would lead past either end.
    layout()->getVariableAs<BuilderNode*>("left")->setHandler("arrow", [this] { _pager->scrollToPage(_page - 1); });
    layout()->getVariableAs<BuilderNode*>("right")->setHandler("arrow", [this] { _pager->scrollToPage(_page + 1); });
    showPage(0);
    _pager->onPageChangedCallback = [this](ScrollPageView*, int page) {
        // setDeckList moves _page before the pager, so a jump made by code ends here and does not
        // reach _pageCallback as if the player had swiped.
        if (page == _page) return;
        showPage(page);
        call(_pageCallback);
    };
    return true;
}

void ProducePreparationDeck::addPage() {
    auto* const cell = _cells.emplace_back(make<ProducePreparationDeckCell>());
    // The cell is already in the list, so the first one gets number 1.
    cell->setDeckNo(int(_cells.size()));
    cell->_tapCallback = [this] { call(_tapCallback); };
    _pager->addPage(createHolder(_pager->getContentSize(), cell));
}

// Updates the page number, dots and arrows but does not move the pager; a caller that jumps has to
// do that itself.
void ProducePreparationDeck::showPage(int page) {
    _page = page;
    _pageIcons->setCurrentIndex(page);
    showMembers(layout(), page > 0, {"left"});
    showMembers(layout(), page < DECK_COUNT - 1, {"right"});
}

void ProducePreparationDeck::setDeckList(const std::vector<ProduceDeck>& decks, int deckNo) {
    for (size_t page = 0; page < std::min(decks.size(), _cells.size()); ++page) _cells[page]->setDeck(decks[page]);
    // Deck numbers count from 1 and pages from 0. Number 3 is page 2, while 0 or less falls back
    // to the first page and a number too high to the last.
    showPage(std::clamp(deckNo, 1, DECK_COUNT) - 1);
    _pager->setPage(_page);
}

void ProducePreparationDeck::setMainCharacter(const master::Character* character) {
    for (auto* const cell : _cells) cell->setMainCharacter(character);
}

void ProducePreparationDeck::setThemeEvent(const master::ThemeEvent* event) {
    for (auto* const cell : _cells) cell->setThemeEvent(event);
}

void ProducePreparationDeck::setProduceRecommendLevel(const master::ProduceRecommendLevel* level) {
    for (auto* const cell : _cells) cell->setProduceRecommendLevel(level);
}

void ProducePreparationDeck::setTouchEnabled(bool enabled) {
    _pager->setTouchEnabled(enabled);
    for (auto* const cell : _cells) cell->setTouchEnabled(enabled);
}

}  // namespace talvek::parts
