#include "tests/TestServer.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <stdexcept>
#include <thread>

#include "engine/scene/Engine.h"

namespace {
constexpr auto PROGRAM = "tests/server/server.py";
constexpr std::chrono::seconds LONGEST_WAIT(20);
}  // namespace

TestServer::TestServer() {
    int toServer[2], fromServer[2];
    if (pipe2(toServer, O_CLOEXEC) != 0 || pipe2(fromServer, O_CLOEXEC) != 0) throw std::runtime_error("no pipes");
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, toServer[0], STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&actions, fromServer[1], STDOUT_FILENO);
    const char* const arguments[] = {"/usr/bin/python3", PROGRAM, nullptr};
    const int error = posix_spawn(&_process, arguments[0], &actions, nullptr, const_cast<char**>(arguments), environ);
    posix_spawn_file_actions_destroy(&actions);
    close(toServer[0]);
    close(fromServer[1]);
    _input = fdopen(toServer[1], "w");
    _output = fdopen(fromServer[0], "r");
    char line[1000] = "", certificate[1000] = "";
    if (error != 0 || !std::fgets(line, sizeof line, _output) ||
        std::sscanf(line, "%d %d %999s", &_port, &_securePort, certificate) != 3)
        throw std::runtime_error("the test server does not start");
    _certificate = certificate;
}

TestServer::~TestServer() {
    std::fclose(_input);
    waitpid(_process, nullptr, 0);
    std::fclose(_output);
}

std::string TestServer::url(const std::string& protocol, const std::string& path) const {
    const bool isSecure = protocol == "https" || protocol == "wss";
    return protocol + "://127.0.0.1:" + std::to_string(isSecure ? _securePort : _port) + path;
}

void TestServer::fail(const std::string& fault) {
    std::fprintf(_input, "%s\n", fault.c_str());
    std::fflush(_input);
    char answer[100];
    if (!std::fgets(answer, sizeof answer, _output)) throw std::runtime_error("the test server is gone");
}

bool runUntil(const std::function<bool()>& condition) {
    const auto end = std::chrono::steady_clock::now() + LONGEST_WAIT;
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end) return false;
        engine::Engine::getInstance()->frame(0);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}
