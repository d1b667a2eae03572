/*
 * Lets the player choose a produce leader. The list is gathered once in init; the base class shows
 * it, asks and sends the request, while the sorting, the thumbnails and the storing of the chosen
 * id are done here.
 */
#include "app/parts/profile/LeaderProduceCharacterSelectContainer.h"

#include "app/AppData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/thumbnail/ThumbnailProduceCharacter.h"

namespace talvek::parts {

using Order = parameter::user::EventCharacterSortOrder;

namespace {

void saveLeader(int64_t id) {
    // Unlike with fighters, the id is already the character's id from the master data, so the
    // title call takes it directly, narrowed to int.
    player().state.leaderProduceCharacterId = id;
    appData().setTitleCallReserver(AppData::PRODUCE_LEADER, static_cast<int>(id));
}

const LeaderCharacterSelectContainer::Kind& kind() {
    // Static, because the base class keeps just a reference to it.
    static const LeaderCharacterSelectContainer::Kind kind = {
        api::SetLeaderCharacter::PRODUCE_CHARACTER, {320, 87}, {46, 39}, 76, saveLeader,
    };
    return kind;
}

}  // namespace

LeaderProduceCharacterSelectContainer::LeaderProduceCharacterSelectContainer() : LeaderCharacterSelectContainer(kind()) {}

bool LeaderProduceCharacterSelectContainer::init() {
    for (const auto& character : player().produceCharacters)
        if (character->master) _characters.push_back(character.get());
    if (!LeaderCharacterSelectContainer::init()) return false;
    setHandler("_btnSort", [this] {
        // Offers these six orders only. Once the player has chosen, sort applies the key and
        // direction and refreshes the table.
        _order.ask(this, [this] { sort(); },
                   {Order::Rarity, Order::Level, Order::Name, Order::SpecialtyTraining, Order::Attribute, Order::Type});
    });
    return true;
}

int64_t LeaderProduceCharacterSelectContainer::characterId(size_t index) const { return _characters[index]->master->characterId; }

void LeaderProduceCharacterSelectContainer::sort() {
    parameter::user::SortAlgorithm::sortEventCharacter(_characters, {_order.key}, _order.direction);
    showSorted(_order.getCaption());
}

SceneNode* LeaderProduceCharacterSelectContainer::showThumbnail(SceneNode* used, size_t index,
                                                                std::function<void()> onTap) const {
    auto* thumbnail = dynamic_cast<ThumbnailProduceCharacterDecoration*>(used);
    if (!thumbnail) thumbnail = ThumbnailProduceCharacterDecoration::createFromCCB();
    thumbnail->setCharacter(_characters[index]);
    thumbnail->setVisibilityBySortOrder(_order.key);
    thumbnail->setLeader(characterId(index) == player().state.leaderProduceCharacterId);
    // The number passed in is ignored, as onTap already carries the id.
    thumbnail->setClickCallback([onTap = std::move(onTap)](int) { onTap(); }, false);
    return thumbnail;
}

}  // namespace talvek::parts
