/*
 * Records touches as they come and works them out once a frame in `update`: first into a focused
 * skill, then into a focused target, then into a decision. Panel visibility and a few flags serve
 * as the state, so showing or hiding a panel also decides which touches count. The battle fills
 * the icons with `setSkillIcons` and `setTargetIcons`, hears of changes through the callbacks, and
 * reads the outcome from `getPerformTarget`. Icons and what they stand for are matched by index.
 * Auto play and speed are kept in the player's data, and the footer only mirrors them.
 */
#include "app/parts/battle/BattleUI.h"

#include <algorithm>
#include <utility>

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/battle/PopupBattleMenu.h"
#include "app/parts/skill/SkillCell.h"
#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/widget/Control.h"
#include "lib/Audio.h"
#include "lib/cc/Members.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

namespace master = parameter::master;
using hud::NodeGroup;

namespace {

constexpr auto LAYOUT = "ccbi/scene/battle/SceneBattle.ccbi";
constexpr auto SOUND_DECIDE = "se_1001", SOUND_BACK = "se_1004", SOUND_SKILLS = "se_4007";
constexpr int SPEED_COUNT = 2;
// With more, there is no room for a boss's large icon.
constexpr size_t MOST_BESIDE_BIG_ICON = 4;
// The space between neighbouring target icons in the row.
constexpr float TARGET_GAP = 2;

// The banners of skills that need no single target.
constexpr struct {
    master::Skill::Target target;
    const char *color, *text;
} BANNERS[] = {
    {master::Skill::Target::ALL_FRIENDS, "orange", "all"},
    {master::Skill::Target::ALL_ENEMIES, "blue", "all"},
    {master::Skill::Target::RANDOM_FRIENDS, "orange", "random"},
    {master::Skill::Target::RANDOM_ENEMIES, "blue", "random"},
};

// Plays a timeline; whatever waited for the one before is forgotten.
void play(BuilderNode* node, const char* timeline, std::function<void()> onFinished) {
    // Starting "out" on the targets while their "in" still runs therefore drops the pending
    // `_onSkillDecided`.
    node->_animationCompletedCallback = [node, onFinished = std::move(onFinished)](const std::string&) {
        node->_animationCompletedCallback = nullptr;
        call(onFinished);
    };
    node->runAnimation(timeline);
}

BattleCharacter::TargetCursorType cursorTypeOf(const BattleCharacter* candidate, const BattleCharacter::Skill& skill) {
    using Type = BattleCharacter::TargetCursorType;
    // Tested before the side, so a fighter who may target himself is marked as the performer and
    // not as a friend.
    if (candidate == skill.owner) return Type::PERFORMER;
    return candidate->isFriend(skill.owner) ? Type::FRIEND : Type::ENEMY;
}

int affinityOf(const master::Skill& skill, const BattleCharacter& enemy) {
    // Neutral as soon as either the skill or the enemy has no element.
    return skill.element && enemy.getElement() ? skill.element->getAffinity(*enemy.getElement()) : master::Element::NEUTRAL;
}

}  // namespace

// The filter is called without a test for emptiness, so it needs a default that accepts;
// `_skillFocusFilter` is tested and may stay empty.
BattleUI::BattleUI() : _targetDecideFilter([](BattleCharacter*) { return true; }) {}

BattleUI::~BattleUI() = default;

// --- Building

bool BattleUI::init() {
    _layout = SceneNode::init() ? BuilderNode::createFromFile(LAYOUT) : nullptr;
    if (!_layout) return false;
    setContentSize(_layout->getContentSize());
    addChild(_layout);
    // Has to come first: the steps below use the nodes it finds.
    collectNodes();
    bindButtons();
    listenToTouches();
    _skillCutinNode->setVisible(false);
    enableDrawButton(false);
    setSuddenDeathVisible(false);
    setAutoLayout();
    return true;
}

void BattleUI::collectNodes() {
    const auto part = [this](const char* name) { return _layout->getVariableAs<BuilderNode*>(name); };
    _targetsNode = part("targetsNode");
    _skillNode = part("skillNode");
    _menu = part("menu");
    _skillCutinNode = part("skillCutinNode");
    _attach = _layout->getVariable("attach");
    _attachPostVisible = _layout->getVariable("attachPostVisible");
    _selectAll = _targetsNode->getVariableAs<BuilderNode*>("selectAll");
    _selectAllNode = _targetsNode->getVariable("_selectAllNode");
    _menuButton = _menu->getVariableAs<Control*>("footerMenuButton");
    _skillDesc.bind(part("skillDescNode"));
    _skillChara.bind(part("skillCharaNode"));
    // Looks for skillIcon1, skillIcon2 and so on until a name is missing, so the layout sets the
    // number of icons. A gap in the numbering would hide the icons after it.
    while (auto* const cell = _skillNode->getVariableAs<SkillCell*>(format("skillIcon%d", _skillIcons.size() + 1).c_str())) {
        // The cell itself does nothing on a tap; `touchSkills` chooses from the recorded touch.
        cell->_tapCallback = [](SkillCell*) {};
        _skillIcons.add(cell);
    }
}

void BattleUI::bindButtons() {
    bind(_menu, "footerAutoButton", [this] { setAutoPlay(!isAutoPlay()); });
    // Goes round the speeds: 0 becomes 1, and 1 becomes (1 + 1) % 2 = 0.
    bind(_menu, "footerSpeedButton", [this] { setSpeed((player().battleSpeed + 1) % SPEED_COUNT); });
    bind(_menu, "footerDrawButton", [this] {
        if (_menu->getVariable("drawButtonNode")->isVisible()) call(_onDrawButton);
    });
    bind(_menu, "footerMenuButton", [this] { openMenu(); });
    bind(_targetsNode, "backToSkill", [this] { backToSkills(); });
}

void BattleUI::bind(BuilderNode* owner, const char* button, std::function<void()> handler) {
    owner->setHandler(button, [this, handler = std::move(handler)] {
        // Asked at each press and not when binding, so one check covers all footer buttons and the
        // way back to the skills.
        if (_isDisplayed && !_isBattleFinished) handler();
    });
}

void BattleUI::listenToTouches() {
    // The handlers only record. The release is kept in the state as well, because `update` looks
    // at it later and must still be able to tell a tap.
    TouchListener* const listener = TouchListener::create();
    listener->onTouchBegan = [this](Touch* touch, Event*) {
        _touchState = {true, true, false, 0, touch->location()};
        return true;
    };
    listener->onTouchMoved = [this](Touch* touch, Event*) { _touchState.location = touch->location(); };
    listener->onTouchEnded = [this](Touch* touch, Event*) {
        _touchState.touching = false;
        _touchState.released = true;
        _touchState.location = touch->location();
    };
    // A call that comes in, say: nothing was meant by it.
    listener->onTouchCancelled = [this](Touch*, Event*) { _touchState = {}; };
    Engine::getInstance()->dispatcher()->add(listener, this);
}

void BattleUI::onEnter() {
    SceneNode::onEnter();
    // Read here and not in `init`, because `_battleType`, on which auto play depends, is set
    // between the two.
    refreshSwitches();
    startUpdate();
}

void BattleUI::onExit() {
    SceneNode::onExit();
    stopUpdate();
}

// --- What is shown

void BattleUI::setVisible(bool visible) {
    _isDisplayed = visible;
    _layout->runAnimation(visible ? "visible" : "invisible");
    // The menu button depends on `_isDisplayed`, so it is refreshed after the change.
    refreshButtons();
}

void BattleUI::setHeaderVisible(bool visible) { _menu->setVisible(visible); }

void BattleUI::setMenuEnabled(bool on) {
    _menuEnabled = on;
    refreshButtons();
}

void BattleUI::setHeld(bool isHeld) {
    if (std::exchange(_isHeld, isHeld) != isHeld) refreshButtons();
}

void BattleUI::refreshButtons() {
    for (const char* const name : {"footerAutoButton", "footerSpeedButton", "footerDrawButton"})
        _menu->getVariableAs<Control*>(name)->setEnabled(!_isHeld);
    // The menu button has conditions of its own; being held is the one it shares with the other
    // three.
    _menuButton->setEnabled(_menuEnabled && _isDisplayed && !_isHeld);
}

void BattleUI::enableDrawButton(bool on) { showMembers(_menu, on, {"footerDrawButton", "drawButtonNode"}); }

void BattleUI::setSuddenDeathVisible(bool visible) { showMembers(_layout, visible, {"suddenDeathNode"}); }

void BattleUI::setAutoLayout() {
    // Makes `getPerformTarget` return null again, so that the last turn's choice isn't taken for a
    // new one.
    _targetDecided = false;
    for (BuilderNode* const panel : {_targetsNode, _skillNode, _skillDesc.root(), _skillChara.root()}) panel->setVisible(false);
}

void BattleUI::setManualLayout() {
    _targetDecided = false;
    _targetsNode->setVisible(false);
    _skillCutinNode->setVisible(false);
    for (BuilderNode* const panel : {_skillNode, _skillDesc.root(), _skillChara.root()}) panel->setVisible(true);
    // Until "in" has played to its end, `touchSkills` ignores the icons, which may still be
    // moving.
    _areSkillsEntering = true;
    play(_skillNode, "in", [this] { _areSkillsEntering = false; });
    _skillDesc.setSkill(nullptr);
    _skillIcons.setFocusNode(NodeGroup::NONE, false);
    _targetIcons.setFocusNode(NodeGroup::NONE, false);
    Audio::getInstance()->playSE(SOUND_SKILLS);
}

void BattleUI::setPerformSkillLayout(const Skill* skill) {
    // The flag keeps a second call from starting "out" again. It also makes `isChoosingTarget`
    // false, so the icons take no touches while they leave; `openTargets` clears it.
    if (_targetsNode->isVisible() && !_areTargetsLeaving) {
        _areTargetsLeaving = true;
        play(_targetsNode, "out", [this] { _targetsNode->setVisible(false); });
    }
    for (BuilderNode* const panel : {_skillNode, _skillDesc.root(), _skillChara.root()}) panel->setVisible(false);
    if (ASSERTED(skill)) showSkillName(*skill);
}

void BattleUI::showSkillName(const Skill& skill) {
    _skillCutinNode->setLabelText("skillName", skill.master->name);
    _skillCutinNode->setLabelText("skillLevel", "[Lv.%d]", skill.level);
    _skillCutinNode->runAnimation("in");
    _skillCutinNode->setVisible(true);
}

// --- Skills

void BattleUI::setSkillIcons(BattleCharacter* fighter) {
    // `_skills` holds plain pointers to skills that the fighter owns. `skillAt` therefore asks for
    // the owner first and gives null for every index once he is gone.
    _skillOwner = fighter;
    _skills.clear();
    for (const auto& skill : fighter->_skills)
        if (!skill->isLeader()) _skills.push_back(skill.get());

    // Runs over the icons and not the skills: with five icons and three skills, the last two are
    // reset and lose their effect. Skills beyond the last icon are not shown.
    for (int index = 0; index < _skillIcons.size(); ++index) {
        auto* const cell = static_cast<SkillCell*>(_skillIcons.at(index));
        const Skill* const skill = skillAt(index);
        cell->reset();
        showMembers(_skillNode, skill, {format("skillEf%d", index + 1).c_str()});
        if (!skill) continue;
        cell->setSkillInfo(skill->master, 0);
        // Usable from 0 remaining turns on; otherwise the text tells how many are left.
        cell->setActive(skill->remainingTurns < 1, format("재사용까지 %d턴", skill->remainingTurns));
        cell->setTurn(skill->chargeTurns);
    }
    _skillChara.setFighter(*fighter);
    focusSkillIcon(NodeGroup::NONE);
}

void BattleUI::setTargetCharacter(const BattleCharacter* fighter) { _skillChara.setName(*fighter); }

BattleUI::Skill* BattleUI::skillAt(int index) const {
    // A negative index, such as `NodeGroup::NONE`, is sorted out before the cast, which would turn
    // it into a huge number.
    return _skillOwner && index >= 0 && size_t(index) < _skills.size() ? _skills[index] : nullptr;
}

bool BattleUI::focusSkillIcon(int index) {
    Skill* const skill = skillAt(index);
    // Taking the focus away skips the filter, so it can't be refused. An icon that already has the
    // focus counts as success without a new callback; `touchSkills` relies on this when the finger
    // is lifted from it.
    if (index >= 0) {
        if (!ASSERTED(skill)) return false;
        if (index == _skillIcons.focus()) return true;
        if (_skillFocusFilter && !_skillFocusFilter(skill)) return false;
    }
    _skillIcons.setFocusNode(index, true);
    _skillDesc.setSkill(skill ? skill->master : nullptr);
    call(_onSkillFocused, skill);
    return true;
}

void BattleUI::touchSkills() {
    const int index = _skillIcons.testTouch(_touchState.location);
    Skill* const skill = skillAt(index);
    if (_areSkillsEntering || !skill || !focusSkillIcon(index)) return;
    // Touching is enough to focus a skill and read about it. Only a tap opens the targets, and not
    // for a passive skill or one that still has turns to wait.
    if (_touchState.hasTapped() && skill->remainingTurns == 0 && !skill->isPassive()) openTargets(skill);
}

void BattleUI::openTargets(Skill* skill) {
    _skillNode->setVisible(false);
    _targetsNode->setVisible(true);
    _areTargetsLeaving = false;
    // The battle hears of the skill only when the panel has come in. If the player has gone back
    // by then, or the owner is gone, nothing is reported and `skill` isn't used.
    play(_targetsNode, "in", [this, skill] {
        if (_skillOwner && isChoosingTarget()) call(_onSkillDecided, skill);
    });
    Audio::getInstance()->playSE(SOUND_DECIDE);
}

void BattleUI::backToSkills() {
    // Too late once a target is decided or the panel is on its way out.
    if (!isChoosingTarget()) return;
    _targetsNode->setVisible(false);
    _skillIcons.setFocusNode(NodeGroup::NONE, false);
    _skillNode->runAnimation("in_back");
    _skillNode->setVisible(true);
    _skillDesc.setSkill(nullptr);
    call(_onSkillFocused, nullptr);
    Audio::getInstance()->playSE(SOUND_BACK);
}

// --- Targets

void BattleUI::setTargetIcons(const Fighters& candidates, const Fighters& selectable, const Skill* skill) {
    showSelectAll(*skill);
    SceneNode* const place = _targetsNode->getVariable("thumbnailPos");
    // Icons and candidates are rebuilt together on each call, since an index must mean the same
    // fighter in both lists.
    place->removeAllChildren();
    _targetIcons.clear();
    _candidates.clear();

    std::vector<SceneNode*> icons;
    for (BattleCharacter* const candidate : candidates) {
        hud::TargetLook look{};
        look.isSelectable = std::find(selectable.begin(), selectable.end(), candidate) != selectable.end();
        look.isEnemy = !candidate->isFriend(skill->owner);
        // A boss among four candidates gets the large icon, among five the normal one.
        look.isBig = candidate->_isBoss && candidates.size() <= MOST_BESIDE_BIG_ICON;
        look.affinity = look.isEnemy ? affinityOf(*skill->master, *candidate) : master::Element::NEUTRAL;
        if (look.isSelectable) candidate->showTargetCursor(cursorTypeOf(candidate, *skill));
        BuilderNode* const icon = hud::createTargetIcon(*candidate, look);
        // Skipped in both lists, so the indexes still agree. The cursor under the fighter has been
        // shown all the same.
        if (!icon) continue;
        // The size before adding is the icon's index: the first one gets tag 0 and the name
        // targetCharacterIcon1.
        icon->setTag(_targetIcons.size());
        icon->setName(format("targetCharacterIcon%d", _targetIcons.size() + 1));
        icons.push_back(icon);
        _targetIcons.add(icon);
        _candidates.emplace_back(candidate);
    }
    if (icons.empty()) return;
    SceneNode* const row =
        NodeUtil::createHorizontalLayer(icons, icons.back()->getContentSize().height, TARGET_GAP, NodeUtil::ALIGN_BOTTOM);
    // Shifts the row by half its size to centre it on the place: a row of 300 by 80 goes to (-150,
    // -40).
    row->setPosition(-Vec2(row->getContentSize()) / 2);
    place->addChild(row);
}

void BattleUI::showSelectAll(const Skill& skill) {
    const auto fits = [&skill](const auto& banner) { return banner.target == skill.master->targetType; };
    const auto banner = std::find_if(std::begin(BANNERS), std::end(BANNERS), fits);
    // A skill with a single target finds no banner. `update` goes by this visibility when it picks
    // `touchSelectAll` or `touchTargets`.
    _selectAllNode->setVisible(banner != std::end(BANNERS));
    if (banner == std::end(BANNERS)) return;
    const std::pair<const char*, const char*> sprites[] = {{"frame", "frame"}, {"ef1", "ef"},     {"ef2", "ef"},
                                                           {"textbg1", "bg"},  {"textbg2", "bg"}, {"text", banner->text}};
    // For `RANDOM_ENEMIES`, "text" gets battle_select_text_blue_random.png and both "ef1" and
    // "ef2" get battle_select_text_blue_ef.png.
    for (const auto& [member, picture] : sprites)
        _selectAll->setSpriteTexture(member, "2d/battle/battle_select_text_%s_%s.png", banner->color, picture);
}

BattleCharacter* BattleUI::getTargetFighter(int index) const {
    // The icon is looked up first, so `_candidates` is only indexed where an icon exists. The
    // result is also null when the fighter has gone since.
    return _targetIcons.at(index) ? _candidates[index].get() : nullptr;
}

// The decision is stored as a flag plus the focus, so the focus must outlast it. It does, because
// `update` leaves the target icons alone once `isChoosingTarget` is false.
BattleCharacter* BattleUI::getPerformTarget() const { return _targetDecided ? getTargetFighter(_targetIcons.focus()) : nullptr; }

bool BattleUI::isChoosingTarget() const { return _targetsNode->isVisible() && !_areTargetsLeaving && !_targetDecided; }

void BattleUI::focusTargetIcon(int index) {
    BattleCharacter* const fighter = getTargetFighter(index);
    // A negative index passes, to clear the focus. The focused icon is left alone, so a resting
    // finger doesn't call `_onTargetFocused` in each frame.
    if (index >= 0 && (!fighter || index == _targetIcons.focus())) return;
    if (BattleCharacter* const before = getTargetFighter(_targetIcons.focus())) before->highlightTargetCursor(false);
    _targetIcons.setFocusNode(index, true);
    if (fighter) fighter->highlightTargetCursor(true);
    call(_onTargetFocused, fighter);
}

void BattleUI::touchSelectAll() {
    if (!_touchState.hasTapped() || !hud::isUnder(_selectAll, _touchState.location)) return;
    const auto isAlive = [](const WeakPtr<BattleCharacter>& fighter) { return fighter && fighter->isAlive(); };
    const auto first = std::find_if(_candidates.begin(), _candidates.end(), isAlive);
    if (first == _candidates.end() || !_targetDecideFilter(nullptr)) return;
    // `getPerformTarget` needs one fighter even for a skill that hits many, so the first one alive
    // stands in: if candidate 0 has fallen and 1 lives, 1 is focused.
    focusTargetIcon(int(first - _candidates.begin()));
    decideTarget();
}

void BattleUI::touchTargets() {
    const int index = _targetIcons.testTouch(_touchState.location);
    if (index == NodeGroup::NONE) return;
    focusTargetIcon(index);
    // A masked icon can still be focused, to look at the fighter, but a tap on it decides nothing.
    const bool isMasked = static_cast<BuilderNode*>(_targetIcons.at(index))->getVariable("_mask")->isVisible();
    if (!isMasked && _touchState.hasTapped() && _targetDecideFilter(getTargetFighter(index))) decideTarget();
}

void BattleUI::decideTarget() {
    _targetDecided = true;
    // The skill's focus is still there, as `update` clears it only while the skill panel is
    // visible, and `openTargets` has hidden that.
    setPerformSkillLayout(skillAt(_skillIcons.focus()));
    Audio::getInstance()->playSE(SOUND_DECIDE);
}

// --- Touches

bool BattleUI::covers(const Vec2& point) const {
    const SceneNode* const panels[] = {_skillNode, _targetsNode, _menu};
    const auto isHit = [&point](const SceneNode* panel) { return hud::isUnder(panel, point); };
    // While the display is hidden no point is covered, even if a panel's own flag still says
    // visible.
    return _isDisplayed && std::any_of(std::begin(panels), std::end(panels), isHit);
}

void BattleUI::update(float seconds) {
    const bool isTouched = _isDisplayed && _touchState.isInvolved();
    // One branch runs per frame. A tap that opens the targets in `touchSkills` is thus not also
    // tried on the target icons in the same frame. Without a touch the focus is taken away, so it
    // lasts only as long as the touch does.
    if (_skillNode->isVisible()) {
        if (isTouched)
            touchSkills();
        else if (_skillIcons.focus() != NodeGroup::NONE)
            focusSkillIcon(NodeGroup::NONE);
    } else if (isChoosingTarget()) {
        if (isTouched)
            _selectAllNode->isVisible() ? touchSelectAll() : touchTargets();
        else if (_targetIcons.focus() != NodeGroup::NONE)
            focusTargetIcon(NodeGroup::NONE);
    }
    // Taken after the touches were handled, so it already tells of a panel they have just opened
    // or closed.
    _selectionView = _skillNode->isVisible() ? VIEW_SKILLS : _targetsNode->isVisible() ? VIEW_TARGETS : VIEW_NONE;
    // Comes last, so that the handlers above see this frame's touch before the state moves on.
    _touchState.update(seconds);
}

// --- The footer and the menu

bool BattleUI::isAutoPlay() const { return player().enabledAutoBattle(_battleType); }

void BattleUI::setAutoPlay(bool on) {
    player().enabledAutoBattle(on, _battleType);
    refreshSwitches();
}

// The stored speeds 0 and 1 give the rates 1 and 2.
int BattleUI::getSpeedRate() const { return player().battleSpeed + 1; }

void BattleUI::setSpeed(int speed) {
    player().setBattleSpeed(speed);
    // The picture is brought up to date before the battle is told, whether the change came from
    // the footer or from the menu.
    refreshSwitches();
    call(_onSpeedChanged);
}

void BattleUI::refreshSwitches() {
    const bool isFast = player().battleSpeed > 0;
    // Each switch is a pair of pictures, of which exactly one is shown.
    showMembers(_menu, isAutoPlay(), {"_autoOn"});
    showMembers(_menu, !isAutoPlay(), {"_autoOff"});
    showMembers(_menu, isFast, {"_firstForwardOn"});
    showMembers(_menu, !isFast, {"_firstForwardOff"});
}

void BattleUI::openMenuPopup() {
    // Doesn't pass through the footer button, so what the button would be disabled for is asked
    // here.
    if (_isDisplayed && _menuEnabled) openMenu();
}

void BattleUI::openMenu() {
    // One menu at a time; the pointer is weak and also empties when the popup is destroyed.
    if (_menuPopup) return;
    auto* const popup =
        PopupBattleMenu::create(_attackTargetPrioritySlot, _retireEnabled, isAutoPlay(), player().battleSpeed > 0);
    if (!popup) return;
    _menuPopup = popup;
    // A finger that is down now is not heard of again.
    _touchState = {};
    popup->_onSpeedButtonTouched = whileAlive(this, [this](int speed) { setSpeed(speed); });
    // Operation 1 turns auto play on, every other number turns it off.
    popup->_onOperationButtonTouched = whileAlive(this, [this](int operation) { setAutoPlay(operation == 1); });
    popup->setCloseCallback(whileAlive(this, [this, popup] {
        // Emptied before the battle is told, so that a new menu can be opened from within the
        // callback.
        _menuPopup = nullptr;
        call(_onMenuPopup, popup, false);
    }));
    // The battle hears of the popup before it opens, and so can prepare for it.
    call(_onMenuPopup, popup, true);
    popup->open();
}

void BattleUI::closeMenuPopup() {
    // `_menuPopup` isn't cleared here; the close callback set in `openMenu` does that.
    if (_menuPopup) _menuPopup->close();
}

// Read by the handlers made in `bind`, which do nothing from then on; the buttons keep their look.
void BattleUI::onBattleFinished() { _isBattleFinished = true; }

}  // namespace talvek::parts
