#include "engine/host/Application.h"

#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "engine/host/GlView.h"
#include "engine/layout/LayoutNode.h"
#include "engine/layout/LayoutReader.h"
#include "engine/model/Light.h"
#include "engine/model/Model.h"
#include "engine/model/MotionAction.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "engine/widget/ListView.h"
#include "lib/Names.h"

namespace talvek {

namespace {

constexpr float ROW_HEIGHT = 44;
constexpr const char* TRAININGS[] = {"기초력", "완력", "지구력", "각력", "기술력", "집중력"};

Widget* createRow(int number, float width) {
    Widget* const row = Widget::create();
    row->setContentSize({width, ROW_HEIGHT});
    row->addChild(ColorLayer::create(number % 2 ? Color3B::fromHex(0xFFFFFF) : Color3B::fromHex(0xE8F3FA), width, ROW_HEIGHT));
    Label* const label =
        Label::create(format("%d. %s 훈련", number + 1, TRAININGS[number % std::size(TRAININGS)]), "fonts/TBPGothic-U.ttf", 16);
    label->setTextColor(Color3B::fromHex(0x24445A));
    label->setAnchor({0, 0.5f});
    label->setPosition(14, ROW_HEIGHT / 2);
    row->addChild(label);
    return row;
}

void fillList(SceneNode* holder) {
    ListView* const list = ListView::create();
    list->setViewSize(holder->getContentSize());
    for (int i = 0; i < 40; ++i) list->pushBackCustomItem(createRow(i, holder->getContentSize().width));
    holder->addChild(list);
}

void showFighter(SceneNode* stage) {
    Model* const model = Model::create("3d/models/chara/ch001001/ch001001.c3b");
    if (!model) return;
    model->setForce2DQueue(true);
    model->setScale(2.2f);
    model->setPosition(stage->getContentSize().width / 2, 16);
    if (Motion* const motion = Motion::load("3d/anim/battle/ch001001_bt_idle_lp.c3b"))
        model->runAction(Repeat::create(MotionAction::create(motion)));
    model->runAction(Repeat::create(RotateBy::create(6, Vec3(0, 360, 0))));
    stage->addChild(model);
}

// Shows what the engine layer can do, as long as there is no game to start.
class DemoApplication : public Application {
public:
    bool didFinishLaunching() override {
        FileUtils::setSearchPaths({"assets/", ""});
        GlView* const view = GlView::create("Talvek");
        if (!view) return false;
        Engine* const engine = Engine::getInstance();
        engine->setView(view);
        view->setDesignSize(320, 568, GlView::Policy::ShowAll);
        auto* const layout = dynamic_cast<LayoutNode*>(LayoutReader::readFile("ccbi/demo/First.ccbi"));
        if (!layout) return false;
        fillList(layout->member("_list"));
        showFighter(layout->member("_stage"));
        Scene* const scene = Scene::create();
        scene->setName("First");
        scene->addChild(layout);
        scene->addChild(Light::createAmbient({0.7f, 0.7f, 0.75f}));
        scene->addChild(Light::createDirectional({0.45f, 0.45f, 0.4f}));
        engine->replace(scene);
        return true;
    }
};

DemoApplication application;

}  // namespace

}  // namespace talvek
