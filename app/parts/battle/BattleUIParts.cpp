/*
 * Keeps the state behind a battle's touch controls and fills the layouts that go with them.
 * TouchState gathers what the finger did in a frame, NodeGroup finds the icon under a point and
 * moves the focus, and the two layout classes write a skill or a fighter into a tree handed over
 * by bind(). That call has to come first, as their setters go through _root without a test.
 * createTargetIcon() stands apart: it builds a new icon on each call and leaves its place to the
 * caller.
 */
#include "app/parts/battle/BattleUIParts.h"

#include <algorithm>

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/BattleCharacter.h"
#include "app/parts/animation/AnimationRank.h"
#include "app/parts/battle/BattleAffinityIcon.h"
#include "app/parts/battle/BattleCharacter.h"
#include "app/parts/battle/CachedLayout.h"
#include "engine/action/Actions.h"
#include "engine/text/Label.h"
#include "lib/cc/Members.h"

namespace talvek::parts::hud {

namespace master = parameter::master;

namespace {

// In seconds; a touch of exactly this length still counts as a tap.
constexpr float LONGEST_TAP = 0.8f;
constexpr float FOCUSED_SCALE = 0.9f, FOCUS_SECONDS = 0.05f, FOCUS_EASE = 0.3f;
// Above and below the description together.
constexpr float DESCRIPTION_MARGIN = 14;

constexpr float NAME_MARGIN = 4;
constexpr float ICON_WIDTH = 54, ICON_GAP = 8;

constexpr auto TARGET_ICON = "ccbi/parts/battle/BattleTargetCharacterIcon.ccbi";
constexpr auto BOSS_TARGET_ICON = "ccbi/parts/battle/BattleTargetCharacterBossIcon.ccbi";

// The numbers go to findCharacterExpression() as they are, so they have to match the master data.
enum Expression { USUAL = 1, HURT = 2, FRESH = 5 };
constexpr float HURT_RATE = 0.3f, FRESH_RATE = 0.8f;

void scaleSoftly(SceneNode* node, float scale) {
    node->runAction(EaseOut::create(ScaleTo::create(FOCUS_SECONDS, scale), FOCUS_EASE));
}

// A layout without a _rank member is passed over. A rookie's rank stays hidden even where one is
// wanted.
void showRank(const BuilderNode* layout, const BattleCharacter& fighter, bool isWanted) {
    auto* const rank = layout->getVariableAs<AnimationRank*>("_rank");
    if (!rank) return;
    if (isWanted && !fighter.isRookie())
        rank->runTotalRank(fighter._data->rank);
    else
        rank->setVisible(false);
}

// A rank that the rules don't know is worked out again, on a copy, so that the fighter's own
// record stays as it is.
int totalRankOf(const parameter::user::BattleCharacter& record) {
    if (rules().findProduceTotalRank(record.rank)) return record.rank;
    parameter::user::BattleCharacterData ranked = record;
    ranked.updateRank();
    return ranked.rank;
}

}  // namespace

bool isUnder(const SceneNode* node, const Vec2& point) { return node->isShown() && node->worldBox().contains(point); }

// --- The finger

bool TouchState::hasTapped() const { return released && duration <= LONGEST_TAP; }

// Belongs after the frame's flags have been read, since it clears them and a tap would be lost
// otherwise. It never sets duration back, so a new touch has to start it from 0.
void TouchState::update(float seconds) {
    if (touching) duration += seconds;
    pressed = released = false;
}

// --- Icons

void NodeGroup::clear() {
    _nodes.clear();
    _focus = NONE;
}

// Takes any index, NONE included, which lets setFocusNode() ask for the old focus without a check.
SceneNode* NodeGroup::at(int index) const { return index >= 0 && index < size() ? _nodes[index].get() : nullptr; }

// Where icons overlap, the lowest index wins.
int NodeGroup::testTouch(const Vec2& point) const {
    for (int index = 0; index < size(); ++index)
        if (isUnder(_nodes[index], point)) return index;
    return NONE;
}

// Icons stand 62 apart, icon and gap together: three land at -62, 0 and 62, two at -31 and 31. The
// middle follows from count, even if the group holds fewer icons.
void NodeGroup::replace(int count) {
    for (int index = 0; index < std::min(count, size()); ++index)
        _nodes[index]->setPositionX((float(index) - float(count - 1) / 2) * (ICON_WIDTH + ICON_GAP));
}

// The flag concerns only the icon that loses the focus; the new one shrinks softly either way.
void NodeGroup::setFocusNode(int index, bool animate) {
    if (SceneNode* const before = at(_focus)) {
        // A shrinking that still runs would otherwise work against the way back.
        before->stopActions();
        animate ? scaleSoftly(before, _unfocusedScale) : before->setScale(_unfocusedScale);
    }
    SceneNode* const node = at(index);
    // An index out of range takes the focus away from the group.
    _focus = node ? index : NONE;
    if (!node) return;
    // One that is still growing back would be remembered too small.
    if (node->actionCount() == 0) _unfocusedScale = node->getScale();
    node->stopActions();
    scaleSoftly(node, FOCUSED_SCALE);
}

// --- The description

void SkillDescLayout::bind(BuilderNode* root) {
    _root = root;
    // Read before setSkill() stretches the background. Binding the same root again after a long
    // text would make the stretched size the smallest one.
    _smallestBackground = root->getVariable("descriptionBg")->getContentSize();
}

void SkillDescLayout::setSkill(const master::Skill* skill) {
    showMembers(_root, !skill, {"text"});
    showMembers(_root, skill, {"description"});
    auto* const description = _root->getVariableAs<Label*>("description");
    description->setString(skill ? skill->description : "");
    // The text has to be set before this, because the label's size follows from it. With a
    // background of 50, a text 60 high gives 74, while one 20 high leaves it at 50.
    const float height = std::max(_smallestBackground.height, description->getContentSize().height + DESCRIPTION_MARGIN);
    _root->getVariable("descriptionBg")->setContentSize({_smallestBackground.width, skill ? height : _smallestBackground.height});
}

// --- The portrait

void SkillCharaLayout::setFighter(const BattleCharacter& fighter) {
    const master::Character* const character = fighter._data->master;
    const float rate = fighter._power.hp / fighter._power.hpMax;
    // Both limits belong to the worse face: a rate of exactly 0.3 is HURT, and exactly 0.8 is
    // still USUAL.
    const Expression wanted = rate <= HURT_RATE ? HURT : rate > FRESH_RATE ? FRESH : USUAL;
    const master::CharacterGroup* const group = character->characterGroup;
    const auto* const expression = group ? rules().findCharacterExpression(group->characterGroupId, wanted) : nullptr;
    // Without a group or a matching expression, the whole portrait is hidden, rank included,
    // rather than showing the fighter before.
    showMembers(_root, expression, {"chara", "charaFace", "_element"});
    showRank(_root, fighter, expression);
    if (!expression) return;
    _root->setSpriteTexture("chara", expression->poseImagePath);
    _root->setSpriteTexture("charaFace", expression->faceImagePath);
    if (character->element) _root->setSpriteTexture("_element", character->element->imagePath);
}

void SkillCharaLayout::setName(const BattleCharacter& fighter) {
    const float width = _root->getVariable("_namePlate")->getContentSize().width - NAME_MARGIN;
    gui::util::setFittingText(_root, "name", fighter._data->name, width);
}

// --- Targets

BuilderNode* createTargetIcon(const BattleCharacter& fighter, const TargetLook& look) {
    // Null when the layout can't be had, so the caller has to check before adding the icon.
    BuilderNode* const icon = createCachedLayout(look.isBig ? BOSS_TARGET_ICON : TARGET_ICON);
    if (!icon) return nullptr;
    showMembers(icon, !look.isSelectable, {"_mask"});
    showMembers(icon, look.isSelectable, {"cursor"});
    // A big enemy, for example, gets battle_thumnail_select_blue_big.png on all three sprites.
    for (const char* const sprite : {"sp1", "sp2", "sp3"})
        icon->setSpriteTexture(sprite, "2d/battle/battle_thumnail_select_%s%s.png", look.isEnemy ? "blue" : "orange",
                               look.isBig ? "_big" : "");
    auto* const affinity = icon->getVariableAs<BattleAffinityIcon*>("affinity");
    if (affinity && look.isSelectable) affinity->setAffinity(look.affinity);

    const parameter::user::BattleCharacter& record = *fighter._data;
    icon->setSpriteTexture("icon", record.master->battleThumbnailImagePath);
    gui::util::setFittingText(icon, "name", fighter._data->name, icon->getContentSize().width - NAME_MARGIN);
    showRank(icon, fighter, true);
    // The frame's path depends on the element, so without one both sprites stay as the layout has
    // them.
    if (const master::Element* const element = record.master->element) {
        icon->setSpriteTexture(
            "frame", gui::util::getBattleCharacterFrameSpritePath(element->elementType, totalRankOf(record), look.isBig));
        icon->setSpriteTexture("element", element->imagePath);
    }
    return icon;
}

}  // namespace talvek::parts::hud
