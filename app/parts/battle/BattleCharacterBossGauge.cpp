/*
 * Fits the common gauge with a boss's layout, name and a button that opens a popup of its skills.
 * It passes its own layout to initWithRef, and the bars and status icons then work as in the base
 * class.
 */
#include "app/parts/battle/BattleCharacterBossGauge.h"

#include "app/parts/battle/BossSkillListContainer.h"
#include "app/parts/battle/CachedLayout.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "lib/Events.h"
#include "lib/cc/Listen.h"

namespace talvek::parts {

namespace {
constexpr auto LAYOUT = "ccbi/parts/battle/BattleCharacterBossGauge.ccbi";
constexpr int ICONS_PER_ROW = 7;
}  // namespace

BattleCharacterBossGauge* BattleCharacterBossGauge::create(const parameter::user::BattleCharacter* character) {
    return make<BattleCharacterBossGauge>(character);
}

bool BattleCharacterBossGauge::init(const parameter::user::BattleCharacter* character) {
    if (!ASSERTED(character) || !initWithRef(createCachedLayout(LAYOUT))) return false;
    _character = character;
    // Replaces the base's row length, which replaceIcons uses to break the icons into rows.
    _iconsPerRow = ICONS_PER_ROW;
    addChild(layout());
    layout()->setLabelText("name", character->name);
    auto* const control = layout()->getVariableAs<Control*>("detailBtn");
    if (ASSERTED(control)) _listener.add(control, [this](Control*, Control::EventType) { showSkills(); });
    return true;
}

void BattleCharacterBossGauge::showSkills() const {
    auto* const popup = PopupFrame::create(PopupFrame::PopupType::Medium, PopupFrame::ButtonNum::One);
    auto* const skills = BossSkillListContainer::create();
    // Both parts are needed; if either is missing the button does nothing.
    if (!popup || !skills) return;
    popup->setTitle("보스 보유 스킬");
    popup->setButtonColor(PopupFrame::ButtonType::Center, PopupFrame::ButtonColor::Negative);
    popup->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Close);
    skills->setBattleCharacter(_character);
    popup->setContent(skills);
    // Closes the popup when the round ends, so it does not stay open over what follows.
    listen(popup, event::ROUND_ENDED, [popup] { popup->close(); });
    popup->open();
}

}  // namespace talvek::parts
