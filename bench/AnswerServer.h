/*
 * Forks a child that speaks HTTP on a loopback port, while the object in the parent keeps just the
 * port for `url`. The constructor listens before it forks and waits on a pipe until the child has
 * its answers, so clients can connect as soon as it returns. In the child each connection has a
 * thread in `serve`, which gathers bytes until a request is whole, looks its path up in the shared
 * answers and replies, again and again until the client hangs up.
 */
#pragma once

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <unistd.h>
#include <csignal>

#include <cstdlib>
#include <functional>
#include <string>
#include <thread>

// Answers HTTP requests from memory, in a process of its own: so it costs the measured one neither time nor memory, and is
// quick enough never to be what is measured. Make it first, before there are any threads.
class AnswerServer {
public:
    // By path. Made in the other process, by a function that `prepare` gives there.
    using Answers = std::function<const std::string&(const std::string& path)>;

    explicit AnswerServer(const std::function<Answers()>& prepare) {
        const int listener = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        if (bind(listener, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(listener, 100) != 0) std::abort();
        // The port was left at zero, so the kernel chose a free one, and this reads which.
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        _port = ntohs(address.sin_port);
        int ready[2];
        if (pipe(ready) != 0) std::abort();
        if (fork() == 0) {
            // The accept loop has no exit; the child ends with its parent.
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            const Answers answers = prepare();
            close(ready[0]);
            close(ready[1]);
            for (;;) {
                const int connection = accept(listener, nullptr, nullptr);
                std::thread([connection, &answers] { serve(connection, answers); }).detach();
            }
        }
        close(listener);
        close(ready[1]);
        char nothing;
        // End of file comes once no write end is open, which is why the parent closed its own copy
        // first.
        if (read(ready[0], &nothing, 1) != 0) std::abort();
        close(ready[0]);
    }

    std::string url() const { return "http://127.0.0.1:" + std::to_string(_port) + "/"; }

private:
    static void serve(int connection, const Answers& answers) {
        const int on = 1;
        // Header and body go out in two sends; without this a small body could wait for the
        // header's acknowledgement.
        setsockopt(connection, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
        std::string received;
        char buffer[65536];
        for (ssize_t count; (count = read(connection, buffer, sizeof buffer)) > 0;) {
            received.append(buffer, size_t(count));
            const size_t end = received.find("\r\n\r\n");
            if (end == std::string::npos) continue;
            const size_t bodyAt = received.find("Content-Length: ");
            // A missing header gives `npos`, which is not below `end`, so the body counts as
            // empty.
            const size_t length = end + 4 + (bodyAt < end ? std::stoul(received.substr(bodyAt + 16)) : 0);
            if (received.size() < length) continue;
            // In "GET /2d/0/0.png HTTP/1.1" the space is at 3, so the path starts at 5, past the
            // slash.
            const size_t pathAt = received.find(' ') + 2;
            const std::string& body = answers(received.substr(pathAt, received.find(' ', pathAt) - pathAt));
            received.erase(0, length);
            send(connection, "HTTP/1.1 200 OK\r\nContent-Type: application/x-msgpack\r\nContent-Length: " +
                                 std::to_string(body.size()) + "\r\n\r\n");
            send(connection, body);
        }
        close(connection);
    }
    static void send(int connection, const std::string& bytes) {
        for (size_t at = 0; at < bytes.size();) {
            // A client that hung up gives an error here instead of a SIGPIPE, which would end the
            // whole server.
            const ssize_t count = ::send(connection, bytes.data() + at, bytes.size() - at, MSG_NOSIGNAL);
            if (count <= 0) return;
            at += size_t(count);
        }
    }

    int _port = 0;
};
