/*
 * Leads through the login bonuses of characters, one page after another in the same popup. `init`
 * fills the first page through `update`, and `open` brings it in after a short delay. When the
 * player goes on, `_decideCallback` either fills and opens the next page or removes the popup and
 * calls `onFinished`.
 */
#include "app/parts/mission/PopupShortLoginBonus.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/mission/CellLoginBonus.h"
#include "app/parts/popup/base/OnTop.h"
#include "app/parts/popup/base/PopupBgAnimation.h"
#include "engine/scene/Engine.h"
#include "lib/Audio.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {
constexpr float OPEN_DELAY = 0.2f;
}

void PopupShortLoginBonus::showAll(const Entries& entries, SceneNode* parent, std::function<void()> onFinished) {
    PopupShortLoginBonus* const popup = create(entries);
    if (!popup) return call(onFinished);
    popup->_decideCallback = [popup, onFinished = std::move(onFinished)] {
        if (popup->hasNext()) {
            popup->update();
            return popup->open(nullptr);
        }
        popup->removeFromParent();
        call(onFinished);
    };
    popup->open(parent);
}

bool PopupShortLoginBonus::init(const Entries& entries) {
    if (!initWithCount(entries.size())) return false;
    // A copy, because later pages are read long after the caller's list may be gone.
    _entries = entries;
    loadCCB("ccbi/parts/loginbonus/PopupShortLoginBonus.ccbi");
    if (!layout()) return false;
    layout()->getVariableAs<PopupBgAnimation*>("_bgAnimation")->changeTexture("2d/loginbonus/loginbonus_popup_bg_scroll.png");
    setHandler("_decideBtn", [this] { advance(); });
    blockTouchEvent();
    update();
    return true;
}

void PopupShortLoginBonus::update() {
    if (!hasNext()) return;
    // Moves on with every page: with two entries, `init` shows entry 0 and leaves the index at 1
    // for the next call.
    const auto& entry = _entries[_entryIndex++];
    const auto* const character = rules().findCharacterById(entry.ci);
    // An unknown character hides the sprite, which would otherwise still show the one from the
    // page before.
    showMembers(layout(), character, {"_characterSprite"});
    if (character) layout()->setSpriteTexture("_characterSprite", character->standingImagePath);

    const auto* const bonus = rules().findLoginBonus(entry.lbi);
    showMembers(layout(), bonus, {"_titleLabel", "_descriptionLabel", "_titleAnimation", "_spanLabel"});
    if (bonus) {
        layout()->setLabelText("_titleLabel", bonus->title);
        layout()->setLabelText("_descriptionLabel", bonus->description);
        layout()->getVariableAs<BuilderNode*>("_titleAnimation")->setSpriteTexture("_titleImagePath", bonus->titleImagePath);
    }
    const auto rewards = rules().findLoginBonusRewards(entry.lbi);
    // The days that are left: 7 rewards and an `entry.di` of 3 give 4.
    layout()->setLabelText("_spanLabel", "앞으로%d일간", int(rewards.size()) - entry.di);
    _todaysCell = CellLoginBonus::fillSlots(CellLoginBonus::findSlots(layout()), rewards, entry.di);
    _isReady = false;
}

void PopupShortLoginBonus::open(SceneNode* parent, bool) {
    if (parent) addOnTop(parent, this);
    // Hidden at once, since the animation starts only after the delay and the filled page would be
    // seen standing still until then.
    setVisible(false);
    scheduleOnce([this](float) { show(); }, "PopupShortLoginBonus::open", OPEN_DELAY);
}

void PopupShortLoginBonus::show() {
    runAnimation("in", [this] { stamp(); });
    // The effect is an extra: if its file does not load, the page still opens.
    if (auto* const effect = BuilderNode::createFromFile("ccbi/parts/produce/animation/effect/efCircle04.ccbi")) {
        // Between the dark and the layout.
        layout()->addChild(effect, -1);
        // Comes after `addChild`, because a place in the world can be turned into a local one only
        // through a parent.
        effect->setWorldPosition(Vec2(Engine::getInstance()->visibleSize()) / 2);
        effect->runAnimation("default");
    }
    Audio::getInstance()->playSE("se_3016");
}

}  // namespace talvek::parts
