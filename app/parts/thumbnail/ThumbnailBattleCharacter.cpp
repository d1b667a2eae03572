/*
 * Fills the named nodes of a loaded layout with one fighter and lays marks, masks and strips over
 * it. `setThumbnail` copies the record into `_battleCharacter`; the skill and status strips, the
 * leader badge, the supporter mark and the restriction check read that copy at the moment they are
 * called, so they come after it and have to be called again for the next fighter. A null `master`
 * in the copy means that there is no record. Touches arrive in `thumbnailTapEvent`, which animates
 * the picture and passes them on to the callback.
 */
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"

#include <algorithm>

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/animation/AnimationRank.h"
#include "app/parts/event/ThemeEventBonusIcon.h"
#include "app/parts/skill/SkillCellMini.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

using parameter::master::BattleStatusType;
using parameter::master::Skill;
using parameter::user::BattleCharacterSortOrder;

namespace {

constexpr auto STATUS_FILE_PATH = "ccbi/parts/thumbnail/component/PartsThumbBattleCharacterStatus.ccbi";
constexpr auto SKILL_FILE_PATH = "ccbi/parts/thumbnail/component/PartsThumbBattleCharacterSkill.ccbi";
constexpr size_t SKILL_COUNT = 4;
// So that the names of neighbours stay apart.
constexpr float NAME_WIDTH = 70;
constexpr auto OWN_LEADER_IMAGE = "2d/battle/battlePreparation/battle_preparation_leadericon_red.png";
constexpr auto OTHER_LEADER_IMAGE = "2d/battle/battlePreparation/battle_preparation_leadericon_blue.png";
// The frame of those that have no rank yet.
constexpr int MASTER_TOTAL_RANK = 11;
// White leaves the picture as it is; 100 of 255 keeps about 39 % of each colour.
constexpr Color3B MASK_COLOR{100, 100, 100};
constexpr uint8_t OPACITY_UNDER_STRIP = 150;
// Later calls find the child they once added by its tag, so no other child of the same parent may
// carry it.
constexpr int ROUND_TAG = 111, EVENT_BONUS_TAG = 1000;
// A good half of the thumbnail.
constexpr float ROUND_SCALE = 0.5f;

// Ties each status to the sprite in the strip that shows its grade. A further status needs an
// entry here and a sprite of that name in the strip's layout.
constexpr struct {
    BattleStatusType type;
    const char* member;
} STATUS_RANKS[] = {
    {BattleStatusType::HP, "_hprank"},
    {BattleStatusType::ATTACK, "_atkrank"},
    {BattleStatusType::DEFENSE, "_defrank"},
    {BattleStatusType::SPEED, "_speedrank"},
};

}  // namespace

// Null if the file gives no node or its root is of another class.
ThumbnailBattleCharacter* ThumbnailBattleCharacter::create() {
    return dynamic_cast<ThumbnailBattleCharacter*>(createFromFile(THUMBNAIL_BATTLE_CHARACTER_CCB_FILE_NAME));
}

ThumbnailBattleCharacter* ThumbnailBattleCharacter::createLarge() {
    auto* const thumbnail =
        dynamic_cast<ThumbnailBattleCharacter*>(createFromFile(THUMBNAIL_BATTLE_CHARACTER_LARGE_CCB_FILE_NAME));
    // `showFace` reads this when it picks the frame, so it has to be set before a fighter is
    // shown.
    if (thumbnail) thumbnail->_isLarge = true;
    return thumbnail;
}

void ThumbnailBattleCharacter::onNodeLoaded(SceneNode*, NodeLoader*) {
    showMembers(this, false, {"_selectFrame", "_nameNode", "_leaderBadge", "textSprite"});
    // If the layout comes with the line visible, this also takes the line's height off the
    // thumbnail.
    setVisibleExpNode(false);
    reset();
    // `setVisibleMask` colours this one node; the cascade carries the colour down to the sprites
    // inside it.
    if (SceneNode* const content = getVariable("_thumbnailNode")) NodeUtil::setCascadeColorEnabledRecursive(content, true);
}

void ThumbnailBattleCharacter::onEnter() {
    ThumbnailBase::onEnter();
    // Read anew on each entry and handed to `animatePress` as the usual scale. A scale set while
    // the thumbnail is on screen counts only from the next entry.
    if (const SceneNode* const target = getVariable("_targetNode")) _targetScale = target->getScale();
}

// --- Who it shows.

void ThumbnailBattleCharacter::setThumbnail(const BattleCharacter* record, bool selected) {
    if (!record || !record->master) return showMembers(this, false, {"_thumbnailNode"});
    // The record may be the own copy.
    if (record != &_battleCharacter) _battleCharacter = *record;
    int totalRankId = _battleCharacter.rank;
    // Below 0 the rank has yet to be worked out. That happens on a second copy, so the kept record
    // stays negative and is ranked afresh by the next call, even if its values were changed in
    // between.
    if (totalRankId < 0) {
        BattleCharacter ranked = _battleCharacter;
        ranked.updateRank();
        totalRankId = ranked.rank;
    }
    showFace(*_battleCharacter.master, totalRankId, _battleCharacter.name);
    setRank(totalRankId);
    _isSelected = selected;
    showMembers(this, selected, {"_selectFrame"});
    setExp(_battleCharacter.experiencePoint);
    runDefaultAnimation();
}

void ThumbnailBattleCharacter::setCharacter(const parameter::master::Character* character) {
    if (!ASSERTED(character)) return;
    showFace(*character, MASTER_TOTAL_RANK, character->name);
    // This is remembered: a later `setThumbnail` keeps the rank hidden too, until
    // `setVisibleRank(true)`.
    setVisibleRank(false);
}

void ThumbnailBattleCharacter::showFace(const parameter::master::Character& character, int totalRankId, const std::string& name) {
    setSpriteTexture("_characterImage", character.battleThumbnailImagePath);
    // The frame depends on the element as well as the rank. Without an element it keeps the
    // texture it had.
    if (character.element) {
        const auto element = character.element->elementType;
        setSpriteTexture("_frame", gui::util::getBattleCharacterFrameSpritePath(element, totalRankId, _isLarge));
    }
    setSpriteTexture("_element", gui::util::getElementIconPath(&character));
    gui::util::setFittingText(this, "_name", name, NAME_WIDTH);
    showMembers(this, false, {"_blank"});
    showMembers(this, true, {"_thumbnailNode"});
}

void ThumbnailBattleCharacter::setUserName(const std::string& name) {
    gui::util::setFittingText(this, "_userName", name, NAME_WIDTH);
}

void ThumbnailBattleCharacter::reset() {
    // This alone makes the getters answer null. The other fields of the copy keep their old values
    // until the next `setThumbnail`.
    _battleCharacter.master = nullptr;
    setLabelText("_name", std::string());
    setUserName("");
    showMembers(this, true, {"_blank"});
    showMembers(this, false, {"_thumbnailNode", "_shineParticleNode", "_nodeNotice", "_nodeSlotNo"});
    setVisibleMask(false);
    setVisibleSkill(false);
    setVisibleStatus(false);
    setVisibleSupporterMark(false);
    // `setVisibleSlotNo` hides the rank for a round without changing `_isRankVisible`; this brings
    // the rank back if it is wanted.
    setVisibleRank(_isRankVisible);
}

const parameter::user::BattleCharacter* ThumbnailBattleCharacter::getThumnailCharacterOriginalInfo() const {
    if (!_battleCharacter.master) return nullptr;
    // Where the player's own record is found, changes made to the copy don't show in the result.
    const auto* const own = player().findBattleCharacterById(_battleCharacter.userBattleCharacterId);
    return own ? own : &_battleCharacter;
}

// --- Touches.

void ThumbnailBattleCharacter::setThumbnailTapEventCallback(Callback callback) {
    // An empty callback changes nothing: the one before stays, and so does the touch state.
    if (!callback) return;
    _tapEventCallback = std::move(callback);
    _isTouchEnabled = true;
}

// The callback comes last, so nothing here uses the thumbnail after the receiver has acted. Only
// `_targetNode` shrinks; what lies outside it keeps its size.
void ThumbnailBattleCharacter::thumbnailTapEvent(RefCounted*, const Vec2&, TapCase tapCase) {
    if (SceneNode* const target = getVariable("_targetNode")) animatePress(target, _targetScale, tapCase);
    call(_tapEventCallback, this, tapCase);
}

// --- The line below the picture.

void ThumbnailBattleCharacter::setVisibleExpNode(bool visible) {
    SceneNode* const line = getVariable("_expNode");
    // Without this check a second call with the same value would add or take off the height twice.
    if (!line || line->isVisible() == visible) return;
    line->setVisible(visible);
    // With a thumbnail 100 high and a line of 20, showing makes it 120 and lifts the picture by
    // 20; hiding takes both back.
    const float height = visible ? line->getContentSize().height : -line->getContentSize().height;
    setContentSize(getContentSize() + Size(0, height));
    if (SceneNode* const picture = getVariable("_targetNode")) picture->setPositionY(picture->getPositionY() + height);
}

// Writes into the same label as `setStyle`, so the later of the two calls is what is seen.
void ThumbnailBattleCharacter::setExp(int points) { setLabelText("_experience", "총 획득P: %d", points); }

void ThumbnailBattleCharacter::setStyle(const parameter::master::Style* style) {
    if (style) setLabelText("_experience", style->name + "타입");
}

void ThumbnailBattleCharacter::setVisibilityBySortOrder(BattleCharacterSortOrder order) {
    // Orders beyond `Character` leave the text as it was. The line itself is shown or hidden by
    // `setVisibleExpNode`, not here.
    if (order > BattleCharacterSortOrder::Character) return;
    if (order != BattleCharacterSortOrder::Type)
        setExp(_battleCharacter.experiencePoint);
    else if (_battleCharacter.master)
        setStyle(_battleCharacter.master->style);
}

// --- Marks.

void ThumbnailBattleCharacter::setVisibleRank(bool visible) {
    // Kept because `setRank` and `reset` apply it again later.
    _isRankVisible = visible;
    showMembers(this, visible, {"_rank"});
}
void ThumbnailBattleCharacter::setVisibleElement(bool visible) { showMembers(this, visible, {"_element"}); }

void ThumbnailBattleCharacter::setRank(int totalRankId) {
    if (auto* const rank = getVariableAs<AnimationRank*>("_rank")) rank->runTotalRank(totalRankId);
    // Hides the rank but doesn't show it, so a rank that gave way to a round stays hidden.
    if (!_isRankVisible) setVisibleRank(false);
}

void ThumbnailBattleCharacter::setLeader() {
    const int64_t leader = player().state.leaderUserBattleCharacterId;
    // Only the visibility changes; the badge keeps the image it last had.
    showMembers(this, _battleCharacter.userBattleCharacterId == leader, {"_leaderBadge"});
}

void ThumbnailBattleCharacter::setVisibleLeaderBadge(bool visible) {
    showMembers(this, visible, {"_leaderBadge"});
    const bool isOther = _battleCharacter.isOtherUserCharacter();
    if (visible) setSpriteTexture("_leaderBadge", std::string(isOther ? OTHER_LEADER_IMAGE : OWN_LEADER_IMAGE));
}

// Both marks depend on the owner stored in the copy, and `false` takes both away whoever the owner
// is.
void ThumbnailBattleCharacter::setVisibleSupporterMark(bool visible) {
    showMembers(this, visible && _battleCharacter.isOtherUserCharacter(), {"_spriteSupportCharacter"});
    showMembers(this, visible && _battleCharacter.ownerType == BattleCharacter::FOLLOWED, {"_spriteSupportCharacterFollow"});
}

// Changes the looks alone. `isSelected` goes on answering what `setThumbnail` was told.
void ThumbnailBattleCharacter::setVisibleSelect(bool frame, bool check) {
    showMembers(this, frame, {"_selectFrame"});
    if (SceneNode* const mark = getVariable("_spriteCheck")) mark->setVisible(check);
}

bool ThumbnailBattleCharacter::setRestrictionFlag(
    const std::vector<const parameter::master::BattleCharacterRestrictionCondition*>& conditions) {
    // One match is enough, and an empty list restricts nobody. The conditions must not be null.
    // The answer is kept for `isRestricted` and isn't renewed when another fighter is set.
    _isRestricted = std::any_of(conditions.begin(), conditions.end(),
                                [this](const auto* condition) { return condition->checkBattleCharacter(&_battleCharacter); });
    return _isRestricted;
}

void ThumbnailBattleCharacter::setThemeEventBonus(const parameter::master::ThemeEvent* event, float value) {
    SceneNode* const place = getVariable("_eventNode");
    if (!place) return;
    // The icon is made once and then reused; event and value are both renewed on each call.
    auto* icon = dynamic_cast<ThemeEventBonusIcon*>(place->getChildByTag(EVENT_BONUS_TAG));
    if (!icon) place->addChild(icon = ThemeEventBonusIcon::create(), 0, EVENT_BONUS_TAG);
    icon->setIconTexture(event);
    icon->setBonusValue(value);
}

void ThumbnailBattleCharacter::setVisibleEventBonusNode(bool visible) { showMembers(this, visible, {"_eventNode"}); }

// --- Greyed.

void ThumbnailBattleCharacter::setVisibleMask(bool visible) {
    if (SceneNode* const content = getVariable("_thumbnailNode")) content->setColor(visible ? MASK_COLOR : Color3B::WHITE);
}

void ThumbnailBattleCharacter::setVisibleSlotNo(bool visible, int slot, int round) {
    showMembers(this, visible, {"_nodeSlotNo"});
    auto* const number = getVariableAs<Sprite*>("_spriteSlotNo");
    if (!visible || !number) return;
    // The slot is part of the file name: slot 3 loads icon_check_number_3.png.
    number->setTexture(format("2d/common/icon/icon_check_number_%d.png", slot));
    if (round == 0) return;
    // The round lies in its place.
    showMembers(this, false, {"_rank"});
    // Made for the first round shown and found by its tag afterwards, when only texture and height
    // are renewed.
    auto* title = dynamic_cast<Sprite*>(number->getChildByTag(ROUND_TAG));
    if (!title) {
        title = Sprite::create();
        title->setScale(ROUND_SCALE);
        title->setPositionX(number->getContentSize().width / 2);
        number->addChild(title, 0, ROUND_TAG);
        // `setStripVisible` fades the number; with this the title on it fades too.
        number->setCascadeOpacity(true);
    }
    title->setTexture(format("2d/eventBase/championship/battleTop/championship_battle_text_round%d.png", round));
    // Measured after the texture is set, since the height comes from it. A title 40 high is put at
    // 80 within the number, and the number at -28. Both are fixed places, not shifts, so repeated
    // calls don't add up.
    const float height = title->getContentSize().height;
    title->setPositionY(2 * height);
    number->setPositionY(-0.7f * height);
}

void ThumbnailBattleCharacter::setVisibleMaskWithSlotNo(bool visible, int slot, int round) {
    setVisibleMask(visible);
    setVisibleSlotNo(visible, slot, round);
}

void ThumbnailBattleCharacter::setVisibleMaskWithMessage(bool visible) {
    setVisibleMask(visible);
    showMembers(this, visible, {"_nodeNotice"});
    // When the mask goes, the slot number stays hidden until `setVisibleSlotNo` asks for it.
    if (!visible) return;
    showMembers(this, false, {"_nodeSlotNo"});
    // The label and the overlay of `setVisibleMaskWithCcb` share `_nodeNotice`, so each of the two
    // methods hides what the other shows.
    showMembers(this, true, {"_labelNotice"});
    if (_maskOverlay) _maskOverlay->setVisible(false);
}

void ThumbnailBattleCharacter::setVisibleMaskWithCcb(bool visible, const std::string& layoutFile) {
    setVisibleMask(visible);
    showMembers(this, visible, {"_nodeNotice"});
    SceneNode* const notice = getVariable("_nodeNotice");
    if (!visible || !notice) return;
    showMembers(this, false, {"_nodeSlotNo", "_labelNotice"});
    // The overlay bears its file's name, so the same layout is reused and only a different one is
    // loaded.
    if (!_maskOverlay || _maskOverlay->getName() != layoutFile) {
        // The parent holds the old overlay too; letting go of the pointer alone would leave it on
        // screen.
        if (_maskOverlay) _maskOverlay->removeFromParent();
        _maskOverlay = createFromFile(layoutFile.c_str());
        // After a failed load the mask stays without an overlay, and the next call tries again.
        if (!_maskOverlay) return;
        _maskOverlay->setName(layoutFile);
        notice->addChild(_maskOverlay);
    }
    _maskOverlay->setVisible(true);
}

// --- Strips.

BuilderNode* ThumbnailBattleCharacter::stripIn(const char* parent, const char* layoutFile) {
    SceneNode* const place = getVariable(parent);
    if (!place) return nullptr;
    // `layoutFile` counts only while the node is empty. The first child is taken for the strip, so
    // nothing else may be put there before it.
    if (place->getChildrenCount() == 0) {
        if (BuilderNode* const strip = createFromFile(layoutFile)) place->addChild(strip);
    }
    return place->getChildrenCount() ? dynamic_cast<BuilderNode*>(place->getChildren()[0]) : nullptr;
}

// The number and the notice fade to 150 of 255 under a strip. Both strips set the same opacity and
// the last call decides, so hide one strip before showing the other.
void ThumbnailBattleCharacter::setStripVisible(const char* parent, bool visible) {
    showMembers(this, visible, {parent});
    for (const char* const name : {"_spriteSlotNo", "_labelNotice"}) {
        if (SceneNode* const text = getVariable(name)) text->setOpacity(visible ? OPACITY_UNDER_STRIP : 255);
    }
}

void ThumbnailBattleCharacter::setupSkill() {
    const BuilderNode* const strip = stripIn("_skillNode", SKILL_FILE_PATH);
    if (!strip) return;
    std::vector<const Skill*> skills;
    for (const auto& own : _battleCharacter.skills)
        if (own.skill && own.skill->skillType != Skill::TYPE_LEADER) skills.push_back(own.skill);
    // Cuts the list to four or fills it up with nulls. A leader skill and two others give two
    // filled cells and two empty ones.
    skills.resize(SKILL_COUNT);
    for (size_t i = 0; i < SKILL_COUNT; ++i) {
        auto* const cell = strip->getVariableAs<SkillCellMini*>(format("_skill%zu", i + 1).c_str());
        if (!cell) continue;
        // The strip is reused, so a cell may still show a skill of the fighter before.
        cell->reset();
        if (skills[i]) cell->setSkillInfolightly(skills[i]);
    }
}

void ThumbnailBattleCharacter::setVisibleSkill(bool visible) {
    // Filled before it is shown, and only then; hiding doesn't build a strip that was never
    // needed.
    if (visible) setupSkill();
    setStripVisible("_skillNode", visible);
}

void ThumbnailBattleCharacter::setupStatus() {
    BuilderNode* const strip = stripIn("_statusNode", STATUS_FILE_PATH);
    if (!strip) return;
    for (const auto& status : STATUS_RANKS) {
        const auto* const rank = rules().findProduceBattleStatusRank(status.type, _battleCharacter.getStatus(status.type));
        // A value for which no grade is found leaves the sprite as it was.
        if (rank) strip->setSpriteTexture(status.member, BattleCharacter::getRankSprite(rank->rankInitialId));
    }
}

void ThumbnailBattleCharacter::setVisibleStatus(bool visible) {
    if (visible) setupStatus();
    setStripVisible("_statusNode", visible);
}

}  // namespace talvek::parts
