/*
 * Lists the gachas that the player can pay for with items, in one table for characters and one for
 * tickets. init() builds both tabs with their tables, and changeTabType() then only switches what
 * is visible. Each list is read once while its tab is built, so an open part does not follow later
 * changes to the player's items. A cell's draw callback goes through startDraw() straight to the
 * result scene.
 */
#include "app/parts/gacha/TicketGacha.h"

#include <algorithm>
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/common/TabFriend.h"
#include "app/parts/gacha/CellGachaCharacter.h"
#include "app/parts/gacha/CellGachaTicket.h"
#include "app/scene/SceneManager.h"
#include "app/scene/gacha/GachaResult.h"
#include "lib/cc/Members.h"
#include "lib/cc/NodeUtil.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
using master::GachaType;
using master::OtherGacha;

// By tab type.
constexpr struct {
    GachaType gachaType;
    const char *container, *caption;
} TABS[] = {{GachaType::CHARACTER_EXCHANGE, "_nodeContainerCharacter", "2d/home/gacha/gacha_text_btn_tab_chara_mini.png"},
            {GachaType::TICKET, "_nodeContainerTicket", "2d/home/gacha/gacha_text_btn_tab_ticket_mini.png"}};
constexpr float COLUMN_WIDTH = 90, SPACER_HEIGHT = 10, TAB_SPACING = -4;
constexpr float ROW_HEIGHT = 82;

std::vector<OtherGacha> findPayable(GachaType type) {
    std::vector<OtherGacha> found;
    // Holding one of the price item is enough to be listed; the price itself is not compared here.
    for (const OtherGacha& gacha : rules().getOtherGachas())
        if (GachaType(gacha.gachaType) == type && player().getItemCount(gacha.priceItemId) > 0) found.push_back(gacha);
    // Entries with the same displayId keep their order from the master data. Ids 2, 1, 2 become 1
    // and then both 2s as they stood.
    std::stable_sort(found.begin(), found.end(), [](const auto& a, const auto& b) { return a.displayId < b.displayId; });
    return found;
}

void startDraw(const OtherGacha& gacha, int drawCount) {
    auto* const argument = scene::GachaResult::Argument::create();
    // The target is the item that pays, not the id of the gacha as in RareGacha.
    argument->targetId = gacha.priceItemId;
    argument->gachaType = GachaType(gacha.gachaType);
    argument->drawCount = drawCount;
    argument->priceType = master::PriceType::GACHA_TICKET;
    argument->price = gacha.price;
    scene::Manager::getInstance()->changeScene("GachaResult", argument);
}

CellItemGacha* fillCell(const OtherGacha& gacha, SceneNode* used) {
    if (GachaType(gacha.gachaType) == GachaType::TICKET) {
        // The static cast relies on each table holding a single gacha type, so a used cell comes
        // back to rows of its own class.
        auto* const cell = used ? static_cast<CellGachaTicket*>(used) : CellGachaTicket::create();
        // Set on each fill, since a used cell still carries the callback of the row it showed
        // before. The gacha is copied into it.
        cell->_drawCallback = [gacha](int, int count) { startDraw(gacha, count); };
        return cell;
    }
    auto* const cell = used ? static_cast<CellGachaCharacter*>(used) : CellGachaCharacter::create();
    cell->_drawCallback = [gacha](int count) { startDraw(gacha, count); };
    return cell;
}

SceneNode* createTable(const Size& view, const std::vector<OtherGacha>& gachas) {
    // Holds its own copy of the list, because the one in addTab() ends with that call while the
    // table goes on asking for rows.
    const auto row = [view, gachas](int index, SceneNode* used) {
        CellItemGacha* const cell = fillCell(gachas[index], used);
        cell->setGacha(&gachas[index]);
        // Centres the cell: a view 300 wide and a cell 280 wide give an offset of 10.
        cell->setPositionX((view.width - cell->getContentSize().width) / 2);
        return cell;
    };
    auto* const table = TableViewEasyLambda::create(
        view, [count = int(gachas.size())] { return count; }, [view](int) { return Size(view.width, ROW_HEIGHT); }, row);
    table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    return table;
}

SceneNode* createSpacer() {
    SceneNode* const spacer = SceneNode::create();
    spacer->setContentSize({COLUMN_WIDTH, SPACER_HEIGHT});
    return spacer;
}

}  // namespace

bool TicketGacha::existAvailableItems() {
    // Reads the player's items anew on each call and stops at the first tab that has an entry.
    return std::any_of(std::begin(TABS), std::end(TABS), [](const auto& tab) { return !findPayable(tab.gachaType).empty(); });
}

bool TicketGacha::init() {
    if (!BuilderPart::init("ccbi/parts/gacha/TicketGacha.ccbi")) return false;
    // addTab() also creates the table and fills _tabs, so this must come before changeTabType()
    // below. A braced list is evaluated from left to right, which makes the character tab first.
    const std::vector<SceneNode*> column{createSpacer(), addTab(CHARACTER), addTab(TICKET), createSpacer()};
    layout()
        ->getVariable("_nodeTabParent")
        ->addChild(NodeUtil::createVerticalLayer(column, COLUMN_WIDTH, TAB_SPACING, NodeUtil::ALIGN_CENTER));
    layout()->setLabelText("_emptyTextLavel", "뽑기권이 없습니다.");
    changeTabType(TICKET);
    return true;
}

SceneNode* TicketGacha::addTab(TabType type) {
    auto* const button = dynamic_cast<TabFriend*>(BuilderNode::createFromFile("ccbi/parts/common/tab/TabSkillRankingFloor.ccbi"));
    button->setTabBtnSwallowTouches(false);
    button->setTextSpriteFileName(TABS[type].caption);
    button->setCallback([this, type](Control*, Control::EventType) { changeTabType(type); });

    const std::vector<OtherGacha> gachas = findPayable(TABS[type].gachaType);
    SceneNode* const container = layout()->getVariable(TABS[type].container);
    SceneNode* const table = createTable(container->getContentSize(), gachas);
    container->addChild(table);
    // Whether the list is empty is kept here, so that switching tabs need not search again.
    _tabs.push_back({type, button, table, gachas.empty()});
    return button;
}

void TicketGacha::changeTabType(TabType type) {
    for (const Tab& tab : _tabs) {
        tab.button->setActive(tab.type == type);
        tab.table->setVisible(tab.type == type);
        // The label for an empty list follows the chosen tab alone, so an empty tab in the
        // background does not bring it up.
        if (tab.type == type) showMembers(layout(), tab.isEmpty, {"_emptyTextLavel"});
    }
    showMembers(layout(), type == CHARACTER, {"_nodeCharacterGachaInfo"});
}

}  // namespace talvek::parts
