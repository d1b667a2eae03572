/*
 * Runs WebSocket connections with Boost.Beast on one network thread and reports to delegates on
 * the engine thread. `open` makes a `Link` and posts `start`; a connection then looks up the name,
 * connects, does the TLS handshake if the address is secure, and the WebSocket handshake, after
 * which `read` keeps itself going until the end. `WebSocket` posts its calls to the network thread
 * and the `tell` methods post events back, so neither side works on the other's state directly. A
 * connection has `end` as its single way out, whether by error, timeout or close.
 */
#include "engine/net/WebSocket.h"

#include <curl/curl.h>

#include <boost/asio/connect.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/asio/ssl/host_name_verification.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/ssl/ssl_stream.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <deque>
#include <thread>

#include "engine/scene/Engine.h"

namespace engine {

namespace asio = boost::asio;
namespace beast = boost::beast;
using beast::error_code;

// The side towards the engine thread. Events name the link and not the socket, which may be gone when they arrive.
class WebSocket::Link : public std::enable_shared_from_this<Link> {
public:
    virtual ~Link() = default;

    // Network thread.
    virtual void start() = 0;
    virtual void send(std::string bytes, bool binary) = 0;
    virtual void close() = 0;

    // Engine thread alone; null when the socket is deleted.
    WebSocket* owner = nullptr;

protected:
    void tellOpen() {
        runOnEngineThread([self = shared_from_this()] {
            if (!self->owner) return;
            self->owner->_state = State::Open;
            self->owner->_delegate->onOpen(self->owner);
        });
    }
    void tellMessage(std::string bytes, bool binary) {
        runOnEngineThread([self = shared_from_this(), bytes = std::move(bytes), binary]() mutable {
            if (self->owner) self->owner->_delegate->onMessage(self->owner, bytes, binary);
        });
    }
    void tellClosed(bool failed) {
        runOnEngineThread([self = shared_from_this(), failed] {
            // The state changes first, so both callbacks find the socket closed. `owner` is tested
            // anew each time because `onError` may delete the socket, whose destructor sets it to
            // null.
            if (self->owner) self->owner->_state = State::Closed;
            if (self->owner && failed) self->owner->_delegate->onError(self->owner);
            if (self->owner) self->owner->_delegate->onClose(self->owner);
        });
    }
};

namespace {

constexpr std::chrono::seconds LONGEST_OPENING(15);
constexpr std::chrono::seconds LONGEST_CLOSING(3);
// A ping goes out after half of it.
constexpr std::chrono::seconds LONGEST_SILENCE(60);

// The one thread of all connections. Never destroyed, since a name lookup may hang at the process's end.
asio::io_context& network() {
    static asio::io_context* const context = [] {
        auto* const made = new asio::io_context(1);
        std::thread([made] {
            // Without it `run` would return, and the thread end, as soon as no operation is
            // pending.
            const auto work = asio::make_work_guard(*made);
            made->run();
        }).detach();
        return made;
    }();
    return *context;
}

asio::ssl::context& security() {
    static asio::ssl::context* const context = [] {
        auto* const made = new asio::ssl::context(asio::ssl::context::tls_client);
        made->set_default_verify_paths();
        // Checks the certificate chain; whether it fits the host's name is checked by the callback
        // set in `secure`.
        made->set_verify_mode(asio::ssl::verify_peer);
        return made;
    }();
    return *context;
}

struct Address {
    bool isValid = false, isSecure = false;
    std::string host, port, target;
    // As the server wants to read it: with the port, when the address names one.
    std::string hostLine;

    explicit Address(const std::string& url) {
        CURLU* const parser = curl_url();
        const auto part = [&](CURLUPart which) {
            char* text = nullptr;
            std::string result;
            if (curl_url_get(parser, which, &text, 0) == CURLUE_OK) result = text;
            curl_free(text);
            return result;
        };
        // The flag lets schemes pass that the libcurl build does not handle, as ws and wss may be.
        // Scheme wss, host h, path /a and query b=1 without a port give port 443, `hostLine` h and
        // `target` /a?b=1.
        if (curl_url_set(parser, CURLUPART_URL, url.c_str(), CURLU_NON_SUPPORT_SCHEME) == CURLUE_OK) {
            const std::string scheme = part(CURLUPART_SCHEME), query = part(CURLUPART_QUERY);
            isSecure = scheme == "wss";
            host = part(CURLUPART_HOST);
            port = part(CURLUPART_PORT);
            target = part(CURLUPART_PATH) + (query.empty() ? "" : "?" + query);
            isValid = (isSecure || scheme == "ws") && !host.empty();
        }
        curl_url_cleanup(parser);
        hostLine = port.empty() ? host : host + ":" + port;
        if (port.empty()) port = isSecure ? "443" : "80";
        // The resolver wants an IPv6 address without its brackets; `hostLine`, made above, keeps
        // them.
        if (!host.empty() && host.front() == '[') host = host.substr(1, host.size() - 2);
    }
};

using PlainStream = beast::tcp_stream;
using SecureStream = beast::ssl_stream<beast::tcp_stream>;

// All of it runs on the network thread. Pending operations keep the object alive.
template <class Stream>
class Connection : public WebSocket::Link {
public:
    template <class... Arguments>
    Connection(Address address, std::vector<std::string> headers, Arguments&&... arguments)
        : _address(std::move(address)),
          _headers(std::move(headers)),
          _resolver(network()),
          _timer(network()),
          _stream(network(), std::forward<Arguments>(arguments)...) {}

    void start() override {
        // One limit for lookup, connection and handshakes together; it is lifted once the socket
        // is open.
        endAfter(LONGEST_OPENING);
        _resolver.async_resolve(_address.host, _address.port, then([this](const auto& found) {
                                    beast::get_lowest_layer(_stream).async_connect(found, then([this](auto&&) { secure(); }));
                                }));
    }

    void send(std::string bytes, bool binary) override {
        if (_isEnded) return;
        // Beast allows one write at a time. The message stays at the front of the queue while it
        // goes out, since the buffer points into it, so a size of 1 after adding means that no
        // write is under way.
        _outgoing.push_back({std::move(bytes), binary});
        if (_outgoing.size() == 1) write();
    }

    // Before the opening is done there is nobody to say goodbye to, so it ends at once and not as
    // failed. Later, queued messages go out first; if that and the goodbye take over 3 seconds,
    // the timer ends it as failed.
    void close() override {
        if (_isEnded) return;
        if (!_isOpen) return end(false);
        endAfter(LONGEST_CLOSING);
        _isClosing = true;
        if (_outgoing.empty()) sayGoodbye();
    }

private:
    struct Message {
        std::string bytes;
        bool binary;
    };

    std::shared_ptr<Connection> self() { return std::static_pointer_cast<Connection>(shared_from_this()); }

    // The handler of one step on the way to the open connection: any error ends it.
    template <class Next>
    auto then(Next next) {
        // `self` holds the object for as long as the step is pending, which keeps the plain `this`
        // in `next` valid.
        return [self = self(), next = std::move(next)](error_code error, auto&&... result) {
            if (self->_isEnded) return;
            if (error) return self->end(true);
            next(result...);
        };
    }

    void secure() {
        if constexpr (std::is_same_v<Stream, SecureStream>) {
            SecureStream& stream = _stream.next_layer();
            stream.set_verify_callback(asio::ssl::host_name_verification(_address.host));
            // Names the host in the TLS greeting, so that a server with several names can pick the
            // matching certificate.
            SSL_set_tlsext_host_name(stream.native_handle(), _address.host.c_str());
            stream.async_handshake(asio::ssl::stream_base::client, then([this] { shakeHands(); }));
        } else {
            shakeHands();
        }
    }

    void shakeHands() {
        using beast::websocket::stream_base;
        _stream.set_option(stream_base::timeout{LONGEST_OPENING, LONGEST_SILENCE, true});
        _stream.set_option(stream_base::decorator([this](beast::websocket::request_type& request) {
            for (const std::string& header : _headers) {
                // Split at the first colon, so a value may contain more of them: A:b:c gives A and
                // b:c. A line without one is left out.
                const size_t colon = header.find(':');
                if (colon != std::string::npos) request.insert(header.substr(0, colon), header.substr(colon + 1));
            }
        }));
        _stream.async_handshake(_address.hostLine, _address.target, then([this] {
                                    _timer.cancel();
                                    _isOpen = true;
                                    tellOpen();
                                    read();
                                }));
    }

    void read() {
        // One read is pending from the opening to the end. It also lets Beast answer pings and
        // notice a close frame, and a broken connection is reported from here. An orderly close is
        // not a failure.
        _stream.async_read(_incoming, [self = self()](error_code error, size_t) {
            if (self->_isEnded) return;
            if (error) return self->end(error != beast::websocket::error::closed);
            self->tellMessage(beast::buffers_to_string(self->_incoming.data()), self->_stream.got_binary());
            // The next read would append to what is left in the buffer.
            self->_incoming.clear();
            self->read();
        });
    }

    void write() {
        _stream.binary(_outgoing.front().binary);
        _stream.async_write(asio::buffer(_outgoing.front().bytes), [self = self()](error_code error, size_t) {
            // The pending read reports the end.
            if (error || self->_isEnded) return;
            self->_outgoing.pop_front();
            if (!self->_outgoing.empty())
                self->write();
            else if (self->_isClosing)
                self->sayGoodbye();
        });
    }

    void sayGoodbye() {
        _stream.async_close(beast::websocket::close_code::normal, [self = self()](error_code) { self->end(false); });
    }

    void endAfter(std::chrono::seconds time) {
        // Setting a new time cancels the wait before it, whose handler then gets an error and does
        // nothing.
        _timer.expires_after(time);
        _timer.async_wait([self = self()](error_code error) {
            if (!error) self->end(true);
        });
    }

    void end(bool failed) {
        if (_isEnded) return;
        // Set first, so `tellClosed` is called once; handlers of operations cut off below see it
        // and return, and the references they hold go with them.
        _isEnded = true;
        _timer.cancel();
        _resolver.cancel();
        beast::get_lowest_layer(_stream).close();
        tellClosed(failed);
    }

    const Address _address;
    const std::vector<std::string> _headers;
    asio::ip::tcp::resolver _resolver;
    asio::steady_timer _timer;
    beast::websocket::stream<Stream> _stream;
    beast::flat_buffer _incoming;
    std::deque<Message> _outgoing;
    bool _isOpen = false, _isClosing = false, _isEnded = false;
};

// Stands for an address that leads nowhere.
class NoConnection : public WebSocket::Link {
public:
    void start() override { tellClosed(true); }
    void send(std::string, bool) override {}
    void close() override {}
};

std::shared_ptr<WebSocket::Link> connect(const std::string& url, const std::vector<std::string>& headers) {
    Address address(url);
    if (!address.isValid) return std::make_shared<NoConnection>();
    if (address.isSecure) return std::make_shared<Connection<SecureStream>>(std::move(address), headers, security());
    return std::make_shared<Connection<PlainStream>>(std::move(address), headers);
}

}  // namespace

WebSocket::~WebSocket() {
    if (!_link) return;
    // Events already on their way find no owner and do nothing. The link itself lives on until it
    // has closed on the network thread.
    _link->owner = nullptr;
    asio::post(network(), [link = std::move(_link)] { link->close(); });
}

bool WebSocket::open(Delegate* delegate, const std::string& url, const std::vector<std::string>& headers) {
    // False starts nothing. An address that is not valid still gives true, and the delegate then
    // hears `onError` and `onClose`.
    if (_link || !delegate) return false;
    _delegate = delegate;
    _state = State::Connecting;
    _link = connect(url, headers);
    _link->owner = this;
    asio::post(network(), [link = _link] { link->start(); });
    return true;
}

void WebSocket::send(const std::string& text) {
    // Dropped without a word unless open. The text is copied, as the caller's may be gone when the
    // network thread gets to it.
    if (_state == State::Open) asio::post(network(), [link = _link, text] { link->send(text, false); });
}

void WebSocket::send(const void* bytes, size_t size) {
    if (_state != State::Open) return;
    asio::post(network(), [link = _link, text = std::string(static_cast<const char*>(bytes), size)] { link->send(text, true); });
}

}  // namespace engine
