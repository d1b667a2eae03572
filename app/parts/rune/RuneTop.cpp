/*
 * Shows one fighter's rune slots, parameters and set effects, and leaves the meaning of touches to
 * a replaceable state. `init` binds the layout, then `setup` installs the state, draws the fighter
 * and starts the updates that are passed on to the state. Taps go from the thumbnails to the
 * state, which opens the installer, the check popup, the enhancement scene or the release
 * question. Changes come back through `updateView`, which reads the player's data afresh. `setup`
 * has to come before updates start, because `update` uses the state without a check.
 */
#include "app/parts/rune/RuneTop.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/animation/AnimationRank.h"
#include "app/parts/character/BattleCharacterParameterGraph.h"
#include "app/parts/popup/PopupWebview.h"
#include "app/parts/popup/base/OnTop.h"
#include "app/parts/rune/PopupCheckRune.h"
#include "app/parts/rune/RuneInstaller.h"
#include "app/parts/rune/RuneUtil.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "app/parts/thumbnail/ThumbnailRune.h"
#include "app/scene/rune/RuneEnhance.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {

constexpr Color3B FILLED_COLOR{51, 204, 255};

void showHowTo() {
    auto* const popup = PopupWebview::createWithPath("assets/html/rune/howto.html", "곡옥이란", PopupFrame::PopupType::Large,
                                                     PopupFrame::ButtonNum::One);
    if (!popup) return;
    popup->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Close);
    openOnTop(popup);
}

}  // namespace

// The plain state has nothing to do over time, so its first call ends the updates. A state that
// needs them overrides this.
void RuneTopState::updateRuneState(float) { _runeTop->stopUpdate(); }

// A filled slot opens the installer at the type of its rune, an empty one at `FIRST_TYPE`.
void RuneTopState::onTappedRune(int index, const Rune* rune) {
    openInstaller(index, std::make_unique<RuneInstallerState>(), rune ? rune->master->runeType : FIRST_TYPE, {}, nullptr);
}

void RuneTopState::openInstaller(int index, std::unique_ptr<RuneInstallerState> state, parameter::master::RuneType type,
                                 const std::vector<int64_t>& allowedRuneIds, std::function<void()> onClosed) {
    RuneInstaller* const installer = RuneInstaller::create();
    if (!ASSERTED(installer)) return;
    // The view is redrawn before `onClosed` runs, so the caller finds the new slots on screen.
    // Removal comes last because the installer holds this very closure.
    installer->closeCallback = whileAlive(_runeTop, [this, installer, onClosed = std::move(onClosed)] {
        _runeTop->updateView();
        call(onClosed);
        installer->removeFromParent();
    });
    // The installer goes on the scene and not into the `RuneTop`, which a state may hide
    // meanwhile; as its child it would vanish too.
    Engine::getInstance()->runningScene()->addChild(installer);
    installer->setup(_runeTop->getUserBattleCharacterId(), index, std::move(state), type, allowedRuneIds);
}

void RuneTopState::onTappedLongRune(const Rune* rune) {
    if (!rune) return;
    PopupCheckRune* const popup = PopupCheckRune::create();
    popup->setUserRune(rune);
    // The popup hands over the rune it shows at the tap. It is closed first, then left leads to
    // the enhancement and right to the release question.
    popup->setTappedButton(whileAlive(_runeTop, [this, popup](const Rune& shown, bool isLeft) {
        popup->close();
        if (isLeft)
            onTappedEnhance(&shown);
        else
            onTappedRelease(&shown);
    }));
    popup->open();
}

void RuneTopState::onTappedEnhance(const Rune* rune) { scene::RuneEnhance::pushScene(rune); }

// The view is redrawn only after the release went through. By then the part may be gone, hence
// `whileAlive`.
void RuneTopState::onTappedRelease(const Rune* rune) {
    RuneUtil::showReleasePopup(_runeTop->getUserBattleCharacterId(), *rune,
                               whileAlive(_runeTop, [this] { _runeTop->updateView(); }));
}

void RuneTop::RuneSlot::setRune(const parameter::user::Rune* rune) const {
    if (rune)
        thumbnail->setUserRune(rune);
    else
        thumbnail->reset(position);
    // An empty slot is grey with "---" as its value, and its thumbnail falls back to the look for
    // its position.
    layout->getVariable("main")->setColor(rune ? FILLED_COLOR : Color3B::GRAY);
    auto* const value = layout->getVariableAs<Label*>("value");
    value->setTextColor(rune ? Color4B::WHITE : Color4B::GRAY);
    value->setString(rune ? rune->mainOption.getTypeStr() + " " + rune->mainOption.getValueStr() : "---");
}

void RuneTop::Set::setRuneType(parameter::master::RuneType type) const {
    using namespace parameter::master;
    // A type without a set effect leaves the row as it was, so the row has to be reset beforehand,
    // as `updateView` does.
    if (const RuneSetEffect* const effect = rules().findRuneSetEffect(type))
        show(RuneSetEffect::getTypeStr(type) + " " + Rune::getValueStr(effect->setEffectValue, effect->setEffectCalcType), true);
}

void RuneTop::Set::show(const std::string& text, bool isActive) const {
    layout->setLabelText("text", text);
    for (const char* icon : {"icon0", "icon1"})
        layout->setSpriteTexture(icon, "2d/magatama/magatama_icon_set_option_%s.png", isActive ? "active" : "inactive");
}

bool RuneTop::init() {
    if (!BuilderPart::init("ccbi/parts/rune/RuneTop.ccbi")) return false;
    // Layout names count from 0, as in `t0` and `set0`. Everything is drawn empty here, since the
    // fighter is known only from `setup` on.
    for (int index = 0; index < int(_slots.size()); ++index) bindSlot(index);
    for (int row = 0; row < int(_sets.size()); ++row) {
        _sets[row].layout = layout()->getVariableAs<BuilderNode*>(format("set%d", row).c_str());
        _sets[row].reset();
    }
    layout()->getVariableAs<ButtonReturn*>("close")->returnCallback = [this] { close(); };
    setHandler("_howtoButton", showHowTo);
    blockTouchEvent();
    return true;
}

void RuneTop::bindSlot(int index) {
    RuneSlot& slot = _slots[index];
    slot.layout = layout()->getVariableAs<BuilderNode*>(format("t%d", index).c_str());
    slot.thumbnail = slot.layout->getVariableAs<ThumbnailRune*>("thumbnail");
    // Positions count from 1 while indexes count from 0: index 0 is position 1.
    slot.position = index + 1;
    slot.setRune(nullptr);
    // The rune is read from the thumbnail at the moment of the tap, so the callback stays right
    // when `updateView` puts another rune into the slot.
    slot.thumbnail->_tapEventCallback = [this, index](ThumbnailRune* thumbnail, ThumbnailBase::TapCase tapCase) {
        if (!ASSERTED(_state)) return;
        if (tapCase == ThumbnailBaseDelegate::TAP) _state->onTappedRune(index, thumbnail->getUserRune());
        if (tapCase == ThumbnailBaseDelegate::LONG_TAP) _state->onTappedLongRune(thumbnail->getUserRune());
    };
}

void RuneTop::setup(int64_t userBattleCharacterId, std::unique_ptr<RuneTopState> state) {
    ASSERTED(!_state);
    if (!ASSERTED(state)) return;
    _state = std::move(state);
    // The state is set up before the fighter's id is stored, so its `setup` can't read the id yet
    // and would get 0.
    _state->setup(this);
    _userBattleCharacterId = userBattleCharacterId;
    updateView();
    startUpdate();
}

void RuneTop::update(float seconds) { _state->updateRuneState(seconds); }

// Looks the fighter up again by id on each call instead of keeping a pointer. If there is none,
// the view stays as it is.
void RuneTop::updateView() {
    const auto* const fighter = player().findBattleCharacterById(_userBattleCharacterId);
    if (!ASSERTED(fighter)) return;
    BuilderNode* const view = layout();
    view->getVariableAs<ThumbnailBattleCharacter*>("_character")->setBattleCharacter(fighter);
    view->setLabelText("charname", fighter->name);
    view->getVariableAs<AnimationRank*>("_partsAnimationRank")->runTotalRank(fighter->rank);
    view->getVariableAs<BattleCharacterParameterGraph*>("graph")->showWithRunes(fighter);
    view->setSpriteTexture("standSp", fighter->master->standingImagePath);
    view->setSpriteTexture("_spriteElement", gui::util::getElementIconPath(fighter->master));
    view->setSpriteTexture("charBgSp", gui::util::getElementHeadlinePath(gui::util::HEADLINE_280, fighter->master));
    for (size_t index = 0; index < _slots.size(); ++index) _slots[index].setRune(fighter->runeSlots[index].get());

    // Rows are cleared before they are filled, so no old effect stays behind. With one effect, row
    // 0 becomes active and rows 1 and 2 stay blank; effects beyond the last row aren't shown.
    const auto effects = fighter->getSetEffectList();
    for (size_t row = 0; row < _sets.size(); ++row) {
        _sets[row].reset();
        if (row < effects.size()) _sets[row].setRuneType(effects[row]->runeType);
    }
    view->setSpriteTexture("setTextSp", "2d/magatama/magatama_text_set_option_%s.png", effects.empty() ? "inactive" : "active");
}

SceneNode* RuneTop::getHpStatusRuneNode() const {
    return layout()->getVariableAs<BattleCharacterParameterGraph*>("graph")->getHpStatusRuneNode();
}

// Called from a button inside the part, so the part removes itself by an action after the callback
// and not directly.
void RuneTop::close() {
    call(closedCallback);
    runAction(RemoveSelf::create());
}

}  // namespace talvek::parts
