#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/parameter/user/BattleCharacter.h"
#include "app/parameter/user/SortAlgorithm.h"
#include "app/parts/thumbnail/ThumbnailBase.h"
#include "engine/layout/NodeLoadedListener.h"

namespace talvek::parts {

// A fighter's face in a frame of its element and rank, and whatever a screen wants to say about it. Keeps a copy of the
// record, so pickers hand fighters from one thumbnail to another.
class ThumbnailBattleCharacter : public ThumbnailBase, public ThumbnailBaseDelegate, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ThumbnailBattleCharacter";
    static constexpr auto THUMBNAIL_BATTLE_CHARACTER_CCB_FILE_NAME = "ccbi/parts/thumbnail/ThumbnailBattleCharacter.ccbi";
    static constexpr auto THUMBNAIL_BATTLE_CHARACTER_LARGE_CCB_FILE_NAME =
        "ccbi/parts/thumbnail/ThumbnailBattleCharacterLarge.ccbi";
    using BattleCharacter = parameter::user::BattleCharacter;
    using Callback = std::function<void(ThumbnailBattleCharacter* thumbnail, TapCase tapCase)>;

    ThumbnailBattleCharacter() { _delegate = this, _isTouchEnabled = false; }
    static ThumbnailBattleCharacter* create();
    static ThumbnailBattleCharacter* createLarge();

    // --- Who it shows.

    // Nobody: nothing is to be seen, but the record before is still known until `reset`.
    void setThumbnail(const BattleCharacter* record, bool selected);
    void setBattleCharacter(const BattleCharacter* record) { setThumbnail(record, false); }
    // Only to look at; there is no record then.
    void setCharacter(const parameter::master::Character* character);
    // An empty place.
    void reset();
    // The copy, which may be changed; null without one.
    BattleCharacter* getThumnailCharacterInfo() { return _battleCharacter.master ? &_battleCharacter : nullptr; }
    const BattleCharacter* getThumnailCharacterInfo() const { return _battleCharacter.master ? &_battleCharacter : nullptr; }
    // The player's own record; the copy for other players' fighters.
    const BattleCharacter* getThumnailCharacterOriginalInfo() const;

    // --- Touches: none without a callback, which is told every case.

    void setThumbnailTapEventCallback(Callback callback);
    void thumbnailTapEvent(RefCounted* sender, const Vec2& location, TapCase tapCase) override;

    // --- The line below the picture. The thumbnail is as much higher with it.

    void setVisibleExpNode(bool visible);
    void setExp(int points);
    void setStyle(const parameter::master::Style* style);
    // By what the list is sorted.
    void setVisibilityBySortOrder(parameter::user::BattleCharacterSortOrder order);

    // --- Marks.

    void setVisibleRank(bool visible);
    void setVisibleElement(bool visible);
    void setRank(int totalRankId);
    void setUserName(const std::string& name);
    // The badge, if this is the player's leader.
    void setLeader();
    // Blue for other players' fighters.
    void setVisibleLeaderBadge(bool visible);
    // On other players' fighters alone; those of followed ones have their own.
    void setVisibleSupporterMark(bool visible);
    void setVisibleSelect(bool frame, bool check);
    bool isSelected() const { return _isSelected; }
    // Whether one of the conditions shuts the fighter out.
    bool setRestrictionFlag(const std::vector<const parameter::master::BattleCharacterRestrictionCondition*>& conditions);
    bool isRestricted() const { return _isRestricted; }
    void setThemeEventBonus(const parameter::master::ThemeEvent* event, float value);
    void setVisibleEventBonusNode(bool visible);

    // --- Greyed, with a number, a notice or a layout on it.

    void setVisibleMask(bool visible);
    // A championship's round stands above the number, if it isn't 0.
    void setVisibleSlotNo(bool visible, int slot, int round);
    void setVisibleMaskWithSlotNo(bool visible, int slot, int round);
    void setVisibleMaskWithMessage(bool visible);
    void setVisibleMaskWithCcb(bool visible, const std::string& layoutFile);

    // --- Strips over the picture: its first four skills, or the grades of its statuses.

    void setupSkill();
    void setVisibleSkill(bool visible);
    void setupStatus();
    void setVisibleStatus(bool visible);

    void runHintAnimation() { runAnimation("empty"); }
    void runDefaultAnimation() { runAnimation(DEFAULT_ANIMATION_NAME); }

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
    void onEnter() override;

private:
    void showFace(const parameter::master::Character& character, int totalRankId, const std::string& name);
    void setStripVisible(const char* parent, bool visible);
    // The strip in this node, made on first use.
    BuilderNode* stripIn(const char* parent, const char* layoutFile);

    BattleCharacter _battleCharacter;
    Callback _tapEventCallback;
    RefPtr<BuilderNode> _maskOverlay;
    float _targetScale = 1;
    bool _isSelected = false, _isLarge = false, _isRestricted = false;
    bool _isRankVisible = true;
};

}  // namespace talvek::parts
