/*
 * Reads the two ports and the certificate's path from the server's greeting, and turns the engine
 * until a condition holds or the time is up.
 */
#include "tests/TestServer.h"

#include <chrono>
#include <sstream>
#include <thread>

#include "engine/scene/Engine.h"

namespace {
constexpr std::chrono::seconds LONGEST_WAIT(20);
}  // namespace

TestServer::TestServer() : _process({"/usr/bin/python3", "tests/server/server.py"}) {
    std::istringstream(_process.greeting()) >> _port >> _securePort >> _certificate;
}

std::string TestServer::url(const std::string& protocol, const std::string& path) const {
    const bool isSecure = protocol == "https" || protocol == "wss";
    return protocol + "://127.0.0.1:" + std::to_string(isSecure ? _securePort : _port) + path;
}

bool runUntil(const std::function<bool()>& condition) {
    const auto end = std::chrono::steady_clock::now() + LONGEST_WAIT;
    while (!condition()) {
        // Checked after the condition, so one that already holds passes without a frame.
        if (std::chrono::steady_clock::now() > end) return false;
        engine::Engine::getInstance()->frame(0);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}
