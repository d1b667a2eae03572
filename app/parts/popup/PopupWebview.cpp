/*
 * Shows a web page in a popup frame and ties the life of the page's view to that of the popup.
 * Setting an address builds the view inside the layout's clip node and stores the URL; didOpen
 * then loads it, so the address has to be there before that. The page's own wish, a failed load, a
 * failed request and the chat all lead to close(), which takes the view away before the frame
 * closes.
 */
#include "app/parts/popup/PopupWebview.h"

#include "app/parts/popup/base/PopupUtil.h"
#include "lib/Events.h"
#include "lib/Localized.h"
#include "lib/cc/Listen.h"
#include "lib/cc/WebView.h"

namespace talvek::parts {

namespace {
constexpr auto KEY_FAIL = "PopupWebview::fail";
constexpr auto TEXT_FAILED = "통신 에러가 발생했습니다.\n통신상태가 좋은 장소에서\n다시 시도해 주세요";

PopupWebview* withTitle(PopupWebview* popup, const std::string& title) {
    if (popup && !title.empty()) popup->setTitle(title);
    return popup;
}

}  // namespace

PopupWebview* PopupWebview::createWithPath(const std::string& path, const std::string& title, PopupType type, ButtonNum buttons,
                                           const std::string& layoutFile) {
    // The path is joined to the base address as it is, with no separator put in between.
    return withTitle(make<PopupWebview>(WebView::BASE_URL + path, type, buttons, layoutFile), title);
}

PopupWebview* PopupWebview::createAbsolute(const std::string& url, const std::string& title, PopupType type, ButtonNum buttons) {
    return withTitle(make<PopupWebview>(url, type, buttons), title);
}

PopupWebview* PopupWebview::createWithSize(PopupType type) {
    // Built by hand because this way in runs initWithSize, which needs no URL. If that fails, the
    // caller gets null and the autorelease pool frees the object.
    auto* const popup = new (std::nothrow) PopupWebview;
    if (!popup) return nullptr;
    popup->autorelease();
    return popup->initWithSize(type) ? popup : nullptr;
}

bool PopupWebview::initFrame(PopupType type, ButtonNum buttons, const std::string& layoutFile) {
    if (!PopupFrame::init(type, buttons, nullptr, layoutFile)) return false;
    setLocalZOrder(Z_ORDER_TOP);
    // A single button is the centre one, which gets the Close picture; otherwise the frame's own
    // close button takes the negative colour.
    const bool hasOne = buttons == ButtonNum::One;
    if (hasOne) setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(hasOne ? ButtonType::Center : ButtonType::Close, ButtonColor::Negative);
    return true;
}

bool PopupWebview::initWithSize(PopupType type) { return initFrame(type, ButtonNum::One, ""); }

bool PopupWebview::init(const std::string& url, PopupType type, ButtonNum buttons, const std::string& layoutFile) {
    if (!initFrame(type, buttons, layoutFile)) return false;
    setUrlString(url);
    return true;
}

bool PopupWebview::initWithPath(const std::string& path, PopupType type, ButtonNum buttons, const std::string& layoutFile) {
    return init(WebView::BASE_URL + path, type, buttons, layoutFile);
}

void PopupWebview::setPath(const std::string& path) { setUrlString(WebView::BASE_URL + path); }

void PopupWebview::setUrlString(const std::string& url) {
    SceneNode* const clip = layout()->getVariable("_clip");
    if (!ASSERTED(clip)) return;
    // A second address replaces the first view, so the clip holds one at most. Without a clip node
    // the method has returned by now, with the old view and URL untouched.
    removeWebView();
    _webView = WebView::create();
    _webView->fitTo(clip);
    // The page's view is still at work when it reports.
    _webView->onFailed = [this](WebPage*, const std::string&) { scheduleOnce([this](float) { fail(); }, KEY_FAIL, 0); };
    _webView->onClose = [this] { close(); };
    clip->addChild(_webView);
    _url = url;
}

void PopupWebview::didOpen() {
    if (!_webView) return;
    _webView->loadURL(_url);
    listen(this, event::CHAT_OPENED, [this] { close(); });
}

void PopupWebview::evaluateJS(const std::string& script) {
    if (_webView) _webView->evaluateJS(script);
}

void PopupWebview::fail() {
    // close() may let go of the last other reference, so this one keeps the object until the
    // method ends.
    const RefPtr<PopupWebview> kept(this);
    close();
    PopupUtil::showTextPopup(localized(Localized::CONFIRM), TEXT_FAILED);
}

void PopupWebview::removeWebView() {
    // setUrlString, close and onExit all come here, so one popup may do so more than once; the
    // null check makes a repeat do nothing.
    if (_webView) _webView->removeFromParent();
    _webView = nullptr;
}

void PopupWebview::close() {
    removeWebView();
    PopupFrame::close();
}

void PopupWebview::onEnter() {
    PopupFrame::onEnter();
    listen(this, event::REQUEST_FAILED, [this] { close(); });
}

void PopupWebview::onExit() {
    PopupFrame::onExit();
    stopListening(this, event::REQUEST_FAILED);
    // Covers a popup that leaves the stage without close(), for instance along with its parent.
    removeWebView();
}

}  // namespace talvek::parts
