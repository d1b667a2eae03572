/*
 * Keeps one pending edit per slot and redraws the pager, the type sidebar, the rune list and the
 * sale cell from those edits and the player's data. Touches land in the onTapped methods, which
 * change an edit or the sale list and then refresh just the views that show it; decide, enhance
 * and per-frame updates go on to the state object. setup() must run before a page can be shown,
 * because it creates both tables and sets the state. Slots count from 0 here, while the player's
 * data and the requests count positions from 1, hence the many page + 1.
 */
#include "app/parts/rune/RuneInstaller.h"

#include <algorithm>

#include "app/AppData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/common/ListRows.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/rune/RuneChoosers.h"
#include "app/parts/rune/RuneEditPanel.h"
#include "app/parts/rune/RuneUtil.h"
#include "app/scene/rune/RuneEnhance.h"
#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/event/Listeners.h"
#include "engine/event/Touch.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/StringUtil.h"
#include "lib/cc/Members.h"
#include "lib/cc/ScrollPageView.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

using parameter::user::SortAlgorithm;

namespace {

constexpr int COLUMNS = 4;
constexpr float ROW_HEIGHT = 70, ROW_MARGIN = 7, COLUMN_GAP = 1, SIDE_ROW_HEIGHT = 60;

void alertNothingChosen() { AlertMessage::showInMiddle("선택되지 않았습니다."); }

// The offset is read before the reload and set again after it, so marks change without the list
// jumping. It fits callers that leave the number of rows as it was; when the runes themselves
// change, initThumbnailData() reloads plainly.
void reloadInPlace(TableView* table) {
    const Vec2 offset = table->getContentOffset();
    table->reloadData();
    table->setContentOffset(offset);
}

}  // namespace

// This default needs no ticks, so the first one ends the updates that setup() started. A state
// that overrides it keeps getting them.
void RuneInstallerState::update(float) { _installer->stopUpdate(); }

void RuneInstallerState::onTappedEnhanceButton(const parameter::user::Rune* rune) { scene::RuneEnhance::pushScene(rune); }

// The popup's callback captures this state, but the installer owns the state, so tying the
// callback to the installer's life covers both.
void RuneInstallerState::onTappedDecideButton() {
    const auto operations = _installer->getOperationList();
    if (operations.empty()) return alertNothingChosen();
    RuneUtil::showEquipAndReleasePopup(_installer->getUserBattleCharacterId(), operations,
                                       whileAlive(_installer, [this] { _installer->close(); }));
}

// --- Building.

bool RuneInstaller::init() {
    if (!BuilderPart::init("ccbi/parts/rune/RuneInstaller.ccbi")) return false;
    _sellCell = layout()->getVariableAs<RuneEditCell*>("sellSelectSell");
    SceneNode* const area = findMember("pageViewArea");
    if (!ASSERTED(_sellCell && area)) return false;
    // The detail of the sale cell is for display, so both of its buttons are hidden.
    for (const bool isLeft : {true, false}) _sellCell->getDetail()->setVisibleButton(false, isLeft);

    _pageView = ScrollPageView::create();
    _pageView->setContentSize(area->getContentSize());
    area->addChild(_pageView);
    for (int page = 0; page < PAGE_COUNT; ++page) {
        _selectors[page] = layout()->getVariableAs<RuneSelector*>(format("_slot%d", page).c_str());
        _panels[page] = RuneEditPanel::create();
        if (!ASSERTED(_selectors[page] && _panels[page])) return false;
        _pageView->addPage(createHolder(_panels[page]->getContentSize(), _panels[page]));
    }
    return true;
}

// A second call would append the types to _sideTypes again and add another pair of tables.
void RuneInstaller::setup(int64_t userBattleCharacterId, int page, std::unique_ptr<RuneInstallerState> state, RuneType runeType,
                          const std::vector<int64_t>& allowedRuneIds) {
    if (!ASSERTED(state && page >= 0 && page < PAGE_COUNT)) return;
    _userBattleCharacterId = userBattleCharacterId;
    _state = std::move(state);
    _state->setup(this);
    _page = page;
    _allowedRuneIds = allowedRuneIds;
    // Has to be set before updateAll(): setPage() builds the list from this type, and pages
    // visited later inherit it.
    _edits[page].runeType = runeType;
    // Placed before setupHandler() attaches onPageEvent, whose handler leads to setPage() and so
    // to tables that do not exist yet.
    _pageView->setPage(page);
    setupHandler();
    initSidebarTableView();
    initThumbnailTableView();
    updateAll();
    startUpdate();
}

void RuneInstaller::setupHandler() {
    blockTouchEvent();
    setHandler("leftButton", [this] { setPage(std::max(_page - 1, 0)); });
    setHandler("rightButton", [this] { setPage(std::min(_page + 1, PAGE_COUNT - 1)); });
    setHandler("decide", [this] { onTappedDecideButton(); });
    setHandler("_sellButton", [this] { onTappedSellModeButton(); });
    // Going through setPage() with the same page rebuilds the list, which picks up the new key,
    // direction and caption.
    setHandler("sort", [this] { _order.ask(this, [this] { setPage(_page); }); });
    layout()->getVariableAs<ButtonReturn*>("close")->returnCallback = [this] { close(); };
    for (RuneEditPanel* const panel : _panels)
        panel->buttonCallback = [this](const Rune* rune, bool isLeft) { onTappedPanelButton(rune, isLeft); };
    // setPage() stores _page before it scrolls, so an event that reports that same page stops here
    // instead of starting another round. A swipe by the player gets through.
    _pageView->onPageEvent = [this](PageView* view) {
        if (view->getCurPageIndex() != _page) setPage(view->getCurPageIndex());
    };

    // The sale covers the pages.
    SceneNode* const sellNode = findMember("sellNode");
    TouchListener* const cover = TouchListener::create();
    cover->setSwallowTouches(true);
    // Claims a touch while the sale node is visible and the touch lies inside it. Claimed touches
    // are swallowed; others pass on to the pages below.
    cover->onTouchBegan = [sellNode](Touch* touch, Event*) {
        return sellNode->isVisible() && sellNode->worldBox().contains(touch->location());
    };
    Engine::getInstance()->dispatcher()->add(cover, sellNode);
}

// Collects the types that have a display id or that the player owns, then sorts them by that id.
// Ids 3, 0 and 1 end up as 1, 3, 0; two types without an id count as equal.
void RuneInstaller::initSidebarTableView() {
    const auto displayId = &parameter::master::Rune::getDisplayId;
    const auto isOwned = [](RuneType type) {
        return std::any_of(player().runes.begin(), player().runes.end(),
                           [type](const auto& rune) { return rune->master && rune->master->runeType == type; });
    };
    // Walks the enum by number, so a type declared outside these two bounds would not appear in
    // the sidebar.
    for (int type = int(RuneType::CRITICAL_DAMAGE); type <= int(RuneType::EXTRA_TURN); ++type) {
        if (displayId(RuneType(type)) != 0 || isOwned(RuneType(type))) _sideTypes.push_back(RuneType(type));
    }
    // A type without a place comes last, and only for its owner: he could neither wear nor sell what he has of it otherwise.
    std::sort(_sideTypes.begin(), _sideTypes.end(),
              [&](RuneType a, RuneType b) { return displayId(a) != 0 && (displayId(b) == 0 || displayId(a) < displayId(b)); });

    SceneNode* const area = findMember("_scrollLayer2");
    const Size size = area->getContentSize();
    _sideTable = TableViewEasyLambda::create(
        size, [this] { return int(_sideTypes.size()); }, [size](int) { return Size(size.width, SIDE_ROW_HEIGHT); },
        [this](int index, SceneNode* used) { return fillSideIcon(index, used); });
    _sideTable->setVerticalFillOrder(TableView::FillOrder::TopDown);
    area->addChild(_sideTable);
}

SceneNode* RuneInstaller::fillSideIcon(int index, SceneNode* used) {
    auto* const icon = used ? static_cast<RuneSideTypeIcon*>(used) : RuneSideTypeIcon::create();
    // A drag that ends on an icon was meant to scroll, so it picks nothing. The type is read from
    // the tapped icon because icons are reused for other rows.
    icon->tapCallback = [this](RuneSideTypeIcon* tapped) {
        if (!_sideTable->isTouchMoved()) onTappedSideButton(tapped->getRuneType());
    };
    const RuneType type = _sideTypes[index];
    // Unlike the list, the count has those that are worn too.
    const auto count = std::count_if(player().runes.begin(), player().runes.end(), [&](const auto& rune) {
        return rune->positionNo == _page + 1 && rune->master && rune->master->runeType == type;
    });
    icon->set(type == _edits[_page].runeType);
    icon->setup(type, int(count));
    return icon;
}

void RuneInstaller::initThumbnailTableView() {
    SceneNode* const area = findMember("_scrollLayer1");
    const Size size = area->getContentSize();
    // The row count rounds up: 9 entries give (9 + 3) / 4 = 3 rows. The null entry for the release
    // counts too, so a type without runes still gets one row.
    _runeTable = TableViewLambda::create(
        size, [this] { return (int(_runes.size()) + COLUMNS - 1) / COLUMNS; },
        [size](int) { return Size(size.width, ROW_HEIGHT); },
        [this](int row, TableView* table) { return fillRow(row, table->dequeueCell()); });
    _runeTable->setVerticalFillOrder(TableView::FillOrder::TopDown);
    area->addChild(_runeTable);
}

// A reused cell already holds its four thumbnails and is just refilled; a new one gets them first.
TableCell* RuneInstaller::fillRow(int row, TableCell* used) {
    TableCell* const cell = used ? used : TableCell::create();
    for (int column = 0; column < COLUMNS; ++column) {
        // The column doubles as the child's tag, by which this method and getThumbnailEditRune()
        // find the thumbnail again.
        if (!used) cell->addChild(createThumbnail(column), 0, column);
        auto* const thumbnail = static_cast<ThumbnailEditRune*>(cell->getChildByTag(column));
        // Row 2, column 1 is entry 9. Places past the end are hidden, since a reused cell may
        // still show runes of another row there.
        const size_t index = row * COLUMNS + column;
        thumbnail->setVisible(index < _runes.size());
        if (index < _runes.size()) updateThumbnail(thumbnail, _runes[index]);
    }
    return cell;
}

ThumbnailEditRune* RuneInstaller::createThumbnail(int column) {
    ThumbnailEditRune* const thumbnail = ThumbnailEditRune::create();
    // With a thumbnail 70 wide, column 2 starts at 7 + 2 * 71 = 149.
    thumbnail->setPosition({ROW_MARGIN + float(column) * (thumbnail->getContentSize().width + COLUMN_GAP), 0});
    thumbnail->setContainsNode(findMember("_scrollLayer1"));
    thumbnail->getRuneThumbnail()->_tapEventCallback = [this](ThumbnailRune* tapped, ThumbnailBase::TapCase tapCase) {
        if (tapCase == ThumbnailBaseDelegate::TAP) onTappedRune(tapped->getUserRune());
    };
    thumbnail->getReleaseThumbnail()->tapCallback = [this](ThumbnailRelease*, ThumbnailBase::TapCase tapCase) {
        if (tapCase == ThumbnailBaseDelegate::TAP) onTappedRelease();
    };
    return thumbnail;
}

// Before the list asks for its runes.
void RuneInstaller::onEnter() {
    // Without a state setup() has not run, and comeBack() would reach for tables that are not
    // there.
    if (_state) comeBack();
    BuilderPart::onEnter();
}

// Drops choices and sale entries that no longer hold, then redraws. The shared pointers keep a
// sold rune's object alive, so it can still be asked for its id here.
void RuneInstaller::comeBack() {
    const auto isGone = [](const SharedRune& rune) { return rune->useFlag || !player().findRuneById(rune->userRuneId); };
    for (int page = 0; page < PAGE_COUNT; ++page) {
        SlotEdit& edit = _edits[page];
        if (edit.chosenRune && isGone(edit.chosenRune)) edit.chosenRune = nullptr;
        // A release makes sense as long as the slot still has a rune to take off.
        edit.release = edit.release && equippedRune(page);
    }
    _sellList.erase(std::remove_if(_sellList.begin(), _sellList.end(), isGone), _sellList.end());
    // updateAll() does not touch the sale cell or the price, so they are refreshed separately.
    updateSellNode();
    updateAll();
}

// --- Showing.

void RuneInstaller::updateThumbnail(ThumbnailEditRune* thumbnail, const Rune* rune) const {
    const SlotEdit& edit = _edits[_page];
    const bool isForSale = _isSellMode && std::any_of(_sellList.begin(), _sellList.end(),
                                                      [rune](const SharedRune& each) { return each.get() == rune; });
    // In sale mode the slot's choice is not marked, though it is kept. The null entry is marked
    // when the slot is to be released.
    const bool isChosen = !_isSellMode && (rune ? rune == edit.chosenRune.get() : edit.release);
    thumbnail->setUserRune(rune);
    thumbnail->setVisibleSelect(isForSale || isChosen);
    thumbnail->getRuneThumbnail()->setVisibleCheck(isForSale);
}

void RuneInstaller::updateAll() {
    layout()->setLabelText("_runecount", "%d/%d", int(player().runes.size()),
                           parameter::master::configInt(parameter::master::Config::Type::MAX_RUNES));
    updateHeader();
    updateEditPanel();
    setPage(_page);
}

// Null both for an empty slot and when the player has no such fighter.
const RuneInstaller::Rune* RuneInstaller::equippedRune(int page) const {
    const auto* const fighter = player().findBattleCharacterById(_userBattleCharacterId);
    return fighter ? fighter->runeSlots[page].get() : nullptr;
}

void RuneInstaller::updateHeader() {
    for (int page = 0; page < PAGE_COUNT; ++page) {
        if (const Rune* const rune = equippedRune(page))
            _selectors[page]->setUserRune(rune);
        else
            _selectors[page]->reset(page + 1);
    }
}

void RuneInstaller::updateEditPanel() {
    for (int page = 0; page < PAGE_COUNT; ++page)
        _panels[page]->setup(equippedRune(page), _edits[page].chosenRune.get(), page + 1, _edits[page].release);
}

void RuneInstaller::updateSetEffect() {
    const RuneType type = _edits[_page].runeType;
    if (const auto* const images = rules().findRuneImagePath(type)) layout()->setSpriteTexture("setBg", images->barImagePath);
    const auto* const effect = rules().findRuneSetEffect(type);
    // Clears the text, or the effect of the type shown before would stay.
    if (!effect) return layout()->setLabelText("setEffectValue", std::string());
    // A value of 20 reads +20 for a fixed bonus and +20% otherwise; the format always prints the
    // sign.
    const char* const unit = effect->setEffectCalcType == parameter::master::Rune::CalcType::FIXED ? "" : "%";
    layout()->setLabelText("setEffectValue", "%d개 장착으로[%s%+d%s]", effect->setCount,
                           parameter::master::RuneSetEffect::getTypeStr(type).c_str(), effect->setEffectValue, unit);
}

// Makes a page current and rebuilds what depends on it. Also called with the current page, to
// refresh both tables.
void RuneInstaller::setPage(int page) {
    if (!ASSERTED(page >= 0 && page < PAGE_COUNT)) return;
    // A page that has no type yet takes over that of the page being left, so this must happen
    // before _page changes.
    if (_edits[page].runeType == RuneType{}) _edits[page].runeType = _edits[_page].runeType;
    _page = page;
    if (_pageView->getCurPageIndex() != page) _pageView->scrollToPage(page);
    for (int each = 0; each < PAGE_COUNT; ++each) _selectors[each]->setVisibleSelect(each == page);
    showMembers(layout(), page > 0, {"leftButton"});
    showMembers(layout(), page < PAGE_COUNT - 1, {"rightButton"});
    initThumbnailData();

    _sideTable->reloadData();
    const auto found = std::find(_sideTypes.begin(), _sideTypes.end(), _edits[page].runeType);
    // The minimum offset shows the first row at the top, and each further row moves the content up
    // by its height. With a minimum of -300, type 2 gives -180; type 7 would give 120 and is held
    // at 0, the end of the list.
    const float top = _sideTable->minContainerOffset().y + SIDE_ROW_HEIGHT * float(found - _sideTypes.begin());
    _sideTable->setContentOffset({0, found != _sideTypes.end() ? std::min(top, 0.f) : 0});
    updateSetEffect();
}

// The list holds bare pointers into the player's runes, so it has to be rebuilt whenever those
// change; updateAll() does so through setPage().
void RuneInstaller::initThumbnailData() {
    _runes.clear();
    for (const auto& rune : player().runes.getFilteredList(_edits[_page].runeType).getFilteredListPosition(_page + 1)) {
        const bool isAllowed =
            _allowedRuneIds.empty() || std::count(_allowedRuneIds.begin(), _allowedRuneIds.end(), rune->userRuneId);
        if (isAllowed) _runes.push_back(rune.get());
    }
    sort();
    // Inserted after sorting, so the release stays first in every order and the sort sees real
    // runes only.
    _runes.insert(_runes.begin(), nullptr);
    _runeTable->reloadData();
}

void RuneInstaller::sort() {
    layout()->setLabelText("sortLabel", _order.getCaption());
    SortAlgorithm::sortRune(_runes, SortAlgorithm::getRuneSortVector(_order.key), _order.direction);
}

// A row without a cell at the moment gives null, and so does a hidden thumbnail past the last
// rune.
ThumbnailEditRune* RuneInstaller::getThumbnailEditRune(int row, int column) const {
    const TableCell* const cell = _runeTable->cellAtIndex(row);
    SceneNode* const thumbnail = cell ? cell->getChildByTag(column) : nullptr;
    return thumbnail && thumbnail->isVisible() ? static_cast<ThumbnailEditRune*>(thumbnail) : nullptr;
}

SceneNode* RuneInstaller::getEquipEnhanceButtonNode() const {
    return equippedRune(_page) ? _panels[_page]->getEquipCell()->getDetail()->getButtonNode(true) : nullptr;
}

// --- Choosing.

void RuneInstaller::onTappedRune(const Rune* rune) {
    // The rune must not be null; the release entry has its own callback. Looking it up by id
    // yields the shared pointer that the edit or sale list keeps.
    const SharedRune tapped = player().findRuneById(rune->userRuneId);
    if (_isSellMode) {
        const auto found = std::find(_sellList.begin(), _sellList.end(), tapped);
        if (found != _sellList.end())
            _sellList.erase(found);
        else
            _sellList.push_back(tapped);
        updateSellNode();
    } else {
        SlotEdit& edit = _edits[_page];
        edit.release = false;
        // A second tap on the chosen rune takes the choice back.
        edit.chosenRune = edit.chosenRune == tapped ? nullptr : tapped;
        updateEditPanel();
    }
    reloadInPlace(_runeTable);
    _state->onTappedRune();
}

void RuneInstaller::onTappedRelease() {
    if (_isSellMode || !equippedRune(_page)) return;
    SlotEdit& edit = _edits[_page];
    edit.chosenRune = nullptr;
    edit.release = !edit.release;
    reloadInPlace(_runeTable);
    updateEditPanel();
}

// Changes the filter of this page alone. A chosen rune of another type stays chosen, even though
// the list no longer shows it.
void RuneInstaller::onTappedSideButton(RuneType type) {
    if (_isLocked) return;
    _edits[_page].runeType = type;
    reloadInPlace(_sideTable);
    updateSetEffect();
    initThumbnailData();
}

void RuneInstaller::onTappedPanelButton(const Rune* rune, bool isLeft) {
    if (!rune) return;
    if (isLeft) return _state->onTappedEnhanceButton(rune);
    // Sells this one rune, also outside sale mode, so it replaces whatever was listed.
    _sellList = {player().findRuneById(rune->userRuneId)};
    showSellPopup();
}

void RuneInstaller::onTappedDecideButton() {
    if (_isSellMode)
        showSellPopup();
    else
        _state->onTappedDecideButton();
}

// A release names the worn rune with false, a choice names the new one with true, and an untouched
// slot adds nothing. Choosing rune 31 on page 0 and releasing rune 12 on page 2 gives {1, 31,
// true} and {3, 12, false}.
std::vector<api::Rune::Operation> RuneInstaller::getOperationList() const {
    std::vector<api::Rune::Operation> operations;
    for (int page = 0; page < PAGE_COUNT; ++page) {
        const SlotEdit& edit = _edits[page];
        if (const Rune* const rune = edit.release ? equippedRune(page) : edit.chosenRune.get())
            operations.push_back({page + 1, rune->userRuneId, !edit.release});
    }
    return operations;
}

void RuneInstaller::close() {
    // The callback may remove the installer; this reference keeps it alive until the method has
    // returned.
    const RefPtr<RuneInstaller> kept(this);
    if (!_isLocked) call(closeCallback);
}

// --- Selling.

void RuneInstaller::onTappedSellModeButton() {
    // Entering and leaving sale mode both start from an empty list. The slot edits are left alone
    // and show again afterwards.
    _sellList.clear();
    _isSellMode = !_isSellMode;
    setVisibleSellNode(_isSellMode);
    reloadInPlace(_runeTable);
}

void RuneInstaller::setVisibleSellNode(bool visible) {
    showMembers(layout(), visible, {"sellNode"});
    layout()->setLabelText("_labelSell", std::string(visible ? "취소" : "복수 판매"));
    updateSellNode();
}

std::vector<const RuneInstaller::Rune*> RuneInstaller::runesToSell() const {
    std::vector<const Rune*> runes;
    for (const SharedRune& rune : _sellList) runes.push_back(rune.get());
    return runes;
}

// Shows the rune tapped last, but the price of the whole list.
void RuneInstaller::updateSellNode() {
    const Rune* const last = _sellList.empty() ? nullptr : _sellList.back().get();
    _sellCell->setUserRune(last, _page + 1);
    _sellCell->setState(last ? RuneEditCell::State::Sale : RuneEditCell::State::Empty, _page + 1);
    layout()->setLabelText("sellmoney", StringUtil::toStringWithComma(RuneUtil::getSellValue(runesToSell())));
}

void RuneInstaller::showSellPopup() {
    if (_sellList.empty()) return alertNothingChosen();
    // The list has to stay as it is until onSold(), which takes the number of runes sold from it.
    RuneUtil::showSellPopup(runesToSell(), whileAlive(this, [this] { onSold(); }));
}

void RuneInstaller::onSold() {
    PopupUtil::showTextPopup(localized(Localized::CONFIRM),
                             sentence("%s을 %d개\n판매했습니다.", localized(Localized::RUNE), int(_sellList.size())));
    // Runs before the list is cleared, because the list tells which pending choices were just
    // sold. Sale mode itself stays on.
    for (SlotEdit& edit : _edits) {
        if (std::count(_sellList.begin(), _sellList.end(), edit.chosenRune)) edit.chosenRune = nullptr;
    }
    _sellList.clear();
    updateSellNode();
    updateAll();
}

}  // namespace talvek::parts
