#pragma once

#include <functional>

#include "app/parts/popup/base/PopupBase.h"
#include "lib/cc/WebView.h"

namespace talvek::parameter::master {
class Comic;
}

namespace talvek::parts {

// A comic that is a web page. The page tells when it has been read, by the address "endread://".
class PopupComicReader : public PopupBase {
public:
    // In the tutorial it shows how far a download is.
    enum class Type { Plain, Tutorial };
    using Callback = std::function<void(PopupComicReader* popup)>;

    // Only the title and the page's path are read, and only here.
    static PopupComicReader* create(const parameter::master::Comic* comic, Callback onRead, Type type) {
        return make<PopupComicReader>(comic, std::move(onRead), type);
    }
    // The comic that explains produce runs.
    static PopupComicReader* createTutorialComic(Callback onRead = nullptr);
    using PopupBase::init;
    bool init(const parameter::master::Comic* comic, Callback onRead, Type type);

    void setProgress(float percent);
    WebView* getWebView() const { return _webView; }

private:
    bool shouldLoad(const WebView::URL& url);

    Callback _onRead;
    WebView* _webView = nullptr;
    bool _isEndReported = false;
};

}  // namespace talvek::parts
