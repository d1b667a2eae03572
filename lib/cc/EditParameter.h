#pragma once

#include <array>
#include <functional>
#include <map>
#include <string>

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace engine {
class ColorLayer;
class ControlSlider;
class EditBox;
class Label;
class ScrollView;
}  // namespace engine

namespace talvek {

// A named value that a finger drags, or that is typed after a tap on the number.
class EditSlider : public SceneNode {
public:
    static EditSlider* create(const std::string& name, float min, float max, const Size& size);
    using SceneNode::init;
    virtual bool init(const std::string& name, float min, float max, const Size& size);

    // Every change by the developer, and those by code that ask for it.
    std::function<void(float)> onChanged;

    // Kept between the ends.
    void setValue(float value, bool notify);
    float getValue() const;
    // Shows the number without decimals.
    void setIntegerMode(bool on) { _integerMode = on; }
    // Whether the value was ever set since the start.
    bool isChanged() const { return _changed; }

    void setVisible(bool visible) override;
    void setBackgroundVisible(bool visible);

private:
    void showEditBox(bool show);
    void openEditBox();
    void finishEditing();

    RefPtr<ColorLayer> _background;
    RefPtr<Label> _nameLabel, _valueLabel;
    RefPtr<EditBox> _editBox;
    RefPtr<ControlSlider> _slider;
    bool _integerMode = false;
    bool _changed = false;
    bool _setting = false;
};

// For developers: a panel of sliders that tune the game's variables while it runs. The variables must outlive it. A long
// press lets the finger drag the list; while Shift is held, the three parts of a triple move together.
class EditParameter : public SceneNode {
public:
    static EditParameter* create();
    bool init() override;

    // In front of the report.
    std::string title;

    EditSlider* addSlider(const std::string& name, float min, float max, float& value, std::function<void(float)> onChange);
    // Three sliders: "name R", "name G", "name B".
    void addSliderRGB(const std::string& name, float min, float max, Vec3& value, std::function<void(float)> onChange);
    // Call it after the last slider: the first one moves to the top.
    void fix();
    // Logs and returns the values that were changed.
    std::string dump() const;

    void setVisible(bool visible) override;

private:
    using Triple = std::array<EditSlider*, 3>;
    void setVec3(Vec3& value, size_t component, float x, const Triple& sliders);
    void setDragMode(bool on);
    void endPress();

    RefPtr<ScrollView> _scrollView;
    std::map<std::string, EditSlider*> _sliders;
    bool _dragMode = false;
    bool _linked = false;
};

}  // namespace talvek
