#pragma once

#include <functional>
#include <string>

#include "app/parameter/master/ThemeEventTables.h"
#include "app/parameter/user/BattleCharacter.h"
#include "app/parameter/user/SortAlgorithm.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/thumbnail/ThumbnailBase.h"
#include "engine/layout/NodeLoadedListener.h"

namespace talvek::parts {

// A fighter's face for long lists and small places.
class ThumbnailBattleCharacterSmall : public ThumbnailBase, public ThumbnailBaseDelegate, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ThumbnailBattleCharacterSmall";
    using Callback = std::function<void(ThumbnailBattleCharacterSmall* thumbnail, const Vec2& location)>;

    ThumbnailBattleCharacterSmall() { _delegate = this; }
    static ThumbnailBattleCharacterSmall* createFromCCB();

    // `totalRankId` chooses the frame; there is none below 1.
    void setCharacter(const parameter::master::Character* character, int totalRankId);
    void setUserCharacter(const parameter::user::BattleCharacter* record, int totalRankId);
    void setCharacterName(const std::string& name) { setLabelText("_labelName", name); }
    void setBlankCharacter();
    // The icon stays that of the first event.
    void setThemeEventBonus(const parameter::master::ThemeEvent* event, float value);

    Callback _tapCallback, _longTapCallback;
    void thumbnailTapEvent(RefCounted* sender, const Vec2& location, TapCase tapCase) override;
    void onNodeLoaded(SceneNode*, NodeLoader*) override {}
};

// The same with its rank and the value by which the list is sorted. A long tap opens the details, unless the owner has
// other plans.
class ThumbnailBattleCharacterSmallDecoration : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ThumbnailBattleCharacterSmallDecoration";
    using BattleCharacter = parameter::user::BattleCharacter;
    using Callback = std::function<void(const BattleCharacter* character)>;

    static ThumbnailBattleCharacterSmallDecoration* createFromCCB();

    void setCharacter(const BattleCharacter* record);
    const BattleCharacter& getCharacter() const { return _battleCharacter; }
    void setVisibilityBySortOrder(parameter::user::BattleCharacterSortOrder order);
    void setLeader(bool isLeader);
    void setThemeEventBonus(const parameter::master::ThemeEvent* event, float value);
    void setVisibleEventNode(bool visible);
    ThumbnailBattleCharacterSmall* getThumbnail() const;

    Callback _tapCallback, _longTapCallback;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

    // The player's own record, if there is one; else a copy.
    static void openDetail(const BattleCharacter& character);

private:
    BattleCharacter _battleCharacter;
};

// The frame of a fighter that is chosen: for a deck, or to be sold.
class ThumbBattleCharacterCompDeck : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "ThumbBattleCharacterCompDeck";
    void isSellMode(bool sell);
};

class ThumbnailBattleCharacterSmallDeck : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "ThumbnailBattleCharacterSmallDeck";
    static ThumbnailBattleCharacterSmallDeck* createFromCCB();

    void setCharacter(const parameter::user::BattleCharacter* record);
    void setSelected(bool selected, bool sellMode);
    ThumbnailBattleCharacterSmallDecoration* getThumbnail() const;
};

// A place for a fighter in a talk, with or without one in it. Callbacks are told the fighter's id.
class ThumbnailBattleCharacterSmallTalk : public BuilderPart {
public:
    static ThumbnailBattleCharacterSmallTalk* create() { return make<ThumbnailBattleCharacterSmallTalk>(); }
    bool init() override;

    // A record without an id stands for nobody.
    void setCharacter(const parameter::user::BattleCharacter* record);
    void setSelected(bool selected);

    std::function<void(int64_t userBattleCharacterId)> _tapCallback, _longTapCallback;

private:
    int64_t _userBattleCharacterId = 0;
};

}  // namespace talvek::parts
