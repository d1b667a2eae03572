#pragma once

#include <functional>
#include <string>

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace engine {
class EditBox;
}

namespace talvek {

// For developers: a line of text that also takes digits and letters from the keyboard while it has no focus.
class UserInputForm : public SceneNode {
public:
    static UserInputForm* create();

    // Every edit.
    std::function<void(const std::string&)> onChanged;

    void setText(const std::string& text);
    const std::string& getText() const { return _text; }
    void setVisible(bool visible) override;
    // The width is the node's own.
    void onEnter() override;

private:
    void apply();
    void press(int key);

    RefPtr<EditBox> _editBox;
    std::string _text;
};

}  // namespace talvek
