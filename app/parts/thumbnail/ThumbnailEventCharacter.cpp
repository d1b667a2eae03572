/*
 * Draws the card of a character, either from master data alone or from a player's record, whose
 * level, rarity and awakening then replace the plain values. The deferred setters only note whom
 * to show; draw fills the card once it is on the screen and then tells the callback. When the
 * characters change, reloadView shows the record again and looks up its event bonus anew. The
 * order of calls matters: filling a card shows its stars again, so whoever wants them hidden must
 * do that afterwards.
 */
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/common/RareStarSix.h"
#include "app/parts/event/ThemeEventBonusIcon.h"
#include "app/scene/character/ProduceCharacterDetail.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/Events.h"
#include "lib/cc/Listen.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::user::EventCharacterSortOrder;

namespace {

constexpr auto RARITY5_FILE_PATH = "ccbi/parts/thumbnail/ThumbnailEventCharacter_Rarity5.ccbi";
constexpr auto RARITY6_FILE_PATH = "ccbi/parts/thumbnail/ThumbnailEventCharacter_Rarity6.ccbi";
constexpr auto EMPTY_BACKGROUND_IMAGE = "2d/common/thumnail/chara/common_thumnail_chara_1.png";
constexpr auto NO_TRAINING_IMAGE = "2d/common/13_icon/common_icon_attribute_master.png";
constexpr auto AM_IMAGE = "2d/common/13_icon/produce_preparation_icon_am.png";
constexpr auto PM_IMAGE = "2d/common/13_icon/produce_preparation_icon_pm.png";
constexpr auto LIMITED_STORY_IMAGE = "2d/eventBase/theme/icon_themeEvent_limitedStory.png";
constexpr float NAME_GAP = 2, NAME_WIDTH = 64;
// Where the training icon goes when the level is shown with it.
constexpr float TRAINING_X_BESIDE_LEVEL = 51;
// Between a supporter's badge and the eyes.
constexpr float LIMITED_STORY_Y = -11;
// The first two find a mark among the children of "_eventNode" again, so that it is created once
// and reused.
constexpr int EVENT_BONUS_TAG = 100, LIMITED_STORY_TAG = 101, BLINK_ACTION_TAG = 20171004;

// One round waits for 1, fades to opacity 0 over 1 and back to 255 over 1, so it lasts 3 in all,
// and then starts over.
Action* blink() {
    Action* const action = Repeat::create(Sequence::create(
        {Delay::create(1), EaseOut::create(FadeTo::create(1, 0), 2), EaseIn::create(FadeTo::create(1, 255), 2)}));
    action->setTag(BLINK_ACTION_TAG);
    return action;
}

}  // namespace

ThumbnailEventCharacter* ThumbnailEventCharacter::create() {
    return dynamic_cast<ThumbnailEventCharacter*>(createFromFile(THUMBNAIL_EVENT_CHARACTER_CCB_FILE_NAME));
}

void ThumbnailEventCharacter::onNodeLoaded(SceneNode*, NodeLoader*) {
    // Must be read before setVisibleNameNode, which changes the content size and builds on this
    // height.
    _loadedHeight = getContentSize().height;
    setVisibleNameNode(false);
    resetCharacterData();
    listen(this, event::CHARACTERS_CHANGED, [this] { reloadView(); });
}

void ThumbnailEventCharacter::onEnter() {
    ThumbnailBase::onEnter();
    // Presses are animated from this scale, so a scale should be set before the thumbnail enters
    // the scene.
    _defaultScale = getScale();
}

// --- Who it shows.

void ThumbnailEventCharacter::resetCharacterData() {
    // The pending pair goes too, otherwise the next draw would fill the emptied card again.
    _character = _pendingCharacter = nullptr;
    _produceCharacter = _pendingProduceCharacter = nullptr;
    showMembers(this, false,
                {"_name", "_thumbnailImage", "_element", "_style", "_partsRareStarSix", "levelNode", "_mask", "_leader",
                 "_iconNumber", "_supportBadge", "_select", "_skillfulTraining", "awakenCount", "followBadge"});
    showMembers(this, true, {"plusIcon"});
    setSpriteTexture("_bg", std::string(EMPTY_BACKGROUND_IMAGE));
    // Rarity 0 has neither of the two effects, so those already loaded are hidden and paused.
    setRarityFrame(0);
    runAnimation("default");
}

void ThumbnailEventCharacter::setCharacter(const Character* character) {
    // Stored even when null, which showRecord checks before it reads the training.
    _character = character;
    runAnimation("default");
    if (!ASSERTED(character)) return;
    setSpriteTexture("_thumbnailImage", character->btnImagePath);
    showMembers(this, true, {"_thumbnailImage"});
    showMembers(this, false, {"plusIcon"});
    gui::util::setFittingText(this, "_name", character->name, NAME_WIDTH);
    setSpriteTexture("_element", gui::util::getElementIconPath(character));
    if (character->style) setLabelText("_style", character->style->name + "타입");
    setSpriteTexture("_bg", gui::util::getProduceThumbnailBgPath(character));
    // The rarity from the master data. For a player's character showRecord overwrites it right
    // after with the record's own.
    setRarity(character->rarityType);
}

void ThumbnailEventCharacter::setUserCharacter(const ProduceCharacter* record) {
    if (!ASSERTED(record)) return;
    _produceCharacter = record;
    gui::util::setFittingText(this, "_userName", record->userName, NAME_WIDTH);
    showRecord();
}

// Used for the first filling and for each refresh. setCharacter has to come first: it sets
// _character, which the training needs, and a rarity that the record's must replace.
void ThumbnailEventCharacter::showRecord() {
    setCharacter(_produceCharacter->master);
    setLevel(_produceCharacter->level);
    setRarity(_produceCharacter->rarityType);
    setAwakenCount(_produceCharacter->awakenCount);
    if (_character) setTraining(_character->trainingId);
}

void ThumbnailEventCharacter::reloadView() {
    if (!_produceCharacter) {
        // resetCharacterData forgets who is waiting to be shown. The two are carried past it, so a
        // card in a long list that hasn't been seen yet is still filled later.
        const Character* const pending = _pendingCharacter;
        const ProduceCharacter* const pendingRecord = _pendingProduceCharacter;
        resetCharacterData();
        _pendingCharacter = pending;
        _pendingProduceCharacter = pendingRecord;
        return;
    }
    showRecord();
    if (!_themeEventBonus || !_themeEventBonus->themeEvent || !_character) return;
    // The bonus depends on the awakening count, which may just have grown, so the stored one could
    // be out of date.
    setThemeEventBonus(
        _themeEventBonus->themeEvent->findThemeEventCharacterEventBonus(_character->characterId, _produceCharacter->awakenCount));
}

void ThumbnailEventCharacter::setCharacterDeferred(const Character* character, FilledCallback callback) {
    _pendingCharacter = character;
    _pendingProduceCharacter = nullptr;
    _deferredCallback = std::move(callback);
}

void ThumbnailEventCharacter::setUserCharacterDeferred(const ProduceCharacter* record, FilledCallback callback) {
    // Clears the pending record, which is why that is set only afterwards. A null record leaves
    // nothing pending, and draw then fills nothing.
    setCharacterDeferred(record ? record->master : nullptr, std::move(callback));
    _pendingProduceCharacter = record;
}

void ThumbnailEventCharacter::draw(Renderer* renderer, const Mat4& transform, unsigned flags) {
    // Once filled, nothing is pending any more and the screen test is skipped in later frames.
    if (_pendingCharacter && renderer->isOnScreen(transform, getContentSize())) fillPending();
    ThumbnailBase::draw(renderer, transform, flags);
}

void ThumbnailEventCharacter::fillPending() {
    // The record wins if there is one, as it brings its master character along.
    if (_pendingProduceCharacter)
        setUserCharacter(_pendingProduceCharacter);
    else
        setCharacter(_pendingCharacter);
    _pendingCharacter = nullptr;
    _pendingProduceCharacter = nullptr;
    // Called last: the callback finds a complete card, and a new deferred character that it sets
    // isn't wiped by the lines above.
    call(_deferredCallback, this);
}

// --- Touches.

void ThumbnailEventCharacter::thumbnailTapEvent(RefCounted*, const Vec2& location, TapCase tapCase) {
    animatePress(this, _defaultScale, tapCase);
    if (tapCase == TAP) call(_tapCallback, this, location);
    if (tapCase != LONG_TAP) return;
    // A callback replaces the details instead of adding to them. Without either a callback or a
    // record, a long tap only animates.
    if (_longTapCallback) return _longTapCallback(this, location);
    if (_produceCharacter) openDetail(_produceCharacter);
}

void ThumbnailEventCharacter::openDetail(const ProduceCharacter* character) { scene::ProduceCharacterDetail::pushOwn(character); }

// --- Values.

void ThumbnailEventCharacter::setRarity(int rarity) {
    if (auto* const stars = getVariableAs<RareStarSix*>("_partsRareStarSix")) {
        stars->setRarity(rarity, false);
        // Shows the stars even if they were hidden before, so setRareStarVisible(false) lasts only
        // until the next rarity is set, also through reloadView.
        stars->setVisible(true);
    }
    setRarityFrame(rarity);
}

void ThumbnailEventCharacter::setRarityFrame(int rarity) {
    setSpriteTexture("_frame", gui::util::getThumbnailFramePath(rarity));
    // Rarities 4 and 5 share one effect and 6 has its own; the rest show just the frame.
    showRarityEffect(_rarity5Effect, RARITY5_FILE_PATH, rarity == 4 || rarity == 5);
    showRarityEffect(_rarity6Effect, RARITY6_FILE_PATH, rarity == 6);
}

// Loads an effect the first time it is needed and keeps it in the member passed by reference. If a
// card goes from 5 to 6, the first effect is hidden and paused and the second one loaded; going
// back to 5 reuses the first.
void ThumbnailEventCharacter::showRarityEffect(RefPtr<BuilderNode>& effect, const char* layoutFile, bool visible) {
    SceneNode* const place = getVariable("_nodeRarityEffect");
    if (!effect && visible && place) {
        effect = createFromFile(layoutFile);
        if (effect) place->addChild(effect);
    }
    if (!effect) return;
    effect->setVisible(visible);
    if (visible)
        effect->resume(true);
    else
        effect->pause(true);
}

std::string ThumbnailEventCharacter::getTrainingImage(int trainingId) {
    const auto* const training = rules().findTrainingById(trainingId);
    return training ? training->thumbnailImagePath : NO_TRAINING_IMAGE;
}

void ThumbnailEventCharacter::setVisibilityBySortOrder(EventCharacterSortOrder order) {
    // Everything a sort order can show is hidden first, so nothing is left from the previous
    // order. The stars aren't among it and keep their state, except that AmPm turns them on.
    showMembers(this, false, {"_name", "levelNode", "_skillfulTraining", "awakenCount", "_style", "_element"});
    if (_timeIcon) _timeIcon->setVisible(false);
    switch (order) {
        case EventCharacterSortOrder::Rarity:
        case EventCharacterSortOrder::Use: return showMembers(this, true, {"levelNode"});
        case EventCharacterSortOrder::SpecialtyTraining: return showMembers(this, true, {"_skillfulTraining"});
        case EventCharacterSortOrder::Level:
        case EventCharacterSortOrder::Bonus: return showMembers(this, true, {"levelNode", "awakenCount"});
        case EventCharacterSortOrder::Name: return showMembers(this, true, {"_name"});
        case EventCharacterSortOrder::Type: return showMembers(this, true, {"_style"});
        case EventCharacterSortOrder::Attribute: return showMembers(this, true, {"_element"});
        case EventCharacterSortOrder::AmPm:
            // The time icon isn't part of the layout but made on demand, so it can't be switched
            // by name like the others.
            setVisibleTime(true);
            return showMembers(this, true, {"_partsRareStarSix", "levelNode"});
        case EventCharacterSortOrder::Character:
        // These two orders have no value to show, and the card stays without one.
        case EventCharacterSortOrder::OwnerType: return;
    }
}

void ThumbnailEventCharacter::showLevelAndTraining() {
    showMembers(this, true, {"levelNode", "_skillfulTraining"});
    // The icon stays at this place afterwards; hiding and showing it again doesn't move it back.
    if (SceneNode* const training = getVariable("_skillfulTraining")) training->setPositionX(TRAINING_X_BESIDE_LEVEL);
}

void ThumbnailEventCharacter::setVisibleTranining(bool visible) { showMembers(this, visible, {"_skillfulTraining"}); }
void ThumbnailEventCharacter::setRareStarVisible(bool visible) { showMembers(this, visible, {"_partsRareStarSix"}); }

// The icon is made when first shown, and hiding one that was never made does nothing. Its picture
// is chosen only here, so call this again after another character has been set.
void ThumbnailEventCharacter::setVisibleTime(bool visible) {
    SceneNode* const place = getVariable("_awakenCountNode");
    if (!_timeIcon && visible && place) {
        _timeIcon = Sprite::create();
        _timeIcon->setAnchor({1, 1});
        _timeIcon->setPositionY(6);
        place->addChild(_timeIcon);
    }
    if (!_timeIcon) return;
    if (_character) _timeIcon->setTexture(_character->isAM() ? AM_IMAGE : PM_IMAGE);
    // Without a character there is no time to tell, so the icon stays hidden even if asked for.
    _timeIcon->setVisible(visible && _character);
}

void ThumbnailEventCharacter::setVisibleNameNode(bool visible) {
    SceneNode* const name = getVariable("_nameNode");
    SceneNode* const card = getVariable("_targetNode");
    if (!name || !card) return;
    // Room for the name below the card. With a name 16 high and a loaded height of 80, the card
    // moves up by 18 and the thumbnail becomes 98 high; hidden, they return to 0 and 80. Starting
    // from _loadedHeight keeps repeated calls from adding up.
    const float height = visible ? name->getContentSize().height + NAME_GAP : 0;
    name->setVisible(visible);
    card->setPositionY(height);
    setContentSize({getContentSize().width, height + _loadedHeight});
}

// --- Marks.

void ThumbnailEventCharacter::setBlackCharacter() {
    // Only the picture's outline counts: it takes away what lies below.
    constexpr BlendMode SILHOUETTE{0, 771};
    if (auto* const image = getVariableAs<Sprite*>("_thumbnailImage")) image->setBlend(SILHOUETTE);
    // The stars would give away the rarity. Setting a character shows them again, so this belongs
    // after it.
    setRareStarVisible(false);
}

void ThumbnailEventCharacter::setMaskVisible(bool visible, const std::string& text) {
    showMembers(this, visible, {"_mask"});
    setLabelText("_maskKindText", text);
}

void ThumbnailEventCharacter::setLeaderVisible(bool visible) { showMembers(this, visible, {"_leader"}); }
void ThumbnailEventCharacter::setSelectVisible(bool visible) { showMembers(this, visible, {"_select"}); }

void ThumbnailEventCharacter::setNumber(int number) {
    ASSERTED(number <= 6 && number >= 1);
    // The number becomes part of the file name: 3 gives "icon_check_number_3.png".
    setSpriteTexture("_iconNumber", "2d/common/icon/icon_check_number_%d.png", number);
}

void ThumbnailEventCharacter::setThemeEventBonus(const parameter::master::ThemeEventCharacterEventBonus* bonus) {
    // Remembered even if the layout has no place for the mark, since reloadView takes the event
    // from it.
    _themeEventBonus = bonus;
    SceneNode* const place = getVariable("_eventNode");
    if (!place) return;
    // Both marks share this node, so a null bonus hides the limited story's mark as well.
    place->setVisible(bonus);
    if (!bonus) return;
    auto* icon = dynamic_cast<ThemeEventBonusIcon*>(place->getChildByTag(EVENT_BONUS_TAG));
    if (!icon) {
        place->addChild(icon = ThemeEventBonusIcon::create(), 0, EVENT_BONUS_TAG);
        icon->setAnchor({0.5f, 0.5f});
    }
    icon->setCharacterBonus(bonus);
    icon->runAnimation();
    showEventMark(EVENT_BONUS_TAG);
}

void ThumbnailEventCharacter::setLimitedScriptIconVisible(bool visible) {
    SceneNode* const place = getVariable("_eventNode");
    if (!place) return;
    // Hides the whole node, and with it a bonus icon that may be there.
    place->setVisible(visible);
    if (!visible) return;
    SceneNode* icon = place->getChildByTag(LIMITED_STORY_TAG);
    if (!icon) {
        icon = Sprite::create(LIMITED_STORY_IMAGE);
        icon->setPositionY(LIMITED_STORY_Y);
        place->addChild(icon, 0, LIMITED_STORY_TAG);
    }
    // A reused icon may still be blinking; a second action on top would disturb the fade.
    if (icon->actionCount() == 0) icon->runAction(blink());
    showEventMark(LIMITED_STORY_TAG);
}

void ThumbnailEventCharacter::showEventMark(int tag) {
    // Goes by tag over all children of the node. Both callers have made sure that the node exists.
    for (const auto& mark : getVariable("_eventNode")->getChildren()) mark->setVisible(mark->getTag() == tag);
}

}  // namespace talvek::parts
