#include "app/parts/profile/LeaderBattleCharacterSelectContainer.h"

#include "app/AppData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacterSmall.h"

namespace talvek::parts {

using parameter::user::SortAlgorithm;
using Order = parameter::user::BattleCharacterSortOrder;

namespace {

SortParameter entry(Order order, const std::string& name) {
    const std::string path = "2d/common/09_text/btn/battlechara_text_btn_";
    return {int(order), path + "g_sort_" + name + ".png", path + "p_sort_" + name + ".png"};
}

void saveLeader(int64_t id) {
    player().state.leaderUserBattleCharacterId = id;
    const auto* const leader = player().getBattleLeader();
    if (leader && leader->master) appData().setTitleCallReserver(AppData::BATTLE_LEADER, leader->master->characterId);
}

const LeaderCharacterSelectContainer::Kind& kind() {
    static const LeaderCharacterSelectContainer::Kind kind = {
        "LeaderBattleCharacterSelectContainer::KEY_BATTLE_CHARACTER_SORT_ORDER",
        "LeaderBattleCharacterSelectContainer::KEY_BATTLE_CHARACTER_SORT_DIR",
        {entry(Order::Rank, "rank"), entry(Order::Point, "point"), entry(Order::Training, "training"), entry(Order::Name, "name"),
         entry(Order::Attribute, "attribute"), entry(Order::Type, "type")},
        api::SetLeaderCharacter::BATTLE_CHARACTER,
        {320, 130},
        {39.5f, 65},
        79,
        saveLeader,
    };
    return kind;
}

}  // namespace

LeaderBattleCharacterSelectContainer::LeaderBattleCharacterSelectContainer() : LeaderCharacterSelectContainer(kind()) {}

bool LeaderBattleCharacterSelectContainer::init() {
    for (const auto& character : player().battleCharacters) _characters.push_back(character.get());
    return LeaderCharacterSelectContainer::init();
}

void LeaderBattleCharacterSelectContainer::sortCharacters(int order, SortDir direction) {
    SortAlgorithm::sortBattleCharacter(_characters, {Order(order)}, direction);
}

std::string LeaderBattleCharacterSelectContainer::sortText(int order) const {
    return SortAlgorithm::getBattleCharacterSortText(Order(order));
}

SceneNode* LeaderBattleCharacterSelectContainer::showThumbnail(SceneNode* used, size_t index, int order,
                                                               std::function<void()> onTap) const {
    auto* thumbnail = dynamic_cast<ThumbnailBattleCharacterSmallDecoration*>(used);
    if (!thumbnail) thumbnail = ThumbnailBattleCharacterSmallDecoration::createFromCCB();
    thumbnail->setCharacter(_characters[index]);
    thumbnail->setVisibilityBySortOrder(Order(order));
    thumbnail->setLeader(characterId(index) == player().state.leaderUserBattleCharacterId);
    thumbnail->_tapCallback = [onTap = std::move(onTap)](const BattleCharacter*) { onTap(); };
    return thumbnail;
}

}  // namespace talvek::parts
