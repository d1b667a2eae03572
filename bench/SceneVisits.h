/*
 * Lists scenes by name, each with a function that makes its argument and a script of steps that
 * lets it settle. The functions fill their arguments from the game's shared stores, so rules and
 * player have to be loaded before one is called, and the lists whose `front()` they take must not
 * be empty. The order of the list counts: `startRun` sets up the run that the produce scenes after
 * it use. Several arguments hold bare pointers into the stores, which must therefore outlive the
 * visit.
 */
#pragma once

#include <string>
#include <vector>

#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "app/scene/Arguments.h"
#include "app/scene/championship/ChampionshipGachaDraw.h"
#include "app/scene/character/BattleCharacterListArgument.h"
#include "app/scene/comic/Comic.h"
#include "app/scene/gacha/GachaResult.h"
#include "app/scene/quest/QuestThemeEventTop.h"
#include "app/scene/rune/RuneEnhance.h"
#include "app/scene/rune/RuneTop.h"
#include "tests/app/battle/SampleBattle.h"

// How each scene of the game is opened for the sample world's veteran, and brought to rest.
namespace visits {

using namespace talvek;
using scene::createArgument;

constexpr int THEME_EVENT = 10, GUILD = 501, COURSE = 1, DECK_SIZE = 6, LEVEL = 30;
constexpr int GACHA_TICKET = 1070001, TICKET_GACHA_TYPE = 5, DRAW_COUNT = 10, BOX_SIZE = 111;

// For scenes opened without an argument, and for those that go on with the run already under way.
inline RefCounted* nothing() { return nullptr; }

inline RefCounted* story() {
    auto* const argument = createArgument<scene::NovelArgument>();
    argument->scriptPath = "script/event/theme/10.lua";
    // An empty `std::function` would throw if called; this one can be called and leads nowhere, so
    // the visit stays at this scene.
    argument->finishCallback = [] {};
    return argument;
}

inline RefCounted* comic() {
    auto* const argument = createArgument<scene::Comic::Argument>();
    argument->userParam = &player().comics.front();
    return argument;
}

inline RefCounted* fourAgainstFive() {
    using sample_battle::fighters;
    // One wave only, with both sides at level 30.
    const auto argument = sample_battle::create(fighters({100101, 100201, 100301, 100601}, LEVEL),
                                                {fighters({300101, 300201, 302801, 300301, 300401}, LEVEL)});
    argument->onBattleFinished = [](scene::Battle*) {};
    // The local handle gives up its reference on return. This extra one keeps the argument alive
    // until the pool is drained, so the caller has to take hold of it before then.
    argument->retain();
    argument->autorelease();
    return argument;
}

inline RefCounted* drawOfTen() {
    auto* const argument = scene::GachaResult::Argument::create();
    argument->targetId = GACHA_TICKET;
    argument->gachaType = parameter::master::GachaType(TICKET_GACHA_TYPE);
    argument->drawCount = DRAW_COUNT;
    argument->priceType = parameter::master::PriceType::GACHA_TICKET;
    // The price is counted in tickets of the kind named by `targetId`, and is set apart from the
    // number of draws.
    argument->price = 1;
    return argument;
}

// With a full deck, on the device alone. The scenes that follow share it.
inline RefCounted* startRun() {
    // The run is global state, so whatever an earlier visit left in it has to go before characters
    // are chosen.
    thisRun::whole().clear();
    const auto* const main = player().getPlayableCharacterList().front();
    thisRun::characters().setMainCharacterBase(main);
    int companions = 0;
    for (const auto& member : player().produceCharacters) {
        // A member is passed over if it shares the main character's group or if the run already
        // has that group. The run is asked anew for each member, as it stands after the companions
        // added so far.
        const auto* const group = member->master->characterGroup;
        if (group == main->master->characterGroup || thisRun::characters().hasEventCharacterGroup(group->characterGroupId))
            continue;
        // The count moves only for members with a `produceMainCharacter`, as the left side is
        // tested first. With eight such members, those that find 0 to 5 are added, and those that
        // find 6 and 7 are not.
        if (member->produceMainCharacter && companions++ < DECK_SIZE) thisRun::characters().addCompanion(member.get());
    }
    thisRun::whole().produceStartSetup(COURSE, 1);
    thisRun::whole().readyTurn();
    return createArgument<scene::ProduceHomeArgument>();
}

// Unlike `story`, this takes the argument type of the produce scenes and stands after `startRun`
// in the list, so a run is there when it opens.
inline RefCounted* storyOfRun() {
    auto* const argument = createArgument<scene::ProduceNovelArgument>();
    argument->scriptPath = "script/produce/main/common/400000001.lua";
    argument->finishCallback = [] {};
    return argument;
}

inline RefCounted* themeEvent() {
    auto* const argument = createArgument<scene::QuestThemeEventTop::Argument>();
    // The scene gets the rules' record itself, not the event's id.
    argument->param = rules().findThemeEventByEventId(THEME_EVENT);
    return argument;
}

inline RefCounted* drawFromBox() {
    auto* const argument = createArgument<scene::ChampionshipGachaDraw::Argument>();
    argument->remainingCount = BOX_SIZE;
    // Needs a championship that is active in the sample world, as the result is used without a
    // check.
    const int eventId = parameter::EventManager::getInstance()->getActiveChampionship()->event->eventId;
    // The first level of this event wins, since later ones find `levelRecord` set. The loop
    // variable has to be a reference: the address of a copy would be dead after the loop.
    for (const auto& level : rules().getPvpEventBoxGachas())
        if (level.eventId == eventId && !argument->levelRecord) argument->levelRecord = &level;
    return argument;
}

inline RefCounted* strangersFighters() {
    auto* const argument = createArgument<scene::BattleCharacterListStrangerArgument>();
    // The stranger's list is filled with copies of the player's own fighters, so it does not point
    // into the player's store.
    for (const auto& fighter : player().battleCharacters) argument->characters.push_back(*fighter);
    return argument;
}

inline RefCounted* fighter() {
    auto* const argument = createArgument<scene::BattleCharacterDetailArgument>();
    // The player's store goes on owning the fighter; the argument only points to it.
    argument->battleCharacter = player().battleCharacters.front().get();
    return argument;
}

inline RefCounted* character() {
    auto* const argument = createArgument<scene::ProduceCharacterDetailArgument>();
    argument->produceCharacter = player().produceCharacters.front().get();
    return argument;
}

inline RefCounted* fightersRunes() {
    auto* const argument = createArgument<scene::RuneTop::Argument>();
    // Here the fighter is named by its id, while the argument owns a fresh state, so nothing
    // carries over from an earlier visit.
    argument->userBattleCharacterId = player().battleCharacters.front()->userBattleCharacterId;
    argument->state = std::make_unique<parts::RuneTopState>();
    return argument;
}

inline RefCounted* rune() {
    auto* const argument = createArgument<scene::RuneEnhance::Argument>();
    argument->rune = player().runes.front().get();
    // The state is shared, whereas the rune still belongs to the player's store.
    argument->state = std::make_shared<parts::RuneEnhanceState>();
    return argument;
}

inline RefCounted* guild() {
    auto* const argument = createArgument<scene::GuildTopArgument>();
    argument->guildId = GUILD;
    return argument;
}

// For arguments whose defaults will do. It returns the base type whatever `T` is, so that each
// instance fits the function pointer in `Visit`.
template <class T>
RefCounted* plain() {
    return createArgument<T>();
}

// Two values are enough for an entry, as the steps have a default.
struct Visit {
    std::string scene;
    // A pointer to a function and not a finished argument: the list is built before `main`, when
    // the stores are still empty, so each argument must wait until its visit.
    RefCounted* (*argument)();
    // What a player does until nothing more happens by itself.
    std::string stepsToRest = "wait 2";
};

// The entries from "ProduceTraining" to "AutoProduce" rely on the run that "ProduceHome" set up.
// Moved before it, or visited alone, they would find no such run.
inline const std::vector<Visit> ALL = {
    {"Title", nothing, "see _start; wait 1"},
    {"Home", nothing, "wait 1; press _decideBtn, _leftButton, _closeButton, _centerButton, 160 140 until gone HomeStartup"},
    {"Novel", story, "wait 5"},
    {"Comic", comic},
    {"Battle", fourAgainstFive, "see skillNode; wait 1"},
    {"BattleTutorial", plain<scene::BattleTutorialArgument>, "press 160 480 until skillNode; wait 2"},
    {"GachaResult", drawOfTen, "press skip until GachaResultThumbnail; wait 2"},
    {"ProducePreparation", plain<scene::ProducePreparationArgument>},
    {"ProduceHome", startRun, "wait 4"},
    {"ProduceTraining", nothing},
    {"ProduceNovel", storyOfRun, "wait 4"},
    {"ProduceSectionClear", nothing, "wait 4"},
    {"ProduceAction", nothing},
    // After five seconds it would end the run.
    {"AutoProduce", nothing, "wait 1"},
    {"QuestTop", plain<scene::QuestTopArgument>},
    {"QuestThemeEventTop", themeEvent, "press 160 300 until ThemeEventTop; wait 2"},
    {"QuestChallenge", nothing},
    {"PvpTop", nothing},
    {"ChampionshipTop", nothing},
    {"ChampionshipGachaDraw", drawFromBox, "press btnConfirm until btnReturn; wait 1"},
    {"BattleCharacterList", nothing},
    {"BattleCharacterListStranger", strangersFighters},
    {"BattleCharacterDetail", fighter},
    {"ProduceCharacterList", nothing},
    {"ProduceCharacterDetail", character},
    {"RuneTop", fightersRunes},
    {"RuneEnhance", rune},
    {"GuildTop", guild},
};

}  // namespace visits
