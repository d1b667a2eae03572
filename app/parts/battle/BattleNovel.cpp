#include "app/parts/battle/BattleNovel.h"

#include "app/3d/CharacterModel.h"
#include "app/parts/battle/BattleCharacter.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/battle/Battle.h"
#include "engine/scene/Engine.h"
#include "lib/Audio.h"
#include "lib/lua/LuaEngine.h"

namespace talvek::parts {

BattleNovel::BattleNovel() = default;

BattleNovel::~BattleNovel() = default;

BattleNovel* BattleNovel::createWithScript(const std::string& path) {
    auto* const player = make<BattleNovel>();
    if (!player) return nullptr;
    player->setup();
    player->loadScript(path);
    // Loading is no part of the story's time.
    Engine::getInstance()->setNextDeltaTimeZero(true);
    return player;
}

void BattleNovel::setup() {
    addBattleCommands(lua());
    // It may wait for its battle.
    _silenceLimit = 0;
    _eventSE = AudioHandle::create();
    _eventSE->load("sound/se/battle-event.acb");
    _eventSE->setMaxVolume(Audio::getInstance()->getSeVolume());
    _3d = std::make_unique<t3D>();
}

void BattleNovel::onEnter() {
    Novel::onEnter();
    // The battle's update drives it.
    stopUpdate();
    setFooterVisible(false);
    if (!scene::Battle::s_Instance) return;
    for (BattleCharacter* const fighter : scene::Battle::s_Instance->_characters) addCharacterModel(fighter->getModel());
}

void BattleNovel::onExit() {
    Novel::onExit();
    removeTutorialMask();
    if (!_3d) return;
    // By now the battle may have other fighters. Theirs are the models that hang on one.
    for (CharacterModel* const model : std::vector(_3d->models))
        if (!model->getParent() || dynamic_cast<BattleCharacter*>(model->getParent())) removeCharacterModel(model);
}

TutorialMask* BattleNovel::getTutorialMask() {
    if (!_tutorialMask) {
        _tutorialMask = TutorialMask::create();
        _tutorialMask->letAll();
        getScene()->addChild(_tutorialMask);
    }
    return _tutorialMask;
}

void BattleNovel::removeTutorialMask() {
    if (_tutorialMask) _tutorialMask->removeFromParent();
    _tutorialMask = nullptr;
}

}  // namespace talvek::parts
