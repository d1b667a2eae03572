#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/parameter/user/SortDir.h"
#include "app/parts/popup/base/PopupBase.h"

namespace talvek::parts {

// One order that a list offers: the list's own number for it, and the captions of its button.
struct SortParameter {
    int key;
    std::string normalImage, selectedImage;

    // With the two usual captions of this name. They come in the families "battlechara" and "magatama".
    static SortParameter captioned(int key, const std::string& family, const std::string& name) {
        const std::string start = "2d/common/09_text/btn/" + family + "_text_btn_";
        return {key, start + "g_sort_" + name + ".png", start + "p_sort_" + name + ".png"};
    }
};

// Lets the player choose the order of a list and its direction. The list sorts itself when it is told.
class PopupSort : public PopupBase {
public:
    using SortDir = parameter::user::SortDir;
    using DecideCallback = std::function<void(int key, SortDir direction)>;

    // All of the steps below, on the running scene.
    static PopupSort* show(const std::vector<SortParameter>& parameters, int key, SortDir direction, DecideCallback onDecide);

    bool init() override;
    // The orders, and what counts now.
    void setup(std::vector<SortParameter> parameters, int key, SortDir direction);
    void open(SceneNode* parent, bool isModal = true) override;
    void close() override;
    // Not called when the player goes back.
    DecideCallback decideCallback;

private:
    void addKeyButtons();
    void select(int key);
    void setDirection(SortDir direction);

    std::vector<SortParameter> _parameters;
    // One for each parameter.
    std::vector<BuilderNode*> _keyButtons;
    int _selectedKey = 0;
    SortDir _direction{};
};

}  // namespace talvek::parts
