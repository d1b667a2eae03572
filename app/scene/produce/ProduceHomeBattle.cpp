#include <algorithm>

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/battlePreparation/BattlePreparation.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/produce/header/ProduceHeader.h"
#include "app/parts/produce/hub/ProduceHome.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "app/scene/SceneManager.h"
#include "app/scene/battle/Battle.h"
#include "app/scene/produce/ProduceHome.h"
#include "app/scene/produce/ProduceSceneManager.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"
#include "lib/Localized.h"

namespace talvek::scene {

namespace master = parameter::master;
using master::ProduceBattleType;
using parameter::user::BattleCharacter;
using parts::BattlePreparation;
using parts::PopupFrame;
using parts::PopupUtil;
using namespace thisRun;

namespace {

constexpr int SLOT_COUNT = 4, MAIN_SLOT = 0;
// Teammates are not of the player's roster, but the preparation tells fighters apart by their ids.
constexpr int64_t FIRST_TEAMMATE_ID = 10000;
constexpr auto USUAL_MUSIC = "sound/bgm/bgm_bt_produce_01";
constexpr auto USUAL_BACKGROUND = "3d/models/bg/bg_arn01/bg_arn01_01.c3b";

void playBattleStartSe(ProduceBattleType type) {
    if (type >= ProduceBattleType::FIRST_ROUND && type < ProduceBattleType::FINAL) parts::playSound("se_3023");
    if (type == ProduceBattleType::FINAL) parts::playSound("se_3024");
    if (type == ProduceBattleType::EXTRA) parts::playSound("se_3025");
}

SceneNode* createBattleStart(ProduceBattleType type) {
    playBattleStartSe(type);
    // The final area is the same for all courses.
    const int course = progress().isInIzumo() ? 0 : progress().produceId;
    const std::string file =
        format("ccbi/parts/produce/animation/BattleStart%s.ccbi", course ? format("%02d", course).c_str() : "");
    BuilderNode* const cutIn = BuilderNode::createFromFile(file.c_str());
    if (!ASSERTED(cutIn)) return nullptr;
    cutIn->setSpriteTexture("_text", gui::util::getProduceBattleStartTextImagePath(type, course));
    cutIn->autoReleaseWithAnimation();
    cutIn->runAnimation(gui::util::getProduceBattleStartTextTimeline(type));
    return cutIn;
}

SceneNode* askForDraw(Battle* battle) {
    PopupUtil::showYesNoPopup(localized(Localized::CONFIRM), "무승부로 종료합니다.\n종료하시겠습니까?\n※패배로 처리됩니다.",
                              PopupFrame::closing(whileAlive(battle, [battle] { battle->retire(true); })));
    return nullptr;
}

// A boss stands in the middle of its party.
Battle::Wave createWave(const master::ProduceBattleTurn& match, const std::vector<BattleCharacter>& enemies) {
    Battle::Wave wave;
    wave.background = match.backgroundFilePath.empty() ? USUAL_BACKGROUND : match.backgroundFilePath;
    for (const BattleCharacter& enemy : enemies) wave.enemies.push_back(std::make_shared<Battle::EntryCharacter>(enemy));
    if (!characters().nextEnemyLeader->bossFlag || enemies.empty()) return wave;
    const auto first = wave.enemies.begin();
    (*first)->isBoss = true;
    std::rotate(first, first + 1, first + 1 + enemies.size() / 2);
    return wave;
}

void startBattle(const parts::BattleDeck& deck, const std::vector<BattleCharacter>& enemies) {
    const master::ProduceBattleTurn& match = *tournament().currentMatch->battleTurn;
    auto* const argument = createArgument<Battle::Argument>();
    argument->battleType = BattleType::PRODUCE;
    argument->bgm = match.bgm.empty() ? USUAL_MUSIC : match.bgm;
    argument->enemyUserId = 0;
    argument->title = "Produce";
    argument->retireEnabled = true;

    std::vector<int32_t> characterIds;
    for (const BattleCharacter* const member : deck) {
        const bool isMain = characterIds.empty();
        const auto entry = std::make_shared<Battle::EntryCharacter>(isMain ? mainCharacter() : *member);
        entry->isRookie = isMain;
        argument->party.members.push_back(entry);
        characterIds.push_back(entry->master->characterId);
    }
    argument->waveList.push_back(createWave(match, enemies));

    if (const auto* const scheduled = tournament().getMatchFromTurn(progress().turn))
        argument->onStartNode = [type = scheduled->battleTurn->battleType](Battle*) { return createBattleStart(type); };
    argument->onDrawButton = askForDraw;
    argument->onBattleFinished = [characterIds](Battle* battle) {
        tournament().recordBattle(battle->getResult().type, characterIds, battle->getResult().survivorCount);
        ProduceSceneManager::getInstance()->changeAfterBattleCommonPhase();
    };
    Manager::getInstance()->changeScene("Battle", argument, Manager::FADE_WHITE);
}

// Several of the crowd may be the same character: each takes one slot at most.
void restoreParty(BattlePreparation* preparation, std::vector<BattleCharacter>& teammates) {
    std::vector<BattleCharacter*> free;
    for (BattleCharacter& teammate : teammates) free.push_back(&teammate);
    int slot = MAIN_SLOT;
    for (const int32_t id : characters().party) {
        if (++slot >= SLOT_COUNT) return;
        const auto found =
            std::find_if(free.begin(), free.end(), [id](const auto* one) { return one->master->characterId == id; });
        if (found == free.end()) continue;
        preparation->addMyCharacter(slot, *found);
        free.erase(found);
    }
}

}  // namespace

void ProduceHome::setBattleCharacterSelect() {
    if (!_battlePreparation) buildBattlePreparation();
    _battlePreparation->addMyCharacter(MAIN_SLOT, &mainCharacter());
    _battlePreparation->open();
    _battlePreparation->setVisible(true);
    _produceHome->setVisible(false);
    _openView = _battlePreparation;
}

void ProduceHome::buildBattlePreparation() {
    _battlePreparation = BattlePreparation::createWithMode(BattlePreparation::ModeType::PRODUCE, nullptr);
    _battlePreparation->setTitle("전투준비");
    _battlePreparation->setEnemyName("");
    _battlePreparation->setPlayerName("");
    addEnemies();

    // It has no rank of its own before the run is over.
    if (const auto* const lowest = rules().getLowestProduceTotalRank()) mainCharacter().rank = lowest->rank;
    _battlePreparation->setLeaderCharacter(&mainCharacter());
    addTeammates();
    _battlePreparation->addMyCharacter(MAIN_SLOT, &mainCharacter());
    _battlePreparation->getMyCharacterThumbnail(MAIN_SLOT)->setVisibleRank(false);
    _battlePreparation->getSlotThumbnail(MAIN_SLOT)->setVisibleRank(false);
    restoreParty(_battlePreparation, _produceCharacters);

    _battlePreparation->_closeCallback = [this](bool) { closeBattlePreparation(); };
    _battlePreparation->_hiddenReturnCallback = [this] { onBackKeyEventRecieved(); };
    _battlePreparation->_decideCallback = [this] { return decideParty(); };
    addChild(_battlePreparation);
}

void ProduceHome::addEnemies() {
    const auto* const leader = characters().nextEnemyLeader;
    const bool isBoss = leader->bossFlag;
    const int shownCount = isBoss ? 1 : SLOT_COUNT;
    _battlePreparation->setupSlot(SLOT_COUNT, shownCount, false, !isBoss, isBoss, !isBoss);

    const auto* const config = rules().findProduceEnemyConfigByProduceEnemyLeaderCharacter(leader);
    if (!ASSERTED(config)) return;
    for (const int32_t id : characters().enemyCharacterIdList) {
        const master::Character* const character = rules().findCharacterById(id);
        if (!ASSERTED(character)) continue;
        master::PvpEnemy row;
        row.characterId = id;
        row.level = config->enemyLevel;
        BattleCharacter& enemy = _enemyCharacters.emplace_back();
        enemy.setEnemy(&row);
        parameter::user::ProduceTournament::generateEnemyBattleCharacter(config, &enemy);
        enemy.updateRank();
    }
    for (int slot = 0; slot < std::min(shownCount, int(_enemyCharacters.size())); ++slot)
        _battlePreparation->addEnemyCharacter(slot, &_enemyCharacters[slot]);
}

void ProduceHome::addTeammates() {
    int64_t id = FIRST_TEAMMATE_ID;
    for (const auto* const teammate : characters().getBattleTeammates()) {
        const int level = characters().getLevel(teammate, characters().nextEnemyLeader->battleType);
        _produceCharacters.emplace_back(teammate->toBattleCharacter(level)).userBattleCharacterId = id++;
    }
    _battlePreparation->setProduceMyCharacterList(_produceCharacters);
}

void ProduceHome::closeBattlePreparation() {
    _openView = nullptr;
    _battlePreparation->setVisible(false);
    _battlePreparation->_isLocked = false;
    _produceHome->runAnimation(parts::ProduceHome::KEY_ANIMATION_IN);
    _produceHome->setTouchEnabled(true);
    parts::ProduceHeader::shared()->resume();
}

bool ProduceHome::decideParty() {
    if (_battlePreparation->hasEmptySlot() && !_skipEmptySlotCheck) {
        askAboutEmptySlot();
        return false;
    }
    // Before the save, so that a battle that is left counts for those who went into it.
    const parts::BattleDeck deck = _battlePreparation->makePlayerDeck();
    characters().party.clear();
    for (size_t slot = MAIN_SLOT + 1; slot < deck.size(); ++slot) characters().party.push_back(deck[slot]->master->characterId);
    localSave().save(parameter::user::SavePhase::Battle);
    _battlePreparation->runDecideAniamtion([this, deck] { startBattle(deck, _enemyCharacters); });
    return true;
}

void ProduceHome::askAboutEmptySlot() {
    const auto accept = [this] {
        _skipEmptySlotCheck = true;
        _battlePreparation->_isLocked = _battlePreparation->_isDecided = decideParty();
    };
    PopupUtil::showYesNoPopup(localized(Localized::CONFIRM),
                              "덱에 배틀 캐릭터가\n4체 편성이 되어 있지 않습니다.\n배틀을 개시하겠습니까?",
                              PopupFrame::closing(whileAlive(this, accept)));
}

}  // namespace talvek::scene
