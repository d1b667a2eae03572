/*
 * Shows what the extra areas drop, in two popups. The first lists the areas, and choosing one
 * opens the second with that area's bands of stages, its runes and its fragments. Both prepare
 * their content in init and finish in didOpen: the first shows its return button there, and the
 * second builds its lists from what init has stored.
 */
#include "app/parts/quest/drop/ExtraAreaRewardPopups.h"

#include "app/parameter/QuestHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/quest/drop/DropCells.h"
#include "app/parts/quest/drop/PopupQuestRewardInformation.h"
#include "engine/base/Text.h"
#include "engine/widget/ListView.h"
#include "lib/Localized.h"

namespace talvek::parts {

namespace {

using parameter::master::QuestArea;

constexpr float LIST_TOP_SPACE = 5;
// From the popup's middle: the corner of the screen where return buttons lie.
constexpr float CLOSE_BUTTON_X = -108, CLOSE_BUTTON_Y = -248, CLOSE_BUTTON_SCALE = 0.8f;
constexpr auto RUNE_CAPTION = "2d/common/09_text/btn/questDrop_text_btn_g_magadama.png";
constexpr float ROW_GAP = 10;
// In the order of the bands, from the lowest stages up. The index of a band picks its label, so
// there may be no more bands than entries here.
constexpr const char* BAND_LABELS[] = {"_lowerDropLabel", "_middleDropLabel", "_higherDropLabel"};

std::string describe(const quest_drops::Band& band) {
    const std::string stages = format("제%d단계〜제%d단계", band.firstStage, band.lastStage);
    const char* const rune = localized(Localized::RUNE);
    // A band without rarities says that no rune drops. Otherwise, stages 1 to 5 with rarities 1 to
    // 3 give "제1단계〜제5단계：☆1〜☆3의", followed by the rune's name and "드롭".
    if (!band.rarities) return format("%s：%s 드롭 없음", stages.c_str(), rune);
    return format("%s：☆%d〜☆%d의 %s 드롭", stages.c_str(), band.rarities->lowest, band.rarities->highest, rune);
}

}  // namespace

// --- All of them.

bool PopupQuestExtraAreaRewardList::init() {
    if (!PopupFrame::init(PopupType::Medium, ButtonNum::One)) return false;
    setTitle("드롭 정보");
    setButton(ButtonType::Center, ButtonSprite::Confirm);
    setButton(ButtonType::Close, ButtonSprite::Back);
    SceneNode* const corner = getButtonNode(ButtonType::Close);
    // Measured from the middle of the layout: in one of 640 by 960 the middle is (320, 480), and
    // the button lands at (212, 232).
    corner->setPosition(Vec2(layout()->getContentSize()) / 2 + Vec2(CLOSE_BUTTON_X, CLOSE_BUTTON_Y));
    corner->setScale(CLOSE_BUTTON_SCALE);
    // Both ways of closing hide the return button, which lies apart from the popup's own buttons;
    // didOpen makes it visible again.
    for (const ButtonType button : {ButtonType::Center, ButtonType::Close})
        setButtonCallback(button, closing([corner] { corner->setVisible(false); }));
    setParameter();
    return true;
}

void PopupQuestExtraAreaRewardList::setParameter() {
    const auto areas = rules().findQuestAreas(QuestArea::Type::EXTRA);
    std::vector<SceneNode*> cells;
    for (const QuestArea* area : areas) {
        auto* const cell = CellQuestExtraAreaInformation::create();
        cell->setArea(area);
        cells.push_back(cell);
    }
    SceneNode* const clip = layout()->getVariable("_clip");
    ListView* const list = createCellList(clip->getContentSize(), LIST_TOP_SPACE, cells);
    // The list of areas is copied into the callback, as the local one ends with this method. Row 1
    // opens areas[0], in step with the blank row that createCellList puts first.
    list->onItemSelected = [areas](ListView*, int row) {
        // The first row is the space at the top.
        if (auto* const popup = PopupQuestExtraAreaReward::create(areas[size_t(row - 1)])) popup->open();
    };
    clip->addChild(list);
}

void PopupQuestExtraAreaRewardList::didOpen() { getButtonNode(ButtonType::Close)->setVisible(true); }

// --- One of them.

PopupQuestExtraAreaReward* PopupQuestExtraAreaReward::create(const QuestArea* area) {
    return make<PopupQuestExtraAreaReward>(area);
}

bool PopupQuestExtraAreaReward::init(const QuestArea* area) {
    constexpr Look LOOK{PopupType::Large, "ccbi/parts/quest/dropReward/PopupQuestExtraAreaReward.ccbi", RUNE_CAPTION,
                        RUNE_CAPTION, ROW_GAP};
    const quest_drops::Extra drops = quest_drops::findExtra(area->questAreaId);
    // Has to succeed before content() is used below, since the tabs bring the layout with the
    // labels.
    if (!initTabs(LOOK, drops.fragments)) return false;
    setTitle(PopupQuestRewardInformation::getTitle(*area));
    // Kept in a member because the drops end with init, while the list of runes is built only in
    // didOpen.
    _runes = drops.runes;
    for (size_t i = 0; i < drops.bands.size(); ++i) content()->setLabelText(BAND_LABELS[i], describe(drops.bands[i]));
    parameter::QuestHelper::updateQuestAwakenRewardNew(area);
    return true;
}

void PopupQuestExtraAreaReward::didOpen() {
    // The container only marks where the list goes: showRuneList takes its size and position and
    // adds the list beside it.
    showRuneList(content()->getVariable("_container"), _runes);
    addAwakeningTable();
}

}  // namespace talvek::parts
