/*
 * Shows the ranking of one floor at a time in a table, next to a column of tabs that choose the
 * floor. A tap leads to changeTab, which shows a ranking it already holds or asks _fetch for it;
 * the answer returns through setData, and applyUnit then reloads the table. _active is the chosen
 * floor and _shown the one whose rows the table reads, and the two differ while an answer is
 * awaited. The lists of characters and of skills share all this and differ in their Kind and in
 * how they read an answer's rows.
 */
#include "app/parts/quest/ranking/UsageRankingList.h"

#include <algorithm>

#include "app/parameter/SkillConvertor.h"
#include "app/parts/common/TabFriend.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

// The number of columns is nowhere given as such: it is the size of a row's `members`, from which
// both the count of cells and the place of each entry are worked out. A column added to a layout
// therefore needs only its member name here.
struct UsageRankingList::Kind {
    struct Row {
        const char* layoutFile;
        // Has to match the layout, since the table spaces its cells by this number and doesn't
        // measure the row.
        float height;
        // Its entries, from the left.
        std::vector<const char*> members;
    };
    const char* layoutFile;
    // Goes into the caption above the first entry.
    const char* name;
    Row first, other;
};

namespace {

const UsageRankingList::Kind CHARACTERS{
    "ccbi/parts/quest/characterRanking/PartsCharaRankingListContainer.ccbi",
    "캐릭터",
    {"ccbi/parts/quest/characterRanking/PartsCharaRankingFirstGradeCell.ccbi", 152, {"_partsCharaRankingGradeCell"}},
    {"ccbi/parts/quest/characterRanking/PartsCharaRankingOtherGradeCell.ccbi",
     104,
     {"_partsCharaRankingGradeCellLeft", "_partsCharaRankingGradeCellCenter", "_partsCharaRankingGradeCellRight"}}};

const UsageRankingList::Kind SKILLS{
    "ccbi/parts/quest/skillRanking/PartsSkillRankingListContainer.ccbi",
    "스킬",
    {"ccbi/parts/quest/skillRanking/PartsSkillRankingFirstGradeCell.ccbi", 114, {"_partsSkillRankingGradeCell"}},
    {"ccbi/parts/quest/skillRanking/PartsSkillRankingOtherGradeCell.ccbi",
     54,
     {"_partsSkillRankingGradeCellLeft", "_partsSkillRankingGradeCellRight"}}};

constexpr float ROW_WIDTH = 254;
constexpr float COLUMN_WIDTH = 90, COLUMN_MARGIN = 16, TAB_SPACING = -4;
// A single entry is no ranking.
constexpr size_t FEWEST_ENTRIES = 2;

// An empty node at either end of the column, which keeps the outermost tabs off its edges.
SceneNode* createSpacingNode() {
    SceneNode* const node = SceneNode::create();
    node->setContentSize({COLUMN_WIDTH, COLUMN_MARGIN});
    return node;
}

// A cell holds a row of either kind once it has needed it, and shows one.
BuilderNode* showRow(TableCell* cell, int tag, const char* layoutFile) {
    for (const int either : {UsageRankingList::FIRST_GRADE_TAG, UsageRankingList::OTHER_GRADE_TAG})
        if (SceneNode* const row = cell->getChildByTag(either)) row->setVisible(either == tag);
    // The tag tells the two kinds of row apart, so a cell loads each layout at most once, however
    // often it is reused.
    if (auto* const used = dynamic_cast<BuilderNode*>(cell->getChildByTag(tag))) return used;
    BuilderNode* const row = BuilderNode::createFromFile(layoutFile);
    if (!ASSERTED(row)) return nullptr;
    row->setTag(tag);
    cell->addChild(row);
    return row;
}

}  // namespace

bool UsageRankingList::init(const Kind& kind, std::vector<Unit> units, Fetch fetch) {
    if (!ASSERTED(!units.empty()) || !ASSERTED(fetch) || !BuilderPart::init(kind.layoutFile)) return false;
    // Kind and units are set before the table is made, because the table gets this list as its
    // data source and the answers read both. Only a pointer to the kind is kept, so it has to
    // outlive the list, as the two constants above do.
    _kind = &kind;
    _units = std::move(units);
    _fetch = std::move(fetch);

    SceneNode* const holder = layout()->getVariable("_nodeTableViewContainer");
    if (!ASSERTED(holder)) return false;
    _table = TableView::create(this, holder->getContentSize());
    _table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    _table->setBounce(false);
    holder->addChild(_table);
    addTabs();
    // Comes last, because a fetch that answers at once reaches setData, which needs the table.
    call(_fetch, this, getActiveUnit());
    return true;
}

// --- The floors.

void UsageRankingList::addTabs() {
    for (size_t unit = 0; unit < _units.size(); ++unit) _tabs.push_back(createTab(unit));
    std::vector<SceneNode*> lowestFirst{createSpacingNode()};
    // The units' order is turned round: with floors 100, 90 and 80 in _units, the column is built
    // from 80, 90, 100. _tabs itself keeps the order of _units, so one index serves both.
    lowestFirst.insert(lowestFirst.end(), _tabs.rbegin(), _tabs.rend());
    lowestFirst.push_back(createSpacingNode());
    SceneNode* const column = NodeUtil::createVerticalLayer(lowestFirst, COLUMN_WIDTH, TAB_SPACING, NodeUtil::ALIGN_CENTER);

    SceneNode* const parent = layout()->getVariable("_nodeTabParent");
    SceneNode* const shadow = layout()->getVariable("_tabShadow");
    if (!ASSERTED(parent && shadow)) return;
    // Both move by the same offset, so the shadow stays beside the tabs.
    for (SceneNode* node : {parent, shadow}) node->setPositionX(node->getPositionX() + PopupFrame::getMultiResolutionOffsetX());
    // What the column leaves free. A column of 300 in a parent of 400 gives 100 and is raised by
    // that much to sit at the top. A column of 500 gives -100 and has to scroll; the same number
    // as its offset brings its top end into view first.
    const float spare = parent->getContentSize().height - column->getContentSize().height;
    if (spare >= 0) {
        column->setPositionY(spare);
        return parent->addChild(column);
    }
    ScrollView* const view = ScrollView::create(parent->getContentSize(), column);
    view->setBounce(false);
    view->setContentOffset({0, spare});
    parent->addChild(view);
}

TabFriend* UsageRankingList::createTab(size_t unit) {
    auto* const tab = dynamic_cast<TabFriend*>(BuilderNode::createFromFile("ccbi/parts/common/tab/TabSkillRankingFloor.ccbi"));
    // Lets a drag that starts on a tab get through to the scroll view of a tall column.
    tab->setTabBtnSwallowTouches(false);
    // The index stays valid because _units is neither reordered nor resized after init.
    tab->setCallback([this, unit](Control*, Control::EventType) { changeTab(unit); });
    tab->setTag(_units[unit].stage.stageId);
    auto* const info = SkillRankingFloorInfo::create();
    info->setFloorInfo(_units[unit].tabImagePath, _units[unit].elementType);
    tab->setInfoNode(info);
    tab->setActive(unit == _active);
    return tab;
}

void UsageRankingList::setActiveUnit(const QuestStageID& stage) {
    const auto found =
        std::find_if(_units.begin(), _units.end(), [&](const Unit& unit) { return unit.stage.stageId == stage.stageId; });
    if (found != _units.end()) changeTab(size_t(found - _units.begin()));
}

// The choice and the tabs change at once, the table only when there is something to show. _active
// is set before the fetch, so that an answer given at once finds its floor chosen. A floor that
// was answered without entries looks like one not fetched yet, and is asked for again when it is
// next chosen.
void UsageRankingList::changeTab(size_t unit) {
    if (unit == _active) return;
    _active = unit;
    for (size_t i = 0; i < _tabs.size(); ++i) _tabs[i]->setActive(i == unit);
    if (_units[unit].rankings.empty()) return call(_fetch, this, _units[unit].stage);
    applyUnit(unit);
}

void UsageRankingList::setData(const QuestStageID& stage, std::vector<UsageRank> rankings) {
    const auto found = std::find_if(_units.begin(), _units.end(), [&](const Unit& unit) { return unit.stage == stage; });
    if (found == _units.end()) return;
    found->rankings = std::move(rankings);
    const size_t unit = size_t(found - _units.begin());
    // The floor in sight counts too, even if another has been chosen: its entries have just been
    // replaced, and the table must not go on with the old number of cells.
    if (unit == _active || unit == _shown) applyUnit(unit);
}

void UsageRankingList::applyUnit(size_t unit) {
    // Set before the reload, since the data source methods below read the ranking through _shown.
    _shown = unit;
    showMembers(layout(), _units[unit].rankings.size() < FEWEST_ENTRIES, {"_labelGlobalInfo"});
    _table->reloadData();
}

// --- The table.

int UsageRankingList::numberOfCellsInTableView(TableView*) {
    const size_t count = _units[_shown].rankings.size();
    if (count < FEWEST_ENTRIES) return 0;
    const size_t others = count - 1, columns = _kind->other.members.size();
    // One row for the first entry, and the others divided by the columns and rounded up. Ten
    // characters leave 9 others in 3 columns: 1 + (9 + 2) / 3 = 4 cells. Eight skills leave 7 in 2
    // columns: 1 + (7 + 1) / 2 = 5 cells.
    return int(1 + (others + columns - 1) / columns);
}

Size UsageRankingList::tableCellSizeForIndex(TableView*, int index) {
    return {ROW_WIDTH, (index == 0 ? _kind->first : _kind->other).height};
}

TableCell* UsageRankingList::tableCellAtIndex(TableView* table, int index) {
    TableCell* cell = table->dequeueCell();
    if (!cell) cell = TableCell::create();
    const bool isFirst = index == 0;
    const Kind::Row& kind = isFirst ? _kind->first : _kind->other;
    BuilderNode* const row = showRow(cell, isFirst ? FIRST_GRADE_TAG : OTHER_GRADE_TAG, kind.layoutFile);
    if (!row) return cell;
    // The stage id doubles as the number of the floor, so stage 50 of the characters reads "[캐릭터
    // 편] 50층".
    if (isFirst) row->setLabelText("_text", "[%s 편] %d층", _kind->name, _units[_shown].stage.stageId);
    // Place 0 belongs to the first row, hence the 1. With three columns, cell 2 starts at 1 + 1 *
    // 3 = 4 and takes the places 4 to 6.
    fillRow(row, kind.members, isFirst ? 0 : 1 + size_t(index - 1) * kind.members.size());
    return cell;
}

void UsageRankingList::fillRow(const BuilderNode* row, const std::vector<const char*>& members, size_t first) const {
    const std::vector<UsageRank>& rankings = _units[_shown].rankings;
    for (size_t column = 0; column < members.size(); ++column) {
        auto* const entry = row->getVariableAs<UsageGradeCellUnit*>(members[column]);
        if (!ASSERTED(entry)) continue;
        const size_t place = first + column;
        entry->setVisible(place < rankings.size());
        // All bars are measured against the rate of the first entry, so that one is full and the
        // rest show their share of it.
        if (place < rankings.size()) entry->setGradeCellData(rankings[place], rankings.front().useRate);
    }
}

// --- In a popup of its own.

PopupFrame* createRankingFrame(SceneNode* content) {
    if (!content) return nullptr;
    PopupFrame* const popup = PopupFrame::create(PopupFrame::PopupType::Wide, PopupFrame::ButtonNum::One, content);
    if (!popup) return nullptr;
    popup->setButtonColor(PopupFrame::ButtonType::Center, PopupFrame::ButtonColor::Negative);
    popup->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Close);
    return popup;
}

PopupFrame* UsageRankingList::openInPopup() {
    PopupFrame* const popup = createRankingFrame(this);
    if (!popup) return nullptr;
    popup->open();
    return popup;
}

void UsageRankingList::closePopup() {
    // The list doesn't know its popup, so it looks for the nearest one among its ancestors.
    // Outside a popup nothing happens.
    for (SceneNode* node = getParent(); node; node = node->getParent())
        if (auto* const popup = dynamic_cast<PopupFrame*>(node)) return popup->close();
}

void UsageRankingList::giveUp() {
    // With nothing to go back to, the popup is closed. Otherwise the tab returns to the floor in
    // sight, whose ranking is held already, so no new fetch starts: if floor 3 fails while floor 0
    // shows, _active goes back to 0.
    if (_units[_shown].rankings.empty()) return closePopup();
    changeTab(_shown);
}

// --- The two kinds.

CharaRankingListContainer* CharaRankingListContainer::create(std::vector<Unit> units, Fetch fetch) {
    return make<CharaRankingListContainer>(CHARACTERS, std::move(units), std::move(fetch));
}

std::vector<UsageRank> CharaRankingListContainer::getRankingList(const VariantVector& rows) const {
    std::vector<UsageRank> rankings;
    for (const VariantValue& value : rows) {
        const VariantMap& row = value.asMap();
        // The values follow the order of the fields in UsageRank: rate, id, rank.
        rankings.push_back({row.at("useRate").asFloat(), row.at("characterId").asInt(), row.at("rank").asInt()});
    }
    return rankings;
}

SkillRankingListContainer* SkillRankingListContainer::create(std::vector<Unit> units, Fetch fetch) {
    return make<SkillRankingListContainer>(SKILLS, std::move(units), std::move(fetch));
}

PopupFrame* SkillRankingListContainer::createPopup(std::vector<Unit> units, Fetch fetch) {
    SkillRankingListContainer* const list = create(std::move(units), std::move(fetch));
    return list ? list->openInPopup() : nullptr;
}

std::vector<UsageRank> SkillRankingListContainer::getRankingList(const VariantVector& rows) const {
    std::vector<UsageRank> rankings;
    // The convertor reads the rows here; its results are copied in their order into the shape that
    // both lists share.
    for (const parameter::SkillRanking& row : parameter::SkillConvertor::getSkillRankingList(rows))
        rankings.push_back({row.useRate, row.skillId, row.rank});
    return rankings;
}

}  // namespace talvek::parts
