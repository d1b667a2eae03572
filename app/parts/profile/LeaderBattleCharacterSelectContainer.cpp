/*
 * Lets the player choose a battle leader among their fighters. The base class runs the table, the
 * question and the request; here are the list, its order, the thumbnails and what is stored after
 * the server has agreed.
 */
#include "app/parts/profile/LeaderBattleCharacterSelectContainer.h"

#include "app/AppData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacterSmall.h"

namespace talvek::parts {

namespace {

void saveLeader(int64_t id) {
    player().state.leaderUserBattleCharacterId = id;
    // The id is set first because getBattleLeader is asked for the new leader. The title call
    // needs the character's id from the master data, not the id of the player's own fighter.
    const auto* const leader = player().getBattleLeader();
    if (leader && leader->master) appData().setTitleCallReserver(AppData::BATTLE_LEADER, leader->master->characterId);
}

const LeaderCharacterSelectContainer::Kind& kind() {
    // Static, because the base class keeps just a reference to it.
    static const LeaderCharacterSelectContainer::Kind kind = {
        api::SetLeaderCharacter::BATTLE_CHARACTER, {320, 130}, {39.5f, 65}, 79, saveLeader,
    };
    return kind;
}

}  // namespace

LeaderBattleCharacterSelectContainer::LeaderBattleCharacterSelectContainer() : LeaderCharacterSelectContainer(kind()) {}

bool LeaderBattleCharacterSelectContainer::init() {
    if (!LeaderCharacterSelectContainer::init()) return false;
    setHandler("_btnSort", [this] { _order.ask(this, [this] { sort(); }); });
    return true;
}

void LeaderBattleCharacterSelectContainer::onEnter() {
    // On a page that lay above, fighters may have been dismissed.
    _characters.clear();
    for (const auto& character : player().battleCharacters) _characters.push_back(character.get());
    // The base builds the table and calls sort, so the list has to be complete before this call.
    LeaderCharacterSelectContainer::onEnter();
}

void LeaderBattleCharacterSelectContainer::sort() {
    parameter::user::SortAlgorithm::sortBattleCharacter(_characters, {_order.key}, _order.direction);
    showSorted(_order.getCaption());
}

SceneNode* LeaderBattleCharacterSelectContainer::showThumbnail(SceneNode* used, size_t index, std::function<void()> onTap) const {
    auto* thumbnail = dynamic_cast<ThumbnailBattleCharacterSmallDecoration*>(used);
    if (!thumbnail) thumbnail = ThumbnailBattleCharacterSmallDecoration::createFromCCB();
    thumbnail->setCharacter(_characters[index]);
    thumbnail->setVisibilityBySortOrder(_order.key);
    thumbnail->setLeader(characterId(index) == player().state.leaderUserBattleCharacterId);
    // The fighter passed in is ignored, as onTap already knows its id.
    thumbnail->_tapCallback = [onTap = std::move(onTap)](const BattleCharacter*) { onTap(); };
    return thumbnail;
}

}  // namespace talvek::parts
