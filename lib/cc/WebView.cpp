/*
 * Wraps a web page in a scene node and treats some navigations as commands. `loadURL` makes the
 * page and hooks its callbacks; from then on each navigation is parsed into a `URL`, shown to the
 * view's handler and the shared one, and either answered with their verdict or carried out as a
 * command. Sounds, closing and failure reports are put off with `runOnEngineThread`, where `_self`
 * tells whether the view still exists.
 */
#include "lib/cc/WebView.h"

#include <algorithm>
#include <ctime>

#include "engine/base/Url.h"
#include "engine/host/Application.h"
#include "engine/scene/Engine.h"
#include "engine/widget/WebPage.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/StringUtil.h"
#include "lib/platform/Device.h"
#include "lib/platform/Platform.h"

namespace talvek {

namespace {

constexpr auto NO_CACHE = "?nocache";

// Plus signs are replaced before the percent codes are undone, so an encoded plus, "%2B", is still
// a "+" at the end.
std::string decode(std::string text) {
    std::replace(text.begin(), text.end(), '+', ' ');
    return engine::percentDecoded(text);
}

// Where the part after "scheme://" begins; the text's end if there is none.
size_t startOfAddress(const std::string& url) {
    const size_t colon = url.find(':');
    return colon == std::string::npos ? url.size() : std::min(url.size(), colon + 3);
}

// A new number of seconds makes the address differ from the one loaded before, so a cached copy
// does not match. "a?nocache&b=1" becomes "a?", the time and "&b=1".
std::string withoutCache(std::string url) {
    const size_t found = url.find(NO_CACHE);
    if (found == std::string::npos) return url;
    return url.replace(found, std::string(NO_CACHE).size(), "?" + std::to_string(std::time(nullptr)));
}

}  // namespace

void WebView::URL::build(const std::string& text) {
    *this = {};
    raw = text;
    url = decode(text);
    const size_t colon = url.find(':');
    scheme = url.substr(0, colon);
    if (colon == std::string::npos) return;

    const size_t start = startOfAddress(url);
    // `find` gives the largest number when it finds nothing, so the minimum turns that into the
    // end of the text.
    const size_t question = std::min(url.size(), url.find('?', start));
    // A slash behind the question mark belongs to a parameter and must not begin a path.
    const size_t slash = std::min(question, url.find('/', start));
    host = url.substr(start, slash - start);
    if (slash < question) path = url.substr(slash + 1, question - slash - 1);
    if (question == url.size()) return;
    StringUtil::split(url.substr(question + 1), '&', [this](const std::string& pair) {
        // A pair without "=" is a key with an empty value. The limit on `equals + 1` is needed
        // then, as `substr` throws when it starts past the end. `emplace` leaves an earlier value
        // of the same key alone.
        const size_t equals = std::min(pair.size(), pair.find('='));
        params.emplace(pair.substr(0, equals), pair.substr(std::min(pair.size(), equals + 1)));
    });
}

std::string WebView::URL::getParam(const std::string& key) const {
    const auto found = params.find(key);
    return found == params.end() ? "" : found->second;
}

std::string WebView::BASE_URL;
std::function<void(WebView*, const std::string&)> WebView::OnWillLoadUrl;
WebView::Filter WebView::onShouldStartLoading;

WebView::~WebView() {
    if (!_uiWebView) return;
    // The page may be in the middle of a question.
    _uiWebView->onShouldStart = nullptr;
    // This callback holds `this` as well: it reads `_self` from the view when a page fails.
    _uiWebView->onFailed = nullptr;
}

WebView* WebView::create() { return make<WebView>(); }

WebView* WebView::createWithURL(const std::string& url) {
    WebView* const view = create();
    if (view) view->loadURL(url);
    return view;
}

WebView* WebView::createWithPath(const std::string& path) { return createWithURL(BASE_URL + path); }

void WebView::loadURL(const std::string& url) {
    call(OnWillLoadUrl, this, url);
    if (_uiWebView) return;
    _uiWebView = WebPage::create();
    _uiWebView->setTransparentBackground();
    _uiWebView->setContentSize(getContentSize());
    _uiWebView->setVisible(isVisible());
    _uiWebView->onShouldStart = [this](WebPage*, const std::string& text) {
        URL next;
        next.build(text);
        return shouldStartLoading(next);
    };
    _uiWebView->onFailed = [this](WebPage* page, const std::string& text) {
        // Copying `_self` here only raises the count of a `shared_ptr`, which is atomic. The weak
        // pointer inside is not read until the engine thread runs this.
        runOnEngineThread([view = _self, page, text] {
            if (*view) call((*view)->onFailed, page, text);
        });
    };
    // A fit asked for before the page existed was only noted by `fitTo`; now it can be done.
    if (_fitNode) fitTo(_fitNode);
    _fitNode = nullptr;
    _uiWebView->loadUrl(withoutCache(url));
    addChild(_uiWebView);
}

void WebView::evaluateJS(const std::string& script) {
    if (ASSERTED(_uiWebView)) _uiWebView->evaluateJS(script);
}

void WebView::clearCache() { Platform::getInstance()->device()->clearWebCache(); }

void WebView::fitTo(SceneNode* node) {
    if (!_uiWebView) {
        _fitNode = node;
        return;
    }
    _uiWebView->setPosition(Vec2(node->getContentSize()) / 2);
    setContentSize(node->getContentSize());
}

void WebView::setContentSize(const Size& size) {
    SceneNode::setContentSize(size);
    if (ASSERTED(_uiWebView)) _uiWebView->setContentSize(size);
}

void WebView::setVisible(bool visible) {
    SceneNode::setVisible(visible);
    if (ASSERTED(_uiWebView)) _uiWebView->setVisible(visible);
}

void WebView::onEnter() {
    SceneNode::onEnter();
    if (getContentSize().isZero() && getParent()) fitTo(getParent());
}

bool WebView::shouldStartLoading(URL& url) {
    // A handler may drop the last reference to the view, which is still used below.
    const RefPtr<WebView> keep(this);
    bool allow = !onShouldStart || call(onShouldStart, this, url);
    // The shared handler is asked even after the view's own has refused, but it cannot turn that
    // refusal round.
    if (onShouldStartLoading && !call(onShouldStartLoading, this, url)) allow = false;
    // Read after the handlers, because they get the `URL` by reference and may have changed it.
    const std::string address = url.url.substr(startOfAddress(url.url));
    if (url.scheme == "browse") {
        if (Application* application = Application::getInstance()) application->openUrl("https://" + address);
    } else if (url.scheme == "eval") {
        evaluateJS(address);
    } else if (url.scheme == "app") {
        runCommand(url);
    } else {
        // Compares the text as it is loaded, not the decoded one. With an empty `BASE_URL` no page
        // counts as the game's own.
        const bool isOwnPage = !BASE_URL.empty() && url.raw.compare(0, BASE_URL.size(), BASE_URL) == 0;
        // A refused page does not count, as it is not shown. Once cleared, the flag stays so for
        // the life of the view.
        if (allow && !isOwnPage) _hasOnlyOwnPages = false;
        return allow;
    }
    // A command is no page, so the present one stays.
    return false;
}

// In a later turn, when the page no longer waits for an answer.
void WebView::runCommand(const URL& url) {
    const std::string command = url.host + "/" + url.path;
    // The tasks below copy this string, since `url` may be gone when they run.
    const std::string file = url.getParam("file");
    if (command == "bgm/play") {
        runOnEngineThread([file] { Audio::getInstance()->playBGM(file, 0); });
    } else if (command == "bgm/stop") {
        runOnEngineThread([] { Audio::getInstance()->stopBGM(0); });
    } else if (command == "se/play") {
        runOnEngineThread([file] { Audio::getInstance()->playSE(file); });
    } else if (url.host == "close") {
        runOnEngineThread([view = _self] {
            if (*view) (*view)->close();
        });
    }
}

void WebView::close() {
    if (onClose)
        call(onClose);
    else
        removeFromParent();
}

}  // namespace talvek
