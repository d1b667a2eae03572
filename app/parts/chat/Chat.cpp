/*
 * Keeps one chat across scenes: a ticker while folded, a window with a world and a guild tab while
 * open, which is when `_table` is set. Ordinary items from the chat API wait in `_incoming`, and
 * `update` moves one a frame to its board's contents and on to the list or the ticker. `reloadBbs`
 * loads guild posts, through that queue or straight into the contents. `_rows` points into the
 * contents, so the rows must be rebuilt after entries are removed. `show` makes the layout and has
 * to come before `openTag`.
 */
#include "app/parts/chat/Chat.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <utility>

#include "app/AppData.h"
#include "app/api/chat/ApiChat.h"
#include "app/api/guild/ApiGuild.h"
#include "app/api/guild/GuildAnswers.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/ControlButton.h"
#include "app/parts/cell/TapListener.h"
#include "app/parts/chat/ChatCells.h"
#include "app/parts/chat/ChatTicker.h"
#include "app/parts/common/Badge.h"
#include "app/parts/common/EmptyText.h"
#include "app/parts/common/PlayerText.h"
#include "app/parts/common/RowTable.h"
#include "app/parts/guild/GuildUtil.h"
#include "app/parts/popup/base/OnTop.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/scene/SceneBase.h"
#include "app/scene/SceneManager.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/draw/TextureCache.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "engine/widget/Control.h"
#include "engine/widget/TableView.h"
#include "lib/Events.h"
#include "lib/Localized.h"
#include "lib/Singleton.h"
#include "lib/UnixTime.h"
#include "lib/cc/Members.h"
#include "lib/cc/ScrollBar.h"
#include "lib/platform/Keyboard.h"

namespace talvek::parts {

using parameter::ChatData;

namespace {

constexpr auto KEY_BBS_LAST_REQUESTED_DATETIME = "Chat::KEY_BBS_LAST_REQUESTED_DATETIME";
constexpr auto TAB_IMAGE = "2d/common/ui/tab_off.png";
constexpr auto LOCKED_TAB_IMAGE = "2d/common/01_btn/common_btn_sub_s_g_w164.png";
constexpr int Z_ORDER = layer::POPUP_TOP - 1;
// Of the world chat, and of those that wait to be placed.
constexpr size_t MAX_ITEMS = 100;
constexpr int POST_LENGTH = 72, CHANNEL_DIGITS = 4;
constexpr float BBS_PAUSE = 1;
constexpr float PULL_DISTANCE = 60, REST_DISTANCE = 1;
constexpr float SCROLL_SECONDS = 0.3f;
constexpr float ALERT_BELOW_BUTTON = 60;
constexpr float FOLDED_OFFSET = 1;

// Holds the reference that keeps the chat alive while it has no parent, between one scene and the
// next.
struct Holder {
    RefPtr<Chat> chat = make<Chat>();
};
Singleton<Holder> s_holder;

int64_t guildId() { return player().getGuildId(); }

// Grows from one of the player's days to the next; 0 for the world chat's posts, which have no time.
int dayOf(int64_t time) {
    if (time == 0) return 0;
    const tm date = UnixTime::getInstance()->getLocalTime(time, false);
    // A day of the year is at most 365, so 366 keeps the years apart: 31 December 2023 gives 123 *
    // 366 + 364 = 45382, and the next day 124 * 366 = 45384. Only the order matters, not the gap.
    return date.tm_year * 366 + date.tm_yday;
}

// Not under what is open there, nor before the chat can be opened.
bool canTellNews() {
    const auto* const screen = dynamic_cast<const scene::Base*>(Engine::getInstance()->runningScene());
    return screen && screen->hasRoomForNews() && !isCovered(*screen) &&
           scene::TutorialManager::getInstance()->isTutorialFinished();
}

void dropUnusedTextures() { TextureCache::dropUnused(); }

// The back key leaves it open whether the post is sent.
class UnsentPostQuestion : public PopupFrame {
public:
    bool onBackKeyEventRecieved() override {
        close();
        return true;
    }
};

}  // namespace

Chat* Chat::getInstance() { return s_holder.get()->chat; }

Chat::Chat() : _ticker(std::make_unique<ChatTicker>()) {}

// The manager was given a bare `this` and must not keep it.
Chat::~Chat() { Chat::onBackKeyListenerDestroy(); }

bool Chat::init() {
    if (!SceneNode::init()) return false;
    _apiChat = std::make_unique<api::ApiChat>();
    _apiChat->_onReceiveChat = [this](Item item) { push(std::move(item)); };
    _apiChat->_onChangeChannel = [this] { clearInformations(); };
    for (size_t type = 0; type < TYPE_COUNT; ++type)
        _shownTypes[type] = AppData::getKVS()->getBoolForKey(getFilterKey(int(type)).c_str(), true);
    return true;
}

// The number is an item's type and part of a saved key, so renumbering the types would apply saved
// filters to the wrong ones.
std::string Chat::getFilterKey(int index) { return "GLOBAL_CHAT_FILTER_" + std::to_string(index); }

void Chat::onEnter() {
    SceneNode::onEnter();
    startUpdate();
}

void Chat::onExit() {
    SceneNode::onExit();
    stopUpdate();
    // The next scene is drawn, and may open it again, before the next frame.
    if (_layout) showMembers(_layout, false, {"headerText"});
    tellWhetherOpen();
}

bool Chat::onBackKeyEventRecieved() {
    close();
    return true;
}

void Chat::onBackKeyListenerDestroy() { scene::Manager::getInstance()->removeBackKeyHandler(this); }

// --- The layout.

void Chat::show() {
    Scene* const running = Engine::getInstance()->runningScene();
    if (!running || getParent() == running) return;
    removeFromParent(false);
    if (!_layout) initLayout();
    setVisible(true);
    running->addChild(this);
    setCameraMask(getParent()->getCameraMask());
}

void Chat::initLayout() {
    setLocalZOrder(Z_ORDER);
    // The condition holds only while the window is open; a folded chat leaves touches to the
    // scene.
    addModalListener(this, [this](Touch*) { return isVisible() && getParent() && _table; });

    _rows.reserve(MAX_ITEMS);
    _layout = BuilderNode::createFromFile("ccbi/parts/chat/PartsChat.ccbi");
    if (!ASSERTED(_layout)) return;
    addChild(_layout);
    showMembers(_layout, false, {"body", "badgeGuildBBS"});
    _ticker->setLabel(_layout->getVariableAs<Label*>("headerText"), _layout->getVariable("headerBubble"));
    bindButtons();
    showInformations();
    changeTag(ChatTag::WORLD);
}

void Chat::bindButtons() {
    _layout->setHandler("_chatButton", [this] { pressChatButton(); });
    _layout->setHandler("_postButton", [this] { write(); });
    _layout->setHandler("_channelButton", [this] {
        openKeyboard(Keyboard::Numeric, "1~9999", CHANNEL_DIGITS,
                     [this](const std::string& text) { _apiChat->changeChannel(std::atoi(text.c_str())); });
    });
    _layout->setHandler("_reloadBbsButton", [this] { reloadBbs(false, false); });
    _layout->setHandler("_closeButton", [this] { close(); });
    _layout->setHandler("btnWorldChat", [this] { changeTag(ChatTag::WORLD); });
    _layout->setHandler("btnGuildBBS", [this] { pressGuildTab(); });
    _layout->setHandler("btnGuildTop", [this] {
        if (!scene::Manager::getInstance()->canLeave()) return;
        goToGuildPage();
        close();
    });
}

void Chat::pressChatButton() {
    if (scene::TutorialManager::getInstance()->isTutorialFinished()) return open();
    const float y = _layout->getVariable("_chatButton")->getWorldPosition().y - ALERT_BELOW_BUTTON;
    AlertMessage::show({Engine::getInstance()->visibleSize().width / 2, y}, "채팅 기능은\n튜토리얼 완료 후에 사용가능합니다.");
}

void Chat::pressGuildTab() {
    if (guildId() != 0) {
        changeTag(ChatTag::GUILD);
        return reloadBbs(false, true);
    }
    const bool isReleased = player().isReleasedGuild();
    isReleased ? PopupUtil::showGuildRequired() : PopupUtil::showGuildLocked();
}

void Chat::showAlert(const std::string& text) {
    if (_layout) AlertMessage::show(_layout->getVariable("alertLoc")->getWorldPosition(), text, this);
}

// --- The window.

void Chat::openTag(ChatTag tag) {
    if (!_layout || _table) return;
    Engine::getInstance()->dispatcher()->cancelTouches();
    showMembers(_layout, true, {"body"});
    showMembers(_layout, false, {"header"});
    scene::Manager::getInstance()->addBackKeyHandler(this, false);
    _keyboard = std::make_unique<Keyboard>();
    _ticker->clearContentHeader();
    dropUnusedTextures();
    // Builds the list for the tab left from last time; `changeTag` then reloads it only if the tab
    // differs.
    initTableView();
    changeTag(tag);
    reloadBbs(false, true);
}

void Chat::close() {
    if (!_table) return;
    showMembers(_layout, true, {"header"});
    showMembers(_layout, false, {"body"});
    onBackKeyListenerDestroy();
    _keyboard->close();
    _keyboard.reset();
    // One of its rows may be what leads away.
    _closedTable = std::exchange(_table, nullptr);
    _rows.clear();
    _layout->getVariable("view")->removeAllChildren();
    _cells.reset();
    dropUnusedTextures();
}

void Chat::tellWhetherOpen() {
    const bool isOpen = _table;
    // Asked once a frame and on leaving a scene, so closing and opening again in between sends
    // nothing.
    if (std::exchange(_isToldOpen, isOpen) == isOpen) return;
    Engine::getInstance()->dispatcher()->dispatchAlways(isOpen ? event::CHAT_OPENED : event::CHAT_CLOSED);
}

// Without a guild the world tab is taken, whatever was asked for. The list reloads only for a new
// tag, but tabs and badge are refreshed even for the same one, as the guild may have changed.
void Chat::changeTag(ChatTag tag) {
    if (guildId() == 0) tag = ChatTag::WORLD;
    if (std::exchange(_tag, tag) != tag) reloadTableView(true);
    if (!_layout) return;
    showTag();
    updateBbsBadge();
}

void Chat::showTag() {
    const bool isBoard = _tag == ChatTag::GUILD;
    showMembers(_layout, false, {"btnEmoticonNode"});
    showMembers(_layout, isBoard, {"btnReloadBbsNode", "toGuildTop", "infoG1"});
    showMembers(_layout, !isBoard, {"btnChannelNode", "infoW1", "infoW2"});
    _layout->getVariableAs<Control*>("btnWorldChat")->setEnabled(isBoard);
    auto* const guildTab = _layout->getVariableAs<ControlButton*>("btnGuildBBS");
    // The tab that is shown can't be pressed. Without a guild this one stays enabled under its
    // locked image, since pressing it leads to a popup.
    guildTab->setEnabled(!isBoard);
    guildTab->setBackground(Control::State::Normal, guildId() != 0 ? TAB_IMAGE : LOCKED_TAB_IMAGE);
    _layout->setSpriteTexture("headline", "2d/common/02_headline/common_full_header_%s.png", isBoard ? "guildChat" : "general");
    _layout->setLabelText("title", std::string(isBoard ? "길드 게시판" : "월드 채팅"));
}

void Chat::openKeyboard(int inputMode, const char* hint, int maxLength, std::function<void(const std::string&)> onDone) {
    if (!_keyboard) return;
    _keyboard->inputMode = inputMode;
    _keyboard->text = hint;
    _keyboard->maxLength = maxLength;
    _keyboard->onDone = std::move(onDone);
    _keyboard->open();
}

void Chat::write() {
    const auto ask = whileAlive(this, [this] {
        openKeyboard(Keyboard::FreeText, "문자를 입력해주세요", POST_LENGTH, [this](const std::string& text) { post(text); });
    });
    // Only a guild post is kept here when it fails, so the world tab asks for text at once.
    if (_tag == ChatTag::WORLD || _unsentPost.empty()) return ask();
    using Button = PopupFrame::ButtonType;
    auto* const question = make<UnsentPostQuestion>(PopupFrame::PopupType::Small, PopupFrame::ButtonNum::Two);
    question->setTitle(localized(Localized::CONFIRM));
    question->setColoringEnabled(false);
    question->setDetailText("보내지 못한 글이 있습니다.\n다시 보낼까요?\n\n" + _unsentPost);
    question->setButton(Button::Left, PopupFrame::ButtonSprite::No);
    question->setButton(Button::Right, PopupFrame::ButtonSprite::Yes);
    const auto forget = whileAlive(this, [this] { _unsentPost.clear(); });
    question->setButtonCallback(Button::Left, PopupFrame::closing([forget, ask] {
                                    forget();
                                    ask();
                                }));
    // Emptied before it is sent, so that another failure can put it back.
    question->setButtonCallback(Button::Right,
                                PopupFrame::closing(whileAlive(this, [this] { post(std::exchange(_unsentPost, "")); })));
    openOnTop(question);
}

void Chat::post(const std::string& text) {
    if (text.empty()) return;
    if (_tag == ChatTag::WORLD) return _apiChat->post(text);
    auto* const request = api::Guild::create();
    // The new post isn't added here but comes in with the next page, in the order the server
    // gives.
    request->_onSuccess = whileAlive(this, [this](auto&&...) { reloadBbs(false, false); });
    request->_onGivenUp = whileAlive(this, [this, text] {
        _unsentPost = text;
        // It may be there all the same.
        reloadBbs(false, false);
    });
    request->chatSend(guildId(), text);
}

// --- Items.

void Chat::push(Item item) {
    const auto* const information = dynamic_cast<const parameter::ChatInformation*>(item.get());
    if (information && information->fixingFlag) {
        // Two slots take turns: of three messages a, b and c, c replaces a in slot 0 while b stays
        // in slot 1.
        _informations[_nextInformation] = information->message;
        _nextInformation = 1 - _nextInformation;
        showInformations();
        // Each text is told at most once. One that arrives while the window is open counts as told
        // too, and `clearInformations` doesn't forget it.
        if (_toldInformations.insert(information->message).second && !_table) _ticker->push(*item);
        return;
    }
    if (!item->validate()) return;
    _incoming.push_back({std::move(item)});
    if (_incoming.size() > MAX_ITEMS) _incoming.pop_front();
}

void Chat::pushDirect(Item item, bool front) {
    const bool isWorld = item->boardType == ChatTag::WORLD;
    std::list<Content>& contents = _contents.at(item->boardType);
    contents.insert(front ? contents.begin() : contents.end(), {std::move(item)});
    // Only the world chat is cut. With a limit on the guild's board, `pop_front` would throw out
    // the older posts that were just loaded to its front.
    if (isWorld && contents.size() > MAX_ITEMS) contents.pop_front();
}

void Chat::clearTag(ChatTag tag) {
    _incoming.remove_if([tag](const Content& content) { return content.item->boardType == tag; });
    _ticker->clearTag(tag);
    _contents.at(tag).clear();
    if (tag == ChatTag::GUILD) _isBoardLoaded = false;
    // Until this rebuilds them, the rows still point to the contents just cleared.
    if (tag == _tag) reloadTableView(true);
    if (tag != ChatTag::GUILD) return;
    _unsentPost.clear();
    // An answer still on its way no longer matches `_bbsRequest` and is dropped, so posts of a
    // former guild can't come in. With both times at 0 the next load begins anew.
    _bbsRequest = nullptr;
    _newestPostTime = _oldestPostTime = 0;
    if (_layout) _layout->setLabelText("infoG1", std::string());
}

void Chat::clearInformations() {
    _informations = {};
    _nextInformation = 0;
    showInformations();
}

void Chat::showInformations() {
    if (!_layout) return;
    setPlayerText(_layout, "infoW1", _informations[0]);
    setPlayerText(_layout, "infoW2", _informations[1]);
}

void Chat::invalidate() {
    // Has each item judged anew and removes it if it no longer passes.
    const auto isLost = [](const Content& content) {
        content.item->invalidate();
        return !content.item->validate();
    };
    for (std::list<Content>& contents : _contents) contents.remove_if(isLost);
    _incoming.remove_if(isLost);
    reloadTableView(true);
}

void Chat::update(float seconds) {
    if (!_layout) return;
    _bbsPause = std::max(0.f, _bbsPause - seconds);
    showChannel();
    placeIncoming();
    tellNews(seconds);
    _closedTable = nullptr;
    tellWhetherOpen();
    if (_table && _tag == ChatTag::GUILD) watchPull();
}

void Chat::tellNews(float seconds) {
    const bool canTell = isVisible() && canTellNews();
    showMembers(_layout, canTell, {"headerText"});
    if (canTell) _ticker->update(seconds);
}

void Chat::showChannel() {
    const int channel = _apiChat->getCurrentChannel();
    if (std::exchange(_shownChannel, channel) == channel) return;
    _layout->setLabelText("_channelLabel", channel > 0 ? std::to_string(channel) : channel == 0 ? "입장 중" : "error");
}

void Chat::placeIncoming() {
    if (_incoming.empty()) return;
    // Only one item a frame. The pointer is copied before `pop_front` removes its entry. An item
    // for the shown tab waits until scrolling ends, as a reload would disturb it, and holds up
    // those behind it, even for the other tab.
    const Item item = _incoming.front().item;
    const bool isInSight = _table && item->boardType == _tag;
    if (isInSight && _table->isScrolling()) return;
    _incoming.pop_front();
    pushDirect(item, false);
    if (isInSight) reloadTableView(false);
    if (!_table) _ticker->push(*item);
}

// --- The list.

void Chat::rebuildContentIndices() {
    // Rows are pointers to entries of `_contents` and `_dates`, so both must keep their entries'
    // addresses as they grow, and a row is stale once its entry is removed.
    _rows.clear();
    _dates.clear();
    int lastDay = 0;
    for (Content& content : _contents[_tag]) {
        if (!_shownTypes.test(content.item->type)) continue;
        // A date goes above the first shown post of a day: days 5, 5 and 7 give date, post, post,
        // date, post. Hidden posts are skipped before this, so a day with nothing else gets no
        // date, and posts with time 0 never do.
        if (const int day = dayOf(content.item->time); day > lastDay) {
            lastDay = day;
            const Item date = std::make_shared<ChatData>(ChatData::DATE);
            date->time = content.item->time;
            _rows.push_back(&_dates.emplace_back(Content{date}));
        }
        _rows.push_back(&content);
    }
}

void Chat::initTableView() {
    rebuildContentIndices();
    SceneNode* const view = _layout->getVariable("view");
    _cells = std::make_unique<ChatCells>(view->getContentSize().width);
    _table = addRowTable(
        view, [this] { return int(_rows.size()); }, [this](int index) { return _cells->measure(*_rows[index]); },
        [this](int index, SceneNode* used) { return _cells->fill(*_rows[index], used); });
    reloadTableView(true);
    ScrollBar::create(_table);
}

void Chat::reloadTableView(bool jumpToEnd) {
    if (!_table) return;
    const float oldHeight = _table->getContainer()->getContentSize().height;
    const Vec2 oldOffset = _table->getContentOffset();
    rebuildContentIndices();
    _table->reloadData();
    showIfEmpty();
    const float height = _table->getContainer()->getContentSize().height;
    if (height <= _table->getViewSize().height) return;
    if (jumpToEnd) {
        _table->stopScrolling();
        return _table->setContentOffset({oldOffset.x, 0});
    }
    // Offset 0 shows the end, so the growth is subtracted to keep the same rows in place: from
    // -200 at height 1000 to -280 at 1080. A list that stood at its end then scrolls on to the new
    // one.
    _table->setContentOffset({oldOffset.x, oldOffset.y + oldHeight - height});
    if (oldOffset.y >= 0) _table->scrollTo({0, 0}, SCROLL_SECONDS);
}

void Chat::showIfEmpty() {
    // The text waits for the first page, so that a board still loading doesn't pass for an empty
    // one.
    if (_table) setEmptyText(_table, _tag == ChatTag::GUILD && _isBoardLoaded ? "아직 글이 없습니다." : "", Color4B::WHITE);
}

// A list that is shorter than the window lies above 0 too, and must not pass for a folded chat.
float Chat::getContentOffset() const { return _table ? std::min(0.f, _table->getContentOffset().y) : FOLDED_OFFSET; }

void Chat::setContentOffset(float y) {
    if (_table) _table->setContentOffset({0, std::max(y, _table->minContainerOffset().y)});
}

// 0 within the list, above 0 past its end, below 0 past its start. In a window of 500 with a list
// of 800, offset 40 gives 40, -100 gives 0 and -370 gives -370 + 300 = -70. A list of 200 rests at
// 300, so 230 gives -70. Needs an open window.
float Chat::getTableViewOverY() const {
    const float room = _table->getViewSize().height - _table->getContainer()->getContentSize().height;
    const float pastEnd = _table->getContentOffset().y - std::max(room, 0.f);
    return pastEnd >= 0 ? pastEnd : std::min(0.f, pastEnd + std::max(-room, 0.f));
}

void Chat::watchPull() {
    const float pull = getTableViewOverY();
    // One pull loads once: it is armed again when the list is back within 1 of its rest. Past the
    // start it loads older posts, past the end newer ones. Items still waiting to be placed hold
    // it back.
    if (_isPullArmed && _incoming.empty() && std::abs(pull) > PULL_DISTANCE) {
        _isPullArmed = false;
        reloadBbs(pull < 0, false);
    }
    if (std::abs(pull) < REST_DISTANCE) _isPullArmed = true;
}

// --- The guild's board.

void Chat::reloadBbs(bool past, bool direct) {
    if (_bbsRequest || _bbsPause > 0 || guildId() == 0) return;
    auto* const request = api::Guild::create();
    _bbsRequest = request;
    request->enabledTouchGuard(false);
    request->_onSuccess = whileAlive(this, [this, request, past, direct](const std::string&, VariantValue& answer) {
        if (_bbsRequest != request) return;
        _bbsRequest = nullptr;
        _bbsPause = BBS_PAUSE;
        applyBbsPage(api::readGuildBoard(answer), past, direct);
    });
    // A failure starts no pause, so the next try may come at once. The check keeps a late failure
    // from clearing a newer request.
    const auto forget = whileAlive(this, [this, request] {
        if (_bbsRequest == request) _bbsRequest = nullptr;
    });
    request->_onFailure = [request, forget](auto&&...) {
        request->_skipErrorHandler = true;
        forget();
    };
    request->chatList(guildId(), past ? _oldestPostTime : _newestPostTime, past);
}

void Chat::applyBbsPage(const api::GuildBoardPage& page, bool past, bool direct) {
    if (_layout) setPlayerText(_layout, "infoG1", page.memberComment, 2);
    // Pages run from new to old. Older posts go to the front one by one, so 9, 8, 7 end up as 7,
    // 8, 9. Newer ones are read backwards and go to the end, so 12, 11, 10 become 10, 11, 12.
    // Older ones can't take the queue, which only adds at the end.
    const auto apply = [&](const auto& record) { applyBbsRecord(record.milliseconds, record.item, past, past || direct); };
    if (past)
        std::for_each(page.records.begin(), page.records.end(), apply);
    else
        std::for_each(page.records.rbegin(), page.records.rend(), apply);
    _isBoardLoaded = true;
    showIfEmpty();
    if (_tag != ChatTag::GUILD) return;
    if (_table && !page.records.empty() && (past || direct)) {
        // Offsets count from the end, so rows added at the start leave the old offset showing the
        // same rows: at -300, a list that grows from 800 to 1200 shows what it did before.
        const Vec2 offset = _table->getContentOffset();
        reloadTableView(true);
        if (past) setContentOffset(std::min(offset.y, 0.f));
    }
    // Reached only under the guild tab; under the other one the posts stay unread for the badge.
    updateBbsRequestedDatetime();
}

void Chat::applyBbsRecord(int64_t milliseconds, const Item& item, bool past, bool direct) {
    // Times count even for a record without an item, or later pages would ask for it again. 0
    // means that no post is known yet and must not win as the minimum.
    _oldestPostTime = _oldestPostTime == 0 ? milliseconds : std::min(_oldestPostTime, milliseconds);
    _newestPostTime = std::max(_newestPostTime, milliseconds);
    if (!item) return;
    const auto* const post = dynamic_cast<const parameter::ChatDataUserPost*>(item.get());
    const bool isNewAndOwn = post && !past && post->userId == player().auth.userId;
    // A post that was given up may have arrived after all: if a newer page has it with the same
    // text, it needs no second sending. The same text in an older page proves nothing.
    if (isNewAndOwn && post->message == _unsentPost) _unsentPost.clear();
    if (!direct) return push(item);
    // `push` validates by itself; the direct way has to do it here.
    if (item->validate()) pushDirect(item, past);
}

// Not kept here: the next account has a store of its own.
int64_t Chat::getBbsLastRequestedDatetime() { return AppData::getUserKVS()->getLongForKey(KEY_BBS_LAST_REQUESTED_DATETIME, 0); }

void Chat::updateBbsRequestedDatetime() {
    // The saved time only moves forwards, and a `_newestPostTime` of 0, before any page has come,
    // leaves it alone.
    if (getBbsLastRequestedDatetime() < _newestPostTime)
        AppData::getUserKVS()->setLongForKey(KEY_BBS_LAST_REQUESTED_DATETIME, _newestPostTime);
}

void Chat::updateBbsBadge() {
    if (!_layout) return;
    auto* const badge = _layout->getVariableAs<Badge*>("badgeGuildBBS");
    badge->setVisible(false);
    if (_tag == ChatTag::GUILD) return updateBbsRequestedDatetime();
    auto* const request = api::Guild::create();
    // The badge belongs to `_layout`, which stays as long as the chat. If the guild tab was opened
    // meanwhile, the answer no longer counts.
    request->_onSuccess = whileAlive(this, [this, badge](const std::string&, VariantValue& answer) {
        if (_tag != ChatTag::GUILD) showUnread(badge, api::readGuildUnread(answer).posts);
    });
    request->noticeInfo(api::GuildUnread::POSTS, getBbsLastRequestedDatetime(), false);
}

}  // namespace talvek::parts
