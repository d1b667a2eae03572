/*
 * Shows the rewards of a month as a grid of cells, brings a stamp down on today's and fades out on
 * a tap or the back key. `init` looks up the bonus, builds the cells and keeps today's in
 * `_todaysCell`; `open` plays "in", and the end of that starts the stamp. The popup does not
 * remove itself: `_closedCallback` is called once "out" has ended.
 */
#include "app/parts/mission/PopupMonthlyLoginBonus.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/cell/TapListener.h"
#include "app/parts/popup/base/PopupBgAnimation.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/TimeText.h"
#include "lib/cc/Members.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

namespace {

constexpr size_t COLUMNS = 5;
constexpr float CELL_SCALE = 0.76f, CELL_OVERLAP = 2;

}  // namespace

void AnimationStamp::run(const std::function<void()>& callback) {
    // Reads the parent's size, so the stamp must be added to its parent before `run`.
    setPosition(Vec2(getParent()->getContentSize()) / 2);
    // The tap listener and the animation both get this `end`, so either of them can finish the
    // stamp.
    const auto end = whileAlive(this, callback);
    addScreenTapListener(this, end);
    runAnimation("start", end);
}

bool PopupMonthlyLoginBonus::init(const Entry& entry) {
    const auto* const bonus = rules().findLoginBonus(entry.lbi);
    const auto loginBonusRewards = rules().findLoginBonusRewards(entry.lbi);
    if (!bonus || loginBonusRewards.empty()) return false;
    if (!initWithCCBNode("ccbi/parts/loginbonus/PopupMonthlyLoginBonus.ccbi", false)) return false;
    // Below the stamp's, which lies in the layout.
    addScreenTapListener(layout(), [this] {
        showMembers(layout(), false, {"_bgAnimation"});
        fadeOut();
    });
    layout()->getVariableAs<PopupBgAnimation*>("_bgAnimation")->changeTexture("2d/loginbonus/loginbonus_popup_bg_scroll.png");
    layout()->setLabelText("_titleLabel", bonus->title);
    showTerm(*bonus);

    // The last reward gets no cell, so 25 rewards make 24 cells, which fit into five rows.
    ASSERTED(loginBonusRewards.size() < 26);
    addCells(loginBonusRewards, entry.rdi);
    layout()->setLabelText("_subBonusExplainLabel", "%d일째〜", int(loginBonusRewards.size()));
    layout()->setSpriteTexture("_itemIcon", loginBonusRewards.back()->imagePath);
    layout()->setLabelText("_countLabel", "x%d", CellLoginBonus::countOf(*loginBonusRewards.back()));
    return true;
}

void PopupMonthlyLoginBonus::showTerm(const parameter::master::LoginBonus& bonus) {
    layout()->setLabelText("_yearLabel", gameDate("%Y년%-m월", bonus.startDatetime));
    // Two halves make one bracket: the 1st to the 31st of March gives "(3월1일〜3월31일)".
    layout()->setLabelText("_dateLabel",
                           gameDate("(%-m월%-d일", bonus.startDatetime) + gameDate("〜%-m월%-d일)", bonus.endDatetime));
}

void PopupMonthlyLoginBonus::addCells(const CellLoginBonus::Rewards& rewards, int today) {
    SceneNode* const first = layout()->getVariable("_firstPosLocator");
    for (size_t index = 0; index + 1 < rewards.size(); ++index) {
        CellLoginBonus* const cell = CellLoginBonus::create();
        cell->setScale(CELL_SCALE);
        cell->_reward = rewards[index];
        // Today's own cell does not count as received yet; the stamp marks it later.
        cell->_isReceived = cell->_reward->displayId < today;
        cell->update();
        if (cell->_reward->displayId == today) _todaysCell = cell;
        const Size size = cell->getContentSize();
        // Fills row by row: index 7 gives column 2 and row 1, thus two steps right and one down
        // from the locator.
        const size_t column = index % COLUMNS, row = index / COLUMNS;
        cell->setPosition({first->getPositionX() + float(column) * (size.width - CELL_OVERLAP),
                           first->getPositionY() - float(row) * (size.height - CELL_OVERLAP)});
        first->getParent()->addChild(cell);
    }
}

void PopupMonthlyLoginBonus::open(SceneNode* parent, bool isModal) {
    PopupBase::open(parent, isModal);
    runAnimation("in", [this] { playStamp(); });
}

void PopupMonthlyLoginBonus::playStamp() {
    auto* const stamp = make<AnimationStamp>();
    NodeUtil::setGlobalZOrderRecursion(1, stamp);
    (_todaysCell ? _todaysCell : layout()->getVariable("_itemIcon"))->addChild(stamp);
    // `_todaysCell` is null when no cell is for today, as from the last reward's day on. The stamp
    // then lies on the item's icon, and no cell is marked.
    stamp->run([this, stamp] {
        if (_todaysCell) _todaysCell->stamp();
        stamp->removeFromParent();
    });
    Audio::getInstance()->playSE("se_1013");
}

void PopupMonthlyLoginBonus::fadeOut() {
    // Only the first call plays "out", so further taps cannot report the closing twice.
    if (!std::exchange(_isClosing, true)) runAnimation("out", [this] { call(_closedCallback); });
}

bool PopupMonthlyLoginBonus::onBackKeyEventRecieved() {
    fadeOut();
    return true;
}

}  // namespace talvek::parts
