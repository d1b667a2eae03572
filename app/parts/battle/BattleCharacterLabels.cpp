// What floats around a fighter: numbers, tags, banners and the target cursor.
#include <algorithm>

#include "app/3d/CharacterModel.h"
#include "app/parts/battle/BattleAffinityIcon.h"
#include "app/parts/battle/BattleCharacter.h"
#include "app/parts/battle/CachedLayout.h"
#include "engine/action/Actions.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/model/Skeleton.h"
#include "engine/scene/Engine.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/cc/Actions.h"
#include "lib/cc/CachedNode.h"
#include "lib/cc/graphics/EffectSprite3D.h"
#include "lib/cc/graphics/MultiCamera.h"

namespace talvek::parts {

// How one kind of number looks: onDamageShown and onHealShown fill it in, and showNumber builds
// the label from it.
struct BattleCharacter::NumberLook {
    const char* layout;
    // The frames' names go on with the digit.
    const char* frames;
    // Both how many digit sprites the layout must hold, named "1" up to this count, and the
    // longest number it can spell.
    int digits;
    float height, rowHeight;
};

namespace {

// Every layout file that this code attaches is looked up below this folder.
const std::string ANIMATIONS = "ccbi/parts/battle/animation/";

constexpr int DAMAGE_DIGITS = 6, HEAL_DIGITS = 5;
constexpr float DAMAGE_HEIGHT = 70, HEAL_HEIGHT = 120, TAG_HEIGHT = 120;
constexpr float DAMAGE_ROW = 20, HEAL_ROW = 15, TAG_ROW = 10;
constexpr int LABEL_ROWS = 5;
constexpr int SCATTER_X = 20, SCATTER_Y = 10;
constexpr Color3B DAMAGE_FLASH{255, 100, 100}, HEAL_FLASH{100, 255, 100};

// By `TargetCursorType`.
constexpr const char* CURSORS[] = {"performer", "friend", "enemy"};
// An enemy's gauge hangs between head and cursor. A boss has his at the screen's upper edge, which leaves no room above him.
constexpr float CURSOR_ABOVE_FRIEND = 24, CURSOR_ABOVE_ENEMY = 130, CURSOR_ABOVE_BOSS = -15;
constexpr float CURSOR_JUMP = 12, CURSOR_HIGHLIGHT = 1.3f;

constexpr float ACTION_NODE_HEIGHT = 100, ACTION_NODE_ROW = 20, ACTION_NODE_ABOVE_SELF = 50;
constexpr float ACTION_NODE_STAGGER = 0.1f;

// Layouts are used again, so what code moves keeps its first place in its tag.
float firstPlace(SceneNode* node, float place) {
    // User data that points to the node itself is only a mark that the tag holds the place
    // already. The first call stores it, cut to whole points; later calls ignore the place they
    // are given. So neither tag nor user data of such a node may serve anything else.
    if (!node->getUserData()) {
        node->setUserData(node);
        node->setTag(int(place));
    }
    return float(node->getTag());
}

// Spells the number in the middle of the layout's row of digits, and gives those that show.
std::vector<Sprite*> spell(const BuilderNode* layout, int amount, const char* frames, int digits) {
    std::string text = std::to_string(amount);
    // A number with too many digits turns into nines: 1234567 with six digits shows as 999999.
    if (int(text.size()) > digits) text.assign(size_t(digits), '9');
    std::vector<Sprite*> sprites;
    // The highest name stands first, so with six digits sprite "6" takes the leading digit.
    for (int name = digits; name >= 1; --name) sprites.push_back(layout->getVariableAs<Sprite*>(std::to_string(name).c_str()));
    if (!ASSERTED(std::count(sprites.begin(), sprites.end(), nullptr) == 0)) return {};

    const float first = firstPlace(sprites.front(), sprites.front()->getPositionX());
    // The digits are taken to be evenly spaced. At least two are needed, or this would divide by
    // zero.
    const float step = (firstPlace(sprites.back(), sprites.back()->getPositionX()) - first) / float(digits - 1);
    // Half of the unused width goes in front. With six digits from 0 to 100 the step is 20; "123"
    // leaves three unused and starts at 30, so its digits stand at 30, 50 and 70, around the same
    // middle of 50.
    const float start = first + float(sprites.size() - text.size()) * step / 2;
    for (size_t i = 0; i < sprites.size(); ++i) {
        sprites[i]->setVisible(i < text.size());
        if (i >= text.size()) continue;
        sprites[i]->setFrame(format("%s%c.png", frames, text[i]));
        sprites[i]->setPositionX(start + float(i) * step);
    }
    // Hidden digits are dropped, so that adjustSpritesPosition measures only what shows.
    sprites.resize(text.size());
    return sprites;
}

// How far a span must move to lie between 0 and the limit.
float wayInside(float low, float high, float limit) { return low < 0 ? -low : std::min(limit - high, 0.f); }

// The half scale is set when the action is built, not when it starts. addAction2dNode hides the
// node until its delay is over, so the change isn't seen.
Action* popUp(SceneNode* node) {
    node->setScale(0.5f);
    return Sequence::create({
        Together::create(
            {EaseBackOut::create(ScaleTo::create(0.3f, 1)), MoveBy::create(0.2f, Vec2(0, 16)), FadeIn::create(0.1f)}),
        Delay::create(0.1f),
        FadeOut::create(0.25f),
    });
}

}  // namespace

void BattleCharacter::reflesh() {
    _labelStack = 0;
    _tagEmitter.reset();
}

// Gives the present row and steps on: 0, 1, 2, 3, 4, then 0 again. Numbers and anchored action
// nodes draw from the same count, so they also avoid each other.
int BattleCharacter::nextLabelRow() { return std::exchange(_labelStack, (_labelStack + 1) % LABEL_ROWS); }

// --- Numbers

void BattleCharacter::onDamageShown(int amount, HitType hitType, float labelScale) {
    // The look for any hit type not named below. A miss changes only the layout and keeps these
    // digits.
    NumberLook look{"BattleLabelDamage.ccbi", "battle_number_damage_s_", DAMAGE_DIGITS, DAMAGE_HEIGHT, DAMAGE_ROW};
    if (hitType == HitType::CRITICAL) {
        look.layout = "BattleLabelDamageC.ccbi";
        look.frames = "battle_number_damage_l_";
    } else if (hitType == HitType::HARD) {
        look.layout = "BattleLabelDamageL.ccbi";
        look.frames = "battle_number_damage_w_";
    } else if (hitType == HitType::MISS) {
        look.layout = "BattleLabelDamageM.ccbi";
    }
    // The scale has to come after showNumber, as createAttachedCCB puts it back to 1. Without a
    // layout there is nothing to scale, but the fighter still flashes.
    if (BuilderNode* const number = showNumber(amount, look)) number->setScale(labelScale);
    flash(DAMAGE_FLASH);
}

void BattleCharacter::onHealShown(int amount) {
    showNumber(amount, {"BattleLabelHeal.ccbi", "battle_number_green_", HEAL_DIGITS, HEAL_HEIGHT, HEAL_ROW});
    flash(HEAL_FLASH);
}

// The layout itself is led by the model, so scatter and row go to its "root" child, where they add
// to that place. They are set afresh each time, which also clears what a reused layout kept from
// its last number.
BuilderNode* BattleCharacter::showNumber(int amount, const NumberLook& look) {
    BuilderNode* const layout = createAttachedCCB(ANIMATIONS + look.layout, {0, look.height, 0}, nullptr);
    SceneNode* const root = layout ? layout->getVariable("root") : nullptr;
    if (!root) return nullptr;
    const std::vector<Sprite*> digits = spell(layout, amount, look.frames, look.digits);
    // The fourth damage label of a round has row 3 and is lifted by 60, give or take the scatter.
    const float y = float(randomInt(-SCATTER_Y, SCATTER_Y)) + float(nextLabelRow()) * look.rowHeight;
    root->setPosition(float(randomInt(-SCATTER_X, SCATTER_X)), y);
    adjustSpritesPosition(root, digits);
    return layout;
}

// Pushes the number back into the window by moving root the shortest way. Without digits or a
// camera there is nothing to measure, and the number stays where it is.
void BattleCharacter::adjustSpritesPosition(SceneNode* root, const std::vector<Sprite*>& sprites) {
    if (sprites.empty() || !_model->getAttachCamera()) return;
    // It would get its place only when the model is drawn.
    _model->getModel()->applyAttached2dNode(root->getParent(), _model->getWorldPosition3D() + Vec3(0, DAMAGE_HEIGHT, 0));
    const auto boxOf = [](const Sprite* sprite) {
        return Rect(sprite->getWorldPosition() - Vec2(sprite->getContentSize()) / 2, sprite->getContentSize());
    };
    // The digits stand in a row, so the first and the last box enclose those between them.
    const Rect box = boxOf(sprites.front()).united(boxOf(sprites.back()));
    const Size window = Engine::getInstance()->windowSize();
    // A box from -15 to 60 moves by 15; one that ends 20 beyond the window moves by -20; one that
    // fits gets 0. If it sticks out on both sides, the low edge wins.
    const Vec2 way(wayInside(box.minX(), box.maxX(), window.width), wayInside(box.minY(), box.maxY(), window.height));
    root->setPosition(root->getPosition() + way);
}

// --- Words

void BattleCharacter::showTag(bool positive, const std::string& text, const Color3B& color) {
    _tagEmitter.push({positive, text, color});
}

void BattleCharacter::emitTag(const TagEmitter::Data& tag, int row) {
    BuilderNode* const layout =
        createAttachedCCB(ANIMATIONS + "BattleLabelDamageTag.ccbi", {0, TAG_HEIGHT, 0}, _model->getReferenceNode());
    Label* const label = layout ? layout->getVariableAs<Label*>("label") : nullptr;
    if (!label) return;
    label->setString(tag.text);
    label->setTextColor(Color4B(tag.color));
    // Counted from the first place, because a reused label still stands where its last tag put it;
    // adding to that would let it climb with each use. Row 2 lifts it by 20, and the background
    // follows.
    label->setPositionY(firstPlace(label, label->getPositionY()) + float(row) * TAG_ROW);
    layout->setSpriteTexture("bg", "2d/battle/battle_bg_alert_%c.png", tag.positive ? 'p' : 'n');
    if (SceneNode* const background = layout->getVariable("bg")) background->setPositionY(label->getPositionY());
}

void BattleCharacter::showPassiveSkill(const std::string& text) {
    BuilderNode* const banner = createAttachedCCB(ANIMATIONS + "BattlePassiveSkill.ccbi", {}, _model->getReferenceNode());
    if (banner) banner->setLabelText("label", text);
}

// --- Marks for choosing a target

void BattleCharacter::showAffinity(int affinity) {
    if (_affinityIcon) _affinityIcon->setAffinity(affinity);
}

void BattleCharacter::showTargetCursor(TargetCursorType type) {
    if (!_targetCursor) {
        if (!ASSERTED(_post2dLayer)) return;
        // Two nodes share the work: the outer one follows the model and takes the highlight's
        // scale, the inner sprite carries picture and jump. On one node the jump and the following
        // would fight over the position.
        _targetCursor = SceneNode::create();
        _targetCursorSprite = Sprite::create();
        _targetCursor->addChild(_targetCursorSprite);
        _post2dLayer->addChild(_targetCursor);
        // Settled once, when the cursor is made. Later calls change the picture, not the height.
        const float gap = type != TargetCursorType::ENEMY ? CURSOR_ABOVE_FRIEND
                          : _isBoss                       ? CURSOR_ABOVE_BOSS
                                                          : CURSOR_ABOVE_ENEMY;
        _model->attach2dNode(_targetCursor, {0, _model->getHeight() + gap, 0});
    }
    _targetCursor->setVisible(true);
    highlightTargetCursor(false);
    _targetCursorSprite->setTexture(format("2d/battle/battle_target_cursor_%s.png", CURSORS[int(type)]));
    // An earlier jump may be cut off in mid-air, so the sprite goes back to the middle before the
    // new one starts. Without the stop, the jumps would add up.
    _targetCursorSprite->stopActions();
    _targetCursorSprite->setPosition({});
    _targetCursorSprite->runAction(Repeat::create(JumpBy3D::create(1, {}, CURSOR_JUMP, 1)));
}

// May be called before there is a cursor, as hideTargetCursor does for a fighter that was never
// marked.
void BattleCharacter::highlightTargetCursor(bool on) {
    if (_targetCursor) _targetCursor->setScale(on ? CURSOR_HIGHLIGHT : 1);
}

void BattleCharacter::hideTargetCursor() {
    highlightTargetCursor(false);
    if (_targetCursor) _targetCursor->setVisible(false);
}

// --- Nodes that come and go

BuilderNode* BattleCharacter::createAttachedCCB(const std::string& file, const Vec3& offset, SceneNode* boneNode) {
    if (!ASSERTED(_post2dLayer)) return nullptr;
    // With a cache the layout may have been used before, and whatever its last user changed must
    // be set again. Without one it is made anew each time.
    auto* const layout = static_cast<BuilderNode*>(_attachedCCBCache ? _attachedCCBCache->add(file, createCachedLayout)
                                                                     : createCachedLayout(file));
    if (!layout) return nullptr;
    // onDamageShown may have left another scale on it.
    layout->setScale(1);
    // The end of the animation takes the layout away again, whatever the animation's name. It is
    // set before the animation runs, so that no end is missed.
    layout->_animationCompletedCallback = [this, layout](const std::string&) { removeAttachedNode(layout); };
    attachNode(layout);
    layout->runAnimation(BuilderNode::DEFAULT_ANIMATION_NAME);
    _model->attach2dNode(layout, offset, boneNode);
    // A hidden model leads nothing about: the layout would show wherever it was last.
    layout->setVisible(isVisible());
    return layout;
}

void BattleCharacter::addAction2dNode(SceneNode* node, float height, const ActionFactory& actionFactory, bool noDelay,
                                      SceneNode* anchor) {
    if (!ASSERTED(_post2dLayer) || !ASSERTED(_model) || !ASSERTED(_model->getAttachCamera())) return;
    // The holder gets the place and the node inside gets the action, so the action can move the
    // node without disturbing where it belongs.
    SceneNode* const holder = SceneNode::create();
    holder->addChild(node);
    attachNode(holder);
    if (anchor) {
        // With an anchor the holder is placed once and doesn't follow the model; the height
        // argument plays no part.
        _model->getModel()->applyAttached2dNode(holder, anchor->getWorldPosition3D());
        // Row 2 with the fighter itself as anchor gives 2 * 20 + 50 = 90.
        const float lift = float(nextLabelRow()) * ACTION_NODE_ROW + (anchor == this ? ACTION_NODE_ABOVE_SELF : 0);
        holder->setPositionY(holder->getPositionY() + lift);
    } else {
        _model->attach2dNode(holder, {0, height + ACTION_NODE_HEIGHT, 0});
    }
    // Only nodes that accept a delay count up: the third of them waits 0.2 seconds.
    const float delay = noDelay ? 0 : float(_labelsThisFrame++) * ACTION_NODE_STAGGER;
    node->setVisible(false);
    // The factory is called now, while the sequence is built, and not after the delay. The last
    // step removes the holder, and the node with it.
    node->runAction(Sequence::create({
        Delay::create(delay),
        Show::create(),
        actionFactory ? actionFactory() : popUp(node),
        Call::create([this, holder] { removeAttachedNode(holder); }),
    }));
}

void BattleCharacter::attachNode(SceneNode* node) {
    _post2dLayer->addChild(node);
    _attachedNodes.emplace_back(node);
}

void BattleCharacter::removeAttachedNode(SceneNode* node) {
    // Leaving the list and the layer may drop the last references, and the call can come from the
    // node's own action or callback. This one keeps it alive until the end.
    const RefPtr<SceneNode> kept(node);
    _model->detach2dNode(node);
    _attachedNodes.erase(std::remove(_attachedNodes.begin(), _attachedNodes.end(), kept), _attachedNodes.end());
    node->removeFromParent();
}

}  // namespace talvek::parts
