/*
 * Runs a server as a child process and talks with it in lines over two pipes, its standard input
 * and output. `order` waits for the answer, which keeps the two in step.
 */
#include "tests/ServerProcess.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <stdexcept>

ServerProcess::ServerProcess(std::vector<std::string> command) {
    int toServer[2], fromServer[2];
    // Close-on-exec keeps these ends out of other children: one that held the writing end would
    // hide the end of input from the server.
    if (pipe2(toServer, O_CLOEXEC) != 0 || pipe2(fromServer, O_CLOEXEC) != 0) throw std::runtime_error("no pipes");
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, toServer[0], STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&actions, fromServer[1], STDOUT_FILENO);
    std::vector<char*> arguments;
    for (std::string& argument : command) arguments.push_back(argument.data());
    arguments.push_back(nullptr);
    const int error = posix_spawn(&_process, arguments[0], &actions, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    // With the child's ends closed here, its exit reaches `readLine` as an end of file.
    close(toServer[0]);
    close(fromServer[1]);
    _input = fdopen(toServer[1], "w");
    _output = fdopen(fromServer[0], "r");
    if (error != 0) throw std::runtime_error("there is no " + command.front());
    _greeting = readLine();
}

ServerProcess::~ServerProcess() {
    std::fclose(_input);
    waitpid(_process, nullptr, 0);
    std::fclose(_output);
}

void ServerProcess::order(const std::string& line) {
    std::fprintf(_input, "%s\n", line.c_str());
    std::fflush(_input);
    readLine();
}

std::string ServerProcess::readLine() {
    char line[1000];
    if (!std::fgets(line, sizeof line, _output)) throw std::runtime_error("the server is gone");
    return line;
}
