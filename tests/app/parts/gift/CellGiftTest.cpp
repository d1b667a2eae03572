#include "app/parts/gift/CellGift.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widget/Control.h"
#include "lib/UnixTime.h"
#include "tests/ExpectedAssertion.h"
#include "tests/app/SampleRules.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using parameter::master::GiftType;
using parameter::user::Gift;

constexpr int64_t NOW = 1750000000;

std::shared_ptr<Gift> gift(GiftType type, int id, int count, int64_t seconds) {
    auto present = std::make_shared<Gift>();
    present->reward.giftType = type;
    present->reward.giftId = id;
    present->reward.count = count;
    present->comment = "오늘도 와 주셔서 감사합니다";
    present->limitDatetime = NOW + seconds;
    return present;
}

CellGift* cellOf(GiftType type, int id, int count, int64_t seconds) {
    sampleRules();
    UnixTime::getInstance()->initWithUnixTime(NOW);
    auto* const cell = CellGift::create();
    cell->setGiftData(gift(type, id, count, seconds));
    return cell;
}

const Sample SAMPLES[] = {
    {"CellGift", [] { return cellOf(GiftType::ITEM, 1070001, 3, 90000); }},
    {"CellGift, used", [] { return cellOf(GiftType::USED_ITEM, 1070001, 1, 7200); }},
    {"CellGift, late", [] { return cellOf(GiftType::CHARACTER, 100101, 1, 0); }},
};

struct CellGiftTest : PartsTest {
    static std::string text(const CellGift* cell, const char* member) {
        return cell->layout()->getVariableAs<Label*>(member)->getString();
    }
};

}  // namespace

TEST_F(CellGiftTest, TimeRunsOut) {
    auto* const cell = cellOf(GiftType::ITEM, 1070001, 3, 90000);
    stage.scene()->addChild(cell);
    auto* const button = cell->layout()->getVariableAs<Control*>("_btnReceive");
    std::string told;
    cell->_receiveCallback = [&](CellGift*) { told += "received "; };
    cell->_expiredCallback = [&](CellGift*) { told += "late "; };
    const std::pair<int, const char*> moments[] = {{90000, "앞으로1일"}, {86399, "앞으로23시간"}, {3600, "앞으로1시간"},
                                                   {3599, "앞으로59분"}, {59, "앞으로1분"},       {0, "기한 종료"}};
    for (const auto& [left, words] : moments) {
        UnixTime::getInstance()->initWithUnixTime(NOW + 90000 - left);
        stage.frame();
        EXPECT_EQ(text(cell, "_time"), words);
        button->sendEvent(Control::TouchUpInside);
    }
    EXPECT_EQ(told, "received received received received received late ");
    EXPECT_FALSE(cell->hasUpdate());
    cell->setGiftData(gift(GiftType::ITEM, 1070001, 1, 90000 + 7200));
    EXPECT_EQ(text(cell, "_time"), "앞으로2시간");
    cell->setGiftData(gift(GiftType::ITEM, 1070001, 1, 0));
    EXPECT_EQ(text(cell, "_time"), "기한 종료");
    EXPECT_FALSE(button->isEnabled());
}

TEST_F(CellGiftTest, ARowForgetsTheGiftBefore) {
    const ExpectedAssertion badInput;
    auto* const cell = cellOf(GiftType::FRIEND_POINT, 0, 300, 90000);
    EXPECT_EQ(text(cell, "_title"), "친구P x 300");
    auto unknown = gift(GiftType(99), 0, 1, 90000);
    for (int i = 0; i < 29; ++i) unknown->comment = (i ? unknown->comment : "") + "가";
    unknown->comment += "😀😀";
    cell->setGiftData(unknown);
    EXPECT_EQ(text(cell, "_title"), "");
    // 30 units would end in the middle of a letter.
    EXPECT_EQ(text(cell, "_comment").size(), 29u * 3);
}

}  // namespace talvek::parts
