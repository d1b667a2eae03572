#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

#include "app/api/Screens.h"
#include "tests/ServerProcess.h"

// The sample world's game server with a world of its own, which runs as long as this object lives.
class SampleServer {
public:
    // More of its options; `--help` has them.
    explicit SampleServer(std::vector<std::string> options = {});

    // Of its services: "/http/", "/ws/%s/", "/dl/prd/assets/" and "/front/assets/".
    std::string url(const std::string& path, const std::string& protocol = "http") const;
    // A fault for the next requests, or another of its orders, as "forward 600" seconds.
    void order(const std::string& line) { _process.order(line); }

private:
    ServerProcess _process;
    int _port = 0;
};

// For tests of the game's own requests against the sample world: a fresh one for each test, in which a player who needs
// no tutorial is signed in.
class SampleServerTest : public testing::Test {
protected:
    void SetUp() override;
    void TearDown() override;

    // Fetches the rules and the player's data anew, as at the title.
    static void download(const std::function<void()>& onFinish);
    // Until the last request was answered.
    static bool finish();

    SampleServer server{{"--skip-tutorial", "--seed", "1"}};
    // What the player was told.
    std::vector<talvek::api::Notice> notices;
};
