/*
 * Checks contents that are made to stand inside a popup frame: a maintenance notice and two
 * messages about payments. The samples wrap each of them in a frame with a single close button,
 * while the test puts the notice straight into the scene and measures it there. The number of
 * lines given to notice() decides whether the content has to scroll.
 */
#include "app/parts/popup/MaintenanceContainer.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/shop/PaymentContainers.h"
#include "engine/text/Label.h"
#include "engine/widget/ScrollView.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using Type = PopupFrame::PopupType;

std::string notice(int lines) {
    std::string text;
    for (int i = 1; i <= lines; ++i) text += std::to_string(i) + ". 서버 점검 중입니다. 점검이 끝나면 다시 접속해 주세요.\n";
    return text;
}

MaintenanceContainer* createMaintenance(int lines) {
    auto* const content = MaintenanceContainer::create();
    content->setText(notice(lines).c_str());
    return content;
}

PaymentAlertContainer* createAlert() {
    auto* const content = PaymentAlertContainer::create();
    content->setMainInfo("이번 결제 금액은 120,000원입니다.");
    return content;
}

PopupFrame* frame(Type type, const char* title, SceneNode* content) {
    auto* const popup = PopupFrame::create(type, PopupFrame::ButtonNum::One, content);
    popup->setTitle(title);
    popup->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Close);
    return popup;
}

const Sample SAMPLES[] = {
    {"PartsMaintenanceContainer", [] { return frame(Type::Medium, "점검 안내", createMaintenance(20)); }},
    {"PartsMaintenanceContainer, short", [] { return frame(Type::Medium, "점검 안내", createMaintenance(2)); }},
    {"PartsOverPurchaseContainer", [] { return frame(Type::Small, "구매 제한", OverPurchaseContainer::create()); }},
    {"PartsPaymentAlertContainer", [] { return frame(Type::Small, "확인", createAlert()); }},
};

using PopupContentsTest = PartsTest;

}  // namespace

TEST_F(PopupContentsTest, ANoticeBeginsAtItsTopAndScrollsIfItIsLong) {
    // Two lines fit, so the label lies directly in the area. Twenty don't, and a ScrollView stands
    // between them.
    for (const int lines : {2, 20}) {
        MaintenanceContainer* const content = createMaintenance(lines);
        stage.scene()->addChild(content);
        SceneNode* const area = content->layout()->getVariable("_nodeContainer");
        SceneNode* node = area->getChildren()[0];
        auto* const view = dynamic_cast<ScrollView*>(node);
        EXPECT_EQ(bool(view), lines == 20);
        // In a scroll view the label is one level deeper, inside the container.
        if (view) node = view->getContainer()->getChildren()[0];
        ASSERT_TRUE(dynamic_cast<Label*>(node));
        // Compared in world coordinates, because the label has a different parent in the two
        // cases. Equal upper edges mean that a long notice starts with its first line in view.
        EXPECT_NEAR(node->worldBox().maxY(), area->worldBox().maxY(), 0.01f) << lines;
    }
}

}  // namespace talvek::parts
