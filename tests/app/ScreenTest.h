#pragma once

#include "tests/SampleServer.h"
#include "tests/app/Finger.h"
#include "tests/app/api/ServerTest.h"

// A screen that talks to a server, played by a finger. `finish()` waits for the answers.
//
//     PopupGift::create()->open();
//     ASSERT_TRUE(finish());
//     press("allReceiveBtn");
//     answer(ButtonType::Right);
template <class Server>
class ScreenTestOver : public Server, public Finger {
protected:
    // The screen goes before the test's own members, to which it may point.
    void TearDown() override {
        stage.show(engine::Scene::create());
        Server::TearDown();
    }
};

// In the sample world, signed in.
using ScreenTest = ScreenTestOver<SampleServerTest>;
// With the answers that the test lays ready.
using ScriptedScreenTest = ScreenTestOver<ServerTest>;
