#include "app/parts/profile/LeaderProduceCharacterSelectContainer.h"

#include "app/AppData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/thumbnail/ThumbnailProduceCharacter.h"

namespace talvek::parts {

using parameter::user::SortAlgorithm;
using Order = parameter::user::EventCharacterSortOrder;

namespace {

// The lists share these pictures with those of fighters and runes.
SortParameter entry(Order order, const std::string& list, const std::string& name) {
    const std::string path = "2d/common/09_text/btn/" + list + "_text_btn_";
    return {int(order), path + "g_sort_" + name + ".png", path + "p_sort_" + name + ".png"};
}

void saveLeader(int64_t id) {
    player().state.leaderProduceCharacterId = id;
    appData().setTitleCallReserver(AppData::PRODUCE_LEADER, static_cast<int>(id));
}

const LeaderCharacterSelectContainer::Kind& kind() {
    static const LeaderCharacterSelectContainer::Kind kind = {
        "LeaderProduceCharacterSelectContainer::KEY_PRODUCE_CHARACTER_SORT_ORDER",
        "LeaderProduceCharacterSelectContainer::KEY_PRODUCE_CHARACTER_SORT_DIR",
        {entry(Order::Rarity, "magatama", "rarelity"), entry(Order::Level, "battlechara", "level"),
         entry(Order::Name, "battlechara", "name"), entry(Order::SpecialtyTraining, "battlechara", "specialtyTraining"),
         entry(Order::Attribute, "battlechara", "attribute"), entry(Order::Type, "battlechara", "type")},
        api::SetLeaderCharacter::PRODUCE_CHARACTER,
        {320, 87},
        {46, 39},
        76,
        saveLeader,
    };
    return kind;
}

}  // namespace

LeaderProduceCharacterSelectContainer::LeaderProduceCharacterSelectContainer() : LeaderCharacterSelectContainer(kind()) {}

bool LeaderProduceCharacterSelectContainer::init() {
    for (const auto& character : player().produceCharacters)
        if (character->master) _characters.push_back(character.get());
    return LeaderCharacterSelectContainer::init();
}

int64_t LeaderProduceCharacterSelectContainer::characterId(size_t index) const { return _characters[index]->master->characterId; }

void LeaderProduceCharacterSelectContainer::sortCharacters(int order, SortDir direction) {
    SortAlgorithm::sortEventCharacter(_characters, {Order(order)}, direction);
}

std::string LeaderProduceCharacterSelectContainer::sortText(int order) const {
    return SortAlgorithm::getEventCharacterSortText(Order(order));
}

SceneNode* LeaderProduceCharacterSelectContainer::showThumbnail(SceneNode* used, size_t index, int order,
                                                                std::function<void()> onTap) const {
    auto* thumbnail = dynamic_cast<ThumbnailProduceCharacterDecoration*>(used);
    if (!thumbnail) thumbnail = ThumbnailProduceCharacterDecoration::createFromCCB();
    thumbnail->setCharacter(_characters[index]);
    thumbnail->setVisibilityBySortOrder(Order(order));
    thumbnail->setLeader(characterId(index) == player().state.leaderProduceCharacterId);
    thumbnail->setClickCallback([onTap = std::move(onTap)](int) { onTap(); }, false);
    return thumbnail;
}

}  // namespace talvek::parts
