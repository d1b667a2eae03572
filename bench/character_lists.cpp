// The list of fighters and the runes' installer with 500 fighters and 2,000 runes, beside the same with 20 of each: the time to
// open one, and that of an undrawn frame while it scrolls. Run from the project's root.
#include <unistd.h>
#include <cmath>
#include <cstdio>
#include <ctime>
#include "app/parameter/Stores.h"
#include "bench/GrownTables.h"

#include "app/parameter/user/Data.h"
#include "app/parts/rune/RuneInstaller.h"
#include "app/scene/character/BattleCharacterList.h"
#include "bench/Screens.h"
#include "engine/scene/Engine.h"
#include "engine/widget/TableView.h"

using namespace talvek;

namespace {

constexpr int OPENINGS = 5, FRAMES = 600;
// Of a type and slot there are this many runes at the least, so that the short list scrolls too.
constexpr int LISTED_RUNES = 20;
// One way of the scroll takes 140 / 4 = 35 frames, so the 600 frames go back and forth about eight
// times.
constexpr float FRAME = 1 / 60.f, SCROLL_STEP = 4, SCROLL_WAY = 140;
constexpr int FIGHTER = 100101, FIRST_RUNE = 101, RUNE_TYPES = 11;

// The drain is part of the pass, so that its cost counts in the openings and in the scrolling
// alike.
void pass() {
    Engine::getInstance()->frame(FRAME);
    RefCounted::drain();
}

// Tops the player up to these totals and removes nothing, so calls have to go from small to large.
// Ids run on from the present count: after a call for 20 fighters, one for 500 adds ids 21 to 500.
// The rules must be built before, since the masters are looked up in them.
void own(int fighters, int runes) {
    for (int id = int(player().battleCharacters.size()) + 1; id <= fighters; ++id) {
        // The second argument stays within 1 to 99: id 20 gives 1 + 140 % 99 = 42.
        auto fighter = std::make_unique<parameter::user::BattleCharacter>(rules().findCharacterById(FIGHTER), 1 + id * 7 % 99);
        fighter->userBattleCharacterId = id;
        fighter->experiencePoint = id * 37 % 1000;
        fighter->updateRank();
        player().battleCharacters.push_back(std::move(fighter));
    }
    for (int id = int(player().runes.size()) + 1; id <= runes; ++id) {
        const auto rune = std::make_shared<parameter::user::Rune>();
        // The first 20 runes all get kind 0, and with it master 101 and position 1. Later ones are
        // spread by their id: 25 gives master 101 + 25 % 11 = 104.
        const int kind = id <= LISTED_RUNES ? 0 : id;
        rune->userRuneId = id;
        rune->master = rules().findRuneById(FIRST_RUNE + kind % RUNE_TYPES);
        rune->positionNo = parameter::user::Rune::Position(1 + kind % parameter::user::Rune::POSITION_COUNT);
        rune->mainOption = {parameter::master::BattleStatusType(1), parameter::master::Rune::CalcType::FIXED, id};
        player().runes.push_back(rune);
    }
}

// Goes through the tree depth first, and each table found replaces the one before. So a table
// inside another wins over the outer one, and a later sibling's over an earlier one's. Null when
// there is none.
TableView* findLastTable(SceneNode* node) {
    auto* found = dynamic_cast<TableView*>(node);
    for (SceneNode* const child : node->getChildren()) {
        if (TableView* const table = findLastTable(child)) found = table;
    }
    return found;
}

Scene* createFighters() { return make<scene::BattleCharacterList>(); }

Scene* createInstaller() {
    Scene* const scene = Scene::create();
    auto* const installer = parts::RuneInstaller::create();
    scene->addChild(installer);
    installer->setup(1, 0, std::make_unique<parts::RuneInstallerState>(), parameter::master::RuneType(1), {});
    return scene;
}

// Takes a function instead of a scene, because each opening needs a new one.
void measure(const char* name, Scene* (*create)()) {
    std::clock_t start = 0;
    // The first opening reads the files.
    for (int opening = 0; opening <= OPENINGS; ++opening) {
        // Opening 0 passes before the clock is set, which leaves exactly OPENINGS of them between
        // start and opened.
        if (opening == 1) start = std::clock();
        Engine::getInstance()->replace(create());
        pass();
    }
    const std::clock_t opened = std::clock();
    TableView* const table = findLastTable(Engine::getInstance()->runningScene());
    for (int frame = 0; frame < FRAMES; ++frame) {
        // A triangle wave: 140 at frame 0, 0 at frame 35 and 140 again at frame 70. The offset
        // thus moves between the minimum and 140 above it.
        const float way = std::abs(std::fmod(float(frame) * SCROLL_STEP, 2 * SCROLL_WAY) - SCROLL_WAY);
        table->setContentOffset({0, table->minContainerOffset().y + way});
        pass();
    }
    std::printf("  %-9s opens in %7.2f ms, scrolls at %7.1f us a frame\n", name,
                1e3 * double(opened - start) / CLOCKS_PER_SEC / OPENINGS,
                1e6 * double(std::clock() - opened) / CLOCKS_PER_SEC / FRAMES);
}

}  // namespace

int main() {
    if (!prepareScreens("character-lists")) return 1;
    rulesToBuild().build(parameter::master::sampleTables());
    for (const auto& [fighters, runes] : {std::pair(20, 20), std::pair(500, 2000)}) {
        own(fighters, runes);
        std::printf("%d fighters, %d runes\n", fighters, runes);
        measure("fighters", createFighters);
        measure("runes", createInstaller);
    }
    // _exit doesn't flush the standard streams, so the figures would be lost in a pipe without
    // this.
    std::fflush(nullptr);
    _exit(0);
}
