/*
 * Checks the popup in which the player picks a sort key and a direction. create() sets one up from
 * bare numbers, and rows() reads the buttons back from the finished layout, so the tests see the
 * grid as it was really built. The choice reaches the owner through decideCallback, and only the
 * decide button may call it.
 */
#include "app/parts/popup/PopupSort.h"

#include "engine/widget/Control.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using SortDir = parameter::user::SortDir;

PopupSort* create(std::vector<int> keys, int selected, SortDir direction) {
    constexpr const char* NAMES[] = {"rank", "point", "training", "name", "attribute", "type"};
    std::vector<SortParameter> parameters;
    for (const int key : keys) {
        // Captions go by position and not by key, so keys such as 7, 9 and 11 work too. Past the
        // sixth the names start again.
        const std::string name = NAMES[parameters.size() % std::size(NAMES)],
                          path = "2d/common/09_text/btn/battlechara_text_btn_";
        parameters.push_back({key, path + "g_sort_" + name + ".png", path + "p_sort_" + name + ".png"});
    }
    auto* const popup = make<PopupSort>();
    popup->setup(parameters, selected, direction);
    return popup;
}

const Sample sample("PopupSort", [] { return create({0, 1, 2, 3, 4, 5}, 1, SortDir::Ascending); });

// The grid's buttons, row by row from the top.
std::vector<std::vector<Control*>> rows(PopupSort* popup) {
    std::vector<std::vector<Control*>> rows;
    for (const auto& row : popup->layout()->getVariable("center")->getChildren()[0]->getChildren()) {
        // Children come with the lowest row first, so each row is put in front of those already
        // read.
        rows.emplace(rows.begin());
        for (const auto& cell : row->getChildren())
            rows[0].push_back(dynamic_cast<BuilderNode*>(cell.get())->getVariableAs<Control*>("btn"));
    }
    return rows;
}

using PopupSortTest = PartsTest;

}  // namespace

TEST_F(PopupSortTest, FourOrdersStandInASquareOthersInRowsOfThree) {
    const std::pair<int, std::vector<size_t>> cases[] = {{2, {2}}, {3, {3}}, {4, {2, 2}}, {5, {3, 2}}, {8, {3, 3, 2}}};
    for (const auto& [count, expected] : cases) {
        std::vector<size_t> sizes;
        // Only the number of keys matters for the layout, so all of them are 0. Five give rows of
        // 3 and 2, while four give 2 and 2 and not 3 and 1.
        for (const auto& row : rows(create(std::vector<int>(count), 0, SortDir::Descending))) sizes.push_back(row.size());
        EXPECT_EQ(sizes, expected) << count;
    }
}

TEST_F(PopupSortTest, TellsWhatWasChosenUnlessThePlayerGoesBack) {
    for (const char* last : {"decide", "back", "key"}) {
        std::string story;
        // Held here, because the popup is still asked whether it is on stage after it has closed.
        const RefPtr<PopupSort> popup = create({7, 9, 11}, 9, SortDir::Descending);
        popup->decideCallback = [&](int key, SortDir direction) {
            story += std::to_string(key) + (direction == SortDir::Ascending ? " up" : " down");
        };
        popup->open(stage.scene());
        settle();
        const auto buttons = rows(popup)[0];
        // The button of the current key is disabled. Key 9 is the second of three, so that is
        // buttons[1] until the tap on buttons[2] chooses key 11.
        EXPECT_FALSE(buttons[1]->isEnabled());
        tap(buttons[2]);
        settle();
        EXPECT_TRUE(buttons[1]->isEnabled());
        EXPECT_FALSE(buttons[2]->isEnabled());
        tap(popup->layout()->getVariable("ascBtn"));
        settle();
        last == std::string("key") ? pressBack() : tap(popup->layout()->getVariable(last));
        settle();
        // Key 11 and the ascending button give "11 up", written once. Both ways back leave the
        // story empty, though the same choices were made before.
        EXPECT_EQ(story, last == std::string("decide") ? "11 up" : "") << last;
        EXPECT_FALSE(popup->isOnStage()) << last;
    }
}

}  // namespace talvek::parts
