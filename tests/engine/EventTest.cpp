/*
 * Checks who hears touches, named events and keys, and in which order. The listeners write short
 * marks into one shared log while the tests act through a Stage: they press, drag and lift
 * fingers, change scenes or dispatch events. Comparing the whole log with one string catches a
 * missing call, an extra one and a wrong order alike. Reading the log also empties it, so each
 * comparison covers what happened since the one before.
 */
#include <gtest/gtest.h>

#include "tests/engine/Stage.h"

using namespace engine;

namespace {

class EventTest : public testing::Test {
protected:
    SceneNode* addNode(SceneNode* parent) {
        const auto node = SceneNode::create();
        parent->addChild(node);
        return node;
    }

    // Writes its name when asked, and behind it m(oved), e(nded), c(ancelled).
    TouchListener* listen(const std::string& name, bool claims = true, bool swallows = false) {
        // The callbacks keep their own copy of the name, because they live on after this call. A
        // claimed tap of a listener "a" reads "a ae ", and one that is called off reads "a ac ".
        const auto listener = TouchListener::create();
        listener->setSwallowTouches(swallows);
        listener->onTouchBegan = [=](Touch*, Event*) {
            log += name + ' ';
            return claims;
        };
        listener->onTouchMoved = [=](Touch*, Event*) { log += name + "m "; };
        listener->onTouchEnded = [=](Touch*, Event*) { log += name + "e "; };
        listener->onTouchCancelled = [=](Touch*, Event*) { log += name + "c "; };
        return listener;
    }

    std::string take() { return std::exchange(log, ""); }

    // Declared before the stage so that it is destroyed after it: listeners that still hear
    // something while the stage is taken down can write here.
    std::string log;
    Stage stage;
    // Initialised from the stage, so it has to stay below it.
    EventDispatcher* const dispatcher = stage.dispatcher;
};

}  // namespace

// --- Touches.

TEST_F(EventTest, AFingerAsksWhatIsDrawnLastFirst) {
    const auto parent = addNode(stage.scene()), first = addNode(parent), last = addNode(parent), high = addNode(stage.scene());
    const auto above = SceneNode::create();
    stage.engine->setNotificationNode(above);
    // The global order counts before the place in the tree, so this node is asked ahead of the
    // later sibling.
    first->setGlobalZOrder(3);
    last->setVisible(false);
    dispatcher->add(listen("parent"), parent);
    dispatcher->add(listen("global3"), first);
    dispatcher->add(listen("last"), last);
    dispatcher->add(listen("last2"), last);
    dispatcher->add(listen("paused"), high);
    dispatcher->add(listen("above"), above);
    const auto late = listen("fixed1"), early = listen("fixed-1");
    dispatcher->add(late, 1);
    dispatcher->add(early, -1);
    high->pause();
    stage.press({});
    // Negative priorities come first, then the notification node, then the scene from front to
    // back, then positive priorities. Of two listeners on one node the later one is asked first.
    // An invisible node is still asked, a paused one is not.
    EXPECT_EQ(take(), "fixed-1 above global3 last2 last parent fixed1 ");
    // The finger is still down. A listener whose node leaves the screen is told with a cancel,
    // while the two that are removed by hand hear nothing more.
    stage.engine->setNotificationNode(nullptr);
    dispatcher->remove(late);
    dispatcher->remove(early);
    stage.lift({});
    EXPECT_EQ(take(), "abovec global3e last2e laste parente ");
}

TEST_F(EventTest, OnlyAClaimSwallows) {
    const auto node = addNode(stage.scene());
    dispatcher->add(listen("below"), node);
    dispatcher->add(listen("claims", true, true), node);
    // Asked first, as it was added last. It would swallow, but as it does not claim the touch, the
    // next one is still asked.
    dispatcher->add(listen("refuses", false, true), node);
    stage.press({}, 1);
    stage.drag({5, 0}, 1);
    EXPECT_EQ(take(), "refuses claims claimsm ");
    // The finger is still down, but touches() leaves out a touch that has been swallowed.
    EXPECT_TRUE(dispatcher->touches().empty());
    stage.lift({}, 1);
}

TEST_F(EventTest, AllClaimantsHearTheEndAlthoughTheFirstSwitchesOff) {
    const auto list = addNode(stage.scene()), button = addNode(list);
    dispatcher->add(listen("list"), list);
    const auto listener = listen("button");
    listener->onTouchEnded = [&](Touch* touch, Event*) {
        log += "button ";
        // Nothing moved in between, so the previous place is that of the press.
        EXPECT_EQ(touch->previous(), Vec2(1, 1));
        EXPECT_EQ(dispatcher->touches().size(), 1u);
        // Switching off in the middle of an end must not cut it short: the list behind the button
        // has claimed the finger too and still has to hear its end.
        dispatcher->setEnabled(false);
    };
    dispatcher->add(listener, button);
    stage.press({1, 1});
    take();
    stage.lift({2, 2});
    EXPECT_EQ(take(), "button liste ");
    EXPECT_TRUE(dispatcher->touches().empty());
}

// Whoever does not hear an end is stuck in the middle of a drag.
TEST_F(EventTest, AnEndThatNobodyMayHearBecomesOneCancel) {
    const auto node = addNode(stage.scene());
    const auto listener = listen("a");
    dispatcher->add(listener, node);
    // Pairs of a way to silence the listener and the way to undo it. Scene changes need a frame to
    // take effect, and the hold ends when the covering node is removed.
    const std::pair<std::function<void()>, std::function<void()>> silences[] = {
        {[&] { dispatcher->setEnabled(false); }, [&] { dispatcher->setEnabled(true); }},
        {[&] { node->pause(); }, [&] { node->resume(); }},
        {[&] { listener->setEnabled(false); }, [&] { listener->setEnabled(true); }},
        {[&] { stage.engine->push(Scene::create()), stage.frame(); }, [&] { stage.engine->pop(), stage.frame(); }},
        {[&] { addNode(stage.scene())->setName("cover"), dispatcher->hold(stage.scene()->getChildByName("cover")); },
         [&] { stage.scene()->removeChildByName("cover"); }},
    };
    for (const auto& [silence, wake] : silences) {
        stage.press({});
        silence();
        stage.drag({9, 9});
        stage.lift({9, 9});
        wake();
        // One cancel stands for the move and the end that were missed. The tap after it shows that
        // no trace of the old touch is left to disturb the next.
        EXPECT_EQ(take(), "a ac ");
        stage.tap({});
        EXPECT_EQ(take(), "a ae ");
    }
    stage.press({});
    // A second press without a lift between them means that an end got lost, so the old touch is
    // cancelled before the new one begins.
    stage.press({});
    EXPECT_EQ(take(), "a ac a ") << "the same finger again";
    dispatcher->remove(listener);
    stage.lift({});
    EXPECT_EQ(take(), "");
}

TEST_F(EventTest, WhatOpensTakesAllFingersOffTheScreen) {
    const auto list = addNode(stage.scene()), button = addNode(list);
    dispatcher->add(listen("list"), list);
    const auto opener = listen("button");
    dispatcher->add(opener, button);
    stage.press({}, 1);
    stage.press({}, 2);
    opener->onTouchEnded = [&](Touch*, Event*) {
        log += "opens ";
        // Calls off finger 2 at once, for the button and for the list. Finger 1 is just ending and
        // is left out, so the list still hears its end afterwards.
        dispatcher->cancelTouches();
    };
    take();
    stage.lift({}, 1);
    EXPECT_EQ(take(), "opens buttonc listc liste ") << "the finger that opens it ends as always";
    // Finger 2 is still on the glass, but neither its moves nor its lift may reach anyone now.
    stage.drag({9, 9}, 2);
    stage.lift({9, 9}, 2);
    EXPECT_EQ(take(), "");

    opener->onTouchBegan = [&](Touch*, Event*) {
        // Here the finger is cancelled before it has been claimed. The button hears one cancel
        // although it returns true, and the list behind it is not even asked.
        dispatcher->cancelTouches();
        return true;
    };
    stage.press({});
    stage.lift({});
    EXPECT_EQ(take(), "buttonc ") << "the finger that opens it by coming down";
    EXPECT_TRUE(dispatcher->touches().empty());
}

TEST_F(EventTest, AHeaderTakenToTheNextSceneStillHearsTouches) {
    // The reference keeps the node alive while it has no parent. The tap in that time must not
    // reach it, and its listener has to survive the move.
    const RefPtr<SceneNode> header = addNode(stage.scene());
    dispatcher->add(listen("a"), header);
    header->removeFromParent();
    stage.tap({});
    stage.show(Scene::create());
    stage.scene()->addChild(header);
    stage.tap({});
    EXPECT_EQ(take(), "a ae ");
}

// --- Named events and keys.

TEST_F(EventTest, ListenersThatComeAndGoDuringAnEvent) {
    RefPtr<CustomListener> first, second, third, early;
    const auto listener = [this](const char* name, std::function<void()> action = nullptr) {
        return CustomListener::create("e", [this, name, action](Event*) {
            log += name;
            if (action) action();
        });
    };
    third = listener("3");
    second = listener("2");
    // Changes the list while it is being worked through: the second listener is next in line and
    // must be skipped, and the third must wait for a later event. The result is "01", with the
    // early one first for its priority of -1.
    first = listener("1", [&] {
        dispatcher->remove(second);
        dispatcher->add(third);
    });
    early = listener("0");
    dispatcher->add(first);
    dispatcher->add(second);
    dispatcher->add(early, -1);
    dispatcher->dispatch("e");
    EXPECT_EQ(take(), "01");
    dispatcher->removeAll("e");
    dispatcher->dispatch("e");
    EXPECT_EQ(take(), "");
}

TEST_F(EventTest, NamedEventsReachNodesBelowAPushedSceneButNotDeadOnes) {
    const auto node = addNode(stage.scene());
    int heard = 0;
    const auto own = std::make_shared<int>();
    // The data travels as an untyped pointer, so sender and listener have to agree that it is an
    // int. The copy of own shows later whether the listener is gone.
    dispatcher->add(CustomListener::create("e", [&, own](Event* event) { heard += *static_cast<int*>(event->data); }), node);
    stage.engine->push(Scene::create());
    stage.frame();
    int data = 5;
    // A pushed scene stops touches for the nodes below it but not named events, which may carry
    // news that they need.
    dispatcher->dispatch("e", &data);
    EXPECT_EQ(heard, 5);
    dispatcher->setEnabled(false);
    dispatcher->dispatch("e", &data);
    EXPECT_EQ(heard, 5);
    // Gets through although the dispatcher is switched off.
    dispatcher->dispatchAlways("e", &data);
    EXPECT_EQ(heard, 10);
    dispatcher->setEnabled(true);
    stage.engine->pop();
    stage.frame();
    node->removeFromParent();
    RefCounted::drain();
    dispatcher->dispatch("e", &data);
    EXPECT_EQ(heard, 10);
    // Only the test's own pointer is left, so the callback was destroyed together with its node.
    EXPECT_EQ(own.use_count(), 1) << "what the listener held is free";
}

TEST_F(EventTest, KeysReachAllWhoAreAwake) {
    const auto awake = addNode(stage.scene()), asleep = addNode(stage.scene());
    asleep->pause();
    for (const auto node : {awake, asleep}) {
        const auto listener = KeyListener::create();
        listener->onPressed = [=](int code, Event* event) { log += std::to_string(code) + (event->node == awake ? "a" : "b"); };
        dispatcher->add(listener, node);
    }
    dispatcher->key(27, true);
    // Neither listener has a callback for the release, so it adds nothing to the log.
    dispatcher->key(27, false);
    EXPECT_EQ(take(), "27a");
}
