#pragma once

#include <string>

#include "tests/ServerProcess.h"

// A line to a server of this machine that breaks after `step` bytes of answers, then after twice as many, and so on.
class BreakingLine {
public:
    BreakingLine(const std::string& url, int step)
        : _process({"/usr/bin/python3", "tests/server/breaking_line.py", portOf(url), std::to_string(step)}) {}

    // The way through the line in place of the straight one.
    std::string url(std::string url) const {
        const std::string port = portOf(url);
        return url.replace(url.find(port, PORT_AT), port.size(), std::to_string(std::stoi(_process.greeting())));
    }

private:
    static constexpr size_t PORT_AT = sizeof "http://127.0.0.1:" - 1;
    static std::string portOf(const std::string& url) { return std::to_string(std::stoi(url.substr(PORT_AT))); }

    ServerProcess _process;
};
