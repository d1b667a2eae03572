/*
 * Runs the world chat over one socket and the operators' announcements over another. To enter a
 * channel, changeChannel picks the server, connect sets its address and join asks for the channel;
 * once onMessage sees the confirmation, waiting posts go out. Incoming messages pass through
 * applyResponse, which finds a reader in KINDS, and performResponse hands the item on.
 * _currentChannel and _hasJoined carry the state between these steps, and the socket's open and
 * close events move it as well.
 */
#include "app/api/chat/ApiChat.h"

#include <algorithm>
#include <utility>

#include "app/api/ApiUtil.h"
#include "app/api/DataDownload.h"
#include "app/api/Screens.h"
#include "app/parameter/SafeMap.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Api/Api.h"
#include "lib/Api/WsClient.h"
#include "lib/Events.h"
#include "lib/StringUtil.h"

namespace talvek::api {

namespace {

using namespace parameter;

constexpr auto CHANGE_CHANNEL = "WORLD_CHAT_CHANGE_CHANNEL";
constexpr auto CHAT = "WORLD_CHAT";
constexpr auto POST = "WORLD_CHAT_USER_MESSAGE";
constexpr int MAX_CHANNEL = 9999;
constexpr int LISTENER_PRIORITY = -1;

// An item with its poster.
template <class Item>
std::shared_ptr<Item> createItem(const VariantMap& map) {
    // Every kind of item names its poster under the same key, so the readers below add only what
    // is their own.
    const VariantMap& poster = getSafeMap(map, "uin");
    const auto item = std::make_shared<Item>();
    item->userId = poster.at("ui").asLong();
    item->userName = poster.at("un").asString();
    return item;
}

std::shared_ptr<ChatData> readPost(const VariantMap& map) {
    const auto item = createItem<ChatDataUserPost>(map);
    // A null item means that there is nothing to show; performResponse drops it. Only written
    // posts are held against the block list, the other kinds are not.
    if (player().isBlock(item->userId)) return nullptr;
    item->message = map.at("m").asString();
    return item;
}

std::shared_ptr<ChatData> readTower(const VariantMap& map) {
    const auto item = createItem<ChatDataTower>(map);
    item->challengeQuestStageId = map.at("cqsi").asInt();
    item->difficultyType = map.at("dt").asInt();
    return item;
}

std::shared_ptr<ChatData> readRune(const VariantMap& map) {
    const auto item = createItem<ChatDataRune>(map);
    item->rune = ApiUtil::convertToRune(getSafeMap(map, "rin"), {item->userId});
    // Must come before the next line, which reaches through the rune to its master.
    if (!item->rune) return nullptr;
    item->runeId = item->rune->master->runeId;
    return item;
}

std::shared_ptr<ChatData> readSRank(const VariantMap& map) {
    const auto item = createItem<ChatDataProduceSRank>(map);
    // The flag and the character lie one level deeper than in the other kinds.
    const VariantMap& produced = getSafeMap(map, "pf");
    item->firstTimeFlag = produced.at("ftf").asBool();
    item->battleCharacter = ApiUtil::convertToBattleCharacter(getSafeMap(produced, "bc"), {item->userId});
    if (!item->battleCharacter) return nullptr;
    item->characterId = item->battleCharacter->master->characterId;
    return item;
}

std::shared_ptr<ChatData> readRare5(const VariantMap& map) {
    const auto item = createItem<ChatDataGetRare5>(map);
    item->characterId = map.at("ci").asInt();
    return item;
}

std::shared_ptr<ChatData> readEvolution(const VariantMap& map) {
    const auto item = createItem<ChatDataEvolution>(map);
    item->firstTimeFlag = map.at("ftf").asBool();
    item->produceCharacter = ApiUtil::convertToProduceCharacter(getSafeMap(map, "pc"), {item->userId});
    if (!item->produceCharacter) return nullptr;
    item->characterId = item->produceCharacter->master->characterId;
    return item;
}

// Where a message holds its item.
struct Kind {
    // Compared with the message's "cn". The reader then gets the map under the key, not the whole
    // message.
    int type;
    const char* key;
    std::shared_ptr<ChatData> (*read)(const VariantMap& map);
};
// A new kind needs only a reader and a row here. ChatData::INFORMATION has no row because it
// brings a list instead of a single item; applyResponse handles it apart.
constexpr Kind KINDS[] = {
    {ChatData::USER_POST, "um", readPost},    {ChatData::TOWER, "qcc", readTower},
    {ChatData::RUNE, "rme", readRune},        {ChatData::PRODUCE_S_RANK, "bcr", readSRank},
    {ChatData::GET_RARE_5, "gmr", readRare5}, {ChatData::EVOLUTION, "pce", readEvolution},
};

// Shows the first message and, when the ticker is done, removes it and goes on with the next. A
// message stays in the queue while it is shown, so a queue that isn't empty means a running
// ticker. It must not be called with an empty queue, as front() is read at once.
void playAlertMessageQueue(const std::shared_ptr<std::deque<std::string>>& messages) {
    call(screens.showTicker, messages->front(), [messages] {
        messages->pop_front();
        if (!messages->empty()) playAlertMessageQueue(messages);
    });
}

}  // namespace

std::string ApiChat::s_url;

ApiChat::ApiChat()
    : _chatWs(ApiWs::create()), _announceWs(ApiWs::create()), _alertMessages(std::make_shared<std::deque<std::string>>()) {
    _announceWs->enabledTouchGuard(false);
    _announceWs->defaultListener();
    _announceWs->_onSuccess = [this](const std::string& name, VariantValue& json) { onOperation(name, json.asMap()); };
    _chatWs->enabledTouchGuard(false);
    _chatWs->listen(CHAT, {});
    _chatWs->_onSuccess = [this](const std::string& name, VariantValue& json) { onMessage(name, json.asMap()); };

    _openListener = CustomListener::create(event::SOCKET_OPENED, [this](Event*) { onOpen(); });
    _closeListener = CustomListener::create(event::SOCKET_CLOSED, [this](Event*) { onClose(); });
    _builtListener = CustomListener::create(event::DATA_BUILT, [this](Event*) {
        // The list is emptied before the loop, so a message that is held back again goes into a
        // fresh list and not into the one being walked.
        for (const VariantMap& json : std::exchange(_heldBack, {})) applyResponse(json);
    });
    Engine::getInstance()->dispatcher()->add(_builtListener, LISTENER_PRIORITY);
    Engine::getInstance()->dispatcher()->add(_closeListener, LISTENER_PRIORITY);
    Engine::getInstance()->dispatcher()->add(_openListener, LISTENER_PRIORITY);
}

ApiChat::~ApiChat() {
    // The three listeners capture this object, so they have to be gone before it is.
    Engine::getInstance()->dispatcher()->remove(_builtListener);
    Engine::getInstance()->dispatcher()->remove(_openListener);
    Engine::getInstance()->dispatcher()->remove(_closeListener);
    // The client would keep them, and they would go on telling this object.
    for (ApiWs* const ws : {_chatWs.get(), _announceWs.get()}) {
        ws->_onSuccess = nullptr;
        WsClient::getInstance()->remove(ws);
    }
}

// With three servers channel 7 belongs to index 1 and channel 3 to index 0. Without servers it
// gives 0 to avoid a division by zero; that is no valid index then, so callers check the list
// first.
size_t ApiChat::groupOf(int channel) const { return _channelGroups.empty() ? 0 : size_t(channel) % _channelGroups.size(); }

bool ApiChat::isNeedReconnect(int channel) const {
    // Compares with the requested channel, since the current one is 0 while joining. With two
    // servers, going from 3 to 5 keeps the connection (both give 1), while going from 3 to 4 needs
    // another.
    return _currentChannel == NO_CHANNEL || groupOf(channel) != groupOf(_requestedChannel);
}

void ApiChat::changeChannel(int channel) {
    if (channel < 1 || channel > MAX_CHANNEL) return;
    if (isNeedReconnect(channel)) {
        // Without server names there is nowhere to connect to; returning here leaves the state as
        // it was.
        if (_channelGroups.empty()) return;
        connect(channel);
    }
    join(channel);
}

void ApiChat::join(int channel) {
    _requestedChannel = channel;
    // Stays so until the server confirms. _hasJoined is not touched: on a change within one server
    // posts still go out at once, and for a new server connect has already cleared it.
    _currentChannel = JOINING;
    _chatWs->request(CHANGE_CHANNEL, VariantMap{{"channel", channel}});
}

void ApiChat::leave() {
    _currentChannel = NO_CHANNEL;
    _hasJoined = false;
    // Leaving drops the posts that wait, whereas a lost connection keeps them for the next
    // channel.
    _waitingPosts.clear();
    Api::getInstance()->setWsURL("", true);
}

void ApiChat::connect(int channel) {
    // A copy, because s_url must keep its "%s" for the next connection. Without a '?' rfind gives
    // npos and min keeps the full length; otherwise the address is cut at the last one.
    std::string url = s_url;
    StringUtil::replace(url, "%s", _channelGroups[groupOf(channel)]);
    // The address may end in a query of its own; the server wants the player there.
    url.resize(std::min(url.size(), url.rfind('?')));
    url += "?" + std::to_string(player().auth.userId);
    _hasJoined = false;
    Api::getInstance()->setWsURL(url, true);
}

void ApiChat::post(const std::string& text) {
    // The player's data is taken at the time of posting, so a post that waits goes out with the
    // values from then.
    VariantMap json{{"tpcc", player().state.totalProduceCompleteCount},
                    {"ul", player().state.level},
                    {"fc", player().followUsers.size()},
                    {"un", player().name},
                    {"m", text}};
    const user::ProduceCharacter* const trained = player().getProduceLeader();
    // Without a leader, or without its master, the key is left out; the same goes for the fighter
    // below.
    if (trained && trained->master)
        json["lpc"] = VariantMap{{"ci", trained->master->characterId}, {"rt", trained->rarityType}, {"l", trained->level}};
    const user::BattleCharacter* const fighter = player().getBattleLeader();
    if (fighter && fighter->master)
        json["lbc"] = VariantMap{{"characterId", fighter->master->characterId},
                                 {"userBattleCharacterId", fighter->userBattleCharacterId},
                                 {"name", fighter->name},
                                 {"rank", fighter->rank}};
    if (!_hasJoined) return _waitingPosts.push_back(std::move(json));
    _chatWs->request(POST, std::move(json));
}

void ApiChat::onMessage(const std::string& name, const VariantMap& json) {
    if (name != CHANGE_CHANNEL) return applyResponse(json);
    // The number comes from the last request, not from the message.
    _currentChannel = _requestedChannel;
    // Set before the callback runs, so that a post made inside it is sent and not queued.
    _hasJoined = true;
    call(_onChangeChannel);
    const auto entered = std::make_shared<ChatInformation>(format("%d채널에 입장했습니다.", _currentChannel));
    entered->isQuiet = true;
    performResponse(entered);
    _chatWs->request(CHAT, VariantMap());
    // Sent in the order they were written. The list is emptied first, so none of them goes out
    // again with the next channel.
    for (VariantMap& post : std::exchange(_waitingPosts, {})) _chatWs->request(POST, std::move(post));
}

void ApiChat::applyResponse(const VariantMap& json) {
    // Items are looked up in the stores.
    if (DataDownload::isBuilding()) return _heldBack.push_back(json);
    const int type = json.at("cn").asInt();
    if (type == ChatData::INFORMATION) {
        for (const VariantValue& entry : json.at("informations").asVector()) {
            const auto item = std::make_shared<ChatInformation>(entry.asMap().at("message").asString());
            item->fixingFlag = entry.asMap().at("fixingFlag").asBool();
            performResponse(item);
        }
        return;
    }
    // A type without a row matches nothing, and the message is ignored.
    for (const Kind& kind : KINDS)
        if (kind.type == type) performResponse(kind.read(getSafeMap(json, kind.key)));
}

void ApiChat::performResponse(std::shared_ptr<ChatData> item) {
    if (item) call(_onReceiveChat, std::move(item));
}

void ApiChat::onOperation(const std::string& name, const VariantMap& json) {
    if (name == "FORCE_TOP_TRANSITION") {
        // Captures nothing, so the button works even if the chat is gone by then.
        const auto toTitle = [] { call(screens.goToTitle); };
        call(screens.show, Notice{"", json.at("message").asString(), {Notice::confirmButton()}, toTitle});
    }
    if (name != "OPERATION_ANNOUNCE") return;
    // Has to be asked before the new texts are added. If one is being shown and two arrive, the
    // queue grows to three and the running ticker reaches them by itself; starting again would run
    // two chains on one queue. The second check below covers a list without texts.
    const bool isPlaying = !_alertMessages->empty();
    for (const VariantValue& text : json.at("ml").asVector()) _alertMessages->push_back(text.asString());
    if (!isPlaying && !_alertMessages->empty()) playAlertMessageQueue(_alertMessages);
}

void ApiChat::onOpen() {
    // Repeats the join on the new connection, both after a loss and when a request was made before
    // the socket was open. If no channel was ever asked for, this joins channel 1.
    if (_currentChannel <= JOINING) join(_requestedChannel);
}

void ApiChat::onClose() {
    // Read before the state is reset. The notice appears only if a channel was confirmed, not
    // during a join or after leave. _requestedChannel is kept, so onOpen can go back there.
    const bool wasInChannel = _currentChannel > JOINING;
    _currentChannel = NO_CHANNEL;
    _hasJoined = false;
    if (wasInChannel) performResponse(std::make_shared<ChatInformation>("채팅 접속이 끊겼습니다."));
}

}  // namespace talvek::api
