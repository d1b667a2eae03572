/*
 * Fills two pages about a skill and switches between them. Loading collects the level rows, which
 * setSkillDetail() then fills from two tables, corrections for the text and conditions for the
 * required statuses. setLevel() and showLevelDetail() only recolour those rows, so they belong
 * after setSkillDetail(), which turns the texts black again.
 */
#include "app/parts/skill/SkillDetail.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/produce/ProduceDeckOtherButton.h"
#include "app/parts/skill/SkillTexts.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::master::SkillCondition;

namespace {

// The layout names its rows "lv2" to "lv11", ten in all. Level 1 has no row, since the rows tell
// what further levels add.
constexpr int FIRST_LEVEL = 2, LAST_LEVEL = 11;
constexpr float DETAIL_WIDTH = 86;
constexpr auto NOTHING = "---";
constexpr Color4B GREY{128, 128, 128};

// Pairs each label with the field it shows, so clearing and filling a row go through the same
// list.
constexpr struct {
    const char* member;
    int32_t SkillCondition::*value;
} STATUSES[] = {
    {"strength", &SkillCondition::strength},
    {"agility", &SkillCondition::agility},
    {"dexterity", &SkillCondition::dexterity},
    {"spirit", &SkillCondition::spirit},
};

void setTextColor(const BuilderNode* row, const char* member, const Color4B& color) {
    if (auto* const label = row->getVariableAs<Label*>(member)) label->setTextColor(color);
}

// The first row of the level, or null.
template <class Record>
const Record* findLevel(const std::vector<const Record*>& records, int level) {
    for (const Record* record : records)
        if (record->skillLevel == level) return record;
    return nullptr;
}

// Puts a row into its state without data: the level in black and grey dashes for the text. Filling
// starts from here, so nothing of an earlier skill remains in the labels.
void clearRow(BuilderNode* row, int level) {
    row->setLabelText("level", "Lv.%d", level);
    setTextColor(row, "level", Color4B::BLACK);
    row->setLabelText("detail", std::string(NOTHING));
    setTextColor(row, "detail", GREY);
    for (const auto& status : STATUSES) row->setLabelText(status.member, std::string(NOTHING));
}

}  // namespace

void SkillDetail::onNodeLoaded(SceneNode*, NodeLoader*) {
    for (int level = FIRST_LEVEL; level <= LAST_LEVEL; ++level) {
        auto* const row = getVariableAs<BuilderNode*>(format("lv%d", level).c_str());
        // A row missing from the layout is left out of _levelRows, so later loops never meet a
        // null node.
        if (!ASSERTED(row)) continue;
        clearRow(row, level);
        _levelRows.push_back({level, row, false});
    }
    showPage(true);
    _pageButton = getVariableAs<ProduceDeckOtherButton*>("_partsDeckOtherButton");
    if (!_pageButton) return;
    _pageButton->setButtonTextSprite("2d/quest/skillranking/skillrank_text_btn_status.png", true);
    _pageButton->setButtonTextSprite("2d/quest/skillranking/skillrank_text_btn_lebelbonus.png", false);
    _pageButton->_callback = [this](Control*, Control::EventType) {
        // showPage() flips _showBase, so the button is told the page that is now open, not the one
        // just left.
        showPage(!_showBase);
        _pageButton->changeDeck(_showBase);
    };
}

void SkillDetail::showPage(bool isFirst) {
    _showBase = isFirst;
    showMembers(this, isFirst, {"_baseDetail"});
    showMembers(this, !isFirst, {"_levelDetail"});
}

void SkillDetail::setSkillDetail(const parameter::master::Skill* skill) {
    if (!ASSERTED(skill)) return;
    if (auto* const detail = getVariableAs<Label*>("skillDetail")) detail->setBreakAnywhere(false);
    showSkillTexts(this, skill);
    const auto conditions = rules().findSkillConditions(skill->skillId);
    const auto corrections = rules().findSkillCorrections(skill->skillId);
    for (LevelRow& row : _levelRows) {
        clearRow(row.node, row.level);
        row.isFilled = false;
        const auto* const correction = findLevel(corrections, row.level);
        // Without a correction the row keeps its dashes, even if a condition exists for that
        // level.
        if (!correction) continue;
        setTextColor(row.node, "level", Color4B::WHITE);
        gui::util::setFittingText(row.node, "detail", correction->description, DETAIL_WIDTH);
        setLevelDetailLabelColor(row.level, BLACK);
        const auto* const condition = findLevel(conditions, row.level);
        // The text stays but the statuses keep their dashes, and isFilled stays false, so
        // setLevel() will not dim this row.
        if (!condition) continue;
        for (const auto& status : STATUSES) row.node->setLabelText(status.member, "%d", condition->*status.value);
        row.isFilled = true;
    }
}

// With level 5, filled rows from 6 to 11 are dimmed and rows 2 to 5 are black at full opacity.
void SkillDetail::setLevel(int level) {
    for (const LevelRow& row : _levelRows)
        setLevelDetailLabelColor(row.level, row.isFilled && row.level > level ? DIMMED : BLACK);
}

void SkillDetail::setLevelDetailLabelColor(int level, ColorType color) {
    constexpr uint8_t DIMMED_OPACITY = 100;
    for (const LevelRow& row : _levelRows) {
        if (row.level != level) continue;
        setTextColor(row.node, "detail", color == WHITE ? Color4B::WHITE : Color4B::BLACK);
        SceneNode* const detail = row.node->getVariable("detail");
        // DIMMED is black text at opacity 100 of 255, and BLACK restores 255. WHITE leaves the
        // opacity as it was.
        if (detail && color != WHITE) detail->setOpacity(color == DIMMED ? DIMMED_OPACITY : 255);
    }
}

// Hides the page button as well, so the reader cannot turn back to the first page.
void SkillDetail::showLevelDetail() {
    showMembers(this, false, {"_partsDeckOtherButton"});
    showPage(false);
    for (const LevelRow& row : _levelRows) setLevelDetailLabelColor(row.level, WHITE);
}

void SkillDetail::setSingleButtonMode() {
    if (_pageButton) _pageButton->setSingleButton();
}

}  // namespace talvek::parts
