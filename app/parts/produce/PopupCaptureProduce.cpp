#include "app/parts/produce/PopupCaptureProduce.h"

#include "app/api/ApiSession.h"
#include "app/parts/comic/PopupComicReader.h"
#include "engine/scene/Scene.h"
#include "lib/cc/WebView.h"

namespace talvek::parts {

namespace {
constexpr auto FRAME = "ccbi/parts/produce/popup/PopupProduceStrategy.ccbi";
constexpr auto PAGE = "assets/html/trainingTips/tipsList.html";
constexpr auto COMIC_LINK = "open_comic";
constexpr auto KEY_OPEN_COMIC = "PopupCaptureProduce::openComic";
}  // namespace

bool PopupCaptureProduce::init() {
    if (!initWithPath(PAGE, PopupType::Large, ButtonNum::Close, FRAME)) return false;
    setTitle("수행 공략법");
    getWebView()->onShouldStart = [this](WebView*, WebView::URL& url) {
        if (url.url.find(COMIC_LINK) == std::string::npos) return true;
        // The page is still at work when it asks.
        scheduleOnce([this](float) { openComic(); }, KEY_OPEN_COMIC, 0);
        return false;
    };
    return true;
}

void PopupCaptureProduce::didClose() { api::TransitionExecute::create()->request(api::TransitionExecute::TRAINING_TIPS); }

void PopupCaptureProduce::openComic() {
    PopupComicReader* const reader = PopupComicReader::createTutorialComic();
    if (!reader) return;
    setPageVisible(false);
    reader->closeCallback = whileAlive(this, [this](PopupBase*) { setPageVisible(true); });
    reader->open(getScene());
}

void PopupCaptureProduce::setPageVisible(bool visible) {
    if (getWebView()) getWebView()->setVisible(visible);
    setVisible(visible);
}

}  // namespace talvek::parts
