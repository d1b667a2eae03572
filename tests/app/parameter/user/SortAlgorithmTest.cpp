/*
 * Checks the orders in which characters, fighters and runes are listed. A sort function takes a
 * list of pointers, a vector of sort keys and a direction, and rearranges the list in place; the
 * keys come from a getter for the chosen order or are listed by hand. The data holds ties on
 * purpose, as they show which keys turn with the direction and which keep their own.
 */
#include "app/parameter/user/SortAlgorithm.h"

#include "tests/app/parameter/user/Player.h"

namespace talvek::parameter::user {

namespace {

using Order = EventCharacterSortOrder;

// Joins the ids without a separator, which is clear as long as they have one digit.
std::string ids(const std::vector<ProduceCharacter*>& characters) {
    std::string text;
    for (const ProduceCharacter* character : characters) text += std::to_string(character->userId);
    return text;
}

std::string ids(const std::vector<const Rune*>& runes) {
    std::string text;
    for (const Rune* rune : runes) text += std::to_string(rune->userRuneId);
    return text;
}

}  // namespace

class SortAlgorithmTest : public PlayerTest {
protected:
    void SetUp() override {
        PlayerTest::SetUp();
        build(R"({
            "mElement": [{"elementType": 1}, {"elementType": 2}], "mStyle": [{"styleType": 1}],
            "mCharacterGroup": [{"characterGroupId": 1, "kana": "가나"}, {"characterGroupId": 2, "kana": "가"}],
            "mCharacter": [
                {"characterId": 1, "characterGroupId": 1, "elementType": 2, "styleType": 1, "rarityType": 3},
                {"characterId": 2, "characterGroupId": 2, "elementType": 1, "styleType": 1, "rarityType": 3},
                {"characterId": 3, "characterGroupId": 2, "elementType": 2, "styleType": 1, "rarityType": 5}]
        })");
    }
    static const master::Character* character(int id) { return rules().findCharacterById(id); }
};

TEST_F(SortAlgorithmTest, TieBreaksOfCharactersKeepTheirDirection) {
    // The user id only names them here.
    const struct { int id, level, rarity; } rows[] = {{1, 30, 4}, {2, 30, 5}, {3, 10, 5}, {1, 30, 4}};
    // This vector keeps the objects alive and at fixed addresses, while the list holds the plain
    // pointers to sort.
    std::vector<std::unique_ptr<ProduceCharacter>> owned;
    std::vector<ProduceCharacter*> list;
    for (const auto& row : rows) {
        owned.push_back(std::make_unique<ProduceCharacter>());
        owned.back()->master = character(row.id);
        owned.back()->userId = int64_t(owned.size());
        owned.back()->level = row.level;
        owned.back()->rarityType = row.rarity;
        list.push_back(owned.back().get());
    }
    // Rows 1 and 4 are equal, so 1 stays ahead of 4 throughout. By level, 2 comes before 1 in both
    // directions, and by name 2 comes before 3 in both, since the tie-break doesn't turn with dir.
    // Character gives back the order of the input and doesn't bring 1 and 4 together, although
    // they share a master.
    const struct {
        Order order;
        SortDir dir;
        const char* expected;
    } cases[] = {{Order::Level, SortDir::Descending, "2143"},    {Order::Level, SortDir::Ascending, "3214"},
                 {Order::Name, SortDir::Ascending, "2314"},      {Order::Name, SortDir::Descending, "1423"},
                 {Order::Attribute, SortDir::Ascending, "2143"}, {Order::Character, SortDir::Descending, "1234"}};
    for (const auto& each : cases) {
        // The sort works in place, so a case needs a fresh copy to start from the same input.
        std::vector<ProduceCharacter*> sorted = list;
        SortAlgorithm::sortEventCharacter(sorted, SortAlgorithm::getEventCharacterSortVector(each.order), each.dir);
        EXPECT_EQ(ids(sorted), each.expected) << int(each.order) << " " << int(each.dir);
    }
}

TEST_F(SortAlgorithmTest, MasterCharactersByAttributeEndWithTheLatest) {
    std::vector<const master::Character*> list = {character(1), character(2), character(3)};
    // Characters 3 and 1 share elementType 2 and go before 2, which has 1. Between the two, 3
    // comes first although the input has it last, so the tie is decided by a key and not by the
    // old order.
    SortAlgorithm::sortMasterCharacter(list, SortAlgorithm::getMasterCharacterSortVector(Order::Attribute), SortDir::Descending);
    EXPECT_EQ(list, (std::vector<const master::Character*>{character(3), character(1), character(2)}));
}

TEST_F(SortAlgorithmTest, FightersByCharacterGoTheOtherWay) {
    std::vector<std::unique_ptr<BattleCharacter>> owned;
    std::vector<const BattleCharacter*> list;
    // The ids are out of order on purpose: owned[0] is character 3, owned[1] is 1 and owned[2] is
    // 2.
    for (const int id : {3, 1, 2}) {
        owned.push_back(std::make_unique<BattleCharacter>());
        owned.back()->master = character(id);
        owned.back()->rank = id == 2 ? 5 : 4;
        list.push_back(owned.back().get());
    }
    // The keys apply from left to right. Rank 5 puts character 2 first; the tie at rank 4 goes to
    // Character, which sets 1 before 3 although the direction is descending.
    SortAlgorithm::sortBattleCharacter(list, {BattleCharacterSortOrder::Rank, BattleCharacterSortOrder::Character},
                                       SortDir::Descending);
    EXPECT_EQ(list, (std::vector<const BattleCharacter*>{owned[2].get(), owned[1].get(), owned[0].get()}));
}

TEST_F(SortAlgorithmTest, RunesByTheirMainEffect) {
    // The list takes the addresses of these elements, so the vector gets its full size at once and
    // must not grow later.
    std::vector<Rune> runes(4);
    const master::BattleStatusType types[] = {master::BattleStatusType::NONE, master::BattleStatusType::EFFECT_HIT_RATE,
                                              master::BattleStatusType::EFFECT_RESISTANCE, master::BattleStatusType::HP};
    std::vector<const Rune*> list;
    for (size_t i = 0; i < runes.size(); ++i) {
        runes[i].userRuneId = int64_t(i);
        runes[i].mainOption.battleStatusType = types[i];
        list.push_back(&runes[i]);
    }
    SortAlgorithm::sortRune(list, SortAlgorithm::getRuneSortVector(RuneSortOrder::MainOption), SortDir::Descending);
    // Resistance leads, then the hit rate, then HP, and the rune without a main effect comes last.
    EXPECT_EQ(ids(list), "2130");
}

}  // namespace talvek::parameter::user
