#include "app/scene/SceneStore.h"

#include "app/scene/Planned.h"
#include "app/scene/Title.h"

namespace talvek::scene {

const Store* Store::getInstance() {
    static const auto* const store = new Store;
    return store;
}

// A scene that is built takes its name out of the list and gets a line of its own: `add<Home>("Home")`.
Store::Store() {
    add<Title>("Title");
    for (const char* const name : {
             "Home",
             "PvpTop",
             "QuestTop",
             "QuestChallenge",
             "QuestThemeEventTop",
             "ProduceHome",
             "ProducePreparation",
             "ProduceTraining",
             "ProduceSectionClear",
             "ProduceAction",
             "ProduceNovel",
             "RuneTop",
             "RuneEnhance",
             "Battle",
             "BattleTutorial",
             "GachaResult",
             "Novel",
             "Comic",
             "ProduceCharacterList",
             "BattleCharacterDetail",
             "ProduceCharacterDetail",
             "BattleCharacterList",
             "BattleCharacterListStranger",
             "AutoProduce",
             "ChampionshipTop",
             "ChampionshipGachaDraw",
             "GuildTop",
         })
        _generators.emplace(name, [title = std::string(name)] { return make<Planned>(title); });
}

template <class T>
void Store::add(const char* name) {
    _generators.emplace(name, [] { return make<T>(); });
}

Store::Generator Store::findGeneratorByName(const std::string& name) const {
    const auto found = _generators.find(name);
    return found != _generators.end() ? found->second : nullptr;
}

}  // namespace talvek::scene
