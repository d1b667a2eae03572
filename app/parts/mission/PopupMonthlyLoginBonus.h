#pragma once

#include <functional>

#include "app/parameter/user/Missions.h"
#include "app/parts/mission/CellLoginBonus.h"
#include "app/parts/popup/base/PopupBase.h"

namespace talvek::parts {

// A stamp that comes down on the middle of its parent. A tap ends it early.
class AnimationStamp : public BuilderPart {
public:
    bool init() override { return BuilderPart::init("ccbi/parts/loginbonus/GetStamp.ccbi"); }
    void run(const std::function<void()>& callback);
};

// The month's card of stamps. Its last reward is given on every day from that one on.
class PopupMonthlyLoginBonus : public PopupBase {
public:
    using Entry = parameter::user::LoginBonus::Daily;

    // Null for a bonus or rewards that the tables lack.
    static PopupMonthlyLoginBonus* create(const Entry& entry) { return make<PopupMonthlyLoginBonus>(entry); }
    using PopupBase::init;
    bool init(const Entry& entry);
    void open(SceneNode* parent, bool isModal = true) override;
    // It has faded out; the opener closes it.
    std::function<void()> _closedCallback;

    bool onBackKeyEventRecieved() override;

private:
    void showTerm(const parameter::master::LoginBonus& bonus);
    void addCells(const CellLoginBonus::Rewards& rewards, int today);
    void playStamp();
    void fadeOut();

    CellLoginBonus* _todaysCell = nullptr;
    bool _isClosing = false;
};

}  // namespace talvek::parts
