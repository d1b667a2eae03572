/*
 * Picks and fills the popup that lists what an area drops. PopupQuestRewardInformation::create()
 * goes by the kind of area and by whether runes are released; the chosen popup asks quest_drops
 * for its lists and shows them in its own layout. In the tabbed popups initTabs() has to come
 * first, since it loads the layout and stores the scroll layer and fragments that
 * addAwakeningTable() needs later. The event popup has no tabs, and shows its runes only in
 * didOpen().
 */
#include "app/parts/quest/drop/PopupQuestRewardInformation.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/QuestProgress.h"
#include "app/parts/quest/drop/DropCells.h"
#include "app/parts/quest/drop/ExtraAreaRewardPopups.h"
#include "app/parts/reward/ThumbnailLine.h"
#include "app/parts/thumbnail/ThumbnailRune.h"
#include "engine/base/Text.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
using master::QuestArea;
using parameter::DifficultyType;

constexpr auto ITEM_CAPTION = "2d/common/09_text/btn/questDrop_text_btn_g_item.png";
constexpr float NARROW_ROW_GAP = 6, WIDE_ROW_GAP = 10;
constexpr int RUNE_SLOTS = 6, ANY_SLOT_STAGE = 7;
constexpr float SLOT_STEP = 44;

// `extra` follows the rewards, if it isn't null.
void showItems(const BuilderNode* layout, const char* member, const quest_drops::Rewards& rewards,
               const master::Item* extra = nullptr) {
    auto* const line = layout->getVariableAs<ThumbnailLine*>(member);
    if (!ASSERTED(line)) return;
    line->isItemTapEnabled = true;
    line->setParameter(rewards, master::GiftType::ITEM);
    line->addParameter(extra);
    line->setCustomisedLayout();
}

// Null for a stage that the layout has no place for.
ThumbnailRune* findSlot(const BuilderNode* layout, int stageId, int slot) {
    // Stage 3 gives "_runeStage3", whatever the slot. Stage 7 has a thumbnail for each slot, so
    // slot 3 gives "_runeStage73".
    const std::string member =
        stageId == ANY_SLOT_STAGE ? format("_runeStage%d%d", stageId, slot) : format("_runeStage%d", stageId);
    return layout->getVariableAs<ThumbnailRune*>(member.c_str());
}

void emptySlot(ThumbnailRune* thumbnail, int slot) {
    // A thumbnail missing here is asserted, because init() asks for the slots that the layout is
    // meant to have. showSlot() quietly passes over one instead, since its stage number comes from
    // the tables.
    if (!ASSERTED(thumbnail)) return;
    thumbnail->reset(slot);
    thumbnail->_isTouchEnabled = false;
}

// An area may have fewer stages than the layout.
void hideMissingStages(BuilderNode* layout, const QuestArea* area, DifficultyType difficulty) {
    const auto hasStage = [=](int stage) { return rules().findQuestStage(area->questAreaId, difficulty, stage) != nullptr; };
    if (!hasStage(ANY_SLOT_STAGE)) layout->runAnimation("six");
    for (int stage = 1; stage <= RUNE_SLOTS; ++stage) {
        if (hasStage(stage)) continue;
        // The strings from format() live until the end of this statement, so the pointers to them
        // must not be kept any longer.
        showMembers(layout, false, {format("_stageLabel%d", stage).c_str(), format("_runeStage%d", stage).c_str()});
        SceneNode* const row = layout->getVariable("_stageRow");
        // Half a step for each missing stage: without stages 5 and 6 the row moves right by 44,
        // half of the 88 that two slots take up, which centres what is left of them. The move adds
        // to the present position, so a second call on the same layout would shift the row again.
        row->setPositionX(row->getPositionX() + SLOT_STEP / 2);
    }
}

void showSlot(ThumbnailRune* thumbnail, const master::Rune* rune, int slot) {
    if (!thumbnail) return;
    thumbnail->setMasterRune(rune);
    // The picture follows the slot and not the rune, so the one rune of stage 7 appears with six
    // different icons. It is set after setMasterRune() so that this picture is the one that stays.
    thumbnail->setSpriteTexture("_spriteThumbnail", master::Rune::getIconImagePath(slot));
    thumbnail->setVisibleStars(false);
}

}  // namespace

PopupFrame* PopupQuestRewardInformation::create(const QuestArea* area, DifficultyType difficulty) {
    if (!ASSERTED(area)) return nullptr;
    const bool knowsRunes = parameter::user::release_condition::rune();
    switch (area->areaType) {
        case QuestArea::Type::NORMAL:
            // Until runes are released, the plain popup is used, which shows coins in their place.
            if (knowsRunes) return PopupQuestNormalAreaRewardRune::create(area, difficulty);
            return PopupQuestNormalAreaReward::create(area, difficulty);
        case QuestArea::Type::EXTRA: return PopupQuestExtraAreaRewardList::create();
        case QuestArea::Type::EVENT:
            // An event area needs both, released runes and a rune among its rewards at this
            // difficulty; otherwise it gets the plain popup.
            if (knowsRunes && rules().hasQuestAreaRuneReward(area->questAreaId, difficulty))
                return PopupQuestEventRuneReward::create(area);
            return PopupQuestNormalAreaReward::create(area, difficulty);
        case QuestArea::Type::BOOST: return PopupQuestNormalAreaReward::create(area, difficulty);
    }
    (void)ASSERTED(false);
    // Reached only by an areaType outside the cases above, so a caller has to expect null here as
    // well as for a null area.
    return nullptr;
}

std::string PopupQuestRewardInformation::getTitle(const QuestArea& area) {
    return format("드롭 정보 [%s]", area.areaName.c_str());
}

// --- Without runes.

PopupQuestNormalAreaReward* PopupQuestNormalAreaReward::create(const QuestArea* area, DifficultyType difficulty) {
    return make<PopupQuestNormalAreaReward>(area, difficulty);
}

// The area must not be null, as it is read without a check; PopupQuestRewardInformation::create()
// turns null away beforehand.
bool PopupQuestNormalAreaReward::init(const QuestArea* area, DifficultyType difficulty) {
    constexpr Look LOOK{PopupType::Medium, "ccbi/parts/quest/dropReward/PopupQuestNormalAreaReward.ccbi", ITEM_CAPTION,
                        ITEM_CAPTION, NARROW_ROW_GAP};
    const quest_drops::Normal drops = quest_drops::findNormal(area->questAreaId, difficulty);
    if (!initTabs(LOOK, drops.fragments)) return false;
    // Coins stand for the runes, unless they are there anyway.
    const bool hasCoins = std::any_of(drops.items.begin(), drops.items.end(),
                                      [](const master::Reward* item) { return item->giftType == master::GiftType::COIN; });
    const auto* const coins = rules().findItemById(master::Item::COIN_ID);
    // An area with runes but no coin reward gets the coin item at the end of its line. One without
    // runes passes null, even if it has no coins either.
    showItems(content(), "_itemThumbLine", drops.items, drops.hasRunes && !hasCoins ? coins : nullptr);
    hideChat();
    addAwakeningTable();
    return true;
}

// --- With a rune for each stage.

PopupQuestNormalAreaRewardRune* PopupQuestNormalAreaRewardRune::create(const QuestArea* area, DifficultyType difficulty) {
    return make<PopupQuestNormalAreaRewardRune>(area, difficulty);
}

bool PopupQuestNormalAreaRewardRune::init(const QuestArea* area, DifficultyType difficulty) {
    constexpr Look LOOK{PopupType::Large, "ccbi/parts/quest/dropReward/PopupQuestNormalAreaRewardRune.ccbi",
                        "2d/common/09_text/btn/questDrop_text_btn_p_itemMagadama.png",
                        "2d/common/09_text/btn/questDrop_text_btn_g_itemMagadama.png", WIDE_ROW_GAP};
    const quest_drops::RuneSlots drops = quest_drops::findRuneSlots(area->questAreaId, difficulty);
    if (!initTabs(LOOK, drops.fragments)) return false;
    // Empties twelve thumbnails, those of stages 1 to 6 and the six of stage 7, and turns their
    // touch off. The loop after it fills those whose stage has a rune, so it has to come second or
    // its runes would be reset.
    for (int slot = 1; slot <= RUNE_SLOTS; ++slot)
        for (const int stageId : {slot, ANY_SLOT_STAGE}) emptySlot(findSlot(content(), stageId, slot), slot);
    for (const auto& [stageId, rune] : drops.runeOfStage) showStageRune(stageId, rune);
    // Also shown if the stages do name runes but the tables have none of them, because
    // findRuneSlots() leaves those out of the map.
    if (drops.runeOfStage.empty()) content()->setLabelText("_hintLabel", "여기서는 곡옥이 나오지 않습니다.");
    hideMissingStages(content(), area, difficulty);
    showItems(content(), "_characters", drops.items);
    hideChat();
    addAwakeningTable();
    return true;
}

void PopupQuestNormalAreaRewardRune::showStageRune(int stageId, const master::Rune* rune) {
    // Stage 3 fills slot 3. A stage the layout has no place for, such as 8, gets null from
    // findSlot() and is skipped by showSlot().
    if (stageId != ANY_SLOT_STAGE) return showSlot(findSlot(content(), stageId, stageId), rune, stageId);

    auto* const cell = content()->getVariableAs<CellRuneInformation*>("_runeCell");
    if (!ASSERTED(cell)) return;
    cell->setRune(rune);
    // Nothing else here shows the cell, so if the layout starts with it hidden, it stays so for an
    // area whose stage 7 gives no rune.
    cell->setVisible(true);
    for (int slot = 1; slot <= RUNE_SLOTS; ++slot) showSlot(findSlot(content(), stageId, slot), rune, slot);
}

// --- Of an event.

PopupQuestEventRuneReward* PopupQuestEventRuneReward::create(const QuestArea* area) {
    return make<PopupQuestEventRuneReward>(area);
}

bool PopupQuestEventRuneReward::init(const QuestArea* area) {
    if (!PopupFrame::init(PopupType::Large, ButtonNum::One, "ccbi/parts/quest/dropReward/PopupQuestEventRuneReward.ccbi"))
        return false;
    // This popup sets its own title, while the two tabbed ones above leave theirs unset.
    setTitle(PopupQuestRewardInformation::getTitle(*area));
    setButton(ButtonType::Center, ButtonSprite::Confirm);
    // Takes no difficulty, because findEvent() reads the stages of NORMAL.
    const quest_drops::Event drops = quest_drops::findEvent(area->questAreaId);
    // Kept for didOpen(), which builds the rune list from it once the popup is open.
    _runes = drops.runes;
    showItems(content(), "_characters", drops.items);
    return true;
}

void PopupQuestEventRuneReward::didOpen() { showRuneList(content()->getVariable("_container"), _runes); }

}  // namespace talvek::parts
