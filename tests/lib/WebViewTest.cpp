/*
 * Checks how a web view takes its addresses apart and what it does with them: act on a command,
 * ask the game's handlers, or load a page. An address given to open() is worked off while the
 * stage runs frames, so the tests set their handlers first and look at the result after two
 * frames. What would reach the system is read from the kit's log, which is emptied before each
 * test of the fixture.
 */
#include "lib/cc/WebView.h"

#include <gtest/gtest.h>

#include "engine/file/FileUtils.h"
#include "engine/host/Application.h"
#include "engine/kit/Audio.h"
#include "engine/kit/Kit.h"
#include "engine/widget/WebPage.h"
#include "lib/Audio.h"
#include "tests/engine/Stage.h"

using namespace talvek;

namespace {

class TestApplication : public Application {
    bool didFinishLaunching() override { return true; }
};

// The two static handlers are shared by all web views and may refer to a test's local variables,
// so they are cleared before the next test can run into them.
class WebViewTest : public testing::Test {
protected:
    WebViewTest() {
        FileUtils::setSearchPaths({"assets/", ""});
        kit::clearLog();
    }
    ~WebViewTest() override {
        WebView::OnWillLoadUrl = nullptr;
        WebView::onShouldStartLoading = nullptr;
        FileUtils::setSearchPaths({""});
    }

    WebView* open(const std::string& url) {
        WebView* const view = WebView::createWithURL(url);
        stage.scene()->addChild(view);
        return view;
    }

    TestApplication application;
    Stage stage;
};

}  // namespace

TEST(WebViewURL, IsDividedAfterItWasDecoded) {
    const struct {
        const char *text, *scheme, *host, *path;
        std::map<std::string, std::string> params;
    } cases[] = {
        {"app://bgm/play?file=a%2Fb.acb&x=%EA%B0%95+1%zz%4", "app", "bgm", "play", {{"file", "a/b.acb"}, {"x", "강 1%zz%4"}}},
        {"https://host?a=1&a=2&&b", "https", "host", "", {{"a", "1"}, {"b", ""}, {"", ""}}},
        {"app://close?back=/home", "app", "close", "", {{"back", "/home"}}},
        {"app://se/play?x=%26", "app", "se", "play", {{"x", ""}}},
        {"no colon", "no colon", "", "", {}},
        {"app:", "app", "", "", {}},
        {"", "", "", "", {}},
    };
    for (const auto& c : cases) {
        WebView::URL url;
        url.build(c.text);
        EXPECT_EQ(url.scheme, c.scheme) << c.text;
        EXPECT_EQ(url.host, c.host) << c.text;
        EXPECT_EQ(url.path, c.path) << c.text;
        EXPECT_EQ(url.params, c.params) << c.text;
    }
}

TEST_F(WebViewTest, CommandsActAndLoadNothing) {
    Audio::getInstance()->initWithAcf("");
    open("app://bgm/play?file=sound/bgm/bgm_bt_quest_01.acb");
    open("browse://example.com/a?b=c");
    open("eval://show(1)");
    stage.frames(2);
    EXPECT_EQ(Audio::getInstance()->getBgmName(), "sound/bgm/bgm_bt_quest_01.acb");
    // A browse address is handed to the system with https in place of its scheme.
    EXPECT_EQ(kit::asked("open https://example.com/a?b=c"), 1);
    EXPECT_EQ(kit::asked("web script show(1)"), 1);
    EXPECT_EQ(kit::audio::playbacks().size(), 1u);
    open("app://bgm/stop");
    stage.frames(2);
    EXPECT_TRUE(kit::audio::playbacks().empty());
    Audio::destroyInstance();
}

TEST_F(WebViewTest, ClosesItselfOrAsItWasTold) {
    // The references keep both views alive, so that their parents can still be asked after a view
    // has removed itself.
    const RefPtr<WebView> plain = open("app://close"), own = open("app://close");
    int closed = 0;
    own->onClose = [&] { closed++; };
    stage.frames(2);
    EXPECT_EQ(plain->getParent(), nullptr);
    // With onClose set, the view leaves its removal to the handler, which here just counts.
    EXPECT_EQ(own->getParent(), stage.scene());
    EXPECT_EQ(closed, 1);
}

TEST_F(WebViewTest, TheGamesHandlerDecides) {
    std::string asked, failed;
    int announced = 0;
    WebView::OnWillLoadUrl = [&](WebView*, const std::string&) { announced++; };
    WebView* const view = open("missing.html?nocache&a=1");
    // The comma expression notes the address and then returns true, which lets the load go on.
    view->onShouldStart = [&](WebView*, WebView::URL& url) { return asked = url.url, true; };
    view->onFailed = [&](WebPage*, const std::string& url) { failed = url; };
    view->loadURL("second.html");
    EXPECT_EQ(announced, 2);
    stage.frames(2);
    // The word "nocache" has been replaced by a value that starts with 1, and the rest of the
    // query stays behind it. The handler and onFailed get the same rewritten address.
    EXPECT_EQ(asked.substr(0, 14), "missing.html?1");
    EXPECT_EQ(asked.substr(asked.size() - 4), "&a=1");
    EXPECT_EQ(failed, asked);

    failed.clear();
    WebView::onShouldStartLoading = [](WebView*, WebView::URL&) { return false; };
    WebView* const refused = open("missing.html");
    refused->onFailed = view->onFailed;
    stage.frames(2);
    // A refused load is not a failed one: the file does not exist, but nobody tried to read it.
    EXPECT_EQ(failed, "");
}

TEST_F(WebViewTest, AForeignHostCannotPassForTheOwn) {
    // BASE_URL is static, so the former value is kept and put back at the end.
    const std::string base = std::exchange(WebView::BASE_URL, "https://own.example/front/");
    WebView* const view = WebView::create();
    const auto staysOwn = [view](const char* address) {
        WebView::URL url;
        url.build(address);
        view->shouldStartLoading(url);
        return view->hasOnlyOwnPages();
    };
    EXPECT_TRUE(staysOwn("https://own.example/front/news%20page"));
    // Decoded, this address begins with BASE_URL, but its host is other.example: what stands
    // before the @ is a user name. The decision therefore cannot rest on the decoded text.
    EXPECT_FALSE(staysOwn("https://own.example%2Ffront%2F@other.example/x"));
    WebView::BASE_URL = base;
}

TEST_F(WebViewTest, FillsItsParentAlsoBeforeThereIsAPage) {
    SceneNode* const frame = SceneNode::create();
    frame->setContentSize({200, 100});
    stage.scene()->addChild(frame);
    WebView* const view = WebView::create();
    frame->addChild(view);
    // No frame has run yet, so the size must come from the parent at once and not from a loaded
    // page.
    view->loadURL("missing.html");
    EXPECT_EQ(view->getContentSize(), Size(200, 100));
    const SceneNode* const page = view->getChildren()[0];
    EXPECT_EQ(page->worldBox(), Rect(0, 0, 200, 100));
}
