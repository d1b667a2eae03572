/*
 * Shows one acquaintance in a frame and handles taps on it. Loading the layout adds the touch
 * listener; setAcquaintanceCharacter then fills the gauge, face and icons and decides whether the
 * frame can be tapped. The record is kept as a plain pointer and read again at a tap, so it has to
 * outlive its use here. A tap runs _tapCallback if there is one, or else opens the list of skill
 * discounts.
 */
#include "app/parts/produce/gauge/ProduceCharacterEvaluation.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/AcquaintanceCharacter.h"
#include "app/parts/produce/gauge/GaugeAcquaintanceEvaluation.h"
#include "app/parts/produce/menu/ProduceSkillDiscountList.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

namespace master = parameter::master;
using RoleType = master::CharacterGroup::RoleType;

namespace {

constexpr auto SPECIAL_TAG_LAYOUT = "ccbi/parts/produce/training/ProduceTrainingCharacterEvalutionBoostEf.ccbi";
constexpr float TAP_DISTANCE = 5;

}  // namespace

void ProduceCharacterEvaluation::onNodeLoaded(SceneNode*, NodeLoader*) {
    TouchListener* const listener = TouchListener::create();
    listener->onTouchBegan = [this](Touch* touch, Event*) {
        // A frame may be visible itself while a parent is hidden, so the parents are asked too.
        return _tappable && isVisible() && NodeUtil::hasVisibleParents(this) && worldBox().contains(touch->location());
    };
    listener->onTouchEnded = [this](Touch* touch, Event*) {
        // A finger that moved farther is taken for a drag. Moving by 3 and 4 makes a distance of
        // 5, which still counts as a tap.
        if ((touch->location() - touch->start()).length() <= TAP_DISTANCE) tap();
    };
    Engine::getInstance()->dispatcher()->add(listener, this);
}

void ProduceCharacterEvaluation::tap() {
    if (_tapCallback) return call(_tapCallback);
    if (!_character) return;
    auto* const list = ProduceSkillDiscountList::create();
    // The record is captured now, so the list doesn't depend on this frame when its open callback
    // runs.
    list->setOpenCallback([list, record = _character->character] { list->setCharacter(record); });
    list->open();
}

void ProduceCharacterEvaluation::setAcquaintanceCharacter(const AcquaintanceCharacter* character) {
    _character = character;
    // The frame is only hidden; gauge and icons keep their old content until the next character.
    if (!character) return setVisible(false);
    getVariableAs<GaugeAcquaintanceEvaluation*>("_gauge")->setData(character, 0);
    setSpriteTexture("_characterImage", character->getCharacterParam()->squareThumbnailImagePath);
    setEventIconVisible(character->isTrickable());
    // Also bars _tapCallback, so an owner who wants taps on others has to set _tappable after this
    // call.
    _tappable = character->eventCharacterFlg && character->getRoleType() == RoleType::PLAYABLE;
    showFavourite();
    showSpecialTag();
}

void ProduceCharacterEvaluation::showFavourite() {
    const master::Character* const record = _character->getCharacterParam();
    std::string icon;
    // The favourite training comes first. Without one, a MASTER shows the icon of its element, and
    // for other roles the name stays empty and the icon is hidden.
    if (const auto* const favourite = rules().findTrainingById(record->trainingId))
        icon = favourite->getTrainingIcon();
    else if (_character->getRoleType() == RoleType::MASTER)
        icon = gui::util::getElementIconPath(record);
    const bool isShown = _character->eventCharacterFlg && !icon.empty();
    if (isShown) setSpriteTexture("_skillfullTrainingIcon", icon);
    showMembers(this, isShown, {"_skillfullTrainingIcon"});
}

void ProduceCharacterEvaluation::showSpecialTag() {
    const bool hasTag = _character->isSpecialTagEnable();
    // The effect is loaded at the first character with a tag and then kept, shown or hidden as the
    // next ones need it.
    if (hasTag && !_specialTagEffect) {
        _specialTagEffect = BuilderNode::createFromFile(SPECIAL_TAG_LAYOUT);
        if (!ASSERTED(_specialTagEffect)) return;
        getVariable("_spTugFrame")->addChild(_specialTagEffect);
        // The flip is read only when the effect is made, so flipFrameY has to be called before the
        // first character with a tag.
        for (const char* const member : {"_frame", "_frameEf"})
            _specialTagEffect->getVariable(member)->setScaleY(_isFlipped ? -1 : 1);
    }
    if (_specialTagEffect) _specialTagEffect->setVisible(hasTag);
}

void ProduceCharacterEvaluation::flipFrameY() {
    setSpriteTexture("_frame", "2d/produce/training/produce_training_base_character_x1_rev.png");
    _isFlipped = true;
}

void ProduceCharacterEvaluation::runInAnimation() {
    // Without a character the frame stays hidden.
    if (!_character) return;
    runAnimation("in");
    setVisible(true);
}

void ProduceCharacterEvaluation::setEventIconVisible(bool visible) {
    if (_character) showMembers(this, visible, {"_eventIcon"});
}

}  // namespace talvek::parts
