#include <gtest/gtest.h>

#include <memory>

#include "engine/action/ActionManager.h"
#include "engine/action/Actions.h"
#include "engine/scene/Scheduler.h"
#include "tests/engine/Stage.h"

using namespace engine;

namespace {

// Writes down what happens to it: e(nter), f(inished), x (exit), v(isit), u(pdate), behind its name.
class Probe : public SceneNode {
public:
    static Probe* create(const std::string& name, std::string& log) {
        auto* node = make<Probe>();
        node->setName(name);
        node->_log = &log;
        return node;
    }
    Probe() { ++alive; }
    ~Probe() override { --alive; }
    static inline int alive = 0;

    // Called once, at the first moment of this kind.
    char moment = 0;
    std::function<void()> action;

    void onEnter() override {
        SceneNode::onEnter();
        note('e');
    }
    void onEnterTransitionDidFinish() override {
        SceneNode::onEnterTransitionDidFinish();
        note('f');
    }
    void onExit() override {
        SceneNode::onExit();
        note('x');
    }
    void visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) override {
        note('v');
        SceneNode::visit(renderer, parentTransform, flags);
    }
    void update(float) override { note('u'); }

    void note(char what) {
        if (what != 'v') *_log += getName() + what + ' ';
        if (what == moment) call(std::exchange(action, nullptr));
    }

private:
    std::string* _log = nullptr;
};

// A scene that writes down its coming and going.
class LoggedScene : public Scene {
public:
    static LoggedScene* create(const std::string& name, std::string& log) {
        auto* scene = make<LoggedScene>();
        scene->addChild(Probe::create(name, log));
        return scene;
    }
};

}  // namespace

// --- Frames and scenes.

TEST(Engine, StepsActionsBeforeUpdatesAndStartsThoseOfAnUpdateInTheNextTurn) {
    std::string log;
    Stage stage;
    stage.scene()->scheduleOnce(
        [&](float) {
            log += 'u';
            stage.scene()->runAction(Call::create([&] { log += 'a'; }));
            stage.scene()->schedule([&](float) { log += 't'; }, "t");
        },
        "u", 0);
    stage.frame();
    EXPECT_EQ(log, "u");
    stage.frame();
    EXPECT_EQ(log, "uat");
}

TEST(Engine, RunsPostedFunctionsInOrderAndTheirOwnPostsInTheNextTurn) {
    std::string log;
    Stage stage;
    runOnEngineThread([&] {
        log += 'a';
        runOnEngineThread([&] { log += 'c'; });
    });
    runOnEngineThread([&] { log += 'b'; });
    stage.frame();
    EXPECT_EQ(log, "ab");
    stage.frame();
    EXPECT_EQ(log, "abc");
}

TEST(Engine, HidesTheSecondsThatATouchHandlerSpendsOnTheNextScene) {
    float seen = 0;
    Stage stage;
    const RefPtr<Scene> next = Scene::create();
    next->schedule([&](float seconds) { seen += seconds; }, "time");
    stage.scene()->schedule([&](float seconds) { seen += seconds; }, "time");
    const auto listener = TouchListener::create();
    listener->onTouchBegan = [&](Touch*, Event*) {
        stage.engine->replace(next);
        stage.engine->setNextDeltaTimeZero(true);
        return true;
    };
    stage.dispatcher->add(listener, stage.scene());
    stage.press({});
    // The host measures the handler's second one turn later.
    stage.frame(0.1f);
    stage.frame(1);
    EXPECT_EQ(seen, 0);
    stage.frame(0.1f);
    EXPECT_FLOAT_EQ(seen, 0.1f);
}

TEST(Engine, ChangesTheSceneOnceAfterAllUpdates) {
    std::string log;
    Stage stage;
    stage.show(LoggedScene::create("a", log));
    log.clear();
    const Scene* const first = stage.scene();
    const RefPtr<Scene> last = LoggedScene::create("c", log);
    stage.scene()->scheduleOnce(
        [&](float) {
            stage.engine->replace(LoggedScene::create("b", log));
            stage.engine->replace(last);
            EXPECT_EQ(stage.scene(), first);
        },
        "change", 0);
    stage.frame();
    EXPECT_EQ(stage.scene(), last);
    EXPECT_EQ(log, "ax ce cf ");
}

TEST(Engine, APushedOverSceneWaitsAndGoesOnWhereItStood) {
    std::string log;
    Stage stage;
    stage.show(LoggedScene::create("a", log));
    const RefPtr<Scene> below = stage.scene();
    bool done = false;
    below->runAction(Sequence::create({Delay::create(0.3f), Call::create([&] { done = true; })}));
    below->getChildByName("a")->startUpdate();
    below->getChildByName("a")->pause();
    stage.frames(3);
    stage.engine->push(Scene::create());
    stage.frame(0);
    log.clear();
    stage.frames(5);
    EXPECT_FALSE(done);
    EXPECT_EQ(log, "");
    stage.engine->pop();
    stage.engine->pop();
    stage.frame(0);
    EXPECT_EQ(stage.scene(), below);
    stage.frame();
    EXPECT_TRUE(done);
    EXPECT_EQ(log, "ae af au ");
}

// --- Tree.

TEST(SceneNode, EntersAndFinishesOnceWheneverItWasAdded) {
    std::string log;
    Stage stage;
    const auto parent = Probe::create("p", log);
    parent->addChild(Probe::create("a", log));
    parent->moment = 'e';
    parent->action = [&] { parent->addChild(Probe::create("b", log)); };
    stage.scene()->addChild(parent);
    EXPECT_EQ(log, "ae pe be af bf pf ");
    log.clear();
    parent->addChild(Probe::create("c", log));
    EXPECT_EQ(log, "ce cf ");
}

TEST(SceneNode, MovesWithItsTimersAndActions) {
    std::string log;
    Stage stage;
    const auto a = SceneNode::create(), b = SceneNode::create();
    stage.scene()->addChild(a);
    stage.scene()->addChild(b);
    const auto node = Probe::create("n", log);
    a->addChild(node);
    node->startUpdate();
    node->runAction(Delay::create(9));
    log.clear();
    b->addChild(node);
    stage.frame();
    EXPECT_EQ(log, "nx ne nf nu ");
    EXPECT_EQ(node->actionCount(), 1u);
    EXPECT_EQ(a->getChildrenCount(), 0u);

    const RefPtr<SceneNode> held(node);
    node->removeFromParent();
    EXPECT_FALSE(node->hasUpdate());
    EXPECT_EQ(node->actionCount(), 0u);
}

TEST(SceneNode, AddedToItselfOrBelowItselfStaysWhereItIs) {
    Stage stage;
    const auto node = SceneNode::create(), child = SceneNode::create();
    stage.scene()->addChild(node);
    node->addChild(child);
    child->addChild(node);
    node->addChild(node);
    node->addChild(nullptr);
    EXPECT_EQ(node->getParent(), stage.scene());
    EXPECT_EQ(child->getParent(), node);
}

TEST(SceneNode, DrawsByLocalZThenByArrival) {
    Stage stage;
    std::string order;
    class Drawn : public SceneNode {
    public:
        std::function<void()> onDraw;
        void draw(Renderer*, const Mat4&, unsigned) override { onDraw(); }
    };
    const auto add = [&](SceneNode* parent, char name, int z) {
        const auto node = make<Drawn>();
        node->onDraw = [&order, name] { order += name; };
        parent->addChild(node, z, name);
        return node;
    };
    const auto root = add(stage.scene(), 'r', 0);
    add(root, 'a', 1);
    add(root, 'b', 0);
    add(root, 'c', -1);
    add(root, 'd', 0);
    stage.frame();
    EXPECT_EQ(order, "crbda");
    order.clear();
    root->getChildByTag('a')->setLocalZOrder(0);
    root->getChildByTag('b')->setVisible(false);
    stage.frame();
    EXPECT_EQ(order, "crda");
}

// Nodes remove themselves, siblings and parents at any moment of a frame.
TEST(SceneNode, MayTakeAnyNodeOutAtAnyMoment) {
    for (const char moment : {'e', 'f', 'x', 'v', 'u', 'a', 't'})
        for (const char* victim : {"1", "2", "3", "p"}) {
            SCOPED_TRACE(std::string(1, moment) + " removes " + victim);
            std::string log;
            {
                Stage stage;
                const RefPtr<SceneNode> root(stage.scene());
                const auto parent = Probe::create("p", log);
                for (const char* name : {"1", "2", "3"}) {
                    const auto node = Probe::create(name, log);
                    parent->addChild(node);
                    node->startUpdate();
                    node->runAction(Call::create([node] { node->note('a'); }));
                    const auto listener = TouchListener::create();
                    listener->onTouchBegan = [node](Touch*, Event*) {
                        node->note('t');
                        return true;
                    };
                    stage.dispatcher->add(listener, node);
                }
                const auto actor = static_cast<Probe*>(parent->getChildByName("2"));
                actor->moment = moment;
                actor->action = [root, parent, victim] {
                    (*victim == 'p' ? parent : parent->getChildByName(victim))->removeFromParent();
                };
                root->addChild(parent);
                stage.press({});
                stage.frames(2);
                stage.lift({});
                if (moment == 'x') parent->removeFromParent();
            }
            for (const char* call : {"1e", "2e", "3e", "1f", "2f", "3f", "1x", "2x", "3x", "1a", "2a", "3a", "1t", "2t", "3t"}) {
                const size_t first = log.find(call);
                EXPECT_TRUE(first == std::string::npos || log.find(call, first + 1) == std::string::npos) << call << ": " << log;
            }
            EXPECT_EQ(std::count(log.begin(), log.end(), 'e'), std::count(log.begin(), log.end(), 'x')) << log;
            EXPECT_EQ(Probe::alive, 0);
        }
}

TEST(SceneNode, PausesASubtreeButNotWhatIsResumedOrAddedLater) {
    std::string log;
    Stage stage;
    const auto parent = Probe::create("p", log);
    stage.scene()->addChild(parent);
    const auto add = [&](const char* name) {
        const auto node = Probe::create(name, log);
        parent->addChild(node);
        node->startUpdate();
        return node;
    };
    add("a");
    const auto b = add("b");
    parent->startUpdate();
    parent->pause(true);
    b->resume();
    add("c");
    log.clear();
    stage.frame();
    EXPECT_EQ(log, "bu cu ");
}

TEST(SceneNode, OwnOpacityTimesThatOfAllAbove) {
    const auto top = SceneNode::create(), middle = SceneNode::create(), node = SceneNode::create();
    top->addChild(middle);
    middle->addChild(node);
    top->setOpacity(128);
    middle->setOpacity(128);
    node->setOpacity(200);
    EXPECT_EQ(node->shownOpacity(), 50);
    EXPECT_EQ(node->getOpacity(), 200);
    middle->setCascadeOpacity(false);
    EXPECT_EQ(node->shownOpacity(), 200);
}

// --- Places.

TEST(SceneNode, KnowsPlacesWithoutADrawnFrame) {
    const auto parent = SceneNode::create(), node = SceneNode::create();
    parent->addChild(node);
    parent->setPosition(100, 50);
    parent->setScale(2);
    node->setContentSize({40, 20});
    node->setAnchor({0.5f, 0.5f});
    node->setPosition(30, 10);
    node->setRotation(90);  // clockwise
    const auto near = [](const Vec2& a, const Vec2& b) { return a.distance(b) < 1e-3f; };
    EXPECT_TRUE(near(node->toWorld(Vec2(20, 10)), {160, 70}));
    EXPECT_TRUE(near(node->toWorld(Vec2(0, 0)), {140, 110}));
    EXPECT_TRUE(near(node->toLocal(Vec2(140, 110)), {0, 0}));
    EXPECT_TRUE(near(node->getWorldPosition(), {160, 70}));
    EXPECT_TRUE(near(node->worldBox().origin, {140, 30}));
    node->setAnchorIgnored(true);
    EXPECT_TRUE(near(node->toWorld(Vec2(20, 10)), {200, 90}));
    node->setWorldPosition({0, 0});
    EXPECT_TRUE(near(node->getPosition(), {-50, -25}));
}

TEST(SceneNode, OneRotationInThreeForms) {
    const auto node = SceneNode::create(), other = SceneNode::create();
    node->setRotation3D({10, 130, -200});
    EXPECT_EQ(node->getRotation(), -200);
    other->setRotation3D({11, 128, -199});
    // Of the angles that fit, those near the present ones: a turn beyond 90 degrees must not tip over.
    other->setRotationQuat(node->getRotationQuat());
    EXPECT_LT((other->getRotation3D() - node->getRotation3D()).length(), 0.01f);
    const Mat4 place = node->getNodeToParentTransform();
    other->setTransform(Mat4::translation({1, 2, 3}) * place);
    EXPECT_LT((other->toWorld(Vec3(5, 6, 7)) - node->toWorld(Vec3(5, 6, 7)) - Vec3(1, 2, 3)).length(), 1e-3f);
}

// --- Clocks.

TEST(Scheduler, CallsAfterWholeIntervalsWithTheTimeSinceTheLastCall) {
    const auto scheduler = RefPtr<Scheduler>::adopt(new Scheduler);
    std::vector<float> calls;
    int target = 0;
    scheduler->schedule([&](float seconds) { calls.push_back(seconds); }, &target, "t", 0.25f);
    for (int i = 0; i < 10; ++i) scheduler->update(0.1f);
    ASSERT_EQ(calls.size(), 4u);
    EXPECT_FLOAT_EQ(calls[0], 0.3f);
    EXPECT_FLOAT_EQ(calls[1], 0.2f);
    scheduler->update(0);
    EXPECT_EQ(calls.size(), 4u);
    scheduler->update(5);
    scheduler->update(0.1f);
    scheduler->update(0.1f);
    EXPECT_EQ(calls.size(), 6u) << "at most one interval is made up for";
    scheduler->unscheduleAll(&target);
}

TEST(Scheduler, TheSameKeyAgainCountsAnew) {
    const auto scheduler = RefPtr<Scheduler>::adopt(new Scheduler);
    int target = 0, calls = 0;
    const auto arm = [&] { scheduler->scheduleOnce([&](float) { ++calls; }, &target, "t", 0.2f); };
    arm();
    scheduler->update(0.1f);
    arm();
    scheduler->update(0.1f);
    EXPECT_EQ(calls, 0);
    scheduler->update(0.1f);
    scheduler->update(0.3f);
    EXPECT_EQ(calls, 1);
    EXPECT_FALSE(scheduler->isScheduled(&target, "t"));
}

TEST(Scheduler, ATimerMayEndItselfAndDestroyItsTarget) {
    const auto scheduler = RefPtr<Scheduler>::adopt(new Scheduler);
    struct Target {
        Scheduler* scheduler;
        std::string text = "a text too long to be kept in place";
        ~Target() { scheduler->unscheduleAll(this); }
    };
    auto* target = new Target{scheduler.get()};
    std::string seen;
    scheduler->schedule(
        [&seen, target, own = std::make_shared<std::string>("still here")](float) {
            delete target;
            seen = *own;
        },
        target, "t");
    bool later = false;
    scheduler->schedule([&](float) { later = true; }, &later, "t");
    scheduler->update(0.1f);
    scheduler->update(0.1f);
    EXPECT_EQ(seen, "still here");
    EXPECT_TRUE(later);
}

TEST(Scheduler, ANodesTimersSleepWithItAndThoseOfItsPlainAddressDoNot) {
    Stage stage;
    const auto node = SceneNode::create();
    stage.scene()->addChild(node);
    int asNode = 0, asAddress = 0;
    stage.engine->scheduler()->schedule([&](float) { ++asNode; }, node, "n");
    stage.engine->scheduler()->schedule([&](float) { ++asAddress; }, static_cast<void*>(node), "a");
    node->pause();
    stage.frame();
    EXPECT_EQ(asNode, 0);
    EXPECT_EQ(asAddress, 1);
    const RefPtr<SceneNode> held(node);
    node->removeFromParent();
    stage.scene()->addChild(node);
    stage.frame();
    EXPECT_EQ(asNode, 0);
    EXPECT_EQ(asAddress, 2);
    stage.engine->scheduler()->unscheduleAll(node);
    stage.frame();
    EXPECT_EQ(asAddress, 2);
}

TEST(Scheduler, WhatRunsMovesToTheNodesOwnClock) {
    Stage stage;
    const auto node = SceneNode::create();
    stage.scene()->addChild(node);
    bool acted = false, timed = false;
    node->runAction(Sequence::create({Delay::create(0.2f), Call::create([&] { acted = true; })}));
    node->scheduleOnce([&](float) { timed = true; }, "t", 0.3f);
    const auto clock = RefPtr<Scheduler>::adopt(new Scheduler);
    // Changed from inside one of the node's own entries.
    node->schedule(
        [&, node](float) {
            const auto actions = RefPtr<ActionManager>::adopt(new ActionManager);
            node->setScheduler(clock);
            node->setActionManager(actions);
            clock->startUpdate(actions.get());
            node->unschedule("change");
        },
        "change");
    stage.frames(9);
    EXPECT_FALSE(acted || timed) << "only its owner advances a private clock";
    clock->update(0.1f);
    clock->update(0.1f);
    EXPECT_TRUE(acted && timed);
}
