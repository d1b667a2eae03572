/*
 * Draws two bars by cutting parts out of textures, and lays out status icons in rows. The rate
 * setters of the bars only store a goal and a timing; the sprites follow in update, so the owner
 * has to keep calling it, even for changes without animation. Each bar has a front, which shows
 * the goal, and a trail, which shows the way there.
 */
#include "app/parts/battle/BattleCharacterGauge.h"

#include <algorithm>
#include <cmath>

#include "app/parts/animation/AnimationRank.h"
#include "app/parts/battle/CachedLayout.h"
#include "engine/draw/Sprite.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

constexpr auto LAYOUT = "ccbi/parts/battle/BattleCharacterGauge.ccbi";
constexpr auto ENEMY_HP_IMAGE = "2d/battle/battle_hp_blue.png";
constexpr float ENEMY_MARKS_Y = -16;
constexpr Color3B LOSS_COLOR{166, 0, 0};

// A trail waits, then closes so many times a second.
constexpr float USUAL_SPEED = 2, USUAL_DELAY = 0.8f;
constexpr float WOUND_DELAY = 1.5f;
constexpr float DEATH_SPEED = 4, DEATH_DELAY = 0.2f;

}  // namespace

// Shows the slice between two rates and moves the sprite by the same amount, so its pixels stay
// where they are in the whole bar. From 0.25 to 0.75 of a texture 200 wide, the slice starts at 50
// and is 100 wide.
void setGaugeWidth(Sprite* sprite, float from, float to, float minWidth) {
    const bool isShown = (from > 0 || to > 0) && from != to && sprite->getTexture();
    sprite->setVisible(isShown);
    if (!isShown) return;
    const float whole = sprite->getTexture()->size().width;
    Rect part = sprite->getTextureRect();
    part.origin.x = std::floor(from * whole);
    // A front has a minimum of 1, so a rate of 0.001 still shows a pixel; a rate of 0 was hidden
    // above.
    part.size.width = std::max(minWidth, std::floor(to * whole) - part.origin.x);
    sprite->setTextureRect(part);
    sprite->setPositionX(part.origin.x);
}

// --- A bar

void BattleCharacterGauge::Bar::bind(Sprite* front, Sprite* trail) {
    if (!ASSERTED(front && trail)) return;
    _front = front;
    _trail = trail;
    _trailOpacity = trail->getOpacity();
    trail->setVisible(false);
}

void BattleCharacterGauge::Bar::set(float rate) {
    _number.to = std::min(rate, 1.f);
    _number.finish();
}

// Say the trail is at 0.65 on its way from 0.8 to 0.5. A further loss to 0.3 goes on from 0.65,
// whereas a gain to 0.6 starts at 0.5.
void BattleCharacterGauge::Bar::move(float rate, float speed, float delay) {
    if (!_trail) return;
    rate = std::min(rate, 1.f);
    const bool rising = risesTo(rate);
    _trail->setColor(rising ? Color3B::WHITE : LOSS_COLOR);
    _trail->setBlend(rising ? BlendMode::additive : BlendMode::premultiplied);
    _trail->setOpacity(rising ? _trailOpacity : 255);
    // A trail that still shows in the same direction grows on.
    _number.start(rising == _rising ? _number.value() : _number.to, rate, 1 / speed);
    _rising = rising;
    _delay = delay;
}

void BattleCharacterGauge::Bar::update(float seconds) {
    // What is left of the frame after the wait already counts for the movement: with 0.04 to wait,
    // a frame of 0.1 moves the trail by 0.06.
    const float waited = std::min(_delay, seconds);
    _delay -= waited;
    _number.advance(seconds - waited);
    if (_front) show();
}

void BattleCharacterGauge::Bar::show() {
    const float now = _number.value(), goal = _number.to;
    // The front jumps to the goal at once. After a loss from 0.8 to 0.5 it ends at 0.5, and the
    // trail covers 0.5 to 0.8 and shrinks towards the front.
    setGaugeWidth(_front, 0, goal, 1);
    setGaugeWidth(_trail, std::min(now, goal), std::max(now, goal), 0);
}

// --- The gauge

bool BattleCharacterGauge::init() {
    if (!initWithRef(createCachedLayout(LAYOUT))) return false;
    _layout->runAnimation("Bottom");
    addChild(_layout);
    return true;
}

bool BattleCharacterGauge::initWithRef(BuilderNode* layout) {
    if (!SceneNode::init() || !layout) return false;
    _layout = layout;
    collectNodes();
    // Later calls use these two nodes without a check, so a layout that lacks them fails here.
    return ASSERTED(_statusIcons && _hpReduce);
}

void BattleCharacterGauge::collectNodes() {
    const auto sprite = [this](const char* name) { return _layout->getVariableAs<Sprite*>(name); };
    _statusIconsUp = _layout->getVariable("statusIconsU");
    _statusIcons = _layout->getVariable("statusIconsD");
    _hpReduce = sprite("hpReduce");
    showMembers(_layout, false, {"hpReduce"});
    _hp.bind(sprite("hp"), sprite("hpDiff"));
    _turn.bind(sprite("speed"), sprite("speedDiff"));
}

void BattleCharacterGauge::asEnemy() {
    _layout->runAnimation("Top");
    _layout->setSpriteTexture("hp", std::string(ENEMY_HP_IMAGE));
    for (const char* const name : {"element", "rank"})
        if (SceneNode* const mark = _layout->getVariable(name)) mark->setPositionY(ENEMY_MARKS_Y);
    // To be called before the first icon is added: replaceIcons looks only at the current
    // container, and earlier icons would stay in the other one.
    if (ASSERTED(_statusIconsUp)) _statusIcons = _statusIconsUp;
}

void BattleCharacterGauge::setHpRate(float rate, bool animate) {
    if (!animate)
        _hp.set(rate);
    else if (_hp.risesTo(std::min(rate, 1.f)))
        _hp.move(rate, USUAL_SPEED, USUAL_DELAY);
    else if (rate > 0)
        _hp.move(rate, USUAL_SPEED, WOUND_DELAY);
    else
        _hp.move(rate, DEATH_SPEED, DEATH_DELAY);
}

void BattleCharacterGauge::setGaugeRate(float rate, bool animate) {
    if (animate)
        _turn.move(rate, USUAL_SPEED, USUAL_DELAY);
    else
        _turn.set(rate);
}

// Covers the lost end of the bar: 0.8 covers the last fifth, and 1 leaves nothing to cover.
void BattleCharacterGauge::setHpMaxRate(float rate) {
    if (rate > 0)
        setGaugeWidth(_hpReduce, std::min(rate, 1.f), 1, 0);
    else
        _hpReduce->setVisible(false);
}

void BattleCharacterGauge::setElement(const parameter::master::Element* element) {
    if (element) _layout->setSpriteTexture("element", element->imagePath);
}

void BattleCharacterGauge::setRank(parameter::master::Rank rank) {
    if (auto* const mark = _layout->getVariableAs<AnimationRank*>("rank")) mark->run(rank);
}

void BattleCharacterGauge::setRankVisible(bool visible) { showMembers(_layout, visible, {"rank"}); }

void BattleCharacterGauge::addIcon(SceneNode* icon) {
    _statusIcons->addChild(icon);
    replaceIcons();
}

void BattleCharacterGauge::replaceIcons() {
    // Rows grow upwards in the upper container and downwards in the lower one. With 7 in a row,
    // the icon of index 8 is in column 1 of row 1.
    const float direction = _statusIcons == _statusIconsUp ? 1 : -1;
    int index = 0;
    for (SceneNode* const icon : _statusIcons->getChildren()) {
        const int column = index % _iconsPerRow, row = index / _iconsPerRow;
        const Size& size = icon->getContentSize();
        icon->setPosition(column * size.width, direction * row * size.height);
        ++index;
    }
}

void BattleCharacterGauge::update(float seconds) {
    _hp.update(seconds);
    _turn.update(seconds);
}

}  // namespace talvek::parts
