/*
 * Shows one reward, either as a character's card or as a picture with frame and background, and
 * opens the info popup when an item is tapped. setParameter copies the reward, shows one of the
 * two nodes and hides the other, fills it, and then fits the count to the frame. The touch
 * listener set up on loading reads that same copy, so a thumbnail that gets another reward needs
 * no new listener.
 */
#include "app/parts/thumbnail/ThumbnailReward.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/thumbnail/ThumbnailItem.h"
#include "app/parts/thumbnail/ThumbnailProduceCharacter.h"
#include "engine/draw/Sprite.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/widget/Reach.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::master::GiftType;

namespace {

// Further is no tap.
constexpr float TAP_DISTANCE = 8;
// Taken off the frame's width before the count is fitted: a frame 100 wide leaves 88.
constexpr float COUNT_MARGIN = 12;

}  // namespace

ThumbnailReward* ThumbnailReward::create() {
    return dynamic_cast<ThumbnailReward*>(createFromFile("ccbi/parts/thumbnail/ThumbnailReward.ccbi"));
}

void ThumbnailReward::onNodeLoaded(SceneNode*, NodeLoader*) {
    TouchListener* const listener = TouchListener::create();
    listener->onTouchBegan = [this](Touch* touch, Event*) {
        // Each touch starts its own sum, or an earlier drag would spoil the next tap.
        _moveDistance = 0;
        return isTouched(touch->location());
    };
    // Adds up the path and not the distance from the start: 5 to the right and 5 back make 10,
    // which is no tap although the finger is where it began.
    listener->onTouchMoved = [this](Touch* touch, Event*) { _moveDistance += (touch->location() - touch->previous()).length(); };
    listener->onTouchEnded = [this](Touch* touch, Event*) {
        // The last stretch up to the release counts too.
        _moveDistance += (touch->location() - touch->previous()).length();
        const auto* const item = _reward.getItem();
        if (item && _moveDistance < TAP_DISTANCE && touchReaches(this, touch->location())) PopupUtil::showItemInfo(*item);
    };
    Engine::getInstance()->dispatcher()->add(listener, this);
}

void ThumbnailReward::setParameter(GiftType type, int id, int count) {
    Reward reward;
    reward.giftType = type;
    reward.giftId = id;
    reward.count = count;
    setParameter(&reward);
}

void ThumbnailReward::setParameter(const Reward* reward) {
    if (!ASSERTED(reward)) return;
    // A copy, because the listener needs the reward later and the other overload passes a local
    // one.
    _reward = *reward;
    const bool isCharacter = _reward.giftType == GiftType::CHARACTER;
    showMembers(this, isCharacter, {"_stocharaThumbnail"});
    showMembers(this, !isCharacter, {"_itemNode"});
    if (isCharacter)
        showCharacter();
    else
        showItem();

    // This shows the label again for a count above 0, so hideCountLabel has to follow
    // setParameter.
    showMembers(this, _reward.count > 0, {"_countLabel"});
    setLabelText("_countLabel", "x%d", _reward.count);
    SceneNode* const count = getVariable("_countLabel");
    const SceneNode* const frame = getVariable("_frame");
    if (!count || !frame) return;
    // Undoes the squeeze made for an earlier count; otherwise a short "x5" could stay as narrow as
    // a long number before it.
    count->setScaleX(1);
    gui::util::adjustNodeWidth(count, frame->getContentSize().width - COUNT_MARGIN);
}

void ThumbnailReward::showCharacter() {
    auto* const card = getVariableAs<ThumbnailProduceCharacterDecoration*>("_stocharaThumbnail");
    const auto* const character = rules().findCharacterById(_reward.giftId);
    if (!card || !ASSERTED(character)) return;
    card->setCharacter(character);
    // A master character has no level of its own to show, so the element takes the place of the
    // level, type and name that setCharacter filled in.
    card->setElementVisible(true);
}

void ThumbnailReward::showItem() {
    const int rarity = Reward::getRarityType(_reward.giftType, _reward.giftId);
    setSpriteTexture("_frame", gui::util::getThumbnailFramePath(rarity));
    setSpriteTexture("_bg", gui::util::getThumbnailBackgoundPath(rarity));
    auto* const icon = getVariableAs<Sprite*>("_icon");
    if (!icon) return;
    // Whatever was hung on the icon for an earlier reward must not stay on the next picture.
    icon->removeAllChildren();
    if (_reward.giftType != GiftType::ITEM) return icon->setTexture(_reward.getImagePath());
    const auto* const item = rules().findItemById(_reward.giftId);
    if (!ASSERTED(item)) return;
    gui::util::setupItemSprite(icon, item);
    const std::string frame = ThumbnailItem::getAwakeningFrame(item);
    // Has to come after the rarity's frame, which it replaces.
    if (!frame.empty()) setSpriteTexture("_frame", frame);
}

void ThumbnailReward::hideCountLabel() { showMembers(this, false, {"_countLabel"}); }

// Characters, for which the item is hidden, don't react.
bool ThumbnailReward::isTouched(const Vec2& location) const {
    const SceneNode* const item = getVariable("_itemNode");
    // The bounding box is in the space of the item's parent, so the location is converted to that
    // space before the two are compared.
    return _touchEnabled && item && touchReaches(item, location) &&
           item->boundingBox().contains(item->getParent()->toLocal(location));
}

}  // namespace talvek::parts
