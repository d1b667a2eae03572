#pragma once

#include <functional>
#include <string>

#include "app/parameter/master/ThemeEventTables.h"
#include "app/parameter/user/ProduceCharacter.h"
#include "app/parameter/user/SortAlgorithm.h"
#include "app/parts/thumbnail/ThumbnailBase.h"
#include "engine/draw/Sprite.h"
#include "engine/layout/NodeLoadedListener.h"

namespace talvek::parts {

// The card of a character that is raised, with whatever a screen wants to say about it. Follows the character's growth.
class ThumbnailEventCharacter : public ThumbnailBase, public ThumbnailBaseDelegate, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ThumbnailEventCharacter";
    static constexpr auto THUMBNAIL_EVENT_CHARACTER_CCB_FILE_NAME = "ccbi/parts/thumbnail/ThumbnailEventCharacter.ccbi";
    using Character = parameter::master::Character;
    using ProduceCharacter = parameter::user::ProduceCharacter;
    using Callback = std::function<void(ThumbnailEventCharacter* thumbnail, const Vec2& location)>;

    ThumbnailEventCharacter() { _delegate = this; }
    static ThumbnailEventCharacter* create();

    // --- Who it shows.

    void setCharacter(const Character* character);
    void setUserCharacter(const ProduceCharacter* record);
    // Filled when it is first seen, for long lists. The callback is told then.
    using FilledCallback = std::function<void(ThumbnailEventCharacter* thumbnail)>;
    void setCharacterDeferred(const Character* character, FilledCallback callback);
    void setUserCharacterDeferred(const ProduceCharacter* record, FilledCallback callback);
    // An empty place.
    void resetCharacterData();
    void reloadView();
    const Character* getCharacter() const { return _character; }
    const ProduceCharacter* getProduceCharacter() const { return _produceCharacter; }

    // --- Touches. Without a callback a long tap opens the details of a player's character.

    Callback _tapCallback, _longTapCallback;
    static void openDetail(const ProduceCharacter* character);
    void thumbnailTapEvent(RefCounted* sender, const Vec2& location, TapCase tapCase) override;

    // --- Values.

    void setRarity(int rarity);
    void setLevel(int level) { setLabelText("_level", "Lv.%d", level); }
    void setAwakenCount(int count) { setLabelText("awakenCount", "+%d", count); }
    // What the character trains best.
    void setTraining(int trainingId) { setSpriteTexture("_skillfulTraining", getTrainingImage(trainingId)); }
    static std::string getTrainingImage(int trainingId);
    // The one by which the list is sorted.
    void setVisibilityBySortOrder(parameter::user::EventCharacterSortOrder order);
    void showLevelAndTraining();
    void setVisibleTranining(bool visible);
    void setRareStarVisible(bool visible);
    void setVisibleRareStar(bool visible) { setRareStarVisible(visible); }
    // Whether its stories play in the first or the second part of a run.
    void setVisibleTime(bool visible);
    // Below the card, which makes the thumbnail higher.
    void setVisibleNameNode(bool visible);

    // --- Marks.

    // Somebody whom the player doesn't know yet.
    void setBlackCharacter();
    void setMaskVisible(bool visible, const std::string& text);
    void setLeaderVisible(bool visible);
    void setSelectVisible(bool visible);
    // 1 to 6. Whoever sets it shows "_iconNumber".
    void setNumber(int number);
    // One of the two at a time.
    void setThemeEventBonus(const parameter::master::ThemeEventCharacterEventBonus* bonus);
    void setLimitedScriptIconVisible(bool visible);

    void runHintAnimation() { runAnimation("empty"); }

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
    void onEnter() override;
    void draw(Renderer* renderer, const Mat4& transform, unsigned flags) override;

private:
    void showRecord();
    void fillPending();
    // What lies around the card.
    void setRarityFrame(int rarity);
    void showRarityEffect(RefPtr<BuilderNode>& effect, const char* layoutFile, bool visible);
    // Of the event's marks only this one is seen.
    void showEventMark(int tag);

    const Character* _character = nullptr;
    const ProduceCharacter* _produceCharacter = nullptr;
    const Character* _pendingCharacter = nullptr;
    const ProduceCharacter* _pendingProduceCharacter = nullptr;
    FilledCallback _deferredCallback;
    const parameter::master::ThemeEventCharacterEventBonus* _themeEventBonus = nullptr;
    RefPtr<BuilderNode> _rarity5Effect, _rarity6Effect;
    RefPtr<Sprite> _timeIcon;
    float _defaultScale = 1;
    float _loadedHeight = 0;
};

}  // namespace talvek::parts
