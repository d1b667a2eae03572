#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/api/talk/ApiEvaluation.h"
#include "app/parts/BuilderPart.h"
#include "app/scene/BackKeyRecievable.h"
#include "lib/platform/Keyboard.h"

namespace engine {
class TableView;
}

namespace talvek::parts {

class CellTalk;

// The board on which players comment on a character, as one to raise and as a fighter. It covers the screen until it is closed.
class CharacterTalk : public BuilderPart, public BackKeyRecievable {
public:
    using TabType = api::Evaluation::Side;
    using SortType = api::Evaluation::Sort;
    using PostData = api::Evaluation::Post;

    static CharacterTalk* create(int characterId) { return make<CharacterTalk>(characterId); }
    ~CharacterTalk() override;
    bool init(int characterId);
    bool onBackKeyEventRecieved() override;
    void onBackKeyListenerDestroy() override;
    // Each list is asked for when it is first shown.
    void switchTab(TabType tab);
    void changeSortType(SortType sort);

private:
    void setCharacterId(int characterId);
    void pressBattleTab();
    std::vector<PostData>& getDataList(TabType tab, SortType sort) { return _lists[tab - 1][sort - 1]; }
    std::vector<PostData>& shownList() { return getDataList(_tab, _sort); }
    void get();
    // For a change that got no answer: the server may have made it, so all lists are asked for anew.
    std::function<void()> reloader();
    void updateCell(CellTalk& cell, int index);
    void openProduceCharacter(const PostData& post) const;
    void like(int64_t commentId);
    void countLike(int64_t commentId, int change);
    void remove(int64_t commentId);

    void onEnterText(const std::string& text);
    void pressSend();
    void chooseBattleCharacter();
    void send(int64_t userBattleCharacterId);
    PostData generatePostData(int64_t id, const std::string& text, int64_t userBattleCharacterId) const;
    void addPost(const PostData& post);

    int _characterId = 0;
    bool _hasBattleSide = true;
    TabType _tab = TabType::PRODUCE;
    SortType _sort = SortType::BEST_LIKED;
    std::vector<PostData> _lists[2][2];
    TableView* _table = nullptr;
    Keyboard _keyboard;
    std::string _enteredText;
};

}  // namespace talvek::parts
