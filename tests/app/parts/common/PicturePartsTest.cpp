// Parts that are all look.

#include "app/parameter/master/SkillTables.h"
#include "app/parts/common/Number.h"
#include "app/parts/common/ParticleTapTracer.h"
#include "app/parts/produce/Curtain.h"
#include "app/parts/skill/CellDiscountSkill.h"
#include "engine/draw/Sprite.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using parameter::master::SkillDiscount;

// One static record, because a cell gets its address and may need it as late as the tap that
// explains it.
const SkillDiscount& discount() {
    static SkillDiscount record;
    record.discountName = "불 속성 비기의 요령";
    return record;
}

SceneNode* createNumbers() {
    SceneNode* const node = SceneNode::create();
    node->setContentSize({120, 90});
    // Gold is shown without a sign, the other two with one. The rows stand at 75, 45 and 15, which
    // fits the height of 90.
    const std::pair<int, Number::Color> rows[] = {{1250, Number::GOLD}, {86, Number::GREEN}, {-7, Number::RED}};
    float y = 75;
    for (const auto& [value, color] : rows) {
        Number* const number = Number::create(value, color, color != Number::GOLD);
        number->setPosition(60, y);
        node->addChild(number);
        y -= 30;
    }
    return node;
}

const Sample SAMPLES[] = {
    {"Number", createNumbers},
    {"ScreenWipe",
     [] {
         auto* const curtain = make<Curtain>();
         // Nobody waits for the end of the wipe here, so there is no callback.
         curtain->wipeIn(nullptr);
         return curtain;
     }},
    {"CellDiscountSkill",
     [] {
         auto* const cell = dynamic_cast<CellDiscountSkill*>(BuilderNode::createFromFile(CellDiscountSkill::LAYOUT_FILE_PATH));
         cell->setup(&discount());
         return cell;
     }},
};

using PicturePartsTest = PartsTest;

}  // namespace

TEST_F(PicturePartsTest, ANumberIsMadeOfItsDigits) {
    // A zero with a sign keeps a place for it, but with none of the known pictures, which reads as
    // "-". INT32_MIN is there because its positive value does not fit into an int, so simply
    // negating it would overflow.
    const struct {
        int value;
        bool hasSign;
        std::string glyphs;
    } cases[] = {{-25, true, "minus 2 5 "}, {0, true, "- 0 "}, {0, false, "0 "}, {INT32_MIN, false, "2 1 4 7 4 8 3 6 4 8 "}};
    for (const auto& c : cases) {
        std::string glyphs;
        float last = -1000;
        for (const auto& child : Number::create(c.value, Number::RED, c.hasSign)->getChildren()) {
            const Texture* const texture = dynamic_cast<Sprite*>(child.get())->getTexture();
            std::string found = "-";
            for (const char* name : {"0", "1", "2", "3", "4", "5", "6", "7", "8", "9", "plus", "minus"}) {
                const std::string path = std::string("2d/produce/common/text/produce_num_pt_red_") + name + ".png";
                // Sprites made from the same file share one texture, so comparing pointers tells
                // which glyph a child shows. A child without a match keeps "-".
                if (texture && texture == Sprite::create(path)->getTexture()) found = name;
            }
            glyphs += found + " ";
            // Each glyph has to stand to the right of the one before, so the string above is also
            // the order on the screen.
            EXPECT_GT(child->getPositionX(), last);
            last = child->getPositionX();
        }
        EXPECT_EQ(glyphs, c.glyphs);
    }
}

TEST_F(PicturePartsTest, SparksFollowTheFinger) {
    auto* const tracer = ParticleTapTracer::create();
    stage.scene()->addChild(tracer);
    stage.press({100, 100});
    // 32 points from the press are not enough for another spark, while 33 are. Lifting the finger
    // adds the third, and 30 frames later all have gone.
    stage.drag({132, 100});
    EXPECT_EQ(tracer->getChildrenCount(), 1u);
    stage.drag({133, 100});
    EXPECT_EQ(tracer->getChildrenCount(), 2u);
    stage.lift({133, 100});
    EXPECT_EQ(tracer->getChildrenCount(), 3u);
    stage.frames(30);
    EXPECT_EQ(tracer->getChildrenCount(), 0u);
}

TEST_F(PicturePartsTest, ADiscountIsExplainedByATapButNotByADrag) {
    auto* const cell = dynamic_cast<CellDiscountSkill*>(BuilderNode::createFromFile(CellDiscountSkill::LAYOUT_FILE_PATH));
    cell->setPosition(160, 300);
    cell->setup(&discount());
    stage.scene()->addChild(cell);
    bool isOwn = false;
    cell->tapCallback = [&](CellDiscountSkill*, Touch*) { isOwn = true; };
    stage.tap({160, 300});
    EXPECT_TRUE(isOwn);
    // Without an owner's callback, a tap falls back to the cell's own explanation, which is one
    // more child of the scene.
    cell->tapCallback = nullptr;
    // Counted after the cell was added, so that only an explanation can change the number.
    const size_t before = stage.scene()->getChildrenCount();
    // The first tap is above the cell. The drag then returns to where it began before the finger
    // lifts, and must still not count as a tap.
    stage.tap({160, 400});
    stage.press({160, 300});
    stage.drag({165, 300});
    stage.lift({160, 300});
    EXPECT_EQ(stage.scene()->getChildrenCount(), before);
    stage.tap({160, 300});
    EXPECT_EQ(stage.scene()->getChildrenCount(), before + 1);
}

}  // namespace talvek::parts
