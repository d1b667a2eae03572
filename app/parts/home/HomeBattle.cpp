/*
 * Runs the home page that leads to quests and the arena, and stages up to four fighters behind it.
 * onEnter() chooses them and starts update(), where _buildStep builds one slot a frame, then
 * equips all of them, then reveals them with a greeting. The models and the background hang in the
 * scene's own layers, not under this node, so hiding and removing them has to be passed on by
 * hand. showCharacters() does the hiding, from the page's visibility, _charactersVisible and the
 * build step. onPageShow() sets the camera for the stage.
 */
#include "app/parts/home/HomeBattle.h"

#include <algorithm>
#include <optional>

#include "app/3d/CharacterModel.h"
#include "app/AppData.h"
#include "app/Voice.h"
#include "app/gui/GuiUtil.h"
#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/Pvp.h"
#include "app/parts/animation/AnimationRank.h"
#include "app/parts/home/HomeBattleButtons.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/SceneBase.h"
#include "app/scene/SceneManager.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Localized.h"
#include "lib/StringUtil.h"
#include "lib/cc/graphics/MultiCamera.h"

namespace talvek::parts {

namespace user = parameter::user;
using parameter::EventManager;
using scene::TutorialManager;

namespace {

struct Slot {
    Vec3 position;
    float heading;
    // Of the name tag. Without one it stands above the head.
    std::optional<float> tagHeight;
};
// One entry for each of the SLOT_COUNT places; buildCharacter() indexes it with the same slot
// number as _characters.
const Slot SLOTS[] = {
    {{330, 0, 680}, -24, std::nullopt}, {{375, 0, -188}, 4, 20}, {{239, 0, -16}, 4, 20}, {{147, 0, 407}, 14, 50}};

// The hit sphere ends at the height of the eyes.
constexpr float TAG_CLEARANCE = 38;
constexpr float TAG_NAME_WIDTH = 56;

const Vec3 CAMERA_POSITION(178.37585f, 188.45862f, 1456.6038f);
const Vec3 CAMERA_ROTATION(-5.406764f, -3.997588f, 0);
constexpr float CAMERA_FIELD_OF_VIEW = 30;

constexpr int GREETING_COUNT = 10;

bool isQuestTutorial() { return TutorialManager::getInstance()->isEqual(TutorialManager::GO_TO_QUEST); }

// The deck of the championship or the arena; empty for a player who has neither. A place may be null.
std::vector<user::BattleCharacter*> findArenaDeck() {
    if (!player().isReleasedPvp()) return {};
    EventManager& events = *EventManager::getInstance();
    const parameter::ChampionshipInfo* const info = events.isChampionshipPeriod() ? events.getActiveChampionship() : nullptr;
    // An active championship's first attack deck comes before the saved arena decks, which are
    // looked at only when it is empty.
    if (info && !info->attackDecks.front().empty()) return info->attackDecks.front();
    if (!appData().hasSavedPvpDecks()) return {};
    const AppData::Deck deck = appData().loadPvpDeckList().front();
    // A saved deck may hold nothing but nulls. That counts as no deck, so chooseCharacters() falls
    // back to the player's own list.
    const bool hasAny = std::any_of(deck.begin(), deck.end(), [](const auto* character) { return character; });
    return hasAny ? deck : AppData::Deck();
}

}  // namespace

HomeBattle::HomeBattle() = default;
HomeBattle::~HomeBattle() = default;

bool HomeBattle::init() {
    if (!BuilderPart::init("ccbi/parts/home/PartsHomeBattle.ccbi")) return false;
    _partsHomeQuestBtn = layout()->getVariableAs<HomeQuestBtn*>("_partsHomeQuestBtn");
    _partsHomeQuestBtn->_buttonCallback = openQuest;
    _partsHomePvpBtn = layout()->getVariableAs<HomePvpBtn*>("_partsHomePvpBtn");
    _partsHomePvpBtn->_buttonCallback = [] { openPvp(); };
    if (EventManager::getInstance()->isChampionshipPeriod()) _partsHomePvpBtn->setChampionsipButton();
    layout()->getVariableAs<BuilderNode*>("_ccbNodeBattleCharacterListBtn")->setHandler("_buttonBattleCharacterList", [] {
        scene::Manager::getInstance()->pushScene("BattleCharacterList");
    });
    addTouchListener();
    return true;
}

// Whoever is tapped looks at the player.
void HomeBattle::addTouchListener() {
    TouchListener* const listener = TouchListener::create();
    listener->onTouchBegan = [](Touch*, Event*) { return true; };
    listener->onTouchEnded = [this](Touch* touch, Event*) {
        for (const Character& character : _characters) {
            CharacterModel* const model = character.model;
            if (!model || !model->isVisible()) continue;
            // Each visible fighter is tested by itself: where two overlap under the finger both
            // get the camera, and those that were missed get null.
            model->watch(model->intersectsScreenPosition(touch->location()) ? getOwnerScene()->getCamera() : nullptr);
        }
    };
    Engine::getInstance()->dispatcher()->add(listener, this);
}

// --- Where it leads.

void HomeBattle::openQuest() { scene::Manager::getInstance()->changeScene("QuestTop", nullptr, scene::Manager::REPLACE); }

void HomeBattle::openPvp(int transition) {
    EventManager& events = *EventManager::getInstance();
    const int64_t remaining = user::Pvp::getRemainingTimeUntilReopening();
    // Less than one second left means that the count is over and the arena is open.
    if (remaining < 1) {
        // Even during a championship, a player who hasn't finished the arena battle tutorial goes
        // to the ordinary arena.
        const bool isChampionship = events.isChampionshipPeriod() && TutorialManager::getInstance()->isEndedPvpBattleTutorial();
        return scene::Manager::getInstance()->changeScene(isChampionship ? "ChampionshipTop" : "PvpTop", nullptr, transition);
    }
    PopupUtil::showTextPopup("집계 중", format("주간 랭킹 집계 중입니다.\n집계 중에는 %s에 참가할 수 없습니다.\n(남은 시간%s)",
                                               events.getActiveChampionship() ? "천도잔" : "투기장",
                                               StringUtil::timeToString(remaining, false, false).c_str()));
    user::Pvp::getInstance()->currentRankedUsers.clear();
    user::Pvp::getInstance()->previousRankedUsers.clear();
}

void HomeBattle::setQuestBadgeNode(const std::string& path, BadgeHolder::Callback onPressed) {
    _partsHomeQuestBtn->setBadgeNode(path, std::move(onPressed));
}

void HomeBattle::setPvpBadgeNode(const std::string& path, BadgeHolder::Callback onPressed) {
    _partsHomePvpBtn->setBadgeNode(path, std::move(onPressed));
}

// --- Shown and hidden.

void HomeBattle::onPageShow() {
    // The mask pointer stays set once the tutorial has begun, so showing the page again doesn't
    // stack a second mask.
    if (isQuestTutorial() && !_tutorialMask) showQuestTutorial();
    for (const char* const button : {"_partsHomeQuestBtn", "_partsHomePvpBtn", "_ccbNodeBattleCharacterListBtn"})
        layout()->getVariableAs<BuilderNode*>(button)->runAnimation("in");

    scene::Base* const owner = getOwnerScene();
    if (!owner) return;
    MultiCamera* const camera = owner->getCamera();
    // Stopped first, as a running animation could move the camera off the pose set next.
    camera->getAnimation()->stop();
    camera->setPosition3D(CAMERA_POSITION);
    camera->setRotation3D(CAMERA_ROTATION);
    camera->setFOV(CAMERA_FIELD_OF_VIEW);
    owner->loadSceneGraphicsParameter("");
    owner->reloadGraphicsParameter();
}

void HomeBattle::showQuestTutorial() {
    _tutorialMask = TutorialMask::create();
    addChild(_tutorialMask);
    TutorialMask::playVoice("doriro_nv_021");
    // Copied into the callback below, which outlives this function. It runs once the text box is
    // hidden, and then points at the quest button and lets only that one be used.
    const auto pointAtQuests = [this] {
        _tutorialMask->showAlert(_partsHomeQuestBtn, {});
        _tutorialMask->letOnly(_partsHomeQuestBtn);
    };
    _tutorialMask->showTextBox(
        std::string(localized(Localized::GUIDE_MISSION_OPEN)),
        [this, pointAtQuests] { _tutorialMask->hideTextBox(pointAtQuests); }, 0);
}

void HomeBattle::setVisible(bool visible) {
    BuilderPart::setVisible(visible);
    // Pausing also halts update(), so a build under way waits at its step until the page is shown
    // again.
    if (visible)
        resume();
    else
        pause();
    showCharacters();
}

void HomeBattle::setVisibleCharacters(bool visible) {
    _charactersVisible = visible;
    showCharacters();
}

void HomeBattle::showCharacters() {
    if (_background) _background->setVisible(isVisible());
    // All three must hold: the page is shown, nobody has hidden the fighters, and the build is
    // complete. The background above follows the page alone.
    const bool visible = isVisible() && _charactersVisible && _buildStep == BUILT;
    for (const Character& character : _characters) {
        // buildCharacter() sets the model and the tag together, so a test of the model covers
        // both.
        if (!character.model) continue;
        character.model->setVisible(visible);
        character.tagNode->setVisible(visible);
    }
}

// --- The fighters.

void HomeBattle::onEnter() {
    BuilderPart::onEnter();
    // Entering wakes every node, but a hidden page has nothing to build or to say.
    if (!isVisible()) pause();
    // A changed list drops the fighters and puts the step back to NOT_STARTED, so the code below
    // builds them anew. Otherwise the existing models are kept and only return to their default
    // animation.
    if (appData().isDirtyBattleCharacterList()) removeCharacters();
    if (_buildStep != NOT_STARTED) {
        for (const Character& character : _characters) {
            if (character.model) character.model->animateBasic(AnimDefault, nullptr, 0);
        }
        return;
    }

    scene::Base* const owner = getOwnerScene();
    // The step is still NOT_STARTED here, so the next entry tries again.
    if (!owner) return;
    if (!_background) {
        _background = BuilderNode::createFromFile("ccbi/parts/home/PartsHomeBattleBg.ccbi");
        owner->getBackgroundLayer()->addChild(_background);
    }
    chooseCharacters();
    _buildStep = STARTED;
    startUpdate();
}

// Both nodes are taken from their parents before the slot is reset, because clearing the
// references alone would leave them in the scene.
void HomeBattle::removeCharacters() {
    for (Character& character : _characters) {
        if (character.model) {
            character.model->removeFromParent();
            character.tagNode->removeFromParent();
        }
        character = Character();
    }
    _buildStep = NOT_STARTED;
}

void HomeBattle::chooseCharacters() {
    std::vector<user::BattleCharacter*> deck = findArenaDeck();
    if (!deck.empty()) {
        // Cleared only for an arena deck; with the player's own list the flag stays as it was.
        appData().setDirtyBattleCharacterList(false);
    } else {
        for (const auto& character : player().battleCharacters) deck.push_back(character.get());
    }
    // Takes no more than four. A null place leaves its slot empty and doesn't move the others up:
    // a deck of A, null, C fills slots 0 and 2.
    for (size_t slot = 0; slot < std::min(deck.size(), _characters.size()); ++slot) {
        if (!deck[slot] || !deck[slot]->master) continue;
        _characters[slot].characterId = deck[slot]->master->characterId;
        _characters[slot].totalRankId = deck[slot]->rank;
    }
}

void HomeBattle::update(float) {
    // The steps run one a frame: 0 builds nothing, 1 to 4 build slots 0 to 3, 5 equips and 6
    // reveals. The member moves on before the work is done, so it is already 7, which is BUILT,
    // when step 6 calls showCharacters().
    const int step = _buildStep++;
    if (step > STARTED && step < EQUIP) buildCharacter(step - 1);
    if (step == EQUIP) {
        for (const Character& character : _characters) {
            if (!character.model) continue;
            character.model->equipBattleDefault();
            character.model->animateBasic(AnimBattleWin);
        }
    }
    if (step == APPEAR) {
        showCharacters();
        greet();
        // The next frame counts as no time at all, so the time spent on loading doesn't make the
        // animations leap ahead.
        Engine::getInstance()->setNextDeltaTimeZero(true);
        stopUpdate();
    }
}

void HomeBattle::buildCharacter(int slot) {
    Character& character = _characters[slot];
    const auto* const record = rules().findCharacterById(character.characterId);
    CharacterModel* const model = record ? CharacterModel::create(record) : nullptr;
    // The slot's model stays null, which the other methods take as an empty slot.
    if (!model) return;
    const Slot& place = SLOTS[slot];
    model->setPosition3D(place.position);
    model->setRotation3D({0, place.heading, 0});
    getOwnerScene()->get3dLayer()->addChild(model);
    model->setAttachCamera(getOwnerScene()->getCamera());

    BuilderNode* const tag = BuilderNode::createFromFile("ccbi/parts/home/PartsHomeBattleCharacterTag.ccbi");
    tag->getVariableAs<AnimationRank*>("rank")->runTotalRank(character.totalRankId);
    gui::util::setFittingText(tag, "name", record->name, TAG_NAME_WIDTH);
    // Beneath the buttons.
    addChild(tag, -1);
    // A slot without a height of its own uses the sphere's diameter plus the clearance: a radius
    // of 40 gives 2 * 40 + 38 = 118.
    model->attach2dNode(tag, {0, place.tagHeight.value_or(2 * model->getHitSphereRadius() + TAG_CLEARANCE), 0});
    character.model = model;
    character.tagNode = tag;
    // The build isn't complete yet, so this hides the new model and its tag until the APPEAR step.
    showCharacters();
}

void HomeBattle::greet() const {
    const CharacterModel* const first = _characters.front().model;
    // The first slot speaks for all, so there is no greeting when it is empty. The quest tutorial
    // has a voice line of its own.
    if (!first || isQuestTutorial()) return;
    // The offset runs from 0 to 9, so the ten greetings must stay consecutive in the enum,
    // beginning at OTHER.
    voice::play(voice::Character(int(voice::Character::OTHER) + randomInt(0, GREETING_COUNT - 1)), first->getCharacter());
}

}  // namespace talvek::parts
