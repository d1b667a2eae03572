/*
 * Draws a quest stage as a cell and reports taps on it. Loading the layout installs the handlers,
 * and update then stores the stage info and redraws everything from it, so a cell can be given
 * another stage later. The start button works only while the stage is playable; a separate touch
 * listener covers the whole cell and tells the player why a stage can't be played.
 */
#include "app/parts/quest/CellQuestStage.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/AlertMessage.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/event/EventDispatcher.h"
#include "engine/event/Listeners.h"
#include "engine/scene/Engine.h"
#include "engine/widget/Control.h"
#include "engine/widget/Reach.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace master = parameter::master;
using parameter::DifficultyType;

namespace {

constexpr size_t ENEMY_PLACES = 3;
constexpr float FRAME_RIM = 5, TAP_DISTANCE = 10;
constexpr int RAINBOW_RARITY = 5;

// This relies on the order of the enum: the values from NORMAL to SUPER_HARD must stay together.
bool isKnown(DifficultyType difficulty) {
    return difficulty >= DifficultyType::NORMAL && difficulty <= DifficultyType::SUPER_HARD;
}

std::string getBeltPath(DifficultyType difficulty) {
    static constexpr const char* NAMES[] = {"normal", "hard", "extra"};
    // The check comes before the index, so an unknown difficulty gives an empty path instead of
    // reading outside NAMES. The names start at difficulty 1: a value of 2 reads NAMES[1], which
    // is "hard".
    return ASSERTED(isKnown(difficulty)) ? format("2d/quest/quest_belt_headline_%s.png", NAMES[int(difficulty) - 1]) : "";
}

const char* getFramePath(const master::Character& character) {
    // Masters keep the silver frame even at rarity 5.
    const bool isRainbow = character.rarityType == RAINBOW_RARITY && !character.isMaster();
    return isRainbow ? "2d/quest/quest_frame_enemy_rainbow.png" : "2d/quest/quest_frame_enemy_silver.png";
}

}  // namespace

std::string getQuestStageCellSpritePath(DifficultyType difficulty) {
    return ASSERTED(isKnown(difficulty)) ? format("2d/quest/quest_atage_select_bg_%d.png", int(difficulty)) : "";
}

CellQuestStage* CellQuestStage::create() {
    // The result is null if the layout's root is not a CellQuestStage.
    return dynamic_cast<CellQuestStage*>(createFromFile("ccbi/parts/quest/CellQuestStage.ccbi"));
}

void CellQuestStage::onNodeLoaded(SceneNode*, NodeLoader*) {
    setHandler("_startbtn", [this] { call(tapCallback, this); });
    _animationCompletedCallback = [this](const std::string& name) {
        // Each callback serves two animations, the plain one and its "lock_" form, so its receiver
        // needn't tell them apart.
        if (name == "in" || name == "lock_in") call(appearedCallback);
        if (name == "out" || name == "lock_out") call(disappearedCallback);
    };
    listenToTaps();
}

void CellQuestStage::update(std::shared_ptr<const StageInfo> info) {
    // The info is stored first because showEnemies, showState and later taps all read it from the
    // member.
    _stageInfo = std::move(info);
    const master::QuestStage* const stage = _stageInfo->stage;
    setLabelText("_energyLabel", "%d", stage->getConsumeEnergy());
    setLabelText("_stageNameLabel", _stageInfo->getName());
    showMembers(this, !stage->continueFlag, {"_noContinue"});
    setSpriteTexture("_titlebelt", getBeltPath(stage->difficultyType));
    setSpriteTexture("_background", getQuestStageCellSpritePath(stage->difficultyType));
    showEnemies();
    showState();
}

void CellQuestStage::showEnemies() {
    const auto& enemies = _stageInfo->shownEnemies;
    for (size_t place = 0; place < ENEMY_PLACES; ++place) {
        const std::string icon = format("_enemy%zu", place + 1), frame = format("_frame%zu", place + 1);
        const master::Character* const character =
            place < enemies.size() ? rules().findCharacterById(enemies[place]->characterId) : nullptr;
        // Places beyond the list and ids without a character are hidden. With two enemies, _enemy3
        // and _frame3 disappear, even if an earlier stage had filled them.
        showMembers(this, character != nullptr, {icon.c_str(), frame.c_str()});
        if (!character) continue;
        setSpriteTexture(icon.c_str(), character->battleThumbnailImagePath);
        setSpriteTexture(frame.c_str(), std::string(getFramePath(*character)));
        SceneNode* const picture = getVariable(icon.c_str());
        const float room = getVariable(frame.c_str())->getContentSize().width - FRAME_RIM;
        // The picture is fitted to the frame's width less the rim, so its new texture has to be
        // set before this. A frame of 105 leaves 100, and a picture of 200 is scaled by 0.5. A
        // width of 0 can't be divided by and leaves the scale alone.
        if (const float width = picture->getContentSize().width; width > 0) picture->setScale(room / width);
    }
}

void CellQuestStage::showState() {
    showMembers(this, !_stageInfo->isPlayable(), {"_shadowNode"});
    showMembers(this, _stageInfo->isLocked(), {"_lockNode"});
    showMembers(this, !_stageInfo->isLocked(), {"_caption", "_energyIcon", "_energyLabel"});
    showMembers(this, _stageInfo->isUsedUp(), {"_clearedNode"});
    getVariableAs<Control*>("_startbtn")->setEnabled(_stageInfo->isPlayable());

    const master::QuestStage* const stage = _stageInfo->stage;
    // A record of the stage, not its state today, decides the marks below: the story and gem signs
    // are for stages without one. Areas of type BOOST never show the cleared sign.
    const bool isPlayed = player().findQuestStage(stage) != nullptr;
    showMembers(this, isPlayed && _stageInfo->area->areaType != master::QuestArea::Type::BOOST, {"_clearedSprite"});
    showMembers(this, !isPlayed && stage->hasScript(), {"_storySprite"});
    showMembers(this, !isPlayed && rules().hasGemInTheQuestStageFirstClearReward(stage), {"_gemSprite"});
}

void CellQuestStage::listenToTaps() {
    TouchListener* const listener = TouchListener::create();
    // A touch before the first update is refused, which is why explainLock can use _stageInfo
    // without checking it.
    listener->onTouchBegan = [this](Touch* touch, Event*) { return _stageInfo && touchReaches(this, touch->start()); };
    listener->onTouchEnded = [this](Touch* touch, Event*) {
        const Vec2 end = touch->location();
        // A drag is not a tap: the finger must lift within 10 of its start and still inside the
        // cell. From (100, 100) to (106, 108) is exactly 10 and counts; (107, 108) is too far.
        if (end.distance(touch->start()) <= TAP_DISTANCE && worldBox().contains(end)) explainLock(end);
    };
    Engine::getInstance()->dispatcher()->add(listener, this);
}

void CellQuestStage::explainLock(const Vec2& location) const {
    // Only the first reason that holds is shown. An unreleased stage in an area with no clears
    // left names the previous stage, not the daily limit. If none holds, the tap brings no
    // message.
    if (!_stageInfo->isReleased())
        AlertMessage::show(location, "이전 스테이지를 클리어하면 해방됩니다");
    else if (!hasClearsLeftToday(*_stageInfo->area))
        AlertMessage::show(location, "남은 클리어 가능 횟수가 0입니다");
    else if (_stageInfo->isUsedUp())
        AlertMessage::show(location, "이 스테이지는 이미 클리어했습니다");
}

}  // namespace talvek::parts
