#include "app/parts/talk/CellTalk.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/common/PlayerText.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "engine/widget/Control.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

constexpr int MAX_LIKES = 9999, BEST_RANKS = 3;
constexpr int OPAQUE = 255, DIMMED = 122;

}  // namespace

bool CellTalk::init() {
    if (!BuilderPart::init("ccbi/parts/characterTalk/CellTalk.ccbi")) return false;
    _eventThumbnail = layout()->getVariableAs<ThumbnailEventCharacter*>("thumbnailEventCharacter");
    _battleThumbnail = layout()->getVariableAs<ThumbnailBattleCharacter*>("thumbnailBattleCharacter");
    _battleThumbnail->setSpriteTexture("textSprite", std::string("2d/characterTalk/charatalk_thumnail_battlechara_non.png"));
    _eventThumbnail->_tapCallback = [this](auto&&...) { call(_eventCharacterCallback); };
    _battleThumbnail->setThumbnailTapEventCallback([this](ThumbnailBattleCharacter*, ThumbnailBase::TapCase tapCase) {
        if (tapCase == ThumbnailBase::TapCase::LONG_TAP) call(_battleCharacterCallback);
    });
    setHandler("close", [this] { call(_deleteCallback); });
    setHandler("iine", [this] {
        call(_likeCallback);
        setIineCount(_likeCount + 1);
        setEnabledLike(false);
    });
    return true;
}

void CellTalk::setTexts(const std::string& writer, const std::string& comment) {
    setPlayerText(layout(), "name", writer);
    setPlayerText(layout(), "text", comment, 2);
}

void CellTalk::setCharacterId(int characterId) {
    const auto* const character = rules().findCharacterById(characterId);
    _eventThumbnail->setCharacter(character);
    _battleThumbnail->setCharacter(character);
}

void CellTalk::setProduceCharacterInfo(int level, int rarity, int awakenCount) {
    _eventThumbnail->setRarity(rarity);
    _eventThumbnail->setAwakenCount(awakenCount);
    _eventThumbnail->setLevel(level);
}

void CellTalk::setBattleCharacterInfo(const std::string& name, int rank) {
    _battleThumbnail->setLabelText("_name", toPlainName(name));
    _battleThumbnail->setRank(rank);
    showMembers(_battleThumbnail, false, {"textSprite"});
    _battleThumbnail->setVisibleRank(true);
}

void CellTalk::setPrivate() {
    _battleThumbnail->reset();
    showMembers(_battleThumbnail, true, {"textSprite"});
    _battleThumbnail->setVisibleRank(false);
}

void CellTalk::setThumbnailType(ThumbnailType type) {
    _eventThumbnail->setVisible(type == ThumbnailType::EventCharacter);
    _battleThumbnail->setVisible(type == ThumbnailType::BattleCharacter);
}

void CellTalk::setOtherPost(bool isOther) { showMembers(layout(), !isOther, {"close"}); }

void CellTalk::setIineCount(int count) {
    _likeCount = std::min(count, MAX_LIKES);
    layout()->setLabelText("iineCount", "%d", _likeCount);
}

void CellTalk::setEnabledLike(bool enabled) {
    auto* const button = layout()->getVariableAs<Control*>("iine");
    button->setEnabled(enabled);
    button->setCascadeOpacity(true);
    button->setOpacity(enabled ? OPAQUE : DIMMED);
}

void CellTalk::setRank(int rank) {
    const bool isBest = rank >= 1 && rank <= BEST_RANKS;
    showMembers(layout(), isBest, {"best"});
    if (isBest) layout()->setSpriteTexture("best", "2d/characterTalk/charatalk_best%d.png", rank);
    layout()->setSpriteTexture("bg", "2d/characterTalk/charatalk_cell_%s.png", isBest ? "best" : "normal");
}

}  // namespace talvek::parts
