#pragma once

#include <array>
#include <bitset>
#include <cstdint>
#include <list>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "app/parameter/ChatData.h"
#include "app/scene/BackKeyRecievable.h"
#include "engine/scene/SceneNode.h"
#include "lib/Names.h"

namespace engine {
class TableView;
}

namespace talvek {
class BuilderNode;
class Keyboard;
namespace api {
class ApiChat;
class Guild;
struct GuildBoardPage;
}  // namespace api
}  // namespace talvek

namespace talvek::parts {

class ChatCells;
class ChatTicker;

// The one chat of the game, which is carried from scene to scene. Folded, it is a button with a ticker; opened, a window with
// the world chat and the guild's board.
class Chat : public SceneNode, public BackKeyRecievable {
public:
    using ChatTag = parameter::ChatTag;
    using Item = std::shared_ptr<parameter::ChatData>;

    // An item as a row. Its sizes are zero until it is first shown.
    struct Content {
        Item item;
        Size cellSize{}, backgroundSize{};
        float extraHeight = 0;
    };

    static Chat* getInstance();
    Chat();
    ~Chat() override;
    bool init() override;

    // Into the running scene, folded or opened as it was.
    void show();
    void open() { openTag(_tag); }
    void openTag(ChatTag tag);
    void close();
    // Without a guild it stays the world chat.
    void changeTag(ChatTag tag);
    // Of the list; above 0 while the chat is folded.
    float getContentOffset() const;
    void setContentOffset(float y);
    void showAlert(const std::string& text);

    // --- Items.

    api::ApiChat* getClient() { return _apiChat.get(); }
    // They are placed one a frame.
    void push(Item item);
    // Whoever adds to the list that is shown reloads it.
    void pushDirect(Item item, bool front);
    void pushDummyData() {}
    void clearTag(ChatTag tag);
    // The two pinned lines.
    void clearInformations();
    // After a download. What can't be shown any more goes.
    void invalidate();

    // --- The guild's board.

    // Asks for the posts before or after those that are there. `direct` places them at once.
    void reloadBbs(bool past, bool direct);
    void updateBbsBadge();
    // Of the newest post that the player has seen, in milliseconds.
    static int64_t getBbsLastRequestedDatetime();
    void updateBbsRequestedDatetime();

    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;
    bool onBackKeyEventRecieved() override;
    void onBackKeyListenerDestroy() override;

private:
    static constexpr size_t TYPE_COUNT = 10;

    static std::string getFilterKey(int index);
    void initLayout();
    void bindButtons();
    void tellWhetherOpen();
    void pressChatButton();
    void pressGuildTab();
    void showTag();
    void openKeyboard(int inputMode, const char* hint, int maxLength, std::function<void(const std::string&)> onDone);
    void write();
    void post(const std::string& text);

    void showInformations();
    void showChannel();
    void placeIncoming();
    // Where the screen needs the place they wait.
    void tellNews(float seconds);
    void rebuildContentIndices();
    void initTableView();
    void reloadTableView(bool jumpToEnd);
    void showIfEmpty();
    // How far the list is pulled past its newest row (positive) or its oldest.
    float getTableViewOverY() const;
    void watchPull();

    void applyBbsPage(const api::GuildBoardPage& page, bool past, bool direct);
    void applyBbsRecord(int64_t milliseconds, const Item& item, bool past, bool direct);

    std::unique_ptr<api::ApiChat> _apiChat;
    // Null until the first `show`.
    BuilderNode* _layout = nullptr;
    std::unique_ptr<ChatTicker> _ticker;
    // These three exist while the window is open.
    TableView* _table = nullptr;
    std::unique_ptr<ChatCells> _cells;
    std::unique_ptr<Keyboard> _keyboard;
    // Kept until the next frame.
    RefPtr<TableView> _closedTable;

    ChatTag _tag = ChatTag::WORLD;
    // By tag, the oldest first.
    std::array<std::list<Content>, 2> _contents;
    std::list<Content> _dates, _incoming;
    // Into the present tag's contents and the dates.
    std::vector<Content*> _rows;
    std::bitset<TYPE_COUNT> _shownTypes;
    std::array<std::string, 2> _informations;
    size_t _nextInformation = 0;
    // They come again with each connection, which is no news.
    std::set<std::string> _toldInformations;
    int _shownChannel = -1;
    // As it was last told.
    bool _isToldOpen = false;

    // For the guild, and refused: it is offered once more.
    std::string _unsentPost;
    // The request whose answer is awaited; only compared.
    const api::Guild* _bbsRequest = nullptr;
    // In milliseconds; 0 without posts.
    int64_t _newestPostTime = 0, _oldestPostTime = 0;
    bool _isBoardLoaded = false;
    // Seconds until the board may be asked again.
    float _bbsPause = 0;
    bool _isPullArmed = false;
};

}  // namespace talvek::parts
