/*
 * Runs the row of training buttons and the slider that chooses among them. The container's setup
 * ties each Menu to a button, runInAnimation brings the buttons in, and focusFirstBtn gives the
 * first one the focus. From then on touches move the slider through setSliderPosition, which
 * passes the focus to the button at that place and reports its menu. A tap on the focused button
 * pauses the row and goes to _decideCallback. Buttons keep pointers into the vector given to
 * setup, so it must outlive them and must not be reallocated.
 */
#include "app/parts/produce/training/ProduceTrainingMenuContainer.h"

#include <algorithm>

#include "app/gui/GuiUtil.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Produce.h"
#include "app/parts/produce/Presenting.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

constexpr auto BUTTON_IMAGE = "2d/produce/trainingSelect/produce_training_menu_btn_";
constexpr float BUTTON_STAGGER = 0.02f;
// A finger that comes down nearer than this takes the slider where it is.
constexpr float SLIDER_GRIP = 8;

}  // namespace

// Gives 1 for counts up to 2, 3 for 3 and 4, and 5 for exactly 5. The result becomes part of
// picture and layout names, so other values would need files of their own. Zero also gives 1,
// which is why callers check for it first.
int monsterGrade(int count) { return count == 5 ? 5 : count > 2 ? 3 : 1; }

// --- A button.

void ProduceTrainingMenuBtn::onNodeLoaded(SceneNode*, NodeLoader*) {
    // The button is its own delegate, so its tap events arrive in thumbnailTapEvent.
    _delegate = this;
    showSelected(false);
}

void ProduceTrainingMenuBtn::setup(const parameter::user::Menu& menu) {
    _menu = &menu;
    // Place and scale at rest, from which later moves and presses are counted. They have to be
    // taken while the button is at rest; a raised button would make its raised place the new home.
    _home = getPosition();
    _normalScale = getScale();
    showMembers(this, menu.isRecommended, {"_recommendIcon"});
    setSpriteTexture("_nameSprite", gui::util::getProduceTrainingIconNamePath(menu.getTrainingId()));
    for (const char* const icon : {"_trainingIcon1", "_trainingIcon2"}) setSpriteTexture(icon, menu.training->getTrainingIcon());
    // One trickable trainee is enough for the icon; a training without trainees gets none.
    setEventIconVisible(
        std::any_of(menu.trainees.begin(), menu.trainees.end(), [](const auto* trainee) { return trainee->isTrickable(); }));
    if (menu.isSpecialTagEnable()) {
        addLayout(getVariable("_spTugEf1"), "ccbi/parts/produce/training/ProduceTrainingMenuBtnBoostEfS.ccbi");
        addLayout(getVariable("_spTugEf2"), "ccbi/parts/produce/training/ProduceTrainingMenuBtnBoostEfL.ccbi");
    }
    // Only the picture for the unfocused state changes. A monster count set later writes to the
    // same sprite and so replaces it, and its layouts go to the same _extraNode.
    if (menu.stormFlag) {
        setSpriteTexture("_spriteBaseBg", "%sinactive_rorezo.png", BUTTON_IMAGE);
        addLayout(getVariable("_extraNode"), "ccbi/parts/produce/animation/TrainingRorezoTrainingBtn.ccbi");
    }
}

void ProduceTrainingMenuBtn::setAppearMonsterCount(int count) {
    // Leaves the button just as setup made it; pictures from an earlier positive count are not
    // taken back.
    if (count <= 0) return;
    setSpriteTexture("_spriteBaseBg", "%sinactive_kegarex%d.png", BUTTON_IMAGE, monsterGrade(count));
    setSpriteTexture("_selectedBaseBg", "%sactive_kegare.png", BUTTON_IMAGE);
    SceneNode* const extras = getVariable("_extraNode");
    addLayout(extras, format("ccbi/parts/produce/animation/TrainingKegareTrainingBtnX%d.ccbi", monsterGrade(count)));
    addLayout(extras, "ccbi/parts/produce/training/ProduceTrainingMenuMonsterSmallInfo.ccbi")
        ->setLabelText("_countLabel", "%d", count);
}

void ProduceTrainingMenuBtn::setEventIconVisible(bool visible) { showMembers(this, visible, {"_eventIcon"}); }

// Restarts the button's motion from known values, whatever it was doing. Touch goes off at once
// when the focus is lost, but comes on only after the first 0.12 seconds of the rise.
void ProduceTrainingMenuBtn::setSelected(bool selected) {
    const auto moveTo = [this](float seconds, float height) { return MoveTo::create(seconds, _home + Vec2(0, height)); };
    auto* const loop = Call::create([this] { runAnimation("loop"); });
    setScale(_normalScale);
    // Must come before either branch: a rise still running would otherwise reach
    // showSelected(true) after the focus has gone and leave a second button open to taps.
    stopActions();
    if (!selected) {
        showSelected(false);
        runAction(Sequence::create({moveTo(0.1f, 0), loop}));
        return;
    }
    // Starts 20 above home, overshoots to 40, falls to 30, and bounces once more over 35. With the
    // final delay, 0.24 seconds pass before the loop.
    setPosition(_home + Vec2(0, 20));
    runAction(Sequence::create({moveTo(0.06f, 40), moveTo(0.06f, 30), Call::create([this] { showSelected(true); }),
                                moveTo(0.03f, 35), moveTo(0.03f, 30), Delay::create(0.06f), loop}));
}

void ProduceTrainingMenuBtn::showSelected(bool selected) {
    showMembers(this, selected, {"_selectedNode"});
    showMembers(this, !selected, {"_spriteBaseBg"});
    // Look and touch change together here, so a button that looks unselected takes no tap.
    _isTouchEnabled = selected;
}

void ProduceTrainingMenuBtn::thumbnailTapEvent(RefCounted*, const Vec2&, TapCase tapCase) {
    animatePress(this, _normalScale, tapCase);
    // The finger may have slid on to the next one meanwhile.
    if (tapCase == TAP && _isTouchEnabled) call(std::exchange(_tapCallback, nullptr), this);
}

// --- The row.

void ProduceTrainingMenuContainer::onNodeLoaded(SceneNode*, NodeLoader*) {
    _slider = getVariable("_ccbNodeSlider");
    auto* const finger = TouchListener::create();
    finger->onTouchBegan = [this](Touch* touch, Event*) {
        // Refusing touches while nothing has the focus lets the handlers below use _focusBtn
        // without a check.
        if (!_focusBtn || !isInSlideArea(touch->location())) return false;
        // At 5 units from the slider's centre it stays put, so gripping it causes no jump; from 8
        // on it moves under the finger.
        if (std::abs(touch->location().x - _slider->getWorldPosition().x) >= SLIDER_GRIP) setSliderPosition(touch->location().x);
        return true;
    };
    finger->onTouchMoved = [this](Touch* touch, Event*) {
        // A finger that strays from the area moves nothing, but the touch goes on and counts again
        // once it is back.
        if (isInSlideArea(touch->location())) setSliderPosition(touch->location().x);
    };
    // Snaps the slider to the focused button, wherever the finger left it.
    finger->onTouchCancelled = [this](Touch*, Event*) { placeSlider(_focusBtn->getWorldPosition().x); };
    // A lift is one last move followed by the same snap as a cancelled touch.
    finger->onTouchEnded = [finger](Touch* touch, Event* event) {
        finger->onTouchMoved(touch, event);
        finger->onTouchCancelled(touch, event);
    };
    Engine::getInstance()->dispatcher()->add(finger, this);
}

void ProduceTrainingMenuContainer::setup(const std::vector<Menu>& menus) {
    for (const Menu& menu : menus) {
        // The layout numbers its buttons from 1, hence the size plus one.
        auto* const button = getVariableAs<ProduceTrainingMenuBtn*>(format("_btn%zu", _buttons.size() + 1).c_str());
        // Stops at the first button the layout lacks; the menus after it get none.
        if (!ASSERTED(button)) return;
        button->setup(menu);
        button->_tapCallback = [this](ProduceTrainingMenuBtn* tapped) {
            // Pausing comes first, so a callback that resumes the row has the last word.
            pause();
            call(_decideCallback, tapped);
        };
        // Hidden until its turn in runInAnimation.
        button->setVisible(false);
        _buttons.push_back(button);
    }
}

void ProduceTrainingMenuContainer::setTrainingMonsterInfo(const parameter::TrainingMonsterInfo* info) {
    for (auto* const button : _buttons) button->setAppearMonsterCount(monsterCountOf(*info, button->getMenu()));
}

void ProduceTrainingMenuContainer::setEventIconVisible(bool visible) {
    for (auto* const button : _buttons) button->setEventIconVisible(visible);
}

void ProduceTrainingMenuContainer::runInAnimation(std::function<void()> done) {
    playTimeline(this, "in", std::move(done));
    for (size_t index = 0; index < _buttons.size(); ++index) {
        auto* const appear = Call::create([button = _buttons[index]] {
            button->runAnimation("in");
            button->setVisible(true);
        });
        // Each button waits 0.02 seconds longer than the one before: the first comes at once, the
        // fifth after 0.08.
        runAction(Sequence::create({Delay::create(BUTTON_STAGGER * float(index)), appear}));
    }
}

void ProduceTrainingMenuContainer::focusFirstBtn() {
    // The training with this id has to be among the menus; otherwise nothing gets the focus and
    // the slider stays dead to touch.
    _focusBtn = getButton(FIRST_TRAINING_ID);
    if (!ASSERTED(_focusBtn)) return;
    placeSlider(_focusBtn->getWorldPosition().x);
    _focusBtn->setSelected(true);
}

// Needs a button in focus already, as the old one is lowered without a check.
void ProduceTrainingMenuContainer::setSliderPosition(float x) {
    placeSlider(x);
    const auto over = std::find_if(_buttons.begin(), _buttons.end(), [x](const SceneNode* button) {
        const Rect box = button->worldBox();
        // Both edges are excluded, so a place between two buttons, or right on an edge, belongs to
        // neither and the focus stays.
        return box.minX() < x && x < box.maxX();
    });
    // Moving within the focused button must not replay its rise or report the same menu again.
    if (over == _buttons.end() || *over == _focusBtn) return;
    std::exchange(_focusBtn, *over)->setSelected(false);
    _focusBtn->setSelected(true);
    call(_focusCallback, _focusBtn->getMenu());
}

ProduceTrainingMenuBtn* ProduceTrainingMenuContainer::getButton(int trainingId) const {
    for (auto* const button : _buttons) {
        if (button->getMenu()->getTrainingId() == trainingId) return button;
    }
    return nullptr;
}

bool ProduceTrainingMenuContainer::isInSlideArea(const Vec2& location) const {
    return getVariable("_slideArea")->worldBox().contains(location);
}

// Moves only the picture and leaves the focus alone, which is what the snap and focusFirstBtn
// need. The height is kept.
void ProduceTrainingMenuContainer::placeSlider(float x) { _slider->setWorldPosition({x, _slider->getWorldPosition().y}); }

int monsterCountOf(const parameter::TrainingMonsterInfo& info, const parameter::user::Menu* menu) {
    // Looked up by the pointer, so a copy of the menu finds nothing. A menu without an entry has
    // no monsters.
    const auto found = info.counts.find(menu);
    return found == info.counts.end() ? 0 : found->second;
}

}  // namespace talvek::parts
