/*
 * Presents a gem gacha and starts its draws. After init() has loaded the layout, setRareGacha()
 * must supply the record before the part is used, because the buttons, the swipes and the timer
 * all read _gacha. Arrows, swipes and the timer meet in changeCharacter(), which moves
 * _featuredIndex and rebuilds what depends on it. A draw button goes through popupConfirm(), which
 * packs the record and the button into an argument for the result scene.
 */
#include "app/parts/gacha/RareGacha.h"

#include <cmath>
#include "app/3d/CharacterModel.h"
#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/ProduceCharacter.h"
#include "app/parts/common/RareStar.h"
#include "app/parts/event/ThemeEventBonusIcon.h"
#include "app/parts/gacha/GachaButton.h"
#include "app/parts/gacha/GachaCharacterInfo.h"
#include "app/parts/gacha/GachaHelper.h"
#include "app/parts/popup/PopupWebview.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/SceneManager.h"
#include "app/scene/character/ProduceCharacterDetail.h"
#include "app/scene/gacha/GachaResult.h"
#include "app/scene/home/Home.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Korean.h"
#include "lib/TimeText.h"
#include "lib/cc/Members.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
using scene::TutorialManager;

constexpr float TURN_SECONDS = 8;
constexpr float SWIPE_DISTANCE = 32;
// From so many buttons on, all but the last are narrow.
constexpr size_t MANY_BUTTONS = 3;
constexpr float BUTTONS_X = 160, BUTTONS_X_BESIDE_END = 220;
constexpr auto RATES = "뽑기 확률", CAUTIONS = "주의 사항";

void openPage(const std::string& title, const std::string& path) {
    if (auto* const popup = PopupWebview::createWithPath(path, title, PopupFrame::PopupType::Wide, PopupFrame::ButtonNum::Close))
        popup->open();
}

// The lambda holds its own reference to the argument, which keeps it alive while the camera moves.
// On the home scene the change waits for the zoom's callback; in other scenes it happens at once.
void diveIntoDraw(const RefPtr<scene::GachaResult::Argument>& argument) {
    const auto draw = [argument] { scene::Manager::getInstance()->changeScene("GachaResult", argument); };
    auto* const home = dynamic_cast<scene::Home*>(Engine::getInstance()->runningScene());
    if (!home) return draw();
    home->moveOutContent(nullptr);
    home->zoomCamera(draw);
}

}  // namespace

bool RareGacha::init() {
    if (!BuilderPart::init("ccbi/parts/gacha/RareGacha.ccbi")) return false;
    _stars = RareStar::create(RareStar::Type::Medium);
    layout()->getVariable("_nodeStarParent")->addChild(_stars);
    showMembers(layout(), false, {"_buttonSkill"});
    setupHandler();
    listenForSwipes();
    return true;
}

void RareGacha::setupHandler() {
    setHandler("_buttonR", [this] { changeCharacter(true); });
    setHandler("_buttonL", [this] { changeCharacter(false); });
    setHandler("_buttonHelp", [this] { PopupUtil::showGachaInfo(_gacha->detailPath); });
    setHandler("_buttonChara", [this] { openCharacterDetail(); });
    const auto link = [this](const char* member, const char* title, std::function<void()> handler) {
        auto* const node = layout()->getVariableAs<BuilderNode*>(member);
        node->setLabelText("_nameLabel", std::string(title));
        node->setHandler("_controlButton", std::move(handler));
    };
    // The path is built when the button is pressed, so this handler can be set before _gacha
    // exists.
    link("_ccbNodePercent", RATES,
         [this] { openPage(RATES, format("assets/html/gacharate.html?rareGachaId=%d", _gacha->rareGachaId)); });
    link("_ccbNodeInfo", CAUTIONS, [] { openPage(CAUTIONS, "assets/html/GachaCautions.html"); });
}

void RareGacha::listenForSwipes() {
    TouchListener* const listener = TouchListener::create();
    // A new touch clears the mark of the last swipe. The listener does not take touches while the
    // part is not shown.
    listener->onTouchBegan = [this](Touch*, Event*) {
        _hasSwiped = false;
        return isShown();
    };
    // The end of a touch is handled like a move, so a flick still counts if its last position is
    // the first one far enough away.
    listener->onTouchMoved = listener->onTouchEnded = [this](Touch* touch, Event*) {
        const float distance = touch->location().x - touch->start().x;
        // The distance is measured from where the touch began. Exactly 32 is not enough, 33 turns
        // the page, and the mark then stops the rest of the same touch from turning further.
        if (std::abs(distance) > SWIPE_DISTANCE && !std::exchange(_hasSwiped, true)) changeCharacter(distance > 0);
    };
    Engine::getInstance()->dispatcher()->add(listener, this);
}

// A second call would add another row of buttons on top of the first. The first
// changeCharacter(true) moves the index from -1 to 0, so the list starts at its first entry.
void RareGacha::setRareGacha(std::shared_ptr<const Record> gacha) {
    _gacha = std::move(gacha);
    layout()->setSpriteTexture("_spriteBanner", _gacha->detailImagePath);
    addButtons();
    showEndTime();
    showMembers(layout(), _gacha->recommends.size() > 1, {"_buttonR", "_buttonL"});
    changeCharacter(true);
    // With one character or none there is nothing to turn to, so the timer does not run.
    if (_gacha->recommends.size() > 1) startUpdate();
}

void RareGacha::addButtons() {
    const bool areMany = _gacha->buttons.size() >= MANY_BUTTONS;
    std::vector<SceneNode*> nodes;
    for (const Record::Button& entry : _gacha->buttons) {
        const bool isLimited = entry.drawLimitType == master::DrawLimitType::LIMITED;
        // The address tells the last entry from the others, which works because entry is a
        // reference into the same list. Three buttons give two narrow ones and a normal one; two
        // buttons are both normal.
        GachaButton* const button = GachaButton::createWithType(areMany && &entry != &_gacha->buttons.back());
        if (areMany) button->setButtonBgType(isLimited);
        button->setup(sentence("%s%d", entry.priceType == master::PriceType::PAID_GEM ? "유료 " : "", entry.price),
                      entry.drawCount);
        button->setBadgeInfo(entry.badgeImagePath, entry.badgeComment);
        if (isLimited) button->setAvaiable(entry.available);
        // The entry is copied into the callback, which outlives this loop.
        button->_drawCallback = [this, entry] { popupConfirm(entry); };
        nodes.push_back(button);
    }
    // The row takes its height from the last button, or 0 if the record has no buttons.
    const float height = nodes.empty() ? 0 : nodes.back()->getContentSize().height;
    SceneNode* const row = NodeUtil::createHorizontalLayer(nodes, height, 0, NodeUtil::ALIGN_BOTTOM);
    // Half the size to the left and down puts the row's middle on _btnPos.
    row->setPosition(Vec2(row->getContentSize()) / -2);
    layout()->getVariable("_btnPos")->addChild(row);
    // During the gacha step of the tutorial the player is led to the last button.
    if (!nodes.empty() && TutorialManager::getInstance()->isEqual(TutorialManager::GACHA)) guideTo(nodes.back());
}

// The mask lets touches through to this button alone, and the banner's information is hidden
// meanwhile.
void RareGacha::guideTo(SceneNode* button) {
    TutorialMask* const mask = TutorialMask::create();
    addChild(mask);
    mask->letOnly(button);
    mask->showAlert(button, {});
    showMembers(layout(), false, {"_nodeBannerInfo"});
}

void RareGacha::showEndTime() {
    // An end time of 0 means that no end is shown, and the buttons then stand at 160 instead of
    // 220.
    const bool ends = _gacha->endTime > 0;
    showMembers(layout(), ends, {"_labelEndtime"});
    layout()->getVariable("_nodeBtnParent")->setPositionX(ends ? BUTTONS_X_BESIDE_END : BUTTONS_X);
    if (ends) layout()->setLabelText("_labelEndtime", dateAndTime("%m/%d %H:%M까지", _gacha->endTime));
}

// --- The featured characters.

void RareGacha::update(float seconds) {
    // The time runs down only while the part is shown, because && skips the subtraction otherwise.
    // A page that was hidden goes on with the seconds it had left.
    if (isShown() && (_turnSeconds -= seconds) <= 0) changeCharacter(true);
}

const master::Character* RareGacha::getFeatured() const {
    // The index stays at -1 when the record has no featured characters, and the caller gets null.
    return _featuredIndex < 0 ? nullptr : rules().findCharacterById(_gacha->recommends[_featuredIndex].characterId);
}

void RareGacha::changeCharacter(bool isForward) {
    const int count = int(_gacha->recommends.size());
    // A swipe can still come here with a single character, and without this return it would
    // rebuild the model and repeat the greeting.
    if (count == 1 && _featuredIndex == 0) return;
    // Going back adds count - 1 instead of subtracting 1, which keeps the result from turning
    // negative. With three characters, back from 0 gives (0 + 2) % 3 = 2, and forward from 2 gives
    // 0.
    if (count > 0) _featuredIndex = (_featuredIndex + (isForward ? 1 : count - 1)) % count;
    // A turn by hand also starts the full time again, so the timer does not follow right behind
    // it.
    _turnSeconds = TURN_SECONDS;
    SceneNode* const holder = layout()->getVariable("_3dCharacterNode");
    // The old model goes before the character is checked, so none is left standing when there is
    // no new one.
    holder->removeAllChildren();

    const master::Character* const character = getFeatured();
    // Shows or hides the whole group first. The picture and the event bonus are then decided one
    // by one below, so this must stay ahead of them.
    showMembers(layout(), character != nullptr,
                {"_partsGachaCharacterInfo", "_nodeStarParent", "_spriteRecommend", "_eventBonusNode", "_buttonChara"});
    if (!character) return;
    if (CharacterModel* const model = addFlatModel(holder, character)) model->animateBasic(AnimBattleDefault);
    playGreeting(character->characterId);
    layout()->getVariableAs<GachaCharacterInfo*>("_partsGachaCharacterInfo")->setCharacter(character);
    _stars->setup(character->rarityType, character->rarityType);
    const std::string& picture = _gacha->recommends[_featuredIndex].imagePath;
    showMembers(layout(), !picture.empty(), {"_spriteRecommend"});
    if (!picture.empty()) layout()->setSpriteTexture("_spriteRecommend", picture);
    showEventBonus(character->characterId);
}

void RareGacha::showEventBonus(int characterId) {
    const master::ThemeEvent* const event = parameter::EventManager::getInstance()->getActiveThemeEvent();
    const auto* const bonus = event ? event->findThemeEventCharacterEventBonus(characterId, 1) : nullptr;
    showMembers(layout(), bonus != nullptr, {"_eventBonusNode"});
    if (!bonus) return;
    // Made for the first character with a bonus and then reused. Later characters change only its
    // value.
    if (!_bonusIcon) {
        _bonusIcon = ThemeEventBonusIcon::create();
        _bonusIcon->setIconTexture(event);
        layout()->getVariable("_eventBonusNode")->addChild(_bonusIcon);
    }
    _bonusIcon->setBonusValue(bonus->eventBonus);
}

void RareGacha::openCharacterDetail() {
    const master::Character* const character = getFeatured();
    if (!character) return;
    // The details show a fresh record made from the id, not the one the player may own.
    scene::ProduceCharacterDetail::pushStranger(parameter::user::ProduceCharacter::create(character->characterId), false);
}

// --- Drawing.

void RareGacha::popupConfirm(const Record::Button& button) {
    // Nothing is prepared or opened if the gems do not suffice.
    if (!checkGems(button.priceType, button.price, true)) return;
    const RefPtr<scene::GachaResult::Argument> argument = scene::GachaResult::Argument::create();
    argument->targetId = _gacha->rareGachaId;
    argument->gachaType = _gacha->gachaType;
    argument->drawCount = button.drawCount;
    // The tutorial goes straight to the result without a confirmation or the camera move, and its
    // argument carries only the target, the type and the count.
    if (!TutorialManager::getInstance()->isTutorialFinished())
        return scene::Manager::getInstance()->changeScene("GachaResult", argument);

    argument->internalId = _gacha->internalId;
    argument->remainCount = _gacha->remainCount;
    argument->priceType = button.priceType;
    argument->price = button.price;
    argument->buttonDisplayId = button.buttonDisplayId;
    argument->drawLimitType = button.drawLimitType;
    // The scene changes only from this callback; until then the argument is kept alive by the
    // capture.
    confirmDraw(button.priceType, button.price, button.drawCount, false, [argument] { diveIntoDraw(argument); });
}

}  // namespace talvek::parts
