#pragma once

#include <string>

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

class ThumbnailBattleCharacter;
class ThumbnailEventCharacter;

// One comment on a character, with the writer's own form of that character.
class CellTalk : public BuilderPart {
public:
    enum class ThumbnailType { EventCharacter, BattleCharacter };

    bool init() override;
    void setTexts(const std::string& writer, const std::string& comment);
    void setCharacterId(int characterId);
    void setProduceCharacterInfo(int level, int rarity, int awakenCount);
    void setBattleCharacterInfo(const std::string& name, int rank);
    // The writer shows no fighter.
    void setPrivate();
    void setThumbnailType(ThumbnailType type);
    // Only the player's own can be deleted.
    void setOtherPost(bool isOther);
    void setIineCount(int count);
    void setEnabledLike(bool enabled);
    // The first three are marked.
    void setRank(int rank);
    void resetRank() { setRank(0); }

    std::function<void()> _deleteCallback, _likeCallback, _battleCharacterCallback, _eventCharacterCallback;

private:
    ThumbnailEventCharacter* _eventThumbnail = nullptr;
    ThumbnailBattleCharacter* _battleThumbnail = nullptr;
    int _likeCount = 0;
};

}  // namespace talvek::parts
