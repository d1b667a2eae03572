/*
 * Fills a card with a character's picture, names, element, training, level and stars. The
 * character comes either from the master data alone or as one the player has produced; both
 * setters store it and run fill, which takes rarity and maximum level from the player's copy if
 * there is one. Bonuses of a theme event are kept apart, and fill compares them with the
 * character. When the characters change, only a card with a produced one is filled again.
 */
#include "app/parts/common/CharacterInfo.h"

#include <algorithm>

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/event/ThemeEventBonusIcon.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/Events.h"
#include "lib/cc/Listen.h"

namespace talvek::parts {

using parameter::master::Character;

namespace {
constexpr int STAR_COUNT = 6;
constexpr int EVENT_ICON_TAG = 1000;
}  // namespace

void CharacterInfo::onNodeLoaded(SceneNode*, NodeLoader*) {
    _stars = RareStar::create(RareStar::Type::Medium);
    if (SceneNode* const holder = getVariable("star")) holder->addChild(_stars);
    listen(this, event::CHARACTERS_CHANGED, [this] {
        // Before a character is set, _character is null and fill would read through it. A card
        // from the master data alone has nothing of the player's to renew.
        if (_produceCharacter) fill();
    });
}

void CharacterInfo::show(const char* member, bool visible) {
    // Layouts may lack the member; then nothing happens.
    if (SceneNode* const node = getVariable(member)) node->setVisible(visible);
}

void CharacterInfo::setCharacter(const Character* character) {
    if (!ASSERTED(character)) return;
    _character = character;
    // Otherwise fill would take rarity, level and maximum from the produced character shown
    // before.
    _produceCharacter = nullptr;
    fill();
}

void CharacterInfo::setProduceCharacter(const parameter::user::ProduceCharacter* character) {
    if (!ASSERTED(character && character->master)) return;
    _character = character->master;
    _produceCharacter = character;
    fill();
}

void CharacterInfo::fill() {
    const Character& c = *_character;
    setSpriteTexture("_element", gui::util::getElementIconPath(&c));
    setSpriteTexture("_nameBg", gui::util::getElementHeadlinePath(gui::util::HEADLINE_360, &c));
    setSpriteTexture("_characterImage", c.squareThumbnailImagePath);
    setCharacterName(c.name);
    setLabelText("_styleName", c.style ? c.style->name : "");

    const auto* const training = rules().findTrainingById(c.trainingId);
    if (training) setLabelText("_training", training->getName());
    // The pointer serves as the flag: without a training the hiding timeline runs.
    setVisibleSkillfullTraining(training);

    const auto* const own = _produceCharacter;
    // A produced character has a maximum of its own; without one it follows from the rarity.
    setLabelText("_max", "최대%d", own ? own->getMaxLevel() : Character::getMaxLevel(c.rarityType));
    setRarity(own ? own->rarityType : c.rarityType);
    if (own) {
        setLabelText("_level", "%d", own->level);
        setPlus(own->awakenCount);
    }
    // setThemeEvent only stores the bonuses, so it has to be called before the character is set
    // for the icon to appear.
    if (!_eventBonuses.empty()) setThemeEventBonusIcon();
}

void CharacterInfo::setRarity(int rarity) {
    // The stars exist only once the layout has been loaded.
    if (_stars) _stars->setup(rarity, STAR_COUNT);
}

void CharacterInfo::setPlus(int awakenCount) { setLabelText("_plus", "+%d", awakenCount); }
void CharacterInfo::setCharacterName(const std::string& name) { setLabelText("_name", name); }

void CharacterInfo::setVisibleSkillfullTraining(bool visible) {
    runAnimation(visible ? "showSkillfullTraining" : "hideSkillfullTraining");
}

void CharacterInfo::setColorMaxLabel() {
    if (SceneNode* const label = getVariable("_max")) label->setColor(Color3B::GREEN);
}

void CharacterInfo::addArrowMaxLabel() {
    auto* const arrow = createFromFile("ccbi/parts/produceCharacter/animation/ProduceCharacterBonusUpArrow.ccbi");
    SceneNode* const holder = getVariable("component");
    // Each call adds another arrow, so one call per card is enough.
    if (arrow && holder) holder->addChild(arrow);
}

// --- Theme events.

void CharacterInfo::setThemeEvent(const parameter::master::ThemeEvent* event) {
    // Cleared first, so a null event leaves no bonuses of an earlier one.
    _eventBonuses.clear();
    if (!event || !event->event) return;
    _eventBonuses = rules().getThemeEventCharacterEventBonusPtrList(event->event->eventId);
}

void CharacterInfo::setThemeEventBonusIcon() {
    // A character from the master data counts as never awakened.
    const int awakenCount = _produceCharacter ? _produceCharacter->awakenCount : 0;
    const auto found = std::find_if(_eventBonuses.begin(), _eventBonuses.end(), [&](const auto* bonus) {
        // The count has to match exactly: a bonus for 2 awakenings doesn't apply to a character
        // with 3.
        return bonus->characterId == _character->characterId && bonus->awakenCount == awakenCount;
    });
    SceneNode* const holder = getVariable("_eventNode");
    if (!holder) return;
    // Also hides the icon again when the card goes on to a character without a bonus.
    holder->setVisible(found != _eventBonuses.end());
    if (found == _eventBonuses.end()) return;
    // The tag finds the icon of an earlier fill, so a card that is filled repeatedly keeps a
    // single one.
    auto* icon = dynamic_cast<ThemeEventBonusIcon*>(holder->getChildByTag(EVENT_ICON_TAG));
    if (!icon) {
        icon = ThemeEventBonusIcon::create();
        holder->addChild(icon, 0, EVENT_ICON_TAG);
    }
    icon->setCharacterBonus(*found);
}

}  // namespace talvek::parts
