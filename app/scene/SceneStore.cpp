/*
 * Maps the names that the scene manager uses to functions that make the scenes. The constructor
 * fills the map on the first call of `getInstance`, one `add` for each scene. A look-up gives a
 * copy of the generator and makes nothing yet; the scene comes into being when the caller runs it.
 */
#include "app/scene/SceneStore.h"

#include "app/scene/battle/Battle.h"
#include "app/scene/battle/BattleTutorial.h"
#include "app/scene/championship/ChampionshipGachaDraw.h"
#include "app/scene/championship/ChampionshipTop.h"
#include "app/scene/character/BattleCharacterDetail.h"
#include "app/scene/character/BattleCharacterList.h"
#include "app/scene/character/ProduceCharacterDetail.h"
#include "app/scene/character/ProduceCharacterList.h"
#include "app/scene/comic/Comic.h"
#include "app/scene/gacha/GachaResult.h"
#include "app/scene/guild/GuildTop.h"
#include "app/scene/home/Home.h"
#include "app/scene/home/HomeRefresh.h"
#include "app/scene/novel/Novel.h"
#include "app/scene/produce/AutoProduce.h"
#include "app/scene/produce/ProduceAction.h"
#include "app/scene/produce/ProduceHome.h"
#include "app/scene/produce/ProduceNovel.h"
#include "app/scene/produce/ProducePreparation.h"
#include "app/scene/produce/ProduceSectionClear.h"
#include "app/scene/produce/ProduceTraining.h"
#include "app/scene/pvp/PvpTop.h"
#include "app/scene/quest/QuestThemeEventTop.h"
#include "app/scene/quest/QuestTop.h"
#include "app/scene/rune/RuneEnhance.h"
#include "app/scene/rune/RuneTop.h"
#include "app/scene/title/Title.h"
#include "app/scene/tower/QuestChallenge.h"

namespace talvek::scene {

Store* Store::getInstance() {
    // Never deleted, so it can still be asked while the program ends.
    static auto* const store = new Store;
    return store;
}

// A scene without a line here can't be opened: `Manager::createScene` reports its name as unknown
// and the change doesn't happen. The names are plain text that must match the callers' exactly,
// including upper and lower case. The order has no meaning.
Store::Store() {
    add<Title>("Title");
    // Stories
    add<Novel>("Novel");
    add<Comic>("Comic");
    // Battles
    add<Battle>("Battle");
    add<BattleTutorial>("BattleTutorial");
    // Home
    add<Home>("Home");
    add<HomeRefresh>("HomeRefresh");
    // Gacha
    add<GachaResult>("GachaResult");
    // Before a run
    add<ProducePreparation>("ProducePreparation");
    // Runs
    add<ProduceHome>("ProduceHome");
    add<ProduceNovel>("ProduceNovel");
    add<ProduceSectionClear>("ProduceSectionClear");
    add<ProduceAction>("ProduceAction");
    add<AutoProduce>("AutoProduce");
    // Training
    add<ProduceTraining>("ProduceTraining");
    // Quests
    add<QuestTop>("QuestTop");
    add<QuestThemeEventTop>("QuestThemeEventTop");
    // The tower
    add<QuestChallenge>("QuestChallenge");
    // Arena
    add<PvpTop>("PvpTop");
    // Championship
    add<ChampionshipTop>("ChampionshipTop");
    add<ChampionshipGachaDraw>("ChampionshipGachaDraw");
    // Characters
    add<BattleCharacterList>("BattleCharacterList");
    add<BattleCharacterListStranger>("BattleCharacterListStranger");
    add<BattleCharacterDetail>("BattleCharacterDetail");
    add<ProduceCharacterList>("ProduceCharacterList");
    add<ProduceCharacterDetail>("ProduceCharacterDetail");
    // Runes
    add<RuneTop>("RuneTop");
    add<RuneEnhance>("RuneEnhance");
    // Guilds
    add<GuildTop>("GuildTop");
}

template <class T>
void Store::add(const char* name) {
    // `emplace` keeps an entry that exists, so if a name were added twice the first class would
    // stay.
    _generators.emplace(name, [] { return make<T>(); });
}

Store::Generator Store::findGeneratorByName(const std::string& name) const {
    const auto found = _generators.find(name);
    // The null pointer turns into an empty function, which must be tested before it is called.
    return found != _generators.end() ? found->second : nullptr;
}

}  // namespace talvek::scene
