/*
 * Shows a comic's web page in a popup and watches the addresses it asks for. shouldLoad lets pages
 * under the base address through and takes the "endread" scheme as the signal that the comic is
 * finished; the callback and the closing then follow later. For a tutorial, setProgress also
 * writes the state of the download and finally tells the page to show its button.
 */
#include "app/parts/comic/PopupComicReader.h"

#include <utility>

#include "app/parameter/master/BonusTables.h"
#include "app/parts/comic/ComicScript.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {

// A percentage of 99.9 is still printed as a number; 99.95 already counts as finished.
constexpr float ALMOST_DONE = 99.9f;

}  // namespace

PopupComicReader* PopupComicReader::createTutorialComic(Callback onRead) {
    parameter::master::Comic comic;
    comic.title = "튜토리얼";
    comic.url = "assets/html/comic/tutorial/comic_tutorial.html";
    // The comic lives only until this function returns, so init takes its title and address at
    // once and keeps no pointer to it.
    return create(&comic, std::move(onRead), Type::Plain);
}

bool PopupComicReader::init(const parameter::master::Comic* comic, Callback onRead, Type type) {
    if (!ASSERTED(comic) || !PopupBase::init("ccbi/parts/comic/PopupComicReader.ccbi")) return false;
    SceneNode* const container = layout()->getVariable("_container");
    const SceneNode* const progress = layout()->getVariable("_progressLabel");
    _webView = WebView::createWithPath(comic->url + "?tutorial=" + (type == Type::Tutorial ? "true" : "false"));
    if (!ASSERTED(container && progress && _webView)) return false;
    _onRead = std::move(onRead);
    layout()->setLabelText("_titleLabel", comic->title);
    progress->getParent()->setVisible(type == Type::Tutorial);

    container->addChild(_webView);
    _webView->onShouldStart = [this](WebView*, WebView::URL& url) { return shouldLoad(url); };
    // The change of scene waits for the scheduler, so it doesn't tear down the web view inside its
    // own callback.
    _webView->onFailed = [this](WebPage*, const std::string&) { scheduleOnce([](float) { changeToComicPage(); }, "leave", 0); };
    _webView->onClose = [this] { close(); };
    return true;
}

bool PopupComicReader::shouldLoad(const WebView::URL& url) {
    // The search is pinned to position 0, so the base address has to stand at the very beginning,
    // not somewhere within.
    if (url.scheme != "endread") return url.raw.rfind(WebView::BASE_URL, 0) == 0;
    // Only the first report counts, so a page that repeats it doesn't run the callback twice.
    if (std::exchange(_isEndReported, true)) return false;
    // The page is still at work when it asks.
    const auto end = whileAlive(this, [this](float) {
        call(_onRead, this);
        close();
    });
    scheduleOnce(end, "end", 0);
    return false;
}

void PopupComicReader::setProgress(float percent) {
    if (percent <= ALMOST_DONE) return layout()->setLabelText("_progressLabel", "다운로드 중 %.1f/100%%", percent);
    layout()->setLabelText("_progressLabel", std::string("다운로드 완료"));
    _webView->evaluateJS("onTutorialComicButtonShow()");
}

}  // namespace talvek::parts
