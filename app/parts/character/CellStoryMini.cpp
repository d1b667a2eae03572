/*
 * Shows a story's plate and decides by the character's rarity whether its lock is visible. The
 * script's rarity type picks both the background and a row of CONDITIONS, which holds the star
 * count and an inclusive range of rarities.
 */
#include "app/parts/character/CellStoryMini.h"

#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

// By the script's rarity type, from 1.
constexpr struct {
    int stars;
    // Which rarities have the story.
    int lowest, highest;
} CONDITIONS[] = {{0, 0, 99}, {1, 0, 2}, {3, 0, 4}, {5, 5, 99}};
constexpr int GOLD_TYPE = 4;

}  // namespace

bool CellStoryMini::init() { return BuilderPart::init("ccbi/parts/cell/CellStoryMini.ccbi"); }

void CellStoryMini::setup(const parameter::user::ProduceCharacter* character,
                          const parameter::master::ProduceCharacterScript* row) {
    if (!ASSERTED(character) || !ASSERTED(row->script)) return;
    const auto& script = *row->script;
    layout()->setSpriteTexture(
        "bg", std::string(script.scriptRarityType == GOLD_TYPE ? "2d/produceCharacter/charadetail_event_bg_gold_mini.png"
                                                               : "2d/produceCharacter/charadetail_event_bg_red_mini.png"));
    // Type 3 gives index 2 and so {3, 0, 4}: three stars, open for rarities 0 to 4 and locked from
    // 5.
    const int index = script.scriptRarityType - 1;
    // A type outside the table must not index it; the story then stays locked and its star members
    // are hidden.
    const bool isKnown = ASSERTED(index >= 0 && index < int(std::size(CONDITIONS)));
    const int rarity = character->rarityType;
    const bool isOpen = isKnown && rarity >= CONDITIONS[index].lowest && rarity <= CONDITIONS[index].highest;
    showMembers(layout(), !isOpen, {"lock"});
    const int stars = isKnown ? CONDITIONS[index].stars : 0;
    layout()->setLabelText("starCount", "×%d", stars);
    showMembers(layout(), stars > 0, {"_star", "starCount"});
    showMembers(layout(), !script.combinationCharacterGroupIds.empty(), {"tag"});
    layout()->setLabelText("title", script.title);
}

}  // namespace talvek::parts
