/*
 * Builds a panel of sliders, each of which writes into a variable of the caller. A move of the
 * thumb or a typed number goes through `EditSlider::setValue` to `onChanged`, which stores the
 * value and then tells the caller. The panel itself handles the long press that scrolls the list,
 * and the shift keys that link the parts of a vector. Sliders are stacked upwards as they are
 * added, so `fix` is to be called once, after the last one, to put the first on top.
 */
#include "lib/cc/EditParameter.h"

#include <memory>

#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Layer.h"
#include "engine/text/Label.h"
#include "engine/widget/ControlSlider.h"
#include "engine/widget/EditBox.h"
#include "engine/widget/Reach.h"
#include "engine/widget/ScrollView.h"

namespace talvek {

namespace {

constexpr auto FONT = "Helvetica-Bold";
constexpr float NAME_FONT_SIZE = 11, VALUE_FONT_SIZE = 12;
constexpr Color4B BACKGROUND_COLOR{20, 20, 20, 150};
constexpr float LEFT_MARGIN = 4, RIGHT_MARGIN = 12;
constexpr Vec2 LEFT_ANCHOR{0, 0.5f};

constexpr Size ROW_SIZE{320, 32};
// Of the window.
constexpr float PANEL_HEIGHT = 0.3f;
constexpr float LONG_PRESS_SECONDS = 0.5f;
constexpr int KEY_LEFT_SHIFT = 12, KEY_RIGHT_SHIFT = 13;

bool isShift(int key) { return key == KEY_LEFT_SHIFT || key == KEY_RIGHT_SHIFT; }

// The touch is brought into the node's own coordinates, where its area starts at 0, so scrolling
// and scaling are accounted for. A hidden node contains nothing.
bool isInside(const SceneNode* node, const Touch* touch) {
    return node->isShown() && Rect({}, node->getContentSize()).contains(node->toLocal(touch->location()));
}

}  // namespace

// --- EditSlider

EditSlider* EditSlider::create(const std::string& name, float min, float max, const Size& size) {
    return make<EditSlider>(name, min, max, size);
}

bool EditSlider::init(const std::string& name, float min, float max, const Size& size) {
    if (!SceneNode::init()) return false;
    setName(name);
    setContentSize(size);
    // Leaves a point free above and below, which separates the rows: a row of 32 gets a background
    // of 30.
    _background = ColorLayer::create(BACKGROUND_COLOR, size.width, size.height - 2);
    _background->setPosition(0, 1);
    addChild(_background);

    _nameLabel = Label::create(name, FONT, NAME_FONT_SIZE);
    _nameLabel->setAnchor(LEFT_ANCHOR);
    _nameLabel->setPosition(LEFT_MARGIN, size.height * 0.75f);
    addChild(_nameLabel);
    _valueLabel = Label::create("", FONT, VALUE_FONT_SIZE);
    _valueLabel->setAnchor(LEFT_ANCHOR);
    // Puts the value right under the name, two points closer than the name's height.
    _valueLabel->setPosition(LEFT_MARGIN, _nameLabel->getPositionY() + 2 - _nameLabel->getContentSize().height);
    addChild(_valueLabel);

    TouchListener* const listener = TouchListener::create();
    listener->onTouchBegan = [this](Touch* touch, Event*) {
        if (isInside(_valueLabel, touch) && touchReaches(this, touch->location())) return true;
        // A touch anywhere else closes the edit box and isn't claimed, so that other listeners can
        // have it.
        showEditBox(false);
        return false;
    };
    listener->onTouchEnded = [this](Touch* touch, Event*) {
        // Only a tap opens the box; a touch that has strayed four points or more doesn't.
        if (touch->previous().distance(touch->start()) < 4) openEditBox();
    };
    Engine::getInstance()->dispatcher()->add(listener, this);

    _slider =
        ControlSlider::create("2d/test/test_sliderTrack.png", "2d/test/test_sliderProgress.png", "2d/test/test_sliderThumb.png");
    _slider->setAnchor(LEFT_ANCHOR);
    _slider->setPosition(size.width - _slider->getContentSize().width - RIGHT_MARGIN, size.height * 0.5f);
    _slider->setMinimum(min);
    _slider->setMaximum(max);
    _slider->addTarget(
        this,
        [this](RefCounted*, Control::EventType) {
            // `_setting` is on while `setValue` moves the slider, so only changes from the slider
            // itself pass here. Without it `setValue` would call itself and notify when told not
            // to.
            if (!_setting) setValue(_slider->getValue(), true);
        },
        Control::ValueChanged);
    addChild(_slider);

    // Needs the slider and the value label, so it comes after both have been made.
    setValue((min + max) / 2, false);
    // `setValue` has just marked the slider as changed, but the middle of the range is only a
    // starting value.
    _changed = false;
    return true;
}

void EditSlider::setValue(float value, bool notify) {
    _setting = true;
    _slider->setValue(value);
    _setting = false;
    // Reads the value back, so that the label and the handler get what the slider has kept and not
    // what was asked for.
    value = _slider->getValue();
    _changed = true;
    // Integer mode affects the text alone: 2.7 shows as 2, while the handler gets 2.7.
    const std::string text = _integerMode ? format("%d", static_cast<int>(value)) : format("%.3f", value);
    _valueLabel->setString(text);
    if (_editBox && _editBox->isVisible() && _editBox->getText() != text) _editBox->setText(text);
    if (notify) call(onChanged, value);
}

float EditSlider::getValue() const { return _slider->getValue(); }

void EditSlider::openEditBox() {
    // The box is made at the first tap on the value and used again afterwards.
    if (!_editBox) {
        const Size size(getContentSize().width, _valueLabel->getContentSize().height);
        _editBox = EditBox::create(size, "2d/common/ui_dummy.png");
        _editBox->setAnchor(LEFT_ANCHOR);
        _editBox->setPosition(_valueLabel->getPosition());
        _editBox->setFont(FONT, VALUE_FONT_SIZE);
        _editBox->setTextColor(Color4B::RED);
        _editBox->onEnded = [this](EditBox*) { finishEditing(); };
        addChild(_editBox);
    }
    _editBox->setText(_valueLabel->getString());
    showEditBox(true);
}

void EditSlider::finishEditing() {
    const std::string text = _editBox->getText();
    // The text has been read and the label is shown again before the value is set; `setValue` then
    // leaves the hidden box alone.
    showEditBox(false);
    setValue(static_cast<float>(exactReal(text)), true);
}

void EditSlider::showEditBox(bool show) {
    if (!_editBox) return;
    // Label and box take turns in the same place, so the label's visibility also tells whether
    // editing is going on.
    _valueLabel->setVisible(!show);
    _editBox->setVisible(show);
    _editBox->setFocused(show);
}

void EditSlider::setVisible(bool visible) {
    SceneNode::setVisible(visible);
    _slider->setEnabled(visible);
    // Shows the box again only if it was open, which the hidden label tells.
    if (_editBox) _editBox->setVisible(visible && !_valueLabel->isVisible());
}

void EditSlider::setBackgroundVisible(bool visible) { _background->setVisible(visible); }

// --- EditParameter

EditParameter* EditParameter::create() { return make<EditParameter>(); }

bool EditParameter::init() {
    if (!SceneNode::init()) return false;
    const Size window = Engine::getInstance()->windowSize();
    setContentSize({window.width, window.height * PANEL_HEIGHT});
    _scrollView = ScrollView::create(getContentSize());
    // Dragging begins with a long press.
    _scrollView->setTouchEnabled(false);
    addChild(_scrollView);

    TouchListener* const touches = TouchListener::create();
    touches->setSwallowTouches(true);
    touches->onTouchBegan = [this](Touch* touch, Event*) {
        if (!isInside(_scrollView, touch)) return false;
        _dragMode = false;
        // Drag mode starts if the finger rests for half a second. `endPress` stops this action, or
        // it would start after the finger has gone.
        runAction(Sequence::create({Delay::create(LONG_PRESS_SECONDS), Call::create([this] { setDragMode(true); })}));
        return true;
    };
    touches->onTouchMoved = [this](Touch* touch, Event*) {
        // Moving before the half second is over cancels the long press for this touch.
        if (!_dragMode) return endPress();
        const float way = touch->location().y - touch->previous().y;
        _scrollView->setContentOffset(_scrollView->getContentOffset() + Vec2(0, way));
    };
    touches->onTouchEnded = touches->onTouchCancelled = [this](Touch*, Event*) { endPress(); };
    Engine::getInstance()->dispatcher()->add(touches, this);

    KeyListener* const keys = KeyListener::create();
    keys->onPressed = [this](int key, Event*) { _linked = _linked || isShift(key); };
    // Letting go of either shift key ends the link, even if the other is still held.
    keys->onReleased = [this](int key, Event*) { _linked = _linked && !isShift(key); };
    Engine::getInstance()->dispatcher()->add(keys, this);
    return true;
}

void EditParameter::setDragMode(bool on) {
    _dragMode = on;
    // The missing backgrounds show that the list can be dragged now.
    for (const auto& [name, slider] : _sliders) slider->setBackgroundVisible(!on);
}

void EditParameter::endPress() {
    stopActions();
    setDragMode(false);
}

// `value` is kept by reference and must live as long as the slider can change.
EditSlider* EditParameter::addSlider(const std::string& name, float min, float max, float& value,
                                     std::function<void(float)> onChange) {
    EditSlider* const slider = EditSlider::create(name, min, max, ROW_SIZE);
    slider->onChanged = [&value, onChange = std::move(onChange)](float changed) {
        // An equal value isn't reported, which also spares the caller calls for a thumb that
        // hasn't really moved.
        if (changed == value) return;
        value = changed;
        call(onChange, changed);
    };
    SceneNode* const list = _scrollView->getContainer();
    // The count is taken before the slider is added: the first row lies at 0, the third at 64. The
    // height below counts the new row too.
    slider->setPosition(0, list->getChildrenCount() * ROW_SIZE.height);
    _scrollView->addChild(slider);
    list->setContentSize({getContentSize().width, list->getChildrenCount() * ROW_SIZE.height});
    _sliders.emplace(name, slider);
    // Shows the caller's present value without calling back.
    slider->setValue(value, false);
    return slider;
}

void EditParameter::addSliderRGB(const std::string& name, float min, float max, Vec3& value,
                                 std::function<void(float)> onChange) {
    // Shared by the three handlers, which are made while the array is still being filled. None of
    // them runs until it is complete, since `addSlider` sets its value without notifying.
    const auto sliders = std::make_shared<Triple>();
    float* const parts[] = {&value.x, &value.y, &value.z};
    const char* const suffixes[] = {" R", " G", " B"};
    for (size_t i = 0; i < sliders->size(); i++) {
        (*sliders)[i] = addSlider(name + suffixes[i], min, max, *parts[i], [=, &value](float x) {
            setVec3(value, i, x, *sliders);
            call(onChange, x);
        });
    }
}

// By the time this runs, the slider has stored its own part. While shift is held the others
// follow: with (0.2, 0.5, 0.8), green moved to 0.6 gives 0.6 three times, otherwise (0.2, 0.6,
// 0.8). The other sliders are set silently, so the caller hears of it once.
void EditParameter::setVec3(Vec3& value, size_t component, float x, const Triple& sliders) {
    float* const parts[] = {&value.x, &value.y, &value.z};
    for (size_t i = 0; i < sliders.size(); i++) {
        if (i != component && !_linked) continue;
        *parts[i] = x;
        if (i != component) sliders[i]->setValue(x, false);
    }
}

// Mirrors the rows within the list: of three with a height of 96, those at 0, 32 and 64 go to 64,
// 32 and 0. A second call would turn them back.
void EditParameter::fix() {
    SceneNode* const list = _scrollView->getContainer();
    for (SceneNode* slider : list->getChildren())
        slider->setPositionY(list->getContentSize().height - slider->getPositionY() - ROW_SIZE.height);
}

std::string EditParameter::dump() const {
    const std::string header = "***** " + title + " Parameters *****\n";
    std::string report = header;
    for (const auto& [name, slider] : _sliders)
        if (slider->isChanged()) report += name + ", " + format("%g", slider->getValue()) + "\n";
    report += header;
    logLine("%s", report.c_str());
    return report;
}

void EditParameter::setVisible(bool visible) {
    SceneNode::setVisible(visible);
    _scrollView->setVisible(visible);
    // Each slider is told by itself, because its own `setVisible` also switches off its control
    // and deals with an open edit box.
    for (const auto& [name, slider] : _sliders) slider->setVisible(visible);
}

}  // namespace talvek
