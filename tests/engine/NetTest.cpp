/*
 * The HTTP client and the WebSocket talk to a real server that the tests start themselves. Both
 * report through callbacks while `runUntil` waits for a condition, and not from inside the call
 * that starts the work. `Http::ask` sends a request and waits for its one answer; `Listener`
 * writes down a socket's events as words, so that a test can compare their whole order. Failures
 * have to arrive the same way as successes, as status -1 or as an error followed by a close.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <memory>

#include "engine/net/HttpClient.h"
#include "engine/net/WebSocket.h"
#include "tests/TestServer.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {

// The server is static and shared by the tests of a suite. `Http` inherits this and `Socket` is
// another name for it, so each of the two suites starts and stops a server of its own.
class Net : public testing::Test {
protected:
    static void SetUpTestSuite() {
        server = std::make_unique<TestServer>();
        // For the WebSocket's encrypted connection; read when the first one is made.
        setenv("SSL_CERT_FILE", server->certificate().c_str(), 1);
    }
    static void TearDownTestSuite() { server.reset(); }

    static std::unique_ptr<TestServer> server;
};
std::unique_ptr<TestServer> Net::server;

}  // namespace

// --- Requests.

namespace {

struct Answer {
    // Counts the callbacks, so that a test can tell no answer from one and one from several.
    int count = 0, status = 0;
    bool success = false;
    std::string header, body;
};

class Http : public Net {
protected:
    // The callback writes into `answer` by reference, so the caller's variable has to live until
    // the request is done.
    RefPtr<HttpRequest> request(const std::string& url, Answer& answer) {
        auto result = RefPtr<HttpRequest>::adopt(new HttpRequest);
        result->url = url;
        result->callback = [&answer](HttpClient*, HttpResponse* response) {
            // The old count is read before the assignment replaces the whole struct, so it grows
            // by one with each call.
            answer = {answer.count + 1, response->status, response->success, response->header,
                      std::string(response->body.begin(), response->body.end())};
        };
        return result;
    }
    // Expectations and not assertions, since a failed assertion returns without a value and cannot
    // stand in a function that gives one back.
    Answer ask(const std::string& url) {
        Answer answer;
        client.send(request(url, answer));
        EXPECT_EQ(answer.count, 0) << "answered inside send";
        EXPECT_TRUE(client.isBusy());
        EXPECT_TRUE(runUntil([&] { return answer.count > 0; }));
        EXPECT_FALSE(client.isBusy());
        return answer;
    }

    // One client for the whole process, so a test should leave it with no request running.
    HttpClient& client = *HttpClient::getInstance();
};

}  // namespace

TEST_F(Http, PostsBytesAndUnpacksTheAnswer) {
    Answer answer;
    const auto post = request(server->url("http", "/echo"), answer);
    post->method = HttpRequest::Method::Post;
    post->headers = {"X-One:1", "Accept-Encoding:gzip", "X-Two:2"};
    // The length is given because the text would otherwise end at its zero byte.
    post->body = std::string("a\0b", 3) + std::string(10000, 'c');
    client.send(post);
    ASSERT_TRUE(runUntil([&] { return answer.count > 0; }));
    EXPECT_TRUE(answer.success);
    // The body arrives unpacked although the header still names gzip, as the next line checks.
    EXPECT_EQ(answer.body, post->body);
    EXPECT_THAT(answer.header, HasSubstr("Content-Encoding: gzip"));
    EXPECT_THAT(answer.header, HasSubstr("X-Method: POST"));
    EXPECT_THAT(answer.header, HasSubstr("X-Order: X-One,X-Two"));
}

TEST_F(Http, TellsTheStatusOfEachEnd) {
    // Five redirects are followed; the sixth, in the list below, is one too many. The header is
    // that of the last page, without those of the redirects on the way.
    const Answer page = ask(server->url("http", "/redirect/5"));
    EXPECT_TRUE(page.success);
    EXPECT_EQ(page.body, "a page");
    EXPECT_THAT(page.header, Not(HasSubstr("302")));

    const Answer missing = ask(server->url("http", "/status/404"));
    // A page that the server refuses keeps its real status, while a connection that breaks gives
    // -1.
    EXPECT_EQ(missing.status, 404);
    EXPECT_FALSE(missing.success);

    server->fail("cut");
    const Answer cut = ask(server->url("http", "/status/200"));
    EXPECT_EQ(cut.status, -1);
    EXPECT_FALSE(cut.success);

    // Even an empty address or one with a foreign scheme is answered through the callback: `ask`
    // checks that nothing comes inside `send` and then waits for it.
    for (const std::string& url :
         {server->url("http", "/redirect/6"), server->url("http", "/elsewhere"), server->url("https", "/status/200"),
          std::string("http://127.0.0.1:1/"), std::string(), std::string("127.0.0.1"), std::string("file:///etc/hostname")})
        EXPECT_EQ(ask(url).status, -1) << url;
}

TEST_F(Http, APackedAnswerThatIsCutOrHugeIsNone) {
    // The first number is the unpacked size in units of 1 << 20 bytes. With 129 of them the answer
    // is refused as a whole and not handed over in part.
    EXPECT_EQ(ask(server->url("http", "/packed/1/0")).body.size(), 1u << 20);
    EXPECT_EQ(ask(server->url("http", "/packed/1/20")).status, -1);
    EXPECT_EQ(ask(server->url("http", "/packed/129/0")).status, -1);
}

TEST_F(Http, TheSameRequestIsSentAgainFromItsOwnCallback) {
    const auto post = RefPtr<HttpRequest>::adopt(new HttpRequest);
    std::vector<std::string> bodies;
    post->url = server->url("http", "/echo");
    post->method = HttpRequest::Method::Post;
    post->body = "first";
    post->callback = [&](HttpClient* client, HttpResponse* response) {
        bodies.emplace_back(response->body.begin(), response->body.end());
        response->request->body = "second";
        // Sent again after the first answer alone, or the two would go on for ever.
        if (bodies.size() == 1) client->send(response->request);
    };
    client.send(post);
    // The request that is already on its way keeps the body it had at `send`, so the first echo
    // has to be "first".
    post->body = "changed after sending";
    ASSERT_TRUE(runUntil([&] { return bodies.size() == 2; }));
    EXPECT_THAT(bodies, ElementsAre("first", "second"));
    // The client has let go of the request after both rounds, and the test's own reference is the
    // last.
    EXPECT_EQ(post->referenceCount(), 1);
}

TEST_F(Http, AnEmptiedCallbackIsNotCalled) {
    Answer answer;
    const auto get = request(server->url("http", "/status/200"), answer);
    client.send(get);
    // Unlike the body, the callback is looked up when the answer comes, so emptying it after
    // `send` silences the request. The client still has to finish it and become idle.
    get->callback = nullptr;
    ASSERT_TRUE(runUntil([&] { return !client.isBusy(); }));
    EXPECT_EQ(answer.count, 0);
}

// --- Sockets.

namespace {

// Writes down what it is told, and deletes the socket when it hears the word for it.
class Listener : public WebSocket::Delegate {
public:
    // The words noted are not empty, so with the default the socket is kept to the end.
    explicit Listener(std::string last = {}) : _last(std::move(last)) {}

    // The parameter hides the member of the same name, which lets `note` compare the two.
    void onOpen(WebSocket* socket) override { note(socket, "open"); }
    void onMessage(WebSocket* socket, std::string& bytes, bool binary) override {
        note(socket, (binary ? "bytes " : "text ") + bytes);
    }
    void onClose(WebSocket* socket) override { note(socket, "close"); }
    void onError(WebSocket* socket) override { note(socket, "error"); }

    bool heard(const std::string& word) const { return std::find(words.begin(), words.end(), word) != words.end(); }

    std::unique_ptr<WebSocket> socket = std::make_unique<WebSocket>();
    std::vector<std::string> words;

private:
    // Checks the sender and its state before the word is stored: the socket is already closed when
    // it reports an error, not just at the close.
    void note(WebSocket* from, const std::string& word) {
        EXPECT_EQ(from, socket.get());
        EXPECT_EQ(from->state(), word == "close" || word == "error" ? WebSocket::State::Closed : WebSocket::State::Open);
        words.push_back(word);
        // Comes last, because `from` points to the destroyed socket after it.
        if (word == _last) socket.reset();
    }
    const std::string _last;
};

using Socket = Net;

}  // namespace

TEST_F(Socket, CarriesMessagesBothWaysInOrder) {
    for (const char* protocol : {"ws", "wss"}) {
        Listener listener;
        ASSERT_TRUE(listener.socket->open(&listener, server->url(protocol, "/socket"), {"X-Greeting:hello"}));
        // A socket takes one connection at a time, and the refused second call must not disturb
        // the first.
        EXPECT_FALSE(listener.socket->open(&listener, server->url(protocol, "/socket")));
        EXPECT_EQ(listener.socket->state(), WebSocket::State::Connecting);
        listener.socket->send("dropped, since it is not open yet");
        ASSERT_TRUE(runUntil([&] { return listener.heard("open"); }));
        listener.socket->send("one");
        // With a length the message goes out as bytes and may hold a zero; without one it is text.
        // The expected word has 9 characters, six for "bytes " and three for the message.
        listener.socket->send("a\0b", 3);
        listener.socket->send(std::string(100000, 'x'));
        listener.socket->send("close");
        ASSERT_TRUE(runUntil([&] { return listener.heard("close"); }));
        EXPECT_THAT(listener.words, ElementsAre("open", "text hello", "text one", std::string("bytes a\0b", 9),
                                                "text " + std::string(100000, 'x'), "close"));
    }
}

TEST_F(Socket, ALostConnectionIsAnErrorAndThenClosed) {
    Listener aborted;
    aborted.socket->open(&aborted, server->url("ws", "/socket"));
    ASSERT_TRUE(runUntil([&] { return aborted.heard("open"); }));
    aborted.socket->send("abort");
    ASSERT_TRUE(runUntil([&] { return aborted.heard("close"); }));
    EXPECT_THAT(aborted.words, ElementsAre("open", "error", "close"));

    // The certificate is another host's.
    std::string otherHost = server->url("wss", "/socket");
    // Both names have nine characters and lead to the same server, but the encrypted connection
    // has to fail because the name does not match.
    otherHost.replace(otherHost.find("127.0.0.1"), 9, "localhost");
    for (const std::string& url : {otherHost, std::string("ws://127.0.0.1:1/"), server->url("ws", "/status/200"),
                                   server->url("http", "/socket"), std::string()}) {
        Listener refused;
        // `open` returns true even for an empty address; the failure follows as an error and a
        // close, without an open before them.
        EXPECT_TRUE(refused.socket->open(&refused, url));
        ASSERT_TRUE(runUntil([&] { return refused.heard("close"); })) << url;
        EXPECT_THAT(refused.words, ElementsAre("error", "close")) << url;
    }
}

TEST_F(Socket, DeletedFromInsideACallItSaysNothingMore) {
    for (const std::string last : {"open", "text one", "error", "close"}) {
        Listener listener(last);
        // A page that is no socket brings about the error; the other words come from a proper
        // connection with its greeting.
        listener.socket->open(&listener, server->url("ws", last == "error" ? "/status/200" : "/socket"), {"X-Greeting:one"});
        ASSERT_TRUE(runUntil([&] { return !listener.words.empty(); }));
        // The socket may be gone after the first word. If not, these messages keep events coming
        // that must not be heard once it is deleted, and "close" makes the server end the
        // connection for the last case.
        for (const char* text : {"two", "three", "close"})
            if (listener.socket) listener.socket->send(text);
        ASSERT_TRUE(runUntil([&] { return !listener.socket; })) << last;

        // By the time that a second connection talks, the first one's events would have come.
        Listener later;
        later.socket->open(&later, server->url("ws", "/socket"), {"X-Greeting:later"});
        ASSERT_TRUE(runUntil([&] { return later.heard("text later"); }));
        EXPECT_EQ(listener.words.back(), last);
    }
}
