#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/parts/BuilderPart.h"
#include "app/parts/tutorial/TutorialAlert.h"
#include "lib/ProgressiveNumber.h"

namespace talvek::parts {

class CharacterAnimation;

// Leads a new player through a screen: a guide talks, an arrow and a marker point, and only what the lesson is about can
// be touched. It lies above the screen's content until its owner removes it.
//
//     mask->letOnly(startButton);
//     mask->showAlert(startButton, {});
//     mask->showTextBox({{"준비됐어?", "", 1}, {"그럼 시작하자!", "", 2}}, [mask] { mask->hideTextBox(nullptr); }, -80);
class TutorialMask : public BuilderPart {
public:
    using Callback = std::function<void()>;
    struct Text {
        // Words may be coloured: "<red:word>".
        std::string text;
        // The cue of the guide's voice, or "".
        std::string voice;
        // The guide's face; below 0 it stays.
        int expression = -1;
    };
    enum DirectionArrowType { UP, DOWN };

    static TutorialMask* create() { return make<TutorialMask>(); }
    bool init() override;

    // The text types itself out; a tap completes it, the next one goes on: to the next text, at last to the callback,
    // which may come again until the box is hidden or shows something else. `y` counts from the middle of the screen.
    void showTextBox(const std::string& text, Callback callback, float y);
    void showTextBox(std::vector<Text> texts, Callback callback, float y);
    void showTextBox(const std::vector<std::string>& texts, Callback callback, float y);
    void advanceTextBox(const Callback& callback, float y);
    void hideTextBox(Callback callback);
    void setCharacterExpression(int expression);
    static void playVoice(const std::string& name);

    // What can be touched beneath the mask. The last call holds; at first it is nothing, and a tap anywhere turns the
    // guide's page. A popup that opens above the mask can be used all the same, and the lesson waits for it.
    void letNothing();
    void letOnly(SceneNode* node);
    void letAll();
    // Only the node, with a mark on its middle.
    void askForTap(SceneNode* node);
    // Whether a popup lies above the mask.
    bool isWaiting() const;
    // Whether a lesson is on stage, even if it waits. What would interrupt it, such as the news of a cleared mission, comes
    // afterwards.
    static bool isTeaching();
    // Whether it keeps touches and the back key from what lies beneath it.
    static bool isGuiding();

    // What these consist of.
    void setEnabledTouchGuard(bool enabled);
    // This node can be touched all the same.
    void addExcludedGuardNode(SceneNode* node);
    void removeExcludedGuardNode();
    // Without the guard: only what lies in the node's place now can be touched.
    void makeExclusiveTouchGuard(SceneNode* node);
    void removeExclusiveTouchGuard();

    // In the world. The caption may be empty.
    void showArrow(const Vec2& position, DirectionArrowType direction, const std::string& caption);
    void hideArrow();
    // Follows the node.
    void showAlert(SceneNode* node, const Vec2& offset);
    void hideAlert();

    // All that is shown goes away; the guards stay.
    void hide();

    void update(float seconds) override;
    void onEnter() override;
    void onExit() override;

private:
    // Whether such a mask keeps touches from something there.
    static bool isOnRunningScene(const std::function<bool(const TutorialMask&)>& test);
    void onTextBoxTimeline(const std::string& name);
    void onTap();
    // Above all else, or in their own places so that a popup hides them.
    void raise(bool isAbove);
    void lift(SceneNode* node, float z) const;
    bool isTextBoxMoving() const { return _textBoxState == State::Entering || _textBoxState == State::Leaving; }

    enum class State { Hidden, Entering, Shown, Leaving };
    State _textBoxState = State::Hidden;
    BuilderNode* _textBox = nullptr;
    CharacterAnimation* _character = nullptr;
    Label* _textLabel = nullptr;
    std::vector<Text> _texts;
    size_t _currentText = 0;
    ProgressiveNumber<int> _typing;
    Callback _onTextFinished, _onTextBoxHidden;

    RefPtr<SceneNode> _touchGuardNode, _exclusiveGuardNode;
    WeakPtr<SceneNode> _excludedGuardNode;
    RefPtr<TouchListener> _touchGuard;
    bool _isRaised = true;
    RefPtr<BuilderNode> _arrow;
    RefPtr<TutorialAlert> _alert;
};

}  // namespace talvek::parts
