/*
 * Builds the popups in which rewards for points are listed and received. The total and the rewards
 * are stored first, and rows are made from them on demand by table callbacks. A tap goes from the
 * row to the popup, which asks the server; on success the entry is flagged, the list sorted again
 * and the table reloaded. The variant with challenges puts a second table in the same place and
 * shows one of the two at a time. It adds its tables only when the popup has opened, so data given
 * earlier just waits in the members.
 */
#include "app/parts/event/ThemeEventRewardList.h"

#include <algorithm>
#include <tuple>

#include "app/api/event/ApiThemeEvent.h"
#include "app/parameter/master/Data.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/ControlButton.h"
#include "app/parts/reward/CellCommonRewardItem.h"
#include "engine/draw/Sprite.h"
#include "lib/cc/Members.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

namespace master = parameter::master;

namespace {

constexpr auto GREY_BUTTON = "2d/common/01_btn/common_btn_sub_m_g_w96.png";
constexpr auto ORANGE_BUTTON = "2d/common/01_btn/common_btn_sub_m_p_w96.png";
// Below the tabs.
constexpr float TOP_MARGIN = 8;
// The challenges take the place of the points too.
constexpr float SCORE_HEIGHT = 30;

}  // namespace

void showPointIcon(SceneNode* holder, const master::ThemeEvent* themeEvent) {
    // Comes before the checks, so a null event or a picture that fails to load leaves the holder
    // empty.
    holder->removeAllChildren();
    Sprite* const icon = themeEvent ? Sprite::create(themeEvent->itemImagePath) : nullptr;
    if (!icon) return;
    const Size room = holder->getContentSize(), size = icon->getContentSize();
    // The larger ratio covers the whole holder and may overhang it. A 60x40 picture in a 30x30
    // holder has ratios 0.5 and 0.75; at 0.75 it becomes 45x30.
    icon->setScale(std::max(room.width / size.width, room.height / size.height));
    icon->setPosition(Vec2(room) / 2);
    holder->addChild(icon);
}

// --- A row.

bool ThemeEventRewardCell::init() {
    if (!BuilderPart::init("ccbi/parts/eventBase/themeEvent/ThemeEventRewardCell.ccbi")) return false;
    // The callback is read at the tap, not here, so it can be set after init, as the table does.
    setHandler("_receiveButton", [this] { call(_receiveCallback, this); });
    return true;
}

void ThemeEventRewardCell::setRewardParam(const Reward* reward, bool received) {
    SceneNode* const icon = layout()->getVariable("_iconNode");
    // Done only while the cell has no reward yet. A reused row keeps its picture, which is right
    // as long as all rewards of a list belong to one event.
    if (!_reward) showPointIcon(icon, reward->themeEvent);
    _reward = reward;
    _received = received;
    layout()->setLabelText("_needCountLabel", "%d", reward->conditionPoint);
    const SceneNode* const count = layout()->getVariable("_needCountLabel");
    // Must follow the new label text, whose width it uses. The label's position counts as its
    // right edge, the icon's as its middle: with the label at 200 and 40 wide and an icon 20 wide,
    // the icon goes to 150 and ends where the number starts.
    icon->setPositionX(count->getPositionX() - count->getContentSize().width - icon->getContentSize().width / 2);
    CellCommonRewardItem::showReward(layout(), reward->rewardGroupId);
}

// Needs a reward, so setRewardParam comes first. Received wins over the points, and reaching the
// threshold exactly is enough: 100 points claim a reward for 100. A grey button is not disabled;
// receive() answers its taps with a message.
void ThemeEventRewardCell::updateButton() {
    const bool isClaimable = !_received && _totalPoint >= _reward->conditionPoint;
    const char* const caption = _received ? "complete" : isClaimable ? "get" : "notAchieved";
    layout()->getVariableAs<ControlButton*>("_receiveButton")->setBackground(isClaimable ? ORANGE_BUTTON : GREY_BUTTON);
    layout()->setSpriteTexture("_buttonText", "2d/eventBase/theme/exchange/event_theme_exchange_text_%s.png", caption);
}

// --- The rewards for points.

bool ThemeEventRewardListBase::initList(const char* contentFile, const std::string& title) {
    if (!PopupFrame::init(PopupType::Wide, ButtonNum::One, std::string(contentFile))) return false;
    setTitle(title);
    setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);
    _alert = AlertMessage::create();
    // Order 1 draws the messages above siblings added with the default order 0.
    layout()->getVariable("contentNode")->addChild(_alert, 1);
    return true;
}

// Must be known before rows are made, because each row copies the total when it is created and is
// not told of later changes.
void ThemeEventRewardListBase::setTotalPoint(int totalPoint) {
    _totalPoint = totalPoint;
    content()->setLabelText("_pointCountLabel", "%d", totalPoint);
}

// Entries are appended, so a second call would list the rewards twice. Only the pointers are kept,
// and the rewards have to outlive the popup. The challenge arguments are left to the subclass.
void ThemeEventRewardListBase::setRewardList(const std::vector<const Reward*>& rewards, const std::vector<int>& receivedRewardIds,
                                             const std::vector<ChallengeReward>&, bool) {
    for (const Reward* const reward : rewards)
        _entries.push_back({reward, std::count(receivedRewardIds.begin(), receivedRewardIds.end(), reward->displayId) > 0});
    reloadData();
    if (!rewards.empty()) showPointIcon(content()->getVariable("_iconNode"), rewards.front()->themeEvent);
}

TableView* ThemeEventRewardListBase::addTable(float extraHeight, float topMargin, std::function<int()> count,
                                              NodeFunction nodeAt) {
    SceneNode* const holder = content()->getVariable("_listNode");
    const Size view(holder->getContentSize().width, holder->getContentSize().height + extraHeight);
    const auto sizeAt = [topMargin](int index) {
        const Size& cell = ThemeEventRewardCell::CELL_SIZE;
        // Only the first row is taller: with a margin of 8 it takes 85 instead of 77, and the
        // others keep 77.
        return Size(cell.width, cell.height + (index == 0 ? topMargin : 0));
    };
    TableView* const table = TableViewEasyLambda::create(view, std::move(count), sizeAt, std::move(nodeAt));
    table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    holder->addChild(table);
    return table;
}

// The table reads _entries through these functions whenever it needs a count or a row, so a change
// to the entries shows only after a reload.
void ThemeEventRewardListBase::addPointTable(float topMargin) {
    _pointTable = addTable(
        0, topMargin, [this] { return int(_entries.size()); },
        [this](int index, SceneNode* used) { return tableCellAtIndex(index, used); });
}

void ThemeEventRewardListBase::reloadData() {
    // False sorts before true, so an open reward for 300 stands above a received one for 100.
    // Within each group the lower threshold comes first, and equal ones keep their order.
    std::stable_sort(_entries.begin(), _entries.end(), [](const Entry& a, const Entry& b) {
        return std::tie(a.received, a.reward->conditionPoint) < std::tie(b.received, b.reward->conditionPoint);
    });
    if (_pointTable) _pointTable->reloadData();
}

SceneNode* ThemeEventRewardListBase::tableCellAtIndex(int index, SceneNode* used) {
    auto* cell = static_cast<ThemeEventRewardCell*>(used);
    // The callback and the total are the same for every row and are set once. The reward changes
    // with each reuse and is set below, before the button that depends on it.
    if (!cell) {
        cell = make<ThemeEventRewardCell>();
        cell->_receiveCallback = [this](ThemeEventRewardCell* tapped) { receive(*tapped); };
        cell->_totalPoint = _totalPoint;
    }
    cell->setRewardParam(_entries[index].reward, _entries[index].received);
    cell->updateButton();
    return cell;
}

void ThemeEventRewardListBase::receive(const ThemeEventRewardCell& cell) {
    const Reward* const reward = cell.getReward();
    if (cell.isReceived()) return _alert->alert({}, "이미 습득한 아이템입니다.");
    if (_totalPoint < reward->conditionPoint) return _alert->alert({}, "습득에 필요한 포인트가 부족합니다.");
    // Holds the reward and not the cell, since by the time of the answer the table may have given
    // that cell another reward. It does nothing once the popup is gone.
    const auto mark = whileAlive(this, [this, reward] { markReceived(reward); });
    auto* const request = api::EventThemeRewardGet::create();
    // The callback is copied into the handler instead of being read through the popup, so the
    // owner learns of the reward even if the popup was closed meanwhile.
    request->_onSuccess = [mark, tell = _receivedCallback, reward](const std::string&, VariantValue&) {
        mark();
        call(tell, reward);
    };
    request->_onFailure = [request, close = closer(), tell = _lossCallback](const std::string&, VariantValue& response, int) {
        // Without a word from the server nobody knows what has been received.
        if (!response.isNull()) return;
        // Set here and not at the start, so that a request whose failures all came with an answer
        // does not close the popup.
        request->_onGivenUp = [close, tell] {
            close();
            call(tell);
        };
    };
    request->request(reward);
}

// The reload moves the received reward down among the finished ones and redraws its button.
void ThemeEventRewardListBase::markReceived(const Reward* reward) {
    for (Entry& entry : _entries)
        if (entry.reward == reward) entry.received = true;
    _alert->alert({}, "선물로 보내집니다.");
    reloadData();
}

bool ThemeEventRewardList::init() {
    if (!initList("ccbi/parts/eventBase/themeEvent/ThemeEventRewardList.ccbi", "보상 일람")) return false;
    // Without tabs the table can exist from the start; setRewardList then fills it through
    // reloadData.
    addPointTable(0);
    return true;
}

// --- With challenges.

bool ThemeEventRewardListChallenge::init() {
    if (!initList("ccbi/parts/eventBase/themeEvent/ThemeEventRewardListChallenge.ccbi", "보수 일람")) return false;
    setHandler("_totalRewardTabButton", [this] { toggleTab(); });
    setHandler("_challengeRewardTabButton", [this] { toggleTab(); });
    return true;
}

void ThemeEventRewardListChallenge::setRewardList(const std::vector<const Reward*>& rewards,
                                                  const std::vector<int>& receivedRewardIds,
                                                  const std::vector<ChallengeReward>& challengeRewards, bool selectChallengeTab) {
    // The point table does not exist yet if the popup has not opened, so the base only stores and
    // sorts its entries here.
    ThemeEventRewardListBase::setRewardList(rewards, receivedRewardIds, challengeRewards, selectChallengeTab);
    _challengeRewards = challengeRewards;
    std::stable_sort(_challengeRewards.begin(), _challengeRewards.end(), [](const ChallengeReward& a, const ChallengeReward& b) {
        return std::tie(a.received, a.displayId) < std::tie(b.received, b.displayId);
    });
    _isChallengeTab = selectChallengeTab;
    updateTab();
}

// Both tables are created together, and updateTab then hides one and loads the other. The
// challenge table is 30 higher because the score is hidden on its tab.
void ThemeEventRewardListChallenge::didOpen() {
    addPointTable(TOP_MARGIN);
    _challengeTable = addTable(
        SCORE_HEIGHT, TOP_MARGIN, [this] { return int(_challengeRewards.size()); },
        [this](int index, SceneNode* used) { return tableCellAtIndexChallenge(index, used); });
    updateTab();
}

// Both tab buttons can share this, because updateTab disables the one whose tab is showing and
// only the other takes a tap.
void ThemeEventRewardListChallenge::toggleTab() {
    _isChallengeTab = !_isChallengeTab;
    updateTab();
}

void ThemeEventRewardListChallenge::updateTab() {
    content()->getVariableAs<Control*>("_totalRewardTabButton")->setEnabled(_isChallengeTab);
    content()->getVariableAs<Control*>("_challengeRewardTabButton")->setEnabled(!_isChallengeTab);
    showMembers(content(), !_isChallengeTab, {"_scoreNode"});
    // Before the popup has opened there are no tables. One check does for both, as didOpen adds
    // them together.
    if (!_pointTable) return;
    _pointTable->setVisible(!_isChallengeTab);
    _challengeTable->setVisible(_isChallengeTab);
    (_isChallengeTab ? _challengeTable : _pointTable)->reloadData();
}

// Rows of this table only inform: they show the condition, the reward and whether it was received,
// and get no callback for receiving.
SceneNode* ThemeEventRewardListChallenge::tableCellAtIndexChallenge(int index, SceneNode* used) {
    auto* const cell = used ? static_cast<CellCommonRewardItem*>(used) : CellCommonRewardItem::create();
    const ChallengeReward& challenge = _challengeRewards[index];
    cell->setRewardParam(challenge.conditionDescription, challenge.rewardGroupId, challenge.received);
    return cell;
}

}  // namespace talvek::parts
