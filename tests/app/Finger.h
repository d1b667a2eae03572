#pragma once

#include <string>
#include <vector>

#include "app/parts/popup/base/PopupFrame.h"
#include "tests/engine/Stage.h"
#include "tests/lib/ShippedAssets.h"

// A stage on which the game's parts work, and a player past the tutorial who plays them by finger and back key. Fixtures
// have it through `PartsTest`, `ScreenTest` or `ScriptedScreenTest`.
class Finger {
public:
    using ButtonType = talvek::parts::PopupFrame::ButtonType;

    Finger();

    // Longer than what opens, closes or bounces, and than the rest after a back key.
    void settle() { stage.frames(12); }

    // These wait until all is at rest, act, and wait again. What isn't to be seen fails the test.

    // The topmost node of this name; layouts name their members.
    void press(const std::string& name);
    void press(const engine::SceneNode* node);
    // A button of the topmost popup.
    void answer(ButtonType type);
    void back();

    // These let no time pass.

    void tap(const engine::SceneNode* node);
    void pressBack();
    // A button's tap without its bounce, wherever the button lies: its request is still under way afterwards.
    static void trigger(engine::SceneNode* button);

    // What is shown, the topmost one; null without one.
    engine::SceneNode* find(const std::string& name) const;
    template <class Part>
    Part* find() const {
        const std::vector<Part*> parts = findAll<Part>();
        return parts.empty() ? nullptr : parts.back();
    }
    talvek::parts::PopupFrame* topPopup() const { return find<talvek::parts::PopupFrame>(); }
    // From below to above.
    template <class Part>
    std::vector<Part*> findAll() const {
        std::vector<Part*> parts;
        for (engine::SceneNode* const node : shownNodes())
            if (auto* const part = dynamic_cast<Part*>(node)) parts.push_back(part);
        return parts;
    }
    // Whether a label that is shown holds these words.
    bool reads(const std::string& words) const;

    ShippedAssets assets;
    Stage stage;

private:
    std::vector<engine::SceneNode*> shownNodes() const;
};
