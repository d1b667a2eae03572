/*
 * Lets the player browse the raised characters, grow them and look at the model up close. The page
 * view reports its selection to setCharacter, which stores it in `_current` and refreshes model,
 * panel and buttons; the growth popups work on that same object and come back through
 * showGrownCharacter. When rarity or awakening has risen, a copy from before goes to the detail
 * scene for comparison. A touch on the model switches from List to Viewer mode, where drags move
 * the camera or turn the model and a tap makes it greet.
 */
#include "app/scene/character/ProduceCharacterList.h"

#include <algorithm>
#include <cmath>

#include "app/3d/CharacterModel.h"
#include "app/AppData.h"
#include "app/Voice.h"
#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/character/ProduceCharacterPageView.h"
#include "app/parts/common/CharacterInfo.h"
#include "app/parts/growth/AwakeningItems.h"
#include "app/parts/growth/ProduceCharacterAwakening.h"
#include "app/parts/growth/ProduceCharacterEvolution.h"
#include "app/parts/growth/ProduceCharacterLevelUp.h"
#include "app/parts/popup/base/PopupBgAnimation.h"
#include "app/parts/produce/PopupProducePolicy.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "app/scene/SceneManager.h"
#include "app/scene/character/CharacterViews.h"
#include "app/scene/character/ProduceCharacterDetail.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/event/Listeners.h"
#include "engine/event/Touch.h"
#include "engine/scene/Engine.h"
#include "engine/widget/ControlButton.h"
#include "lib/Assert.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/cc/Members.h"
#include "lib/cc/graphics/MultiCamera.h"

namespace talvek::scene {

namespace {

constexpr auto KEY_BADGE_DISPLAYED = "LV_BADGE_DISPLAYED";
// Each maximum is used twice, to grey a button in setCharacter and to refuse its tap, so both
// places keep agreeing.
constexpr int MAX_RARITY = 6, MAX_AWAKENING = parameter::user::ProduceCharacter::MAX_AWAKEN_COUNT, GREETINGS = 3;
constexpr float MODEL_SCALE = 0.8f, BLEND = 0.2f, VIEWER_RADIUS = 400, TURN_INERTIA = 3, RARITY_ALERT_ABOVE = 100;
const Vec3 LIST_CAMERA{0, 41.855713f, 768.89392f}, LIST_ROTATION{-11.187606f, 0, 0};

// A grey button still answers: it says why.
void setGrey(const BuilderNode* layout, const char* button, bool isGrey) {
    layout->getVariableAs<engine::ControlButton*>(button)->setBackground(
        format("2d/common/01_btn/storychara_list_btn_sub_s_%s.png", isGrey ? "g" : "p"));
}

void alert(const std::string& text, float above = 0) {
    parts::AlertMessage::show(Vec2(Engine::getInstance()->visibleSize()) / 2 + Vec2(0, above), text);
}

}  // namespace

// Layout, 3D layer and model come first, because changeSceneType at the end already moves the
// camera and the model. The characters themselves are filled in by onEnter.
bool ProduceCharacterList::init() {
    if (!Base::init()) return false;
    activate3dLayer(CHARACTER_FIELD_OF_VIEW, 1);
    _layout = BuilderNode::createFromFile("ccbi/scene/home/ProduceCharacterList.ccbi");
    if (!ASSERTED(_layout)) return false;
    addChild(_layout);
    createBackground("2d/produceCharacter/storychara_list_bg_blue.png");
    auto* const pattern = parts::PopupBgAnimation::create();
    pattern->changeTexture("2d/battleCharacter/battlechara_detail_bg_scroll_design.png");
    pattern->setClippedToParent(false);
    getBackgroundLayer()->addChild(pattern);
    _model = parts::CharacterModel::create();
    get3dLayer()->addChild(_model);

    _pageView = _layout->getVariableAs<parts::ProduceCharacterPageView*>("produceCharacterPageView");
    if (!ASSERTED(_pageView)) return false;
    _pageView->leaderMode = 1;
    // A tap, a long tap and a sort all end in the same step: whatever is selected afterwards
    // becomes the current character.
    _pageView->tapCallback = _pageView->longTapCallback =
        _pageView->sortCallback = [this](parts::ProduceCharacterPageView* view) { setCharacter(view->getSelectedCharacter()); };
    bindButtons();
    changeSceneType(SceneType::List);
    setListner();
    return true;
}

// Handlers bound through `forCurrent` do nothing until a character is chosen, which is why the
// methods behind them use `_current` without a test.
void ProduceCharacterList::bindButtons() {
    const auto forCurrent = [this](const char* button, std::function<void()> action) {
        // The action is moved into the handler, since the tap comes long after `forCurrent` has
        // returned.
        _layout->setHandler(button, [this, action = std::move(action)] {
            if (_current) action();
        });
    };
    forCurrent("levelup", [this] { onTappedLevelupButton(); });
    forCurrent("evolution", [this] { onTappedEvolutionButton(); });
    forCurrent("awakenBtn", [this] { onTappedAwakenButton(); });
    forCurrent("bonus", [this] { openDetail(nullptr); });
    forCurrent("_producePolicyBtn", [this] {
        // Not every character has a main character entry, and the popup needs its growth id.
        if (!_current->produceMainCharacter) return;
        auto* const popup = make<parts::PopupProducePolicy>();
        popup->setGrowthId(_current->produceMainCharacter->growthId);
        popup->open();
    });
    _layout->setHandler("_awakenListBtn", [] { make<parts::PopupPossessionAwakeningItems>()->open(); });
    _layout->setHandler("sort", [this] { _order.ask(this, [this] { sortPageView(); }); });
    // The key too when a mission has led here.
    setBackAction([] { Manager::getInstance()->returnScene(); });
    _layout->setHandler("back", [] { Manager::getInstance()->returnScene(); });
    _layout->setHandler("viewBackBtn", [this] { changeSceneType(SceneType::List); });
}

// The list is filled on the first entry only. Later entries refresh the pages and show `_current`
// again, which keeps the selection.
void ProduceCharacterList::onEnter() {
    Base::onEnter();
    if (std::exchange(_hasEntered, true)) {
        // On a page that lay above, characters may have grown, and the leader may be another.
        _pageView->reloadPageView();
        return setCharacter(_current);
    }
    AppData::getUserKVS()->setBoolForKey(KEY_BADGE_DISPLAYED, true);
    std::vector<ProduceCharacter*> list;
    for (const auto& character : player().produceCharacters) list.push_back(character.get());
    // With no characters `_current` stays null, and the guarded buttons stay without effect.
    if (!ASSERTED(!list.empty())) return;
    _pageView->setProduceCharacterList(list);
    if (TutorialManager::getInstance()->isShownProduceLevelUpTutorial()) {
        if (const auto* const event = parameter::EventManager::getInstance()->getActiveThemeEvent()) {
            _pageView->setThemeEventCharacterEventBonusList(event->event->eventId);
            _layout->getVariableAs<parts::CharacterInfo*>("characterInfo")->setThemeEvent(event);
        }
        sortPageView();
    } else {
        // While the level-up tutorial is still due, the list isn't sorted and its first character
        // is selected, so the tutorial starts from a known one.
        _pageView->setSelectedCharacter(list.front());
        requestTutorial();
    }
    // The selection is read last, because sorting or the tutorial branch settles it.
    setCharacter(_pageView->getSelectedCharacter());
}

// Makes a character current and brings the view in line with it. It may be called again for the
// same one, to refresh it after growth; null is ignored and leaves the old one in place.
void ProduceCharacterList::setCharacter(ProduceCharacter* character) {
    if (!character) return;
    _current = character;
    const auto* const group = character->master->characterGroup;
    const bool isPlayable = group && group->roleType == parameter::master::CharacterGroup::RoleType::PLAYABLE;
    _layout->getVariable("_producePolicyBtn")->getParent()->setVisible(isPlayable);
    // The model is loaded anew only for another master, so growth doesn't restart its motion. A
    // new model plays one motion and then goes over to its default stance.
    if (_model->getCharacter() != character->master) {
        _model->initWithData(character->master);
        _model->equipBattleDefault();
        _model->animateBasic(
            parts::AnimBattleBuf,
            [this] {
                _model->animateBasic(parts::AnimBattleDefault, nullptr, BLEND);
                _model->setWink(parts::CharacterModel::Wink::WinkNormal);
            },
            BLEND);
        _model->setWink(parts::CharacterModel::Wink::WinkNormal);
    }
    _layout->getVariableAs<parts::CharacterInfo*>("characterInfo")->setProduceCharacter(character);
    // Greyness follows the current values: a character at level 40 of 40 gets a grey button, and a
    // raised maximum makes it active again on the next call.
    setGrey(_layout, "levelup", character->level >= character->getMaxLevel());
    setGrey(_layout, "evolution", character->rarityType >= MAX_RARITY);
    setGrey(_layout, "awakenBtn", character->awakenCount >= MAX_AWAKENING);
    // Loading the model took time that its motion should not skip.
    Engine::getInstance()->setNextDeltaTimeZero(true);
}

// The popups change the character in place, so `_current` still points to it and only its
// thumbnail and the panel are out of date. The thumbnail may be missing.
void ProduceCharacterList::showGrownCharacter() {
    if (auto* const thumbnail = _pageView->getSelectedThumbnail()) thumbnail->reloadView();
    setCharacter(_current);
}

// Serves both the first entry and a new choice in the sort popup, so the label matches the order
// in use.
void ProduceCharacterList::sortPageView() {
    _pageView->sortPossessionCharacterCell(_order.key, _order.direction);
    _layout->setLabelText("sortLabel", _order.getCaption());
}

void ProduceCharacterList::openDetail(std::shared_ptr<ProduceCharacter> previous) {
    ProduceCharacterDetail::pushOwn(_current, std::move(previous));
}

// --- Buttons. Their popups are children of the scene.

void ProduceCharacterList::onTappedLevelupButton() {
    if (_current->level >= _current->getMaxLevel()) return alert("Lv.이 최대입니다");
    auto* const popup = parts::ProduceCharacterLevelUp::create();
    popup->setProduceCharacterThumbnail(_current);
    // The refresh runs on every close, whether or not the level has changed.
    popup->closeCallback = [this](parts::PopupBase*) { showGrownCharacter(); };
    popup->open(this, true);
    if (_mask) teachLevelUp(popup);
}

void ProduceCharacterList::onTappedEvolutionButton() {
    if (_current->rarityType >= MAX_RARITY)
        return alert("최대 레어도를 달성하여\n상한 해방을 할 수 없습니다", RARITY_ALERT_ABOVE);
    auto* const popup = parts::ProduceCharacterEvolution::create();
    popup->setProduceCharacter(_current);
    popup->closeCallback = [this](parts::PopupBase*) { showGrownCharacter(); };
    popup->open(this, true);
    // In the tutorial the method ends here, so the callback below, which opens the detail scene,
    // isn't set.
    if (_mask) return teachEvolution(popup);
    // A login bonus closes the popup before all is over.
    const auto remove = whileAlive(popup, [popup] { popup->removeFromParent(); });
    // The copy is made now, because the popup works on `_current` itself and its old rarity would
    // be lost. If it goes from 4 to 5, the detail scene opens with the copy; if it is unchanged,
    // only the list is refreshed. `remove` comes last, as taking the popup away may destroy this
    // callback and what it holds.
    popup->_completeCallback = [this, remove, before = std::make_shared<ProduceCharacter>(*_current)] {
        showGrownCharacter();
        if (before->rarityType != _current->rarityType) openDetail(before);
        remove();
    };
}

void ProduceCharacterList::onTappedAwakenButton() {
    if (_current->awakenCount >= MAX_AWAKENING)
        return alert(sentence("%s가 최대입니다.",
                              localized(_current->master->isMaster() ? Localized::MASTER_RANK : Localized::HERO_RANK)));
    auto* const popup = parts::ProduceCharacterAwakening::create();
    popup->setParameter(_current);
    // Unlike evolution, this popup brings its own copy from before. It is taken out first and the
    // popup is removed last, so the comparison doesn't depend on the popup.
    popup->_finishedCallback = [this](parts::ProduceCharacterAwakening* finished) {
        showGrownCharacter();
        const auto before = finished->_beforeCharacter;
        if (before && before->awakenCount != _current->awakenCount) openDetail(before);
        finished->removeFromParent();
    };
    popup->open(this, true);
}

// --- Looking at the model.

void ProduceCharacterList::changeSceneType(SceneType type) {
    _sceneType = type;
    showMembers(_layout, type == SceneType::List, {"_listModeNode"});
    showMembers(_layout, type == SceneType::Viewer, {"_viewModeNode"});
    // The viewer starts level with the middle of the model and keeps its present scale and
    // rotation. The lines below are for the list alone: they undo the turning done in the viewer.
    if (type == SceneType::Viewer) return setCamera(_model->getHeight() / 2);
    getCamera()->setPosition3D(LIST_CAMERA);
    getCamera()->setRotation3D(LIST_ROTATION);
    _model->setScale(MODEL_SCALE);
    _model->setRotation3D({});
}

// Moves the camera over an arc of radius 400 around the model's middle, so the distance stays the
// same at any height. For a model 200 high and a height of 200, `above` is 100 and the camera
// stands about 387 in front. The max with 0 keeps the root valid when a model's half height
// exceeds the radius.
void ProduceCharacterList::setCamera(float height) {
    const float middle = _model->getHeight() / 2, above = height - middle;
    const float distance = std::sqrt(std::max(0.f, VIEWER_RADIUS * VIEWER_RADIUS - above * above));
    placeCamera(getCamera(), _model->getPosition3D() + Vec3(0, height, distance), _model->getPosition3D() + Vec3(0, middle, 0));
}

// One finger at a time is followed. In List mode a touch must begin and end on the model to open
// the viewer; in Viewer mode it may begin anywhere, and it counts as a tap if nothing was dragged.
void ProduceCharacterList::setListner() {
    const auto isOnModel = [this](const Touch* touch) {
        return _model->intersectsScreenPosition(touch->location(), getCamera());
    };
    TouchListener* const listener = TouchListener::create();
    listener->onTouchBegan = [this, isOnModel](Touch* touch, Event*) {
        if (_isTouched || (_sceneType == SceneType::List && !isOnModel(touch))) return false;
        _hasDragged = false;
        // The assignment is intended: it marks the touch as taken and returns true to claim it.
        return _isTouched = true;
    };
    listener->onTouchMoved = [this](Touch* touch, Event*) {
        if (_sceneType == SceneType::Viewer) drag(touch->previous() - touch->location());
    };
    listener->onTouchEnded = [this, isOnModel](Touch* touch, Event*) {
        _isTouched = false;
        if (_sceneType == SceneType::Viewer) {
            if (!_hasDragged) greet();
        } else if (isOnModel(touch)) {
            changeSceneType(SceneType::Viewer);
        }
    };
    // Without this a cancelled touch would leave the flag set, and onTouchBegan would refuse every
    // later one.
    listener->onTouchCancelled = [this](Touch*, Event*) { _isTouched = false; };
    Engine::getInstance()->dispatcher()->add(listener, _layout);
}

// `back` leads from the finger to where it was.
void ProduceCharacterList::drag(const Vec2& back) {
    // Equal parts give no direction. That covers a finger that hasn't moved, so such an event
    // doesn't turn a tap into a drag.
    if (std::abs(back.x) == std::abs(back.y)) return;
    _hasDragged = true;
    // A mostly vertical move shifts the camera by the same amount, held between 0 and the model's
    // height.
    if (std::abs(back.x) < std::abs(back.y))
        return setCamera(std::clamp(getCamera()->getPosition3D().y + back.y, 0.f, _model->getHeight()));
    // The speed gains a third of each move but never exceeds the move itself: steady moves of 9
    // turn the model by 3, 6, 9 and then 9 again. After a change of direction it first slows down,
    // to 6, 3 and 0, before it turns back.
    _turnSpeed += back.x / TURN_INERTIA;
    if (std::abs(_turnSpeed) > std::abs(back.x)) _turnSpeed = back.x;
    _model->setRotation3D(_model->getRotation3D() - Vec3(0, _turnSpeed, 0));
}

// A tap during the winning motion is ignored, so neither motion nor voice starts over. Afterwards
// the model returns to its default stance.
void ProduceCharacterList::greet() {
    if (_model->getBasicMotion() == parts::AnimBattleWin) return;
    _model->animateBasic(parts::AnimBattleWin, [this] { _model->animateBasic(parts::AnimBattleDefault); });
    // The voice is picked by an offset of 0 to 2 from MYPAGE, so the greetings must have
    // consecutive values there.
    voice::play(voice::Character(int(voice::Character::MYPAGE) + randomInt(0, GREETINGS - 1)), _current->master);
}

}  // namespace talvek::scene
