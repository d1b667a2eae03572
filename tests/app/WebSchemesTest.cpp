#include "app/WebSchemes.h"

#include <gtest/gtest.h>

#include <map>

#include "app/AppData.h"
#include "app/api/ApiConfig.h"
#include "app/scene/SceneManager.h"
#include "app/scene/SceneStore.h"
#include "engine/kit/Kit.h"
#include "lib/Api/Api.h"
#include "lib/cc/WebView.h"
#include "tests/ExpectedAssertion.h"
#include "tests/engine/Stage.h"
#include "tests/lib/platform/PlatformTest.h"

namespace talvek {

namespace {

class WebSchemesTest : public PlatformTest {
protected:
    void SetUp() override {
        PlatformTest::SetUp();
        // Addresses below this one count as the game's own pages; the tests build their links from
        // it.
        WebView::BASE_URL = "http://127.0.0.1:1/front/assets/";
        Api::getInstance()->_commonRequestForm = [] { return VariantMap{{"sk", "secret"}}; };
        declare_custom_scheme();
    }
    void TearDown() override {
        WebView::BASE_URL.clear();
        WebView::onShouldStartLoading = nullptr;
    }

    // What the page's link does, and whether it is a page.
    static bool follow(WebView* view, const std::string& text) {
        WebView::URL url;
        url.build(text);
        // True lets the view load the address as a page; false means the link was taken as a
        // command.
        return view->shouldStartLoading(url);
    }
    static bool hasRunScript(const std::string& start) {
        // 11 is the length of "web script ", so an empty `start` finds any script at all.
        for (const std::string& line : kit::journal())
            if (line.compare(0, 11 + start.size(), "web script " + start) == 0) return true;
        return false;
    }

    Stage stage;
};

}  // namespace

TEST_F(WebSchemesTest, OnlyTheGamesOwnPagesLearnWhatBelongsToThePlayer) {
    WebView* const own = WebView::createWithPath("assets/html/help.html");
    EXPECT_TRUE(follow(own, WebView::BASE_URL + "assets/html/more.html"));
    EXPECT_FALSE(follow(own, "app://getHttpRequestParam?callback=page.take"));
    EXPECT_TRUE(hasRunScript("page.take('"));

    // Otherwise the script of the first half would still be found below.
    kit::clearLog();
    EXPECT_TRUE(follow(own, "https://example.com/")) << "pages of others load";
    // Going back to an own page does not help: after a page of others the view is told nothing
    // more.
    EXPECT_TRUE(follow(own, WebView::BASE_URL + "assets/html/more.html"));
    EXPECT_FALSE(follow(own, "app://getHttpRequestParam?callback=page.take"));
    EXPECT_FALSE(hasRunScript("")) << "the other page may still be there";
}

TEST_F(WebSchemesTest, ACallbackIsANameAndNoScript) {
    WebView* const view = WebView::createWithPath("assets/html/help.html");
    // None of these is a plain name: they hold a second statement, a leading digit, a call, a
    // space or nothing at all.
    for (const char* const callback : {"steal();take", "1a", "a(b)", "a b", ""})
        follow(view, std::string("app://getInformations?callback=") + callback);
    EXPECT_FALSE(hasRunScript(""));
}

TEST_F(WebSchemesTest, ALinkOpensOnlyAScreenThatNeedsNothingAndItsWayBackLeadsHome) {
    stage.engine->setNotificationNode(SceneNode::create());
    scene::Store& scenes = *scene::Store::getInstance();
    std::map<std::string, scene::Store::Generator> realScenes;
    std::string opened;
    // `exchange` hands back the former generator, kept here to be put back at the end. The new
    // ones refer to `opened` and must not outlast the test.
    for (const std::string name : {"Home", "ProduceHome", "QuestTop", "RuneTop"})
        realScenes[name] = scenes.exchange(name, [&opened, name] { return opened += name + " ", Scene::create(); });

    scene::Manager& manager = *scene::Manager::getInstance();
    manager.changeScene("RuneTop", nullptr, scene::Manager::REPLACE);
    const RefPtr<WebView> view = WebView::createWithPath("assets/html/help.html");
    const ExpectedAssertion badInput;
    for (const std::string name : {"ProduceHome", "nowhere", "QuestTop"}) {
        follow(view.get(), "app://transition/" + name);
        // Gives a change of screen time to finish before the next link comes.
        stage.frames(10);
    }
    manager.returnScene();
    // "ProduceHome" and "nowhere" open nothing. The way back from "QuestTop" leads to "Home",
    // although "RuneTop" was the screen before it.
    EXPECT_EQ(opened, "RuneTop QuestTop Home ");
    for (const auto& [name, generator] : realScenes) scenes.exchange(name, generator);
}

}  // namespace talvek
