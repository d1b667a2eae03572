#pragma once

#include <vector>

#include "app/parts/thumbnail/ThumbnailBase.h"
#include "engine/layout/NodeLoadedListener.h"

namespace talvek::parameter {
class TrainingMonsterInfo;
}

namespace talvek::parameter::user {
class Menu;
}

namespace talvek::parts {

// One training on offer. It rises when it is in focus, and only then can be tapped.
class ProduceTrainingMenuBtn : public ThumbnailBase, public ThumbnailBaseDelegate, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ProduceTrainingMenuBtn";

    // Once.
    std::function<void(ProduceTrainingMenuBtn* button)> _tapCallback;

    void setup(const parameter::user::Menu& menu);
    const parameter::user::Menu* getMenu() const { return _menu; }
    void setAppearMonsterCount(int count);
    void setEventIconVisible(bool visible);
    void setSelected(bool selected);

    void thumbnailTapEvent(RefCounted* sender, const Vec2& location, TapCase tapCase) override;
    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void showSelected(bool selected);

    const parameter::user::Menu* _menu = nullptr;
    Vec2 _home;
    float _normalScale = 1;
};

// The row of trainings. The one over the slider is in focus; a finger anywhere on the row moves the slider.
class ProduceTrainingMenuContainer : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ProduceTrainingMenuContainer";
    // The leftmost, which is in focus at first.
    static constexpr int FIRST_TRAINING_ID = 2;
    using Menu = parameter::user::Menu;

    std::function<void(const Menu* menu)> _focusCallback;
    std::function<void(ProduceTrainingMenuBtn* button)> _decideCallback;

    void setup(const std::vector<Menu>& menus);
    void setTrainingMonsterInfo(const parameter::TrainingMonsterInfo* info);
    void setEventIconVisible(bool visible);
    void runInAnimation(std::function<void()> done);
    // Tells nobody.
    void focusFirstBtn();
    // In the world.
    void setSliderPosition(float x);
    // Null without one.
    ProduceTrainingMenuBtn* getButton(int trainingId) const;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    bool isInSlideArea(const Vec2& location) const;
    void placeSlider(float x);

    SceneNode* _slider = nullptr;
    std::vector<ProduceTrainingMenuBtn*> _buttons;
    // Null until the row has come in.
    ProduceTrainingMenuBtn* _focusBtn = nullptr;
};

// Few, some or the most that a training can have: 1, 3 or 5, as in the names of their pictures.
int monsterGrade(int count);
int monsterCountOf(const parameter::TrainingMonsterInfo& info, const parameter::user::Menu* menu);

}  // namespace talvek::parts
