/*
 * Checks the comic reader against a local server that delivers pictures: turning pages by taps and
 * drags, fetching again after a failure, and removal while loading. open() builds a view whose
 * callbacks write into the fixture, and shown() reads from the drawn screen which picture is
 * visible. Pictures arrive at no fixed frame, so the tests wait for them with waitFor() before
 * they go on.
 */
#include "lib/cc/ComicView.h"

#include <gtest/gtest.h>

#include "tests/TestServer.h"
#include "tests/engine/GlStage.h"

namespace talvek {
namespace {

class ComicViewTest : public testing::Test {
protected:
    void open(int pages) {
        auto attribute = std::make_unique<ComicView::Attribute>();
        for (int i = 0; i < pages; ++i) attribute->pageUrls.push_back(server.url("http", "/picture/") + std::to_string(i));
        attribute->cacheRange = 1;
        attribute->onPageChanged = [this](ComicView* comic) { turns.push_back(comic->getCurrentPage()); };
        attribute->onReachEnd = [this](ComicView*) { ++ends; };
        attribute->onTapCenter = [this](ComicView*) { ++middleTaps; };
        attribute->createLoadingNode = [] { return SceneNode::create(); };
        view = ComicView::createWithAttribute(std::move(attribute));
        stage.scene()->addChild(view);
    }
    // The pictures' colours tell their number.
    int shown() {
        stage.frame(stage.engine->getFrameInterval());
        const Color4B color = GlStage::at(*stage.engine->renderer()->capture(), 160, 284);
        // Page n is drawn with a red of about 20 * (n + 1), so 40 means page 1. Black means that
        // no picture is there yet.
        return color == Color4B::BLACK ? -1 : color.r / 20 - 1;
    }
    bool waitFor(int page) {
        // Each question draws a frame, and that is what keeps the loading going.
        return runUntil([&] { return shown() == page; });
    }
    // 90 frames are 1.5 seconds, enough for a turn to come to rest.
    void settle() { stage.frames(90, 1 / 60.f); }
    void drag(float way) {
        stage.press({160, 200});
        stage.drag({160 + way, 200});
        stage.lift({160 + way, 200});
        settle();
    }

    GlStage stage;
    TestServer server;
    ComicView* view = nullptr;
    std::vector<int> turns;
    int ends = 0, middleTaps = 0;
};

TEST_F(ComicViewTest, PagesTurnByTapsAndDrags) {
    open(3);
    ASSERT_TRUE(waitFor(0));
    stage.tap({160, 200});
    EXPECT_EQ(middleTaps, 1);
    // A drag of 15 falls short of a turn and one of 17 is enough. Dragging to the right leads
    // forward.
    drag(15);
    EXPECT_EQ(view->getCurrentPage(), 0);
    drag(17);
    EXPECT_EQ(view->getCurrentPage(), 1);
    ASSERT_TRUE(waitFor(1));
    // Turns under the finger.
    stage.press({100, 200});
    stage.drag({170, 200});
    stage.frames(5, 1 / 60.f);
    stage.shot();
    settle();
    EXPECT_EQ(view->getCurrentPage(), 2);
    // The page has already turned while the finger was down, so lifting it must not turn another.
    stage.lift({170, 200});
    ASSERT_TRUE(waitFor(2));
    stage.tap({300, 200});
    settle();
    EXPECT_EQ(turns, (std::vector<int>{0, 1, 2, 1}));
    ASSERT_TRUE(waitFor(1));
    // The first tap leads from page 1 to the last page. The others go past it, yet the end is told
    // once.
    for (int i = 0; i < 3; ++i) {
        stage.tap({20, 200});
        settle();
    }
    EXPECT_EQ(ends, 1);
}

TEST_F(ComicViewTest, WhatFailsIsFetchedAgain) {
    // Seconds pass quickly.
    stage.engine->setFrameInterval(0.5f);
    // Two spoiled answers are lined up, so page 0 can appear only after it was fetched again.
    server.fail("cut");
    server.fail("garbage");
    open(2);
    // No page without its picture can be passed.
    drag(100);
    EXPECT_EQ(view->getCurrentPage(), 0);
    EXPECT_TRUE(waitFor(0));
    drag(100);
    EXPECT_TRUE(waitFor(1));
    stage.engine->setFrameInterval(1 / 60.f);
}

TEST_F(ComicViewTest, AViewMayGoAtAnyTime) {
    open(0);
    // Without pages, page 0 is still announced on opening, and the first tap forward reaches the
    // end.
    EXPECT_EQ(turns, std::vector<int>{0});
    stage.tap({20, 200});
    EXPECT_EQ(ends, 1);
    open(3);
    // The pictures may still be on their way, and the frames after this must cope with the view
    // being gone.
    view->removeFromParent();
    stage.frames(3);
}

}  // namespace
}  // namespace talvek
