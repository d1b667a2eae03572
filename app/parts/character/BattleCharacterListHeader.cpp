/*
 * Presents the selected fighter and switches between its runes and its skills. Once the layout is
 * loaded, onNodeLoaded adds the skill row and connects the tabs; each selection then passes
 * through setBattleCharacterData, which refreshes all parts of the header and keeps the fighter's
 * id for sharing. A change of runes leads back into the same method. The theme event has to be set
 * before the first fighter.
 */
#include "app/parts/character/BattleCharacterListHeader.h"

#include "app/api/guild/ApiGuild.h"
#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/animation/AnimationRank.h"
#include "app/parts/character/BattleCharacterPages.h"
#include "app/parts/character/BattleCharacterParameterGraph.h"
#include "app/parts/character/EquippedRunes.h"
#include "app/parts/common/SwitchTwoButtons.h"
#include "app/parts/event/ThemeEventBonusIcon.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::user::BattleCharacter;

void BattleCharacterListHeader::onNodeLoaded(SceneNode*, NodeLoader*) {
    _tabs = getVariableAs<SwitchTwoButtons*>("_partsSwitchTwoButtons");
    _skillRow = BattleCharacterSkillTableSimple::create();
    // Without the tabs or the skill row the rest of the setup is skipped, as it uses both.
    if (!ASSERTED(_tabs && _skillRow)) return;
    getVariable("_nodeSkill")->addChild(_skillRow);
    _tabs->setButtonTextSprite("2d/common/09_text/btn/battlechara_text_btn_g_magatama_tab_s.png", true);
    _tabs->setButtonTextSprite("2d/common/09_text/btn/battlechara_text_btn_g_skill_tab_s.png", false);
    _tabs->_callback = [this](bool rune) {
        // The nodes are switched before the owner hears of it. The report is made here and not in
        // changeMode, so an owner that sets the mode itself gets no report from that method.
        changeMode(rune);
        call(modeChangedCallback, rune);
    };
    const bool hasGuild = player().getGuildId() != 0;
    showMembers(this, hasGuild, {"share"});
    // The request needs a guild id, so without a guild the button is hidden and gets no handler.
    if (hasGuild) setHandler("btnShare", [this] { share(); });
}

void BattleCharacterListHeader::changeMode(bool rune) {
    showMembers(this, rune, {"_nodeRune"});
    showMembers(this, !rune, {"_nodeSkill"});
    _tabs->changeSwitch(rune);
}

void BattleCharacterListHeader::setBattleCharacterData(const BattleCharacter* fighter) {
    if (!fighter) return;
    // share sends this id, so it has to follow each fighter shown.
    _userBattleCharacterId = fighter->userBattleCharacterId;
    getVariableAs<BattleCharacterParameterGraph*>("_partsBattleCharacterParameterGraph")->showWithRunes(fighter);
    setLabelText("_labelName", fighter->name);
    setSpriteTexture("_spriteBgElement", gui::util::getElementHeadlinePath(gui::util::HEADLINE_592, fighter->master));
    setSpriteTexture("_spriteElement", gui::util::getElementIconPath(fighter->master));
    getVariableAs<AnimationRank*>("_partsAnimationRank")->runTotalRank(fighter->rank);
    // A fighter without a standing image keeps whatever picture is there.
    if (!fighter->master->standingImagePath.empty()) setSpriteTexture("_spriteStanding", fighter->master->standingImagePath);
    // When the runes change, the whole header is filled again with the fighter handed back,
    // because the graph and the rank are drawn from its data too. A null from there ends at the
    // check above.
    showEquippedRunes(this, *fighter, [this](const BattleCharacter* changed) { setBattleCharacterData(changed); });
    showRuneLock(!fighter->isOtherUserCharacter());
    if (fighter->isOtherUserCharacter()) showMembers(this, false, {"share"});
    _skillRow->setSkillData(fighter);
    if (themeEvent) setThemeEventBonus(fighter->findEventBonusValueByEventId(themeEvent->event->eventId));
}

void BattleCharacterListHeader::showRuneLock(bool isOwn) {
    // The lock concerns only the player's own fighters, and only until the condition for runes is
    // met. On another user's fighter the tab has its normal picture.
    const bool isLocked = isOwn && !parameter::user::release_condition::rune();
    showMembers(this, isLocked, {"_nodeDisableRuneEdit"});
    _tabs->setButtonTextSprite(
        format("2d/common/09_text/btn/battlechara_text_btn_g_magatama_tab_s%s.png", isLocked ? "_lock" : "").c_str(), true);
}

void BattleCharacterListHeader::setThemeEventBonus(float bonus) {
    showMembers(this, bonus > 0, {"_eventNode"});
    if (bonus <= 0) return;
    // The icon is made at the first fighter with a bonus and then reused. Its texture is set only
    // here, so a different themeEvent given later would not change the picture.
    if (!_bonusIcon) {
        _bonusIcon = ThemeEventBonusIcon::create();
        _bonusIcon->setIconTexture(themeEvent);
        getVariable("_eventNode")->addChild(_bonusIcon);
    }
    _bonusIcon->setBonusValue(bonus);
}

void BattleCharacterListHeader::share() {
    api::Guild* const request = api::Guild::create();
    // The answer comes later, when the header may be gone; whileAlive ties the callback to this
    // object, whose label it reads.
    request->_onSuccess = whileAlive(this, [this](const std::string&, VariantValue&) {
        const std::string name = getVariableAs<Label*>("_labelName")->getString();
        PopupUtil::showTextPopup(localized(Localized::CONFIRM), sentence("%s을(를)\n길드 게시판에 공유했습니다.", name.c_str()));
    });
    request->chatSendBattleCharacter(player().getGuildId(), _userBattleCharacterId);
}

void BattleCharacterSortInfo::setSortType(parameter::user::BattleCharacterSortOrder order) {
    layout()->setLabelText("_labelSort", parameter::user::SortAlgorithm::getBattleCharacterSortText(order));
}

}  // namespace talvek::parts
