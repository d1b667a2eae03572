/*
 * Shows a character plate as a sample and checks that it keeps up with the player's own character.
 * The plate is given the record once and reads it again at each CHARACTERS_CHANGED, so the test
 * alters the record and then dispatches the event. Giving it a plain master character ends that
 * link.
 */
#include "app/parts/common/CharacterInfo.h"

#include "app/parameter/Stores.h"
#include "app/parameter/user/ProduceCharacter.h"
#include "engine/text/Label.h"
#include "lib/Events.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

CharacterInfo* createPlate() {
    return dynamic_cast<CharacterInfo*>(BuilderNode::createFromFile("ccbi/parts/common/CharacterInfo.ccbi"));
}

const Sample sample("CharacterInfo", [] {
    // The records are static because they refer to each other by plain pointers and the plate
    // outlives this function.
    static parameter::master::Element element;
    element.elementType = parameter::master::Element::Type::BLUE;
    element.imagePath = "2d/common/icon/icon_element_blue.png";
    static parameter::master::Style style;
    style.name = "방어형";
    static parameter::master::Character master;
    master.name = "방랑 기사 카이로스";
    master.element = &element;
    master.style = &style;
    master.squareThumbnailImagePath = "2d/common/ui/panel.png";
    static parameter::user::ProduceCharacter character;
    character.master = &master;
    character.rarityType = 5;
    character.level = 42;
    character.awakenCount = 2;
    auto* const plate = createPlate();
    plate->setProduceCharacter(&character);
    plate->setVisibleSkillfullTraining(true);
    plate->addArrowMaxLabel();
    return plate;
});

using CharacterInfoTest = PartsTest;

}  // namespace

TEST_F(CharacterInfoTest, ThePlateFollowsTheCharactersGrowthAndItsBonus) {
    // The bonus is listed for an awakenCount of 2, so the new character starts without it and
    // gains it below.
    buildRules(R"({
        "mEvent": [{"eventId": 7, "eventType": 4}], "mThemeEvent": [{"eventId": 7}], "mCharacter": [{"characterId": 1, "rarityType": 3}],
        "mThemeEventCharacterEventBonus": [{"eventId": 7, "characterId": 1, "awakenCount": 2, "eventBonus": 0.15}]})");
    const auto character = parameter::user::ProduceCharacter::create(1);
    auto* const plate = createPlate();
    stage.scene()->addChild(plate);
    const SceneNode* const bonus = plate->getVariable("_eventNode");
    plate->setThemeEvent(rules().findThemeEventByEventId(7));
    plate->setProduceCharacter(character.get());
    EXPECT_FALSE(bonus->isVisible());

    character->awakenCount = 2;
    character->level = 12;
    // Sent twice, so that a refresh which adds its bonus node without removing the last one would
    // leave two children.
    for (int i = 0; i < 2; ++i) stage.dispatcher->dispatch(event::CHARACTERS_CHANGED);
    EXPECT_TRUE(bonus->isVisible());
    EXPECT_EQ(bonus->getChildrenCount(), 1u);
    EXPECT_EQ(plate->getVariableAs<Label*>("_level")->getString(), "12");

    // From then on it shows the character as everybody knows it.
    plate->setCharacter(character->master);
    // The player's record still has awakenCount 2, so the bonus would show again if the plate went
    // on following it.
    stage.dispatcher->dispatch(event::CHARACTERS_CHANGED);
    EXPECT_FALSE(bonus->isVisible());
}

}  // namespace talvek::parts
