#pragma once

#include <unistd.h>

#include <fstream>
#include <string>

// A process's own memory in MB: "VmRSS" is what it holds, "VmHWM" the most that it held since `forgetPeak`.
inline double memoryOf(pid_t process, const std::string& field) {
    std::ifstream status("/proc/" + std::to_string(process) + "/status");
    for (std::string line; std::getline(status, line);)
        if (line.compare(0, field.size(), field) == 0) return std::stod(line.substr(field.size() + 1)) / 1024;
    return 0;
}
inline void forgetPeak() { std::ofstream("/proc/self/clear_refs") << 5; }
