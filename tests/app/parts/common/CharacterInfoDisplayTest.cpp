/*
 * Builds a character plate from its layout file, once as a registered sample and once to compare
 * its labels with the character's record.
 */
#include "app/parts/common/CharacterInfoDisplay.h"

#include "app/parameter/master/Data.h"
#include "engine/text/Label.h"
#include "tests/app/SampleRules.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

CharacterInfoDisplay* createPlate() {
    auto* const plate =
        dynamic_cast<CharacterInfoDisplay*>(BuilderNode::createFromFile("ccbi/parts/gacha/GachaCharacterInfoDisplay.ccbi"));
    plate->setCharacter(sampleRules().findCharacterById(100101));
    return plate;
}

// Given the function and not a plate, as this object is made during static initialisation.
const Sample sample("GachaCharacterInfoDisplay", createPlate);

using CharacterInfoDisplayTest = PartsTest;

}  // namespace

TEST_F(CharacterInfoDisplayTest, ShowsWhoItIs) {
    const CharacterInfoDisplay* const plate = createPlate();
    // Stops the test here, because the next line reads the name through this pointer.
    ASSERT_TRUE(plate->getCharacter());
    EXPECT_EQ(plate->getVariableAs<Label*>("_name")->getString(), plate->getCharacter()->name);
    EXPECT_NE(plate->getVariableAs<Label*>("_training")->getString(), "");
}

}  // namespace talvek::parts
