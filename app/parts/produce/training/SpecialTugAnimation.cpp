/*
 * Fills and plays the cut-in. Each character gets a numbered panel with a portrait, and a
 * background, frame and light in the colour of the element. Partners take the panels from 1 in
 * list order, and a sixth partner would land on the main character's. setEventCharacterList has to
 * come before runAnimation, which picks its sound and timeline by the number of partners.
 */
#include "app/parts/produce/training/SpecialTugAnimation.h"

#include "app/parameter/master/Data.h"
#include "app/parameter/produce/BonusLogic.h"
#include "app/parameter/user/Data.h"
#include "app/parts/produce/Presenting.h"
#include "engine/base/Text.h"

namespace talvek::parts {

namespace {

constexpr int MAIN_PANEL = 6;
constexpr auto PANEL_IMAGE = "2d/animation/produce/specialTag/produce_training_sptag_koma";
constexpr int RAINBOW_FROM = 50, GOLD_FROM = 75;

const char* colorOf(const parameter::master::Element* element) {
    constexpr const char* COLORS[] = {"red", "red", "blue", "green", "yellow"};
    // The cast turns a negative type into a huge number, so one test catches both ends; anything
    // out of range is shown as red.
    const auto type = size_t(element->elementType);
    return COLORS[type < std::size(COLORS) ? type : 0];
}

// The first active bonus of the SPECIAL_TAG kind decides, and later ones are not looked at. Its
// value gives silver at 49, rainbow at 50 and gold from 75; without such a bonus it is silver.
const char* gradeOf(const parameter::user::ProduceCharacter& partner) {
    for (const auto* const bonus : partner.getActiveCharacterBonusList()) {
        if (bonus->characterBonusLogicType != int(parameter::master::LogicType::SPECIAL_TAG)) continue;
        const int value = int(bonus->effectValue);
        return value >= GOLD_FROM ? "gold" : value >= RAINBOW_FROM ? "rainbow" : "silver";
    }
    return "silver";
}

}  // namespace

bool SpecialTugAnimation::init() { return BuilderPart::init("ccbi/parts/produce/animation/SpecialTug.ccbi"); }

void SpecialTugAnimation::setEventCharacterList(const std::vector<const ProduceCharacter*>& partners) {
    // Starts again at panel 1 if a new list is set.
    _partnerCount = 0;
    for (const ProduceCharacter* const partner : partners) fillPanel(++_partnerCount, *partner, gradeOf(*partner));
}

void SpecialTugAnimation::setMainCharacter(const ProduceCharacter* character) { fillPanel(MAIN_PANEL, *character, "mychara"); }

void SpecialTugAnimation::fillPanel(int number, const ProduceCharacter& character, const char* grade) {
    const char* const color = colorOf(character.master->element);
    layout()->setSpriteTexture(format("chara%d", number).c_str(), character.master->cutInImagePath);
    // A red partner with a gold bonus ends in "koma_red_gold.png"; the main character has
    // "mychara" in place of the grade.
    layout()->setSpriteTexture(format("bg%d", number).c_str(), "%s_%s_%s.png", PANEL_IMAGE, color, grade);
    layout()->setSpriteTexture(format("frame%d", number).c_str(), "%s_%s_frame.png", PANEL_IMAGE, color);
    layout()->setSpriteTexture(format("light%d", number).c_str(), "%s_%s_w.png", PANEL_IMAGE, color);
}

void SpecialTugAnimation::runAnimation(std::function<void()> done) {
    playSound(format("se_3030_%d", _partnerCount));
    BuilderPart::runAnimation(format("%dChara", _partnerCount), std::move(done));
}

}  // namespace talvek::parts
