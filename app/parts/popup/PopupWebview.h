#pragma once

#include <functional>
#include <string>

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek {
class WebView;
}

namespace talvek::parts {

// A popup with a web page in it: guides, notices, legal texts. The page loads when the popup is there. The popup closes
// when the page asks for it, when the page can't be loaded, and when a failed request or the chat needs the screen.
class PopupWebview : public PopupFrame {
public:
    // A path lies below the game's web address.
    static PopupWebview* createWithPath(const std::string& path, const std::string& title, PopupType type, ButtonNum buttons,
                                        const std::string& layoutFile = "");
    static PopupWebview* createAbsolute(const std::string& url, const std::string& title, PopupType type, ButtonNum buttons);
    // One of the next two follows before `open`.
    static PopupWebview* createWithSize(PopupType type);
    void setPath(const std::string& path);
    void setUrlString(const std::string& url);

    // A layout file takes the place of the frame's own.
    bool init(const std::string& url, PopupType type, ButtonNum buttons, const std::string& layoutFile = "");
    bool initWithPath(const std::string& path, PopupType type, ButtonNum buttons, const std::string& layoutFile = "");
    bool initWithSize(PopupType type);

    // Null once the popup closes.
    WebView* getWebView() const { return _webView; }
    void evaluateJS(const std::string& script);

    void close() override;
    void onEnter() override;
    void onExit() override;

protected:
    void didOpen() override;

private:
    bool initFrame(PopupType type, ButtonNum buttons, const std::string& layoutFile);
    void removeWebView();
    void fail();

    RefPtr<WebView> _webView;
    std::string _url;
};

}  // namespace talvek::parts
