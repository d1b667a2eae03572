/*
 * Builds a cell for one growth step, with its bonuses stacked downwards. The first condition sets
 * the step and its title, further ones only add label sets, `alignment` then fits the cell to
 * their number, and `setActive` marks it as reached or locked.
 */
#include "app/parts/character/CellProduceCharacterBonus.h"

#include "app/parameter/master/CharacterTables.h"
#include "app/parts/character/ProduceCharacterBonusLabelSet.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {
constexpr float MARGIN = 6, TITLE_OFFSET = 10;
}

bool CellProduceCharacterBonus::init() { return BuilderPart::init("ccbi/parts/cell/CellProduceCharacterBonus.ccbi"); }

template <class Condition>
void CellProduceCharacterBonus::add(const Condition* condition) {
    auto* const labels = ProduceCharacterBonusLabelSet::create();
    SceneNode* const place = layout()->getVariable("_bonusLocator");
    if (!ASSERTED(labels) || !ASSERTED(place)) return;
    labels->setParameter(condition);
    // The set is not yet in the list, so the size counts those above it. At a height of 30 the
    // sets lie at 0, -30 and -60; they are taken to be equally high.
    labels->setPosition(0, -labels->getContentSize().height * float(_labelSets.size()));
    place->addChild(labels);
    _labelSets.push_back(labels);
}

void CellProduceCharacterBonus::setCharacterBonusCondition(const CharacterBonusCondition* condition) {
    _step = condition->level;
    layout()->setLabelText("_levelLabel", "Lv.%d", _step);
    add(condition);
}

void CellProduceCharacterBonus::setMainCharacterBonusCondition(const MainCharacterBonusCondition* condition) {
    _step = condition->awakenCount;
    layout()->setLabelText("_levelLabel", "+%d", _step);
    add(condition);
}

void CellProduceCharacterBonus::alignment() {
    SceneNode* const background = layout()->getVariable("_cellBg");
    if (_labelSets.empty() || !ASSERTED(background)) return;
    // The background has room for the first one.
    Size size = background->getContentSize();
    // A background of 50 with three sets of 30 grows to 110, and the cell to 116 with the margin.
    // Growth starts from the present height, so call this once, after the last bonus.
    size.height += float(_labelSets.size() - 1) * _labelSets.front()->getContentSize().height;
    setContentSize({size.width, size.height + MARGIN});
    background->setContentSize(size);
    background->setPositionY(size.height / 2);
    if (SceneNode* const title = layout()->getVariable("_nodeLocator")) title->setPositionY(size.height - TITLE_OFFSET);
}

void CellProduceCharacterBonus::setActive(bool active, bool locked) {
    layout()->setSpriteTexture("_titleBg", std::string(active ? "2d/common/02_headline/common_headline_square_m_w200.png"
                                                              : "2d/common/02_headline/common_headline_square_m_w200_g.png"));
    // `active` wins over `locked`: a step already reached shows no lock.
    showMembers(layout(), locked && !active, {"_lockNode"});
    showMembers(layout(), active, {"_getSprite"});
    // Reads `_step`, so the first condition has to be set before.
    if (locked) layout()->setLabelText("_releasedRarityLabel", "x%d으로 해방", parameter::master::Character::needRarity(_step));
}

}  // namespace talvek::parts
