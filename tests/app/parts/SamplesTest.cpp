#include "app/parameter/user/Data.h"
#include "tests/app/parts/Samples.h"

#include "app/parts/popup/base/PopupBase.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/popup/base/PopupTextChoices.h"
#include "engine/base/Work.h"
#include "lib/Api/Api.h"
#include "tests/app/parts/PartsTest.h"

namespace talvek::parts {

namespace {

constexpr float LONGEST_REQUEST = 60;

// Lies below everything and notes what reaches it.
struct Ground : SceneNode, BackKeyRecievable {
    Ground() {
        TouchListener* const listener = TouchListener::create();
        listener->onTouchBegan = [this](Touch*, Event*) { return ++touches, false; };
        Engine::getInstance()->dispatcher()->add(listener, this);
        scene::Manager::getInstance()->addBackKeyHandler(this, true);
    }
    ~Ground() override { Ground::onBackKeyListenerDestroy(); }
    bool onBackKeyEventRecieved() override { return ++keys, true; }
    void onBackKeyListenerDestroy() override { scene::Manager::getInstance()->removeBackKeyHandler(this); }
    int touches = 0, keys = 0;
};

struct SamplesTest : PartsTest {
    // Some parts ask the server, and here there is none.
    void SetUp() override { Api::getInstance()->_cipherKey = Api::getInstance()->_cipherIV = "0123456789012345"; }
    // A request guards the screen until it has failed, which takes real time.
    void awaitRequests() {
        do {
            ASSERT_TRUE(Work::awaitAll(LONGEST_REQUEST));
            stage.frame();
        } while (Work::isUnderWay());
    }
    // Whether touches and the back key reach what lies below again.
    void expectOpenGround(const std::string& when) {
        ASSERT_NO_FATAL_FAILURE(awaitRequests()) << when;
        const auto ground = RefPtr<Ground>::adopt(new Ground);
        stage.scene()->addChild(ground, -1);
        stage.tap({4, 4});
        pressBack();
        settle();
        EXPECT_EQ(ground->touches, 1) << when;
        EXPECT_EQ(ground->keys, 1) << when;
        ground->removeFromParent();
    }
};

bool isPopup(SceneNode* node) { return dynamic_cast<PopupFrame*>(node) || dynamic_cast<PopupBase*>(node); }

// The frame's own button that leads back. Other parts have none that all of them share.
Control* findBackButton(SceneNode* part) {
    auto* const frame = dynamic_cast<PopupFrame*>(part);
    if (!frame) return nullptr;
    for (const auto type : {PopupFrame::ButtonType::Left, PopupFrame::ButtonType::Center, PopupFrame::ButtonType::Close}) {
        Control* const button = frame->getButton(type);
        if (button && button->isShown()) return button;
    }
    return nullptr;
}

// A story's choice has to be made.
bool hasBackKey(SceneNode* part) {
    return findBackButton(part) || (dynamic_cast<PopupBase*>(part) && !dynamic_cast<PopupTextChoices*>(part));
}

void close(SceneNode* popup) {
    if (auto* const frame = dynamic_cast<PopupFrame*>(popup)) frame->close();
    if (auto* const base = dynamic_cast<PopupBase*>(popup)) base->close();
}

}  // namespace

TEST_F(SamplesTest, HoweverAPartGoesTheScreenBelowLivesOnAndNothingIsLeft) {
    // Some close by themselves when their request has failed.
    using Part = WeakPtr<SceneNode>;
    const std::pair<const char*, std::function<void(const Part&)>> ways[] = {
        {"closed", [&](const Part& part) { settle(), close(part), settle(); }},
        {"closed by its button",
         [&](const Part& part) {
             settle();
             awaitRequests();
             if (!part) return;
             const Control* const button = findBackButton(part);
             button ? tap(button) : close(part);
             settle();
         }},
        {"closed by the back key",
         [&](const Part& part) {
             settle();
             awaitRequests();
             if (!part) return;
             hasBackKey(part) ? pressBack() : close(part);
             settle();
         }},
        {"closed while it opens", [&](const Part& part) { stage.frame(0.05f), close(part), settle(); }},
        {"removed while it opens", [&](const Part& part) { stage.frame(0.05f), part->removeFromParent(); }},
        {"scene left while it opens", [&](const Part&) { stage.frame(0.05f), stage.show(Scene::create()); }},
        {"scene left while it closes", [&](const Part& part) { settle(), close(part), stage.show(Scene::create()); }},
        {"never shown", [&](const Part&) {}},
    };
    for (const Sample* sample : Sample::all()) {
        // A sample may build other rules, and the records that the one before gave the player point into the old ones.
        parameter::user::Data::destroyInstance();
        // Every way a hundred times for the two that all popups are made of.
        const int rounds = sample->name == "PopupFrameSmall" || sample->name == "PopupSmall" ? 100 : 1;
        for (int i = 0; i < rounds * int(std::size(ways)); ++i) {
            const auto& [way, leave] = ways[i % std::size(ways)];
            const std::string when = sample->name + ", " + way;
            const Part part = way == std::string("never shown") ? sample->make() : sample->show();
            ASSERT_TRUE(part) << when;
            leave(part);
            if (part && part->getParent() && !isPopup(part)) part->removeFromParent();
            stage.frame();
            EXPECT_FALSE(part) << when;
            expectOpenGround(when);
        }
    }
}

}  // namespace talvek::parts
