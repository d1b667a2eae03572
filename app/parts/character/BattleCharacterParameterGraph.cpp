/*
 * Draws a fighter's eight statuses as polygons on a radar chart, with rank letters and figures
 * beside them. `onNodeLoaded` collects the corner nodes; after that `_battleCharacter` has to be
 * set, since the drawing methods read it. For a polygon, `valueOf` picks the number of an axis,
 * `createVertData` holds it to the range in the rules, and the result goes to a
 * `ParameterDrawNode`. The `set...` methods make a new node for their kind, while the `update...`
 * methods work on the node already there.
 */
#include "app/parts/character/BattleCharacterParameterGraph.h"

#include <algorithm>
#include <cmath>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"
#include "lib/StringUtil.h"
#include "lib/cc/Members.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

using parameter::master::BattleStatusType;

namespace {

// In the order round the chart.
struct Axis {
    // Its number, counted from 1, also picks the column in `maxValues` and `TARGET_STATUS`. The
    // place in `AXES` is a different index and must not be used for them.
    BattleStatusType type;
    // `label` names the figure without runes; the same name with "2" added is the figure for the
    // bonus.
    const char *rankMember, *label, *unit;
    // Nobody has more than 100%, whatever the runes say.
    bool isLimited;
};
// The order has to match the nodes "v1" to "v8", because corners and vertices are passed to the
// polygon as two parallel lists.
constexpr Axis AXES[] = {
    {BattleStatusType::HP, "hpRank", "_hpLabel", "", false},
    {BattleStatusType::ATTACK, "attackRank", "_attackLabel", "", false},
    {BattleStatusType::DEFENSE, "defenceRank", "_defLabel", "", false},
    {BattleStatusType::SPEED, "speedRank", "_speedLabel", "", false},
    {BattleStatusType::EFFECT_RESISTANCE, "effectResistanceRank", "_resistLabel", "%", true},
    {BattleStatusType::EFFECT_HIT_RATE, "effectHitRateRank", "_hitLabel", "%", true},
    {BattleStatusType::CRITICAL_DAMAGE, "criticalDamageRank", "_criticalDamageLabel", "%", false},
    {BattleStatusType::CRITICAL_RATE, "criticalHitRateRank", "_criticalRateLabel", "%", true},
};
constexpr float LIMIT = 100;

// By style from 1 and by status type from 1.
constexpr int TARGET_STATUS[][8] = {
    {7500, 600, 500, 80, 15, 50, 15, 0},
    {8250, 450, 600, 80, 15, 50, 15, 0},
    {9000, 550, 450, 80, 15, 50, 15, 0},
};

constexpr float GROWTH_SECONDS = 1;
constexpr float LINE_WIDTH = 1.2f, WIDE_LINE_WIDTH = 1.3f;
constexpr int TUTORIAL_Z_ORDER = 100;

// Takes the first row of the type, not the smallest, and drops the fraction: 50.7 gives 50.
// Without a row it is 0.
float minValue(BattleStatusType type) {
    for (const auto& rank : rules().getProduceBattleStatusRanks())
        if (rank.battleStatusType == type) return std::trunc(rank.minValue);
    return 0;
}

// 0 where the rules have none, which keeps the corner in the middle.
std::vector<int> maxValues() {
    const auto value = rules().getConfigValue(parameter::master::Config::Type::MAX_PRODUCE_BATTLE_STATUSES);
    std::vector<int> values = StringUtil::splitToInt(value.asString(), ',');
    // Pads a short list with zeros and cuts a long one: "900,800" becomes 900, 800 and six zeros.
    // The lookup by type in `createVertData` counts on all eight being there.
    values.resize(std::size(AXES));
    return values;
}

}  // namespace

void BattleCharacterParameterGraph::onNodeLoaded(SceneNode*, NodeLoader*) {
    for (size_t i = 1; i <= std::size(AXES); ++i) {
        SceneNode* const vertex = getVariable(format("v%d", int(i)).c_str());
        if (ASSERTED(vertex)) _vertices.push_back(vertex);
    }
    // The figures stay hidden until `setVisibleStatusLabel` has filled them.
    showMembers(this, false, {"_statusLabelNode"});
}

// --- Corners.

float BattleCharacterParameterGraph::valueOf(GraphType type, size_t axis) const {
    const Axis& status = AXES[axis];
    const float base = _battleCharacter->getStatus(status.type);
    if (type == BASE) return base;
    if (type == RUNE) {
        // The sum is rounded up, not its parts: 50.2 + 10.1 gives 61. On a limited axis 95 + 10
        // gives 100.
        const float value = std::ceil(base + _battleCharacter->getStatusRune(status.type));
        return status.isLimited ? std::min(value, LIMIT) : value;
    }
    const auto* const style = _battleCharacter->master ? _battleCharacter->master->style : nullptr;
    // Without a master or a style the row is -1, and like a style beyond the table it gives 0.
    const int row = style ? int(style->styleType) - 1 : -1;
    if (row < 0 || row >= int(std::size(TARGET_STATUS))) return 0;
    // `styleType` 2 is row 1, and status type 1 is its first column: 8250.
    return float(TARGET_STATUS[row][int(status.type) - 1]);
}

std::vector<ParameterDrawNode::VertData> BattleCharacterParameterGraph::createVertData(GraphType type) const {
    std::vector<ParameterDrawNode::VertData> corners;
    if (!ASSERTED(_battleCharacter)) return corners;
    const std::vector<int> limits = maxValues();
    for (size_t i = 0; i < std::size(AXES); ++i) {
        const float max = float(limits[size_t(AXES[i].type) - 1]), min = minValue(AXES[i].type);
        // With a range of 100 to 900, a value of 1200 becomes 900 and one of 40 becomes 100. The
        // minimum is applied last, so it wins if the two ever cross.
        corners.push_back({std::max(min, std::min(valueOf(type, i), max)), max, min});
    }
    return corners;
}

// --- Polygons.

void BattleCharacterParameterGraph::recreate(RefPtr<ParameterDrawNode>& polygon, int z) {
    // The old node has to leave its parent first; replacing the reference alone would leave it on
    // the chart. The new one is held by `polygon` even if the holder is not found, so callers can
    // go on to `setup`.
    if (polygon) polygon->removeFromParent();
    polygon = ParameterDrawNode::create();
    SceneNode* const holder = getVariable("_targetPos");
    if (ASSERTED(holder)) holder->addChild(polygon, z);
}

// The fighter is stored first because the three calls read it. The rune polygon lies at z 0 under
// the base at z 1, so only what runes add shows round the edge.
void BattleCharacterParameterGraph::showWithRunes(const BattleCharacter* fighter) {
    _battleCharacter = fighter;
    setBaseStatus();
    setRuneStatus();
    setVisibleStatusLabel(true);
}

void BattleCharacterParameterGraph::setBaseStatus() {
    const Color4F orange(0.99f, 0.59f, 0.04f), pale(1, 0.82f, 0.53f);
    updateSprites();
    recreate(_basePolygon, 1);
    _basePolygon->setup(_vertices, createVertData(BASE), orange, pale, orange, LINE_WIDTH);
    _basePolygon->animate(GROWTH_SECONDS);
}

// Needs an earlier `setBaseStatus`: the same node gets the present values and turns from orange to
// green.
void BattleCharacterParameterGraph::updateBaseStatus() {
    if (!ASSERTED(_basePolygon)) return;
    const Color4F green(0.23f, 0.9f, 0.17f), pale(0.66f, 0.98f, 0.61f), dark(0.08f, 0.44f, 0.09f);
    updateSprites();
    _basePolygon->setup(_vertices, createVertData(BASE), green, pale, dark, WIDE_LINE_WIDTH);
    _basePolygon->animate(GROWTH_SECONDS);
}

// Also plots the values without runes, as they are at this call. It lies below the base polygon,
// which keeps its earlier corners, so a gain sticks out beyond it.
void BattleCharacterParameterGraph::setChangedStatus() {
    const Color4F blue(0.01f, 0.23f, 0.51f, 0.7f), pale(0.93f, 0.92f, 0.9f, 0.7f), rim(0.17f, 0.61f, 0.95f, 0.7f);
    updateSprites();
    recreate(_changedPolygon, 0);
    _changedPolygon->setup(_vertices, createVertData(BASE), blue, pale, rim, WIDE_LINE_WIDTH);
    _changedPolygon->animate(GROWTH_SECONDS);
}

// Needs an earlier `setChangedStatus`. It uses `show` in place of `animate`, and fainter colours.
void BattleCharacterParameterGraph::updateChangedStatus() {
    if (!ASSERTED(_changedPolygon)) return;
    const Color4F blue(0.01f, 0.23f, 0.51f, 0.5f), pale(0.93f, 0.92f, 0.9f, 0.5f), rim(0.17f, 0.61f, 0.95f, 0.5f);
    updateSprites();
    _changedPolygon->setup(_vertices, createVertData(BASE), blue, pale, rim, WIDE_LINE_WIDTH);
    _changedPolygon->show();
}

void BattleCharacterParameterGraph::setRuneStatus() {
    const Color4F green(0.66f, 0.98f, 0.61f, 0.6f), dark(0.08f, 0.44f, 0.09f);
    recreate(_runePolygon, 0);
    _runePolygon->setup(_vertices, createVertData(RUNE), green, dark, LINE_WIDTH);
    _runePolygon->animate(GROWTH_SECONDS);
}

// The fill has alpha 0, so only the white outline lies over the other polygons.
void BattleCharacterParameterGraph::setTargetStatus() {
    const Color4F nothing(0.66f, 0.98f, 0.61f, 0), white(1, 1, 1);
    recreate(_targetPolygon, 2);
    _targetPolygon->setup(_vertices, createVertData(TARGET), nothing, white, LINE_WIDTH);
    _targetPolygon->show();
}

void BattleCharacterParameterGraph::setupTutorial() {
    // Does nothing before `setTargetStatus`, and a later `setTargetStatus` makes a new node that
    // needs this call again.
    if (_targetPolygon) NodeUtil::setGlobalZOrderRecursion(TUTORIAL_Z_ORDER, _targetPolygon);
}

// --- Letters and figures.

void BattleCharacterParameterGraph::updateSprites() {
    if (!ASSERTED(_battleCharacter)) return;
    for (const Axis& axis : AXES) {
        // The letters rate the status without runes, so `setRuneStatus` has no need to refresh
        // them.
        const auto* const rank = rules().findProduceBattleStatusRank(axis.type, _battleCharacter->getStatus(axis.type));
        if (rank) setSpriteTexture(axis.rankMember, BattleCharacter::getRankSprite(rank->rankInitialId));
    }
}

void BattleCharacterParameterGraph::setVisibleStatusLabel(bool visible) {
    showMembers(this, visible, {"_statusLabelNode"});
    if (!visible || !ASSERTED(_battleCharacter)) return;
    for (const Axis& axis : AXES) {
        // Other players' numbers are held to the range.
        const int value = VariantValue(_battleCharacter->getStatus(axis.type)).asInt();
        int bonus = VariantValue(std::ceil(_battleCharacter->getStatusRune(axis.type))).asInt();
        // Cut so that both figures together stay within 100: value 95 with bonus 10 shows "+5%".
        // At value 100 nothing is left and the bonus is hidden below.
        if (axis.isLimited) bonus = std::min(bonus, int(LIMIT) - value);
        const std::string bonusLabel = std::string(axis.label) + "2";
        setLabelText(axis.label, "%d%s", value, axis.unit);
        setLabelText(bonusLabel.c_str(), "+%d%s", bonus, axis.unit);
        showMembers(this, bonus > 0, {bonusLabel.c_str()});
    }
}

}  // namespace talvek::parts
