#pragma once

#include <functional>
#include <string>

#include "tests/ServerProcess.h"

// The server in tests/server, which runs as long as this object lives.
class TestServer {
public:
    TestServer();

    // "http" and "ws" lead to the plain port, "https" and "wss" to the encrypted one.
    std::string url(const std::string& protocol, const std::string& path) const;
    // A file with the certificate, which nobody trusts by itself.
    const std::string& certificate() const { return _certificate; }
    // The next request suffers this; the server's list of faults has the names.
    void fail(const std::string& fault) { _process.order(fault); }

private:
    ServerProcess _process;
    int _port = 0, _securePort = 0;
    std::string _certificate;
};

// Runs the engine's turns until the condition holds; false when that takes longer than any test should.
bool runUntil(const std::function<bool()>& condition);
