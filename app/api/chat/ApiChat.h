#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "app/parameter/ChatData.h"
#include "engine/event/Listeners.h"
#include "lib/Api/ApiWs.h"

namespace talvek::api {

// The player's place in the world chat: joins a channel, and again whenever the connection was lost, posts, and hands over
// what others post. It also brings the operators' announcements, which run above every scene.
class ApiChat {
public:
    ApiChat();
    ApiChat(const ApiChat&) = delete;
    ApiChat& operator=(const ApiChat&) = delete;
    ~ApiChat();

    std::function<void(std::shared_ptr<parameter::ChatData>)> _onReceiveChat;
    // The server has confirmed the channel.
    std::function<void()> _onChangeChannel;
    // The names of the chat servers. Channels are dealt out to them in turn.
    std::vector<std::string> _channelGroups;
    // The servers' address, with "%s" for the name. Set with the game's other addresses.
    static std::string s_url;

    // In a channel, or on the way into one.
    bool isConnecting() const { return _currentChannel != NO_CHANNEL; }
    // Not above 0 while it is in none.
    int getCurrentChannel() const { return _currentChannel; }
    // 1 to 9999; others are ignored.
    void changeChannel(int channel);
    bool isNeedReconnect(int channel) const;
    // Until a channel is joined again. The server then gets to know the player anew.
    void leave();
    // Without a channel it waits until one is joined, whichever that is.
    void post(const std::string& text);
    // Hands over what a message of the chat holds.
    void applyResponse(const VariantMap& json);

private:
    static constexpr int NO_CHANNEL = -1;
    static constexpr int JOINING = 0;

    size_t groupOf(int channel) const;
    // To the server that has the channel.
    void connect(int channel);
    void join(int channel);
    void performResponse(std::shared_ptr<parameter::ChatData> item);
    void onMessage(const std::string& name, const VariantMap& json);
    void onOperation(const std::string& name, const VariantMap& json);
    void onOpen();
    void onClose();

    RefPtr<ApiWs> _chatWs;
    RefPtr<ApiWs> _announceWs;
    RefPtr<CustomListener> _openListener;
    RefPtr<CustomListener> _closeListener;
    RefPtr<CustomListener> _builtListener;
    // What came during a download.
    std::vector<VariantMap> _heldBack;
    int _currentChannel = NO_CHANNEL;
    int _requestedChannel = 1;
    // The server has confirmed a channel on the present connection, so what is posted reaches somebody.
    bool _hasJoined = false;
    std::vector<VariantMap> _waitingPosts;
    // The first one is being shown. The ticker may outlive the chat.
    std::shared_ptr<std::deque<std::string>> _alertMessages;
};

}  // namespace talvek::api
