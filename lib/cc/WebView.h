#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace engine {
class WebPage;
}

namespace talvek {

// Shows one web page, and lets it talk to the game by addresses that are commands: "browse" opens the system's browser,
// "eval" runs a script in the page, "app" plays sounds or closes the view. All others pass the game's own handlers.
class WebView : public SceneNode {
public:
    // An address with its parts.
    struct URL {
        // As it is loaded.
        std::string raw;
        // The whole text. It is decoded before it is divided.
        std::string url;
        std::string scheme;
        std::string host;
        // Without a "/" in front.
        std::string path;
        // The first value of each key.
        std::map<std::string, std::string> params;

        void build(const std::string& text);
        // Empty for an absent key.
        std::string getParam(const std::string& key) const;
        void removeParam(const std::string& key) { params.erase(key); }
    };
    // False keeps the page from loading.
    using Filter = std::function<bool(WebView*, URL&)>;

    // In front of every path.
    static std::string BASE_URL;
    static std::function<void(WebView*, const std::string& url)> OnWillLoadUrl;
    // The game's handler for all views. It is asked after the view's own; a page loads if neither refuses it.
    static Filter onShouldStartLoading;

    static WebView* create();
    static WebView* createWithURL(const std::string& url);
    static WebView* createWithPath(const std::string& path);
    ~WebView() override;

    Filter onShouldStart;
    std::function<void(WebPage*, const std::string& url)> onFailed;
    // What the page's "close" does. Empty: the view removes itself.
    std::function<void()> onClose;

    // Only the first call loads a page; from there on the player finds the way. "?nocache" becomes the present time.
    void loadURL(const std::string& url);
    void evaluateJS(const std::string& script);
    void clearCache();
    // Whether all pages that it showed lie below `BASE_URL`. Others must not reach what belongs to the player.
    bool hasOnlyOwnPages() const { return _hasOnlyOwnPages; }

    // Fills a node. A view without a size fills its parent.
    void fitTo(SceneNode* node);
    void setContentSize(const Size& size) override;
    void setVisible(bool visible) override;
    void onEnter() override;

    // Asked at every navigation: carries out commands and tells whether there is a page to load.
    virtual bool shouldStartLoading(URL& url);

private:
    void runCommand(const URL& url);
    void close();

    // Made on the engine thread, for what the page's own thread hands over to it.
    const std::shared_ptr<WeakPtr<WebView>> _self = std::make_shared<WeakPtr<WebView>>(this);
    RefPtr<WebPage> _uiWebView;
    std::atomic<bool> _hasOnlyOwnPages{true};
    // Waits for the page.
    WeakPtr<SceneNode> _fitNode;
};

}  // namespace talvek
