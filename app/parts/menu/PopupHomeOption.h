#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/parts/popup/base/PopupFrame.h"

namespace engine {
class Sprite;
}

namespace talvek::parts {

// The options: rows of buttons of which one is chosen. A tap counts at once, and whoever a setting belongs to keeps it.
class PopupHomeOption : public PopupFrame {
public:
    enum eMode { HOME, PRODUCE };

    static PopupHomeOption* create(eMode mode) { return make<PopupHomeOption>(mode); }
    bool init(eMode mode);

private:
    // The captions of a row's values.
    using CaptionPath = std::string (*)(bool unselected, int value);
    struct Row {
        std::vector<Control*> buttons;
        std::vector<engine::Sprite*> captions;
        CaptionPath captionPath = nullptr;

        void show(int value) const;
    };

    // The first value is 0. A row that the layout lacks stays empty.
    Row bindRow(const std::string& name, CaptionPath captionPath, int value, const std::function<void(int value)>& onChosen,
                int event);
    void bindVolume(const std::string& name, float volume, float maximum, std::function<void(float volume)> setVolume, int event);
    void bindInfo(const char* member, const char* text);

    void chooseGraphics(int value);
    void chooseNotification(int value);
    void refuseNotification();
    void chooseBossAnimation(int value);
    void askToClearCache();

    Row _notificationRow;
};

}  // namespace talvek::parts
