/*
 * Shows a fighter's small face alone or inside larger layouts that add to it. A record goes
 * inwards: the deck hands it to the decoration, which keeps a copy, fills its own labels and rank
 * and hands it to the face. Taps come back outwards through the callbacks that the decoration and
 * the talk place on their inner face when they are set up. The inner parts are found by their
 * names in the layout. Owners should therefore set the callbacks of the decoration or the talk,
 * since replacing those of the inner face cuts the way out.
 */
#include "app/parts/thumbnail/ThumbnailBattleCharacterSmall.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/animation/AnimationRank.h"
#include "app/parts/event/ThemeEventBonusIcon.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::user::BattleCharacter;
using parameter::user::BattleCharacterSortOrder;

namespace {

constexpr auto BLANK_IMAGE = "2d/common/06_thumbnail/common_thumbnail_battlecharacter_blank.png";
constexpr auto NO_IMAGE = "2d/common/ui_dummy.png";
constexpr int EVENT_BONUS_TAG = 100;

// Null if the file gives no node or its root isn't a `Part`.
template <class Part>
Part* load(const char* layoutFile) {
    return dynamic_cast<Part*>(BuilderNode::createFromFile(layoutFile));
}

// The rank is a node of the surrounding layout, not of the face. It is taken from the record as it
// stands and not worked out here.
void runRank(const BuilderNode* layout, const BattleCharacter& record) {
    if (auto* const rank = layout->getVariableAs<AnimationRank*>("_partsAnimationRank")) rank->runTotalRank(record.rank);
}

}  // namespace

// --- The face.

ThumbnailBattleCharacterSmall* ThumbnailBattleCharacterSmall::createFromCCB() {
    return load<ThumbnailBattleCharacterSmall>("ccbi/parts/thumbnail/ThumbnailBattleCharacterSmall.ccbi");
}

void ThumbnailBattleCharacterSmall::setCharacter(const parameter::master::Character* character, int totalRankId) {
    if (!character) return setBlankCharacter();
    // With a rank of 0 the frame is hidden and keeps its texture; from 1 on it is shown, and the
    // element and rank choose the picture.
    showMembers(this, totalRankId >= 1, {"_spriteFrame"});
    if (totalRankId >= 1 && character->element) {
        const auto element = character->element->elementType;
        setSpriteTexture("_spriteFrame", gui::util::getBattleCharacterFrameSpritePath(element, totalRankId, false));
    }
    setSpriteTexture("_spriteThumbnail", character->battleThumbnailImagePath);
    setSpriteTexture("_spriteElementType", gui::util::getElementIconPath(character));
    setCharacterName(character->name);
}

void ThumbnailBattleCharacterSmall::setUserCharacter(const BattleCharacter* record, int totalRankId) {
    if (!record) return setBlankCharacter();
    setCharacter(record->master, totalRankId);
    // Has to follow `setCharacter`, which writes the master's name into the same label.
    setCharacterName(record->name);
}

void ThumbnailBattleCharacterSmall::setBlankCharacter() {
    // The blank picture goes into the frame's sprite, while the face and the element get the dummy
    // image.
    setSpriteTexture("_spriteFrame", std::string(BLANK_IMAGE));
    setSpriteTexture("_spriteThumbnail", std::string(NO_IMAGE));
    setSpriteTexture("_spriteElementType", std::string(NO_IMAGE));
    setCharacterName("");
}

void ThumbnailBattleCharacterSmall::setThemeEventBonus(const parameter::master::ThemeEvent* event, float value) {
    SceneNode* const place = getVariable("_eventNode");
    if (!place) return;
    auto* icon = dynamic_cast<ThemeEventBonusIcon*>(place->getChildByTag(EVENT_BONUS_TAG));
    // The event matters only on the call that makes the icon; later calls change the value alone.
    if (!icon) {
        place->addChild(icon = ThemeEventBonusIcon::create(), 0, EVENT_BONUS_TAG);
        icon->setIconTexture(event);
    }
    icon->setBonusValue(value);
}

void ThumbnailBattleCharacterSmall::thumbnailTapEvent(RefCounted*, const Vec2& location, TapCase tapCase) {
    // The whole thumbnail shrinks and comes back to a scale of 1, so a different size belongs on a
    // node above it.
    animatePress(this, 1, tapCase);
    // A press and its release only animate; the callbacks hear of finished taps, short or long.
    if (tapCase == TAP) call(_tapCallback, this, location);
    if (tapCase == LONG_TAP) call(_longTapCallback, this, location);
}

// --- With values.

ThumbnailBattleCharacterSmallDecoration* ThumbnailBattleCharacterSmallDecoration::createFromCCB() {
    return load<ThumbnailBattleCharacterSmallDecoration>("ccbi/parts/thumbnail/ThumbnailBattleCharacterSmallDecoration.ccbi");
}

// Null if the layout has no such part, which the callers here check.
ThumbnailBattleCharacterSmall* ThumbnailBattleCharacterSmallDecoration::getThumbnail() const {
    return getVariableAs<ThumbnailBattleCharacterSmall*>("_partsThumbnailBattleCharacterSmall");
}

void ThumbnailBattleCharacterSmallDecoration::onNodeLoaded(SceneNode*, NodeLoader*) {
    auto* const thumbnail = getThumbnail();
    if (!thumbnail) return;
    // The owner's callback is looked up at the moment of the tap, so it may be set or changed
    // after loading. It gets a pointer to the copy in this node, whose content changes with the
    // next `setCharacter`; whoever needs the fighter for longer has to copy it.
    thumbnail->_tapCallback = [this](auto*, const Vec2&) { call(_tapCallback, &_battleCharacter); };
    thumbnail->_longTapCallback = [this](auto*, const Vec2&) {
        // A callback of the owner takes the place of the details entirely.
        if (_longTapCallback) return _longTapCallback(&_battleCharacter);
        // Before the first `setCharacter` the copy has no master, and a long tap does nothing.
        if (_battleCharacter.master) openDetail(_battleCharacter);
    };
}

void ThumbnailBattleCharacterSmallDecoration::openDetail(const BattleCharacter& character) {
    auto* const argument = scene::createArgument<scene::BattleCharacterDetailArgument>();
    argument->battleCharacter = player().findBattleCharacterById(character.userBattleCharacterId);
    // The scene gets a shared copy of its own, because the thumbnail that holds `character` may be
    // gone while the details are still open.
    if (!argument->battleCharacter) argument->sharedBattleCharacter = std::make_shared<BattleCharacter>(character);
    scene::Manager::getInstance()->pushScene("BattleCharacterDetail", argument);
}

void ThumbnailBattleCharacterSmallDecoration::setCharacter(const BattleCharacter* record) {
    // Without a record or master the fighter before stays, both in the copy and on screen.
    if (!ASSERTED(record) || !ASSERTED(record->master)) return;
    _battleCharacter = *record;
    if (auto* const thumbnail = getThumbnail()) thumbnail->setUserCharacter(record, record->rank);
    runRank(this, *record);
    // Both labels are filled whatever the order, so `setVisibilityBySortOrder` can switch between
    // them without the record. A fighter without a style leaves the old text.
    if (record->master->style) setLabelText("_labelType", record->master->style->name + "타입");
    setLabelText("_labelExp", "총 획득P: %d", record->experiencePoint);
}

void ThumbnailBattleCharacterSmallDecoration::setVisibilityBySortOrder(BattleCharacterSortOrder order) {
    // `Type` shows the style, the other orders up to `Character` show the points, and those beyond
    // show neither.
    const bool isKnown = order <= BattleCharacterSortOrder::Character;
    showMembers(this, isKnown && order == BattleCharacterSortOrder::Type, {"_labelType"});
    showMembers(this, isKnown && order != BattleCharacterSortOrder::Type, {"_labelExp"});
}

void ThumbnailBattleCharacterSmallDecoration::setLeader(bool isLeader) { showMembers(this, isLeader, {"_spriteLeaderBadge"}); }

void ThumbnailBattleCharacterSmallDecoration::setThemeEventBonus(const parameter::master::ThemeEvent* event, float value) {
    if (auto* const thumbnail = getThumbnail()) thumbnail->setThemeEventBonus(event, value);
}

void ThumbnailBattleCharacterSmallDecoration::setVisibleEventNode(bool visible) {
    // The event node belongs to the layout of the inner face, so it is looked up there and not in
    // this one.
    if (const auto* const thumbnail = getThumbnail()) showMembers(thumbnail, visible, {"_eventNode"});
}

// --- In a deck.

void ThumbBattleCharacterCompDeck::isSellMode(bool sell) {
    showMembers(this, !sell, {"_ccbNodeSelectFrame"});
    showMembers(this, sell, {"_spriteCheck"});
}

ThumbnailBattleCharacterSmallDeck* ThumbnailBattleCharacterSmallDeck::createFromCCB() {
    return load<ThumbnailBattleCharacterSmallDeck>("ccbi/parts/thumbnail/ThumbnailBattleCharacterSmallDeck.ccbi");
}

ThumbnailBattleCharacterSmallDecoration* ThumbnailBattleCharacterSmallDeck::getThumbnail() const {
    return getVariableAs<ThumbnailBattleCharacterSmallDecoration*>("_partsThumbnailBattleCharacterSmallDecoration");
}

void ThumbnailBattleCharacterSmallDeck::setCharacter(const BattleCharacter* record) {
    if (auto* const thumbnail = getThumbnail()) thumbnail->setCharacter(record);
}

void ThumbnailBattleCharacterSmallDeck::setSelected(bool selected, bool sellMode) {
    auto* const frame = getVariableAs<ThumbBattleCharacterCompDeck*>("_partsThumbBattleCharacterCompDeck");
    if (!frame) return;
    frame->setVisible(selected);
    // Set even while the frame is hidden, so the right mark is there once it appears.
    frame->isSellMode(sellMode);
}

// --- In a talk.

bool ThumbnailBattleCharacterSmallTalk::init() {
    // Comes first, since `layout()` is used from here on.
    if (!BuilderPart::init("ccbi/parts/thumbnail/ThumbnailBattleCharacterSmallTalk.ccbi")) return false;
    setAnchor({0.5f, 0.5f});
    // Puts the layout in the middle of the part: at (60, 50) for a size of 120 by 100.
    layout()->setPosition(Vec2(getContentSize()) / 2);
    auto* const thumbnail = layout()->getVariableAs<ThumbnailBattleCharacterSmall*>("_partsThumbnailBattleCharacterSmall");
    // A part without a face fails here, which is why `setCharacter` uses the face without a check.
    if (!ASSERTED(thumbnail)) return false;
    // The id is read when the tap comes, so it is that of the latest fighter. An empty place
    // reports its taps too, with 0 if there was no record.
    thumbnail->_tapCallback = [this](auto*, const Vec2&) { call(_tapCallback, _userBattleCharacterId); };
    thumbnail->_longTapCallback = [this](auto*, const Vec2&) { call(_longTapCallback, _userBattleCharacterId); };
    return true;
}

void ThumbnailBattleCharacterSmallTalk::setCharacter(const BattleCharacter* record) {
    // Only ids above 0 count as a fighter. For anything else the blank node is shown, the rank is
    // hidden and the face is cleared.
    const bool isSomebody = record && record->userBattleCharacterId > 0;
    _userBattleCharacterId = record ? record->userBattleCharacterId : 0;
    auto* const thumbnail = layout()->getVariableAs<ThumbnailBattleCharacterSmall*>("_partsThumbnailBattleCharacterSmall");
    showMembers(layout(), !isSomebody, {"_nodeBlank"});
    showMembers(layout(), isSomebody, {"_partsAnimationRank"});
    if (!isSomebody) return thumbnail->setBlankCharacter();
    thumbnail->setUserCharacter(record, record->rank);
    runRank(layout(), *record);
}

void ThumbnailBattleCharacterSmallTalk::setSelected(bool selected) { showMembers(layout(), selected, {"_nodeSelector"}); }

}  // namespace talvek::parts
