/*
 * Fills a popup with one row for each skill discount that concerns a skill or a companion, and
 * with the sum of their rates. Either setSkill or setCharacter starts the work: it builds the list
 * through createListView, appends the rows from makeWidgetBySkillDiscount, and ends with
 * showTotal. Making a row also adds its rate to _totalDiscount, so the total is right only after
 * the last row. Nothing resets that sum or removes the list, so one popup serves one such call.
 */
#include "app/parts/produce/menu/ProduceSkillDiscountList.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/common/CharacterInfo.h"
#include "app/parts/common/ListRows.h"
#include "app/parts/skill/CellDiscountSkill.h"
#include "app/parts/skill/SkillCell.h"
#include "lib/cc/CustomListView.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;

// The character's plate is so much higher than the skill's card.
constexpr float CHARACTER_EXTRA_HEIGHT = 30;

// The row can be larger than the node inside it, because its size is passed separately.
// createListView uses this to make the companion's heading 30 units higher than the node that it
// holds.
Widget* wrap(SceneNode* node, const Size& size) {
    Widget* const row = createHolder(size);
    node->setPosition(0, 0);
    row->addChild(node);
    return row;
}

}  // namespace

bool ProduceSkillDiscountList::init() {
    if (!PopupFrame::init(PopupType::Medium, ButtonNum::One, "ccbi/parts/produce/popup/PartsProduceSkillDiscountList.ccbi"))
        return false;
    setTitle("획득 비법 일람");
    setButton(ButtonType::Center, ButtonSprite::Confirm);
    // The heading stays hidden until createListView has put it into the list as the first item and
    // shows it again.
    showMembers(content(), false, {"_listViewTopNode"});
    return true;
}

void ProduceSkillDiscountList::createListView(bool forSkill) {
    SceneNode* const holder = content()->getVariable("_listViewNode");
    _listView = CustomListView::create();
    _listView->setContentSize(holder->getContentSize());
    _listView->setBounce(true);
    _listView->setSwallowTouches(false);
    holder->addChild(_listView);
    SceneNode* const top = content()->getVariable("_listViewTopNode");
    const Size& size = top->getContentSize();
    _listView->pushBackCustomItem(wrap(top, {size.width, size.height + (forSkill ? 0 : CHARACTER_EXTRA_HEIGHT)}));
    top->setVisible(true);
    showMembers(content(), forSkill, {"_discountLabelNode", "_skillCell"});
    showMembers(content(), !forSkill, {"_characterInfo"});
}

void ProduceSkillDiscountList::setSkill(const master::Skill* skill) {
    createListView(true);
    content()->getVariableAs<SkillCell*>("_skillCell")->setSkillInfo(skill, 0);
    // A skill that has no discount gets no row, and the total then stays at 0%.
    if (const auto* const discount = rules().findSkillDiscountBySkill(skill))
        _listView->pushBackCustomItem(makeWidgetBySkillDiscount(discount));
    showTotal();
}

void ProduceSkillDiscountList::setCharacter(const parameter::user::ProduceCharacter* character) {
    createListView(false);
    auto* const plate = content()->getVariableAs<CharacterInfo*>("_characterInfo");
    plate->setProduceCharacter(character);
    plate->setVisibleRarity(false);
    plate->setVisiblePlus(false);
    const auto& obtainable = thisRun::characters().canGetSkillDiscountList;
    for (const auto* const row : rules().findCharacterSkillDiscountListByCharacterId(character->master->characterId)) {
        const auto* const discount = rules().findSkillDiscount(row->discountId);
        // The comparison is by pointer, so a discount counts only if the run's list holds the very
        // object that rules() returns. The others get no row and add nothing to the total.
        if (std::find(obtainable.begin(), obtainable.end(), discount) != obtainable.end())
            _listView->pushBackCustomItem(makeWidgetBySkillDiscount(discount));
    }
    showTotal();
}

Widget* ProduceSkillDiscountList::makeWidgetBySkillDiscount(const master::SkillDiscount* discount) {
    const auto* const obtained = thisRun::characters().findSkillDiscount(discount->discountId);
    const auto levels = rules().findSkillDiscountDetailPtrList(discount->discountId);
    int shownLevel = 0;
    float rate = 0;
    for (const auto* const level : levels) {
        // Rates add up over the levels reached, and without an obtained discount every level is
        // skipped. With rates of 0.25, 0.125 and 0.125 and level 2 obtained, the sum is 0.375, so
        // the row reads "Lv.2/3" and "37%OFF", the fraction being cut off. With nothing obtained
        // it reads "Lv.0/3" and "0%OFF".
        if (!obtained || level->discountLevel > obtained->discountLevel) continue;
        shownLevel = obtained->discountLevel;
        rate += level->discountRate;
    }
    _totalDiscount += rate;

    BuilderNode* const row = BuilderNode::createFromFile("ccbi/parts/cell/CellSkillDiscountLevel.ccbi");
    row->getVariableAs<CellDiscountSkill*>("_skillDiscount")->setup(discount);
    row->setLabelText("_level", "Lv.%d/%d", shownLevel, int(levels.size()));
    row->setLabelText("_discountLabel", "%d%%OFF", int(rate * 100));
    return wrap(row, row->getContentSize());
}

void ProduceSkillDiscountList::showTotal() { content()->setLabelText("_discountLabel", "%d%%", int(_totalDiscount * 100)); }

}  // namespace talvek::parts
