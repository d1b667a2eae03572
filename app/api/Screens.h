#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/RefCounted.h"
#include "lib/Names.h"

namespace talvek::api {

// What a request has to say to the player: a small popup, whose text is shown as it stands. A single button is in the
// middle; of two, the first is on the left.
struct Notice {
    struct Button {
        // One of both.
        std::string text;
        std::string imagePath;
        bool isPositive = false;
        std::function<void()> onPress{};
        // A press closes the popup, after `onPress`.
        bool closes = true;
    };

    std::string title;
    std::string text;
    std::vector<Button> buttons;
    std::function<void()> onClose{};
    // Above every scene, in place of an earlier one of this kind. The running scene stands still.
    bool isFinal = false;
    // Below the text, small and red.
    std::string subText{};
    // The failed request. It lives as long as the popup, which may send it again; with the popup it is given up.
    RefPtr<RefCounted> request{};

    static Button closeButton();
    static Button confirmButton();
};

// What requests need of the screens. The rooms above set it at launch; until then nothing is shown and nothing changes.
struct Screens {
    std::function<void(const Notice&)> show;
    std::function<void(const std::string& title, const std::string& text)> showMaintenance;
    // A message of the server's operators.
    std::function<void(const std::string& title, const std::string& text, std::function<void()> onClose)> showMessage;
    // Over every scene, once through.
    std::function<void(const std::string& text, std::function<void()> onFinish)> showTicker;
    // The support page.
    std::function<void(std::function<void()> onClosed)> showContact;
    // The game's page in the store.
    std::function<void()> openStore;
    std::function<void()> goHome;
    std::function<void()> goToTitle;
    // As at launch.
    std::function<void()> restart;
    std::function<void()> showLoading;
    std::function<void()> removeLoading;
    // The player is in a guild now.
    std::function<void(std::function<void()> onClose)> showJoinedGuild;
    // The home screen's guild page.
    std::function<void()> goToGuild;
    std::function<void()> enableBackKey;
};

extern Screens screens;

}  // namespace talvek::api
