/*
 * Two buttons that follow the player's leaders by asking for them on every update. Loading the
 * layout finds the thumbnail, sets the handlers and starts the updates; setParameter stops them
 * and fixes the button on the given character.
 */
#include "app/parts/profile/LeaderButtons.h"

#include <utility>

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacterSmall.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "app/scene/SceneManager.h"
#include "lib/Assert.h"

namespace talvek::parts {

ButtonBattleLeader* ButtonBattleLeader::create() {
    return dynamic_cast<ButtonBattleLeader*>(createFromFile("ccbi/parts/userdata/ButtonBattleLeader.ccbi"));
}

void ButtonBattleLeader::onNodeLoaded(SceneNode*, NodeLoader*) {
    _thumbnail = getVariableAs<ThumbnailBattleCharacter*>("_thumbnail");
    if (!ASSERTED(_thumbnail)) return;
    _thumbnail->setThumbnailTapEventCallback([](ThumbnailBattleCharacter* thumbnail, ThumbnailBase::TapCase tapCase) {
        const auto* const character = thumbnail->getThumnailCharacterInfo();
        // The thumbnail may be empty, so a long tap opens the details only if it holds a
        // character.
        if (tapCase == ThumbnailBase::TapCase::LONG_TAP && character)
            ThumbnailBattleCharacterSmallDecoration::openDetail(*character);
    });
    setHandler("_leaderButton", [this] {
        if (ASSERTED(_onTouchEnded)) call(_onTouchEnded);
    });
    startUpdate();
}

void ButtonBattleLeader::update(float) {
    // Without a leader the thumbnail keeps what it showed last.
    if (const auto* const leader = player().getBattleLeader()) _thumbnail->setThumbnail(leader, false);
}

void ButtonBattleLeader::setParameter(const parameter::user::BattleCharacter* character) {
    // Must stop first: a later update would put the player's own leader back over the given
    // character.
    stopUpdate();
    character ? _thumbnail->setBattleCharacter(character) : _thumbnail->reset();
}

ButtonProduceLeader* ButtonProduceLeader::create() {
    return dynamic_cast<ButtonProduceLeader*>(createFromFile("ccbi/parts/userdata/ButtonProduceLeader.ccbi"));
}

void ButtonProduceLeader::onNodeLoaded(SceneNode*, NodeLoader*) {
    _thumbnail = getVariableAs<ThumbnailEventCharacter*>("_thumbnail");
    if (!ASSERTED(_thumbnail)) return;
    // Only notes the long tap. The button's own handler below acts on it.
    _thumbnail->_longTapCallback = [this](auto&&...) { _isThumbnailLongTapped = true; };
    setHandler("_leaderButton", [this] {
        // Reads and clears the flag in one step, so a long tap opens the list instead of calling
        // _onTouchEnded, and the next short tap works as usual.
        if (std::exchange(_isThumbnailLongTapped, false)) return scene::Manager::getInstance()->pushScene("ProduceCharacterList");
        if (ASSERTED(_onTouchEnded)) call(_onTouchEnded);
    });
    startUpdate();
}

void ButtonProduceLeader::update(float) {
    if (const auto* const leader = player().getProduceLeader()) _thumbnail->setUserCharacter(leader);
}

void ButtonProduceLeader::setParameter(parameter::user::ProduceCharacter* character) {
    stopUpdate();
    // Null empties the thumbnail, and it stays empty because the updates have stopped.
    character ? _thumbnail->setUserCharacter(character) : _thumbnail->resetCharacterData();
}

}  // namespace talvek::parts
