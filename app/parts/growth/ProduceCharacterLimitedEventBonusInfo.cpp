/*
 * Builds a column of lines, each in a cell of its own, and grows with it. Both public ways to add
 * a line go through addLine, which fills a label and hangs it in a new cell from addCell. A cell
 * gets its size when it is added but its height in the column only in onEnter, so lines have to be
 * added before that.
 */
#include "app/parts/growth/ProduceCharacterLimitedEventBonusInfo.h"

#include "app/parameter/master/ThemeEventTables.h"
#include "app/parts/character/ProduceCharacterBonusLabel.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"

namespace talvek::parts {

namespace {
constexpr float ITEM_SCALE = 0.4f;
}

bool ProduceCharacterLimitedEventBonusInfo::init() {
    return BuilderPart::init("ccbi/parts/produceCharacter/ProduceCharacterLimitedEventBonusInfo.ccbi");
}

// The cell takes its height from its background, and the whole block grows by as much. The first,
// third and further odd cells get the dark background, set before the height is read.
BuilderNode* ProduceCharacterLimitedEventBonusInfo::addCell() {
    auto* const cell = BuilderNode::createFromFile("ccbi/parts/produceCharacter/ProduceCharacterLimitedEventBonusInfoCell.ccbi");
    _cells.push_back(cell);
    layout()->addChild(cell);
    if (_cells.size() % 2 == 1) cell->setSpriteTexture("_bg", "2d/produceCharacter/bonus_bg_02_dark.png");
    SceneNode* const ground = cell->getVariable("_bg");
    const Size size(cell->getContentSize().width, ground->getContentSize().height);
    cell->setContentSize(size);
    ground->setPosition(Vec2(size) / 2);
    cell->setPositionX(layout()->getVariable("_endCell")->getPositionX());
    setContentSize({getContentSize().width, getContentSize().height + size.height});
    return cell;
}

BuilderNode* ProduceCharacterLimitedEventBonusInfo::addLine(const std::string& title, const std::string& name,
                                                            const std::string& value) {
    auto* const line = ProduceCharacterBonusLabel::create();
    line->setTitle(title);
    line->layout()->setLabelText("leftLabel", name);
    line->layout()->setLabelText("rightLabel", value);
    addCell()->getVariable("_labelNode")->addChild(line);
    return line->layout();
}

void ProduceCharacterLimitedEventBonusInfo::setThemeEventCharacterEventBonus(
    const parameter::master::ThemeEventCharacterEventBonus* bonus) {
    // eventBonus is a fraction: 0.05 is shown as +5.0%.
    BuilderNode* const line = addLine("[배틀 캐릭터 작성 후]", "획득량", format("+%.1f%%", double(bonus->eventBonus) * 100));
    const SceneNode* const title = line->getVariable("titleLabel");
    Sprite* const item = Sprite::create(bonus->themeEvent->itemImagePath);
    item->setScale(ITEM_SCALE);
    item->setAnchor({0, 0.5f});
    // The picture starts where the title ends, and the name is moved behind it. The content size
    // leaves out the scale, hence the factor ITEM_SCALE below.
    item->setPosition({title->getPositionX() + title->getContentSize().width, title->getPositionY()});
    line->addChild(item);
    line->getVariable("leftLabel")->setPositionX(item->getPositionX() + ITEM_SCALE * item->getContentSize().width);
}

void ProduceCharacterLimitedEventBonusInfo::addProduceCharacterEventScript(BonusType type) {
    addLine("", type == BonusType::Teammate ? "[동료 설정 시]한정 스토리 발생" : "[주인공설정 시]한정 스토리 발생", "");
}

void ProduceCharacterLimitedEventBonusInfo::onEnter() {
    BuilderPart::onEnter();
    updateCellPosition();
}

void ProduceCharacterLimitedEventBonusInfo::updateCellPosition() {
    // Goes from the last cell to the first and adds up the heights. With the end at 10 and two
    // cells of 30, the last stands at 40 and the first at 70, with the title above.
    float y = layout()->getVariable("_endCell")->getPositionY();
    for (auto cell = _cells.rbegin(); cell != _cells.rend(); ++cell) {
        y += (*cell)->getContentSize().height;
        (*cell)->setPositionY(y);
    }
    SceneNode* const title = layout()->getVariable("_titleCell");
    title->setPositionY(y + title->getContentSize().height);
}

}  // namespace talvek::parts
