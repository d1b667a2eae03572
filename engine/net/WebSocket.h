#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// One connection on which both sides send messages. Made by `new`; deleting it closes the connection without a further
// word, also from inside its own delegate's calls.
class WebSocket {
public:
    enum class State { Connecting, Open, Closing, Closed };

    class Delegate {
    public:
        virtual void onOpen(WebSocket* socket) = 0;
        // One whole message, which may be changed.
        virtual void onMessage(WebSocket* socket, std::string& bytes, bool binary) = 0;
        // Exactly once, also when the connection never came about. After `onError`, unless the other side closed properly.
        virtual void onClose(WebSocket* socket) = 0;
        virtual void onError(WebSocket* socket) = 0;

    protected:
        ~Delegate() = default;
    };

    WebSocket() = default;
    WebSocket(const WebSocket&) = delete;
    WebSocket& operator=(const WebSocket&) = delete;
    ~WebSocket();

    // Once per object; false without effect after that. Address "ws://..." or "wss://...", headers "Name:value". All
    // that happens is told to the delegate on later turns.
    bool open(Delegate* delegate, const std::string& url, const std::vector<std::string>& headers = {});
    // Messages leave in the order of the calls. Dropped unless the connection is open.
    void send(const std::string& text);
    void send(const void* bytes, size_t size);
    // Changes just before the delegate hears of it.
    State state() const { return _state; }

    // The connection itself; it outlives this object by the time that closing takes.
    class Link;

private:
    friend class Link;
    std::shared_ptr<Link> _link;
    Delegate* _delegate = nullptr;
    State _state = State::Closed;
};

}  // namespace engine
