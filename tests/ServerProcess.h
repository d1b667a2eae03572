#pragma once

#include <cstdio>
#include <string>
#include <vector>

// A server program that runs beside the tests as long as this object lives: it says where it is found, then answers each
// order with a line, and ends with its input.
class ServerProcess {
public:
    explicit ServerProcess(std::vector<std::string> command);
    ServerProcess(const ServerProcess&) = delete;
    ServerProcess& operator=(const ServerProcess&) = delete;
    ~ServerProcess();

    // Its first line.
    const std::string& greeting() const { return _greeting; }
    void order(const std::string& line);

private:
    std::string readLine();

    int _process = 0;
    FILE* _input = nullptr;
    FILE* _output = nullptr;
    std::string _greeting;
};
