/*
 * Builds a scrolling explanation of a skill from the bottom up. A running height is handed from
 * step to step: the owners and their headline come first, then the detail panel, then the cell at
 * the very top. Only when the sum is known does the content get its final size and go into the
 * scroll view. setSkillLevel() works on the panel and cell that fill() made, so it must come
 * later.
 */
#include "app/parts/skill/SkillRankingSkillDetailContainer.h"

#include <algorithm>

#include "app/parameter/SkillConvertor.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/skill/SkillCell.h"
#include "app/parts/skill/SkillDetail.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "engine/widget/ScrollView.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::master::Skill;

namespace {

constexpr int COLUMNS = 4;
constexpr float COLUMN_WIDTH = 72, ROW_HEIGHT = 75, FIRST_COLUMN = 40;
constexpr float HALF_THUMBNAIL = 32.5f;
constexpr float GAP = 10, MARGIN_TOP = 20;

// Puts the node on top of what is there and tells the new height.
float stack(SceneNode* content, SceneNode* node, float height) {
    // A missing node takes no space, and what follows closes up.
    if (!ASSERTED(node)) return height;
    // Anchored at the middle of its lower edge, so the given height is where the node begins.
    node->setAnchor({0.5f, 0});
    node->setPosition(content->getContentSize().width / 2, height);
    content->addChild(node);
    return height + node->getContentSize().height;
}

// Skills of enemies belong to no character.
bool isLearnable(const Skill* skill) { return skill->skillId / 1000 % 1000 != 0; }

float addOwners(SceneNode* content, const Skill* skill, float height) {
    std::vector<int32_t> ids;
    // Whoever has several ways to learn it is named for each.
    for (const int32_t id : parameter::SkillConvertor::getCharacterIdListFromSkillId(skill->skillId))
        if (std::find(ids.begin(), ids.end(), id) == ids.end()) ids.push_back(id);
    // Rounds up: 4 characters need one row, 5 need two.
    const int count = int(ids.size()), rows = (count + COLUMNS - 1) / COLUMNS;
    // A single row stands in the middle.
    const float left = count < COLUMNS ? content->getContentSize().width / 2 - (count - 1) * COLUMN_WIDTH / 2 : FIRST_COLUMN;
    // In a width of 320, two characters stand at 124 and 196, and a full row at 40, 112, 184 and
    // 256. Rows count from the top, so with five characters the first four are 75 higher than the
    // fifth. A character that is not found leaves its place empty.
    for (int i = 0; i < count; ++i) {
        const auto* const character = rules().findCharacterById(ids[i]);
        auto* const thumbnail = character ? ThumbnailEventCharacter::create() : nullptr;
        if (!thumbnail) continue;
        thumbnail->setCharacter(character);
        thumbnail->setVisibleRareStar(false);
        thumbnail->_isTouchEnabled = false;
        thumbnail->setPosition(left + i % COLUMNS * COLUMN_WIDTH,
                               height + HALF_THUMBNAIL + (rows - 1 - i / COLUMNS) * ROW_HEIGHT);
        content->addChild(thumbnail);
    }
    height += rows * ROW_HEIGHT + GAP;
    return stack(content, BuilderNode::createFromFile("ccbi/parts/common/headline/PartsHeadline.ccbi"), height);
}

}  // namespace

void SkillRankingSkillDetailContainer::openPopup(const Skill* skill, int level) {
    auto* const popup = PopupFrame::create(PopupFrame::PopupType::Large, PopupFrame::ButtonNum::One);
    popup->setTitle("스킬 상세설명");
    popup->setButtonColor(PopupFrame::ButtonType::Center, PopupFrame::ButtonColor::Negative);
    popup->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Close);
    auto* const detail = create();
    // The popup must exist first, because its "_clip" node gives the size of the scroll view that
    // is later placed in it.
    detail->setSkillInfo(popup->layout()->getVariable("_clip"), skill, level);
    if (level > 0) detail->setSkillLevel(level);
    popup->setContent(detail, "_clip");
    popup->open();
}

void SkillRankingSkillDetailContainer::setSkillInfo(const SceneNode* frame, const Skill* skill, int level) {
    if (!ASSERTED(frame) || !ASSERTED(skill)) return;
    SceneNode* const content = SceneNode::create();
    // The width is needed at once, as everything is centred by it; the height follows in fill().
    content->setContentSize({frame->getContentSize().width, 0});
    // Without owners the panel starts at 20, the same height as for enemies.
    fill(frame, skill, level, content, GAP + (isLearnable(skill) ? addOwners(content, skill, GAP) : GAP));
}

void SkillRankingSkillDetailContainer::setSkillInfoForEnemyMonster(const SceneNode* frame, const Skill* skill) {
    if (!ASSERTED(frame) || !ASSERTED(skill)) return;
    SceneNode* const content = SceneNode::create();
    content->setContentSize({frame->getContentSize().width, 0});
    fill(frame, skill, 0, content, 2 * GAP);
    if (_detail) _detail->setSingleButtonMode();
}

void SkillRankingSkillDetailContainer::fill(const SceneNode* frame, const Skill* skill, int level, SceneNode* content,
                                            float height) {
    // Allows the container to be filled again: the old scroll view goes, and both pointers are
    // replaced right after.
    removeAllChildren();
    _detail = SkillDetail::create();
    _cell = SkillCell::create();
    if (!ASSERTED(_detail) || !ASSERTED(_cell)) return;
    height = stack(content, _detail, height);
    _detail->setSkillDetail(skill);
    height = stack(content, _cell, height);
    _cell->setSkillInfo(skill, level);
    _cell->setTouchEnable(false);
    // Has to follow setSkillInfo(), which shows the level's background for levels above 0. It
    // stays hidden until setSkillLevel().
    showMembers(_cell, false, {"levelBg"});

    content->setContentSize({frame->getContentSize().width, height + MARGIN_TOP});
    ScrollView* const view = ScrollView::create(frame->getContentSize(), content);
    view->setBounce(false);
    addChild(view);
}

void SkillRankingSkillDetailContainer::setSkillLevel(int level) {
    if (!ASSERTED(_detail) || !ASSERTED(_cell)) return;
    _detail->setLevel(level);
    // Checks the level given to setSkillInfo(), not the argument, so a cell filled with level 0
    // never shows a level.
    if (_cell->getLevel() > 0) showMembers(_cell, true, {"levelBg"});
}

}  // namespace talvek::parts
