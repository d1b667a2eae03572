#include "app/parts/popup/PopupWebview.h"

#include "app/parts/popup/base/PopupUtil.h"
#include "lib/Localized.h"
#include "lib/cc/WebView.h"

namespace talvek::parts {

namespace {
constexpr auto KEY_FAIL = "PopupWebview::fail";
constexpr auto TEXT_FAILED = "통신 에러가 발생했습니다.\n통신상태가 좋은 장소에서\n다시 시도해 주세요";
}  // namespace

PopupWebview* PopupWebview::createWithPath(const std::string& path, const std::string& title, PopupType type, ButtonNum buttons) {
    return createAbsolute(WebView::BASE_URL + path, title, type, buttons);
}

PopupWebview* PopupWebview::createAbsolute(const std::string& url, const std::string& title, PopupType type, ButtonNum buttons) {
    auto* const popup = make<PopupWebview>(url, type, buttons);
    if (popup && !title.empty()) popup->setTitle(title);
    return popup;
}

PopupWebview* PopupWebview::createWithSize(PopupType type) {
    auto* const popup = new (std::nothrow) PopupWebview;
    if (!popup) return nullptr;
    popup->autorelease();
    return popup->initWithSize(type) ? popup : nullptr;
}

bool PopupWebview::initWithSize(PopupType type) {
    if (!PopupFrame::init(type, ButtonNum::One)) return false;
    setLocalZOrder(Z_ORDER_TOP);
    setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);
    return true;
}

bool PopupWebview::init(const std::string& url, PopupType type, ButtonNum buttons) {
    if (buttons == ButtonNum::One) {
        if (!initWithSize(type)) return false;
    } else {
        if (!PopupFrame::init(type, buttons)) return false;
        setLocalZOrder(Z_ORDER_TOP);
        setButtonColor(ButtonType::Close, ButtonColor::Negative);
    }
    setUrlString(url);
    return true;
}

void PopupWebview::setPath(const std::string& path) { setUrlString(WebView::BASE_URL + path); }

void PopupWebview::setUrlString(const std::string& url) {
    SceneNode* const clip = layout()->getVariable("_clip");
    if (!ASSERTED(clip)) return;
    removeWebView();
    _webView = WebView::create();
    _webView->fitTo(clip);
    // The page's view is still at work when it reports.
    _webView->onFailed = [this](WebPage*, const std::string&) { scheduleOnce([this](float) { fail(); }, KEY_FAIL, 0); };
    _webView->onClose = [this] { close(); };
    clip->addChild(_webView);
    PopupFrame::setOpenCallback([this, url] { load(url); });
}

void PopupWebview::load(const std::string& url) {
    if (_webView) _webView->loadURL(url);
    for (const char* name : {KEY_CLOSE, KEY_CHAT_OPENED})
        addEventListenerWithSceneGraphPriority(CustomListener::create(name, [this](Event*) { close(); }));
    call(_pageOpenCallback);
}

void PopupWebview::evaluateJS(const std::string& script) {
    if (_webView) _webView->evaluateJS(script);
}

void PopupWebview::fail() {
    const RefPtr<PopupWebview> kept(this);
    close();
    PopupUtil::showTextPopup(Localized::getInstance()->get(Localized::CONFIRM), TEXT_FAILED);
}

void PopupWebview::removeWebView() {
    if (_webView) _webView->removeFromParent();
    _webView = nullptr;
}

void PopupWebview::close() {
    removeWebView();
    PopupFrame::close();
}

void PopupWebview::onExit() {
    PopupFrame::onExit();
    removeWebView();
}

}  // namespace talvek::parts
