#include "engine/widget/WebPage.h"

#include <gtest/gtest.h>

#include "engine/draw/Image.h"
#include "engine/file/FileUtils.h"
#include "engine/widget/ScrollView.h"
#include "tests/engine/GlStage.h"
#include "tests/engine/Stage.h"

using namespace engine;

namespace {

class WebPageTest : public testing::Test {
protected:
    WebPageTest() {
        FileUtils::setRoots(TEST_PACKAGE, FileUtils::writablePath());
        page->setContentSize(Size(300, 400));
        page->setPosition(160, 300);
        page->onShouldStart = [this](WebPage*, const std::string& url) { return asked += url + " ", !refuse; };
        page->onFailed = [this](WebPage*, const std::string& url) { failed += url; };
        stage.scene()->addChild(page);
    }

    Stage stage;
    WebPage* const page = WebPage::create();
    std::string asked, failed;
    bool refuse = false;
};

TEST_F(WebPageTest, AsksBeforeItLoadsAndTellsOnlyFailures) {
    page->loadUrl("missing.html");
    EXPECT_EQ(asked, "") << "in a later turn";
    stage.frame();
    EXPECT_EQ(asked, "missing.html ");
    EXPECT_EQ(failed, "missing.html");

    refuse = true;
    page->loadUrl("app://close");
    stage.frame();
    EXPECT_EQ(asked, "missing.html app://close ");
    EXPECT_EQ(failed, "missing.html");
}

TEST_F(WebPageTest, ShowsPicturesAndClosesTheGapsOfMissingOnes) {
    const std::string path = FileUtils::writablePath() + "page.html", damaged = FileUtils::writablePath() + "damaged.png";
    const auto picture = RefPtr<Image>::adopt(new Image);
    ASSERT_TRUE(picture->initWithPixels(nullptr, 8, 4, PixelFormat::RGBA8888));
    ASSERT_TRUE(picture->savePng(FileUtils::writablePath() + "good.png"));
    ASSERT_TRUE(FileUtils::write(damaged, "\x89PNG\r\n\x1a\n?", 9));
    const auto heightWith = [&](const std::string& name) {
        const std::string html = (name.empty() ? "" : "<img src='" + name + "' width=100 height=50>") + "<p>끝";
        EXPECT_TRUE(FileUtils::write(path, html.data(), html.size()));
        page->loadUrl(path);
        stage.frame();
        return dynamic_cast<ScrollView*>(page->getChildren()[1])->getContainer()->getContentSize().height;
    };
    const float plain = heightWith("");
    EXPECT_GE(heightWith("good.png"), plain + 50);
    EXPECT_EQ(heightWith("missing.png"), plain);
    EXPECT_EQ(heightWith("damaged.png"), plain);
}

TEST_F(WebPageTest, FollowsTheLinkThatIsTapped) {
    const std::string path = FileUtils::writablePath() + "page.html";
    const std::string html =
        "<html><head><title>unseen</title></head><body><h1>공지 사항</h1><!-- > --><p>점검\n  안내 &lt;1&gt;</p>"
        "<a class='b' href=\"app://close\">닫기</a><br><a href='next.html'>다음</a> 그리고 끝";
    ASSERT_TRUE(FileUtils::write(path, html.data(), html.size()));
    page->loadUrl(path);
    stage.frame();
    ASSERT_EQ(failed, "");
    asked.clear();
    // Down the left edge of the page.
    for (float y = 499; y > 300; y -= 4) {
        stage.tap({25, y});
        stage.frame();
        if (asked.find("next.html") != std::string::npos) break;
    }
    EXPECT_EQ(asked.substr(0, asked.find(' ')), "app://close");
    EXPECT_NE(asked.find(FileUtils::writablePath() + "next.html"), std::string::npos) << asked;
}

}  // namespace
