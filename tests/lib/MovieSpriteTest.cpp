/*
 * Plays movies on a stage without real time and records when each one reports its end. Time moves
 * only through the fixture's pass, which advances the kit and then draws a frame, so a movie can
 * start, change or end only during those steps. Tests count the recorded endings to tell one
 * report from none or two.
 */
#include "lib/MovieSprite.h"

#include <gtest/gtest.h>

#include <vector>

#include "engine/kit/Kit.h"
#include "tests/engine/Stage.h"
#include "tests/lib/ShippedAssets.h"

using namespace talvek;

namespace {

class MovieSpriteTest : public testing::Test {
protected:
    MovieSprite* show(const std::string& path, bool fromMemory = false) {
        MovieSprite* const movie = MovieSprite::create(path, fromMemory, 1);
        movie->setFinishedCallback([this](MovieSprite*) { endings.push_back(seconds); });
        stage.scene()->addChild(movie);
        return movie;
    }
    void pass(float time) {
        // Adding 0.1 repeatedly is inexact, and the tolerance of 0.01 keeps a sum that falls
        // slightly short from causing an extra step. The clock moves first, so an ending is noted
        // with the time of the step it happens in.
        for (const float end = seconds + time; seconds < end - 0.01f;) {
            seconds += 0.1f;
            kit::advance(0.1f);
            stage.frame(0.1f);
        }
    }

    // Declared before the stage, so the assets are there first and outlast it.
    const ShippedAssets assets;
    Stage stage;
    float seconds = 0;
    std::vector<float> endings;
};

TEST_F(MovieSpriteTest, EndsWithItsFileOrAtItsStopTime) {
    MovieSprite* const movie = show("movie/splash.usm", true);
    EXPECT_EQ(movie->getMovieSize(), Size());
    // Lies between the steps at 5.1 and 5.2, so the movie still plays after the first pass and has
    // ended after the second, without depending on rounding.
    movie->stopTime = 5.151f;
    pass(5.1f);
    EXPECT_TRUE(movie->isPlaying());
    EXPECT_EQ(movie->getMovieSize(), Size(640, 1136));
    pass(0.1f);
    EXPECT_EQ(endings.size(), 1u);

    show("movie/gachaStart1.usm");
    pass(4.2f);
    EXPECT_EQ(endings.size(), 2u);
}

TEST_F(MovieSpriteTest, AMovieThatCannotBeShownEndsAtOnce) {
    // Neither way of opening may leave the caller waiting: both report an end within the first
    // step.
    show("movie/missing.usm");
    show("movie/missing.usm", true);
    pass(0.1f);
    EXPECT_EQ(endings.size(), 2u);
}

TEST_F(MovieSpriteTest, TheNextMovieTakesItsTurn) {
    MovieSprite* const movie = show("movie/splash.usm");
    pass(1);
    // Replacing a movie that still plays gives no report for the one cut off, hence no endings
    // below.
    movie->play("movie/gachaloop1.usm", false, 1);
    pass(0.2f);
    EXPECT_TRUE(endings.empty());
    EXPECT_TRUE(movie->isPlaying());
    // A movie that the callback starts ends with a report of its own.
    movie->setFinishedCallback([this](MovieSprite* ended) {
        // The ending is noted before the size is checked, so only the first one starts another
        // movie. The second then ends the chain.
        endings.push_back(seconds);
        if (endings.size() == 1) ended->play("movie/gachaloop2.usm", false, 1);
    });
    pass(4.5f);
    EXPECT_EQ(endings.size(), 2u);
}

TEST_F(MovieSpriteTest, TakesTapsWhileItPlays) {
    MovieSprite* const movie = show("movie/gachaloop1.usm");
    int taps = 0;
    movie->setTouchedCallback([&](MovieSprite*) { ++taps; });
    // The first callback stays in force. If this one replaced it or joined it, the count would
    // jump by 100.
    movie->setTouchedCallback([&](MovieSprite*) { taps += 100; });
    // Limits the touch area, so the tap in the middle of the screen counts and the one near the
    // corner does not.
    movie->setContentSize({100, 100});
    stage.tap({160, 284});
    stage.tap({10, 10});
    EXPECT_EQ(taps, 1);
    pass(2.2f);
    stage.tap({160, 284});
    EXPECT_EQ(taps, 1);
}

TEST_F(MovieSpriteTest, LeavingTheStageStopsIt) {
    // This reference keeps the movie alive after it leaves its parent, so its state can still be
    // asked for.
    const RefPtr<MovieSprite> movie = show("movie/splash.usm");
    movie->enableLetterBox(true);
    // The letter box is one more child of the scene beside the movie, and it goes away again when
    // switched off.
    EXPECT_EQ(stage.scene()->getChildrenCount(), 2u);
    movie->enableLetterBox(false);
    EXPECT_EQ(stage.scene()->getChildrenCount(), 1u);
    movie->removeFromParent();
    stage.frame();
    EXPECT_FALSE(movie->isPlaying());
    // Only the reference above is left, so neither playback nor scheduling may still hold the
    // movie.
    EXPECT_EQ(movie->referenceCount(), 1);
}

}  // namespace
