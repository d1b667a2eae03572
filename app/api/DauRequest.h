#pragma once

#include <string>

namespace talvek {

// Reports that somebody plays today, to a service beside the game server. Nobody looks at the answer.
class DauRequest {
public:
    // Without an address nothing is sent.
    static void request(const std::string& url, int os, const std::string& deviceId);
    static std::string getJSONParams(int os, const std::string& deviceId);
};

}  // namespace talvek
