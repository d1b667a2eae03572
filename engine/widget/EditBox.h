#pragma once

#include <functional>
#include <string>

#include "engine/widget/Control.h"

namespace engine {

class Label;

// One line of text that a keyboard fills, the caret at its end. A tap in it focuses it, one beside it ends that.
class EditBox : public Control {
public:
    static EditBox* create(const Size& size, const std::string& background);
    ~EditBox() override;
    using Control::init;
    virtual bool init(const Size& size, const std::string& background);

    // Not told by `onChanged`.
    void setText(const std::string& text);
    const std::string& getText() const { return _string; }
    void setFont(const std::string& name, float size);
    void setTextColor(const Color4B& color);
    Label* textLabel() const { return _label; }

    // One box has the focus at a time.
    void setFocused(bool focused);
    bool isFocused() const;

    std::function<void(EditBox*)> onBegan;
    std::function<void(EditBox*)> onEnded;
    // After each edit by the user.
    std::function<void(EditBox*, const std::string& text)> onChanged;
    std::function<void(EditBox*)> onReturn;

    void setVisible(bool visible) override;
    bool onTouchBegan(Touch* touch, Event* event) override;
    void onTouchEnded(Touch* touch, Event* event) override;
    void onExit() override;

private:
    void type(const std::string& text);
    void show();

    std::string _string;
    RefPtr<Label> _label;
};

}  // namespace engine
