/*
 * Supplies the cells for characters met in a run, with the bond and strength displays they share.
 * One cell hands a tap on its strength button to its owner, the other answers it itself;
 * `showStrength` reports whether there was anything to show, and the caller words the refusal.
 */
#include "app/parts/produce/menu/ProduceDeckCells.h"

#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/Layers.h"
#include "app/parts/character/PopupBattleCharacterInfo.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/produce/gauge/GaugeAcquaintanceEvaluation.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"

namespace talvek::parts {

using parameter::user::AcquaintanceCharacter;

void showBond(const BuilderNode* layout, const AcquaintanceCharacter* character) {
    layout->getVariableAs<GaugeAcquaintanceEvaluation*>("_partsGaugeAcquaintanceEvaluation")->setData(character, 0);
    auto* const thumbnail = layout->getVariableAs<ThumbnailEventCharacter*>("_partsThumbnailEventcharacter");
    thumbnail->setCharacter(character->getCharacterParam());
    thumbnail->setRareStarVisible(false);
    thumbnail->_isTouchEnabled = false;
}

bool showStrength(const AcquaintanceCharacter& character) {
    // The type decides: only a teammate can be turned into a battle character, and for others
    // nothing is changed or opened.
    const auto* const teammate = dynamic_cast<const parameter::user::Teammate*>(&character);
    if (!teammate) return false;
    parameter::ProduceCharacter& characters = thisRun::characters();
    const int level = characters.getLevel(teammate, thisRun::tournament().getNextMatchBattleType());
    // The popup is given a pointer, so the fighter is stored with the run's characters and not in
    // a local that ends with this function. The next call overwrites it.
    characters.detailBattleCharacter = teammate->toBattleCharacter(level);
    PopupBattleCharacterInfo::show(&characters.detailBattleCharacter, PopupBattleCharacterInfo::OTHER, layer::POPUP_TOP);
    return true;
}

bool ProduceDeckMobCharacterCell::init() {
    if (!BuilderPart::init("ccbi/parts/produce/popup/PartsProduceDeckMobCharacterCell.ccbi")) return false;
    setAnchor({0.5f, 0.5f});
    // Passes the button along so that the owner can check where it is on screen.
    setHandler("_buttonCheckStrength", [this](Control* button, Control::EventType) { call(_strengthCallback, button); });
    return true;
}

void ProduceDeckMobCharacterCell::setOhterCharacterData(const AcquaintanceCharacter* character) { showBond(layout(), character); }

bool ProduceDeckStoCharacterCell::init() {
    return BuilderPart::init("ccbi/parts/produce/popup/PartsProduceDeckStoCharacterCell.ccbi");
}

void ProduceDeckStoCharacterCell::setAcquaintanceCharacterData(const AcquaintanceCharacter* character) {
    // Adds a new thumbnail and gauge at each call, so call it once per cell.
    layout()->getVariable("_nodeThumb")->addChild(_thumbnail = ThumbnailEventCharacter::create());
    _thumbnail->setUserCharacter(character->character);
    auto* const gauge = GaugeAcquaintanceEvaluation::create();
    layout()->getVariable("_nodeGauge")->addChild(gauge);
    gauge->setData(character, 0);
    // Holds the bare pointer, so the character's record must outlive the cell.
    setHandler("_buttonCheckStrength", [character] {
        if (!showStrength(*character)) showAlert("스승의 강함은 확인할 수 없습니다.");
    });
}

void ProduceDeckStoCharacterCell::setThemeEvent(const parameter::master::ThemeEvent* event) {
    // Before the character is set there is no thumbnail, and the call does nothing. A null event
    // leaves the icon as it is.
    if (event && _thumbnail)
        _thumbnail->setLimitedScriptIconVisible(event->hasThemeEventCharacterScript(_thumbnail->getCharacter()->characterId));
}

}  // namespace talvek::parts
