#pragma once

#include <functional>

#include "app/parts/popup/base/PopupBase.h"

namespace talvek::parameter::master {
class QuestArea;
}

namespace talvek::parts {

// The way into the two extra areas, and to what they drop and how others clear them.
class PopupQuestExtraAreaSelect : public PopupBase {
public:
    static PopupQuestExtraAreaSelect* create() { return make<PopupQuestExtraAreaSelect>(); }
    bool init() override;
    void open(SceneNode* parent, bool isModal = true) override;

    // The popup stays until its owner closes it.
    std::function<void(const parameter::master::QuestArea* area)> areaCallback;

private:
    using PopupBase::init;
    void setParameter();
    void updateBadge();
    void showDrops();
};

}  // namespace talvek::parts
