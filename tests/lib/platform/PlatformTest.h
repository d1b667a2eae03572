#pragma once

#include <gtest/gtest.h>

#include "engine/host/Jni.h"
#include "engine/kit/Kit.h"
#include "engine/scene/Engine.h"
#include "lib/Names.h"

// A Java side without prepared answers and an empty journal.
class PlatformTest : public testing::Test {
protected:
    void SetUp() override {
        ASSERT_TRUE(engine::Jni::startVm());
        ASSERT_TRUE(engine::Jni::script("reset"));
        engine::kit::clearLog();
    }

    // Lets the Java side answer, and the game hear it.
    static void turn() {
        engine::Jni::settle();
        engine::Engine::getInstance()->frame(0);
    }
};
