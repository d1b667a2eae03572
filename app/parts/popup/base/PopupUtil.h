#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/parameter/master/Goods.h"
#include "app/parameter/master/Records.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// Popups that are built, filled and opened by one call. Without a parent they open on the running scene.
class PopupUtil {
public:
    using Callback = std::function<void()>;
    using ButtonCallback = PopupFrame::ButtonCallback;

    // A message with a button to confirm it.
    static PopupFrame* showTextPopup(const std::string& title, const std::string& text, Callback closeCallback = nullptr,
                                     SceneNode* parent = nullptr);
    // A question. Callbacks close the popup themselves: `popup->close()`. Without one its button does.
    static PopupFrame* showYesNoPopup(const std::string& title, const std::string& text, ButtonCallback yesCallback,
                                      ButtonCallback noCallback = nullptr, Callback closeCallback = nullptr,
                                      SceneNode* parent = nullptr);
    // The same for what can't be undone.
    static PopupFrame* showImportantYesNoPopup(const std::string& text, ButtonCallback yesCallback,
                                               ButtonCallback noCallback = nullptr, Callback closeCallback = nullptr);
    // After a failed request. Without a cancel callback there is nothing but to retry.
    static PopupFrame* showRetryPopup(ButtonCallback retryCallback, ButtonCallback cancelCallback = nullptr);

    // Too little money or energy, or these items are missing: leads to the shop.
    static PopupFrame* showNotEnoughPopup(parameter::master::ShopType shopType);
    static PopupFrame* showGoToShopPopup(const std::vector<const parameter::master::Item*>& items,
                                         parameter::master::ShopType shopType, Callback onShopClosed = nullptr);

    static PopupFrame* showGuildLocked(SceneNode* parent = nullptr, Callback closeCallback = nullptr);
    static PopupFrame* showGuildRequired(SceneNode* parent = nullptr, Callback closeCallback = nullptr);

    // Any content over a close button. A scrolling one begins at its top.
    static PopupFrame* showPlain_(const std::string& title, PopupFrame::PopupType type, SceneNode* parent = nullptr);
    static PopupFrame* showContentPopup_(const std::string& title, PopupFrame::PopupType type, SceneNode* content,
                                         SceneNode* parent = nullptr, bool isScrollable = false);

    // Web pages. Paths lie below the game's web address.
    static PopupFrame* showWebPage(const std::string& title, const std::string& path);
    static void showGachaInfo(const std::string& detailPath);
    static void showContact(Callback onClosed = nullptr);
    // Ties the account to a social network's or to a code, so that another device can take it over, or takes over one: then
    // the title begins anew.
    static void backupAccountSns();
    static void backupAccountCode();

    // The customer support's page, to whose address the player's id is added. A setting of the build.
    static std::string s_contactUrl;
    // Where the players meet outside the game. A setting too.
    static std::string s_communityUrl;
    // Beside the item's popup.
    static void showItemInfo(const parameter::master::Item& item);
    static constexpr int64_t OWN_PROFILE = 0;
    // Beside the profile's popup.
    static void showProfile(int64_t userId, Callback onClosed = nullptr);
};

}  // namespace talvek::parts
