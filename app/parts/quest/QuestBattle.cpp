/*
 * Prepares a quest battle and starts it. start() settles the party and draws the enemies, then
 * reports both to the server; the reply's drops are written onto the drawn fighters before
 * goBattle() copies them into the battle's argument. The battle begins once readyToBattle is set,
 * after a story scene if this is the first play and a script exists. The party is saved on the
 * way, under a key that depends on the stage, so that it can be offered again. The hooks placed in
 * the argument handle the opening, a draw, continuing and the outcome.
 */
#include "app/parts/quest/QuestBattle.h"

#include <algorithm>

#include "app/api/quest/ApiQuest.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/battleResult/BattleQuestResult.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/quest/PopupContinue.h"
#include "app/parts/quest/QuestFinish.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "app/scene/battle/Battle.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/action/Actions.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/base/Variant.h"
#include "engine/file/FileUtils.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/LocalStorage.h"
#include "lib/Localized.h"
#include "lib/StringUtil.h"

namespace talvek::parts {

namespace master = parameter::master;
namespace user = parameter::user;

namespace {

using AreaType = master::QuestArea::Type;
using Groups = std::vector<const master::QuestStageEnemyGroup*>;
using scene::Battle;

// Areas of this type fight like extra areas, and share one party.
constexpr AreaType SHARED_EXTRA{3};
constexpr int FULL_PARTY = 5;
constexpr float LOWEST_DRAW = 0.1f;
// Against a boss with two companions the player can choose whom to attack first.
constexpr size_t BOSS_GROUP_SIZE = 3;
constexpr auto KEY_WAIT = "QuestBattle::start";

// The stage's area has to exist in the rules, as the result is dereferenced unchecked.
const master::QuestArea& areaOf(const master::QuestStage* stage) { return *rules().findQuestArea(stage->questAreaId); }

// Null when the wave's weights are too small.
const master::QuestStageEnemyGroup* drawGroup(const Groups& groups, int wave) {
    Groups candidates;
    for (const auto* const group : groups) {
        if (group->wave != wave) continue;
        // An additional boss drives out the groups gathered so far and ends the search, so it is
        // the wave's sole candidate.
        if (group->additionalBossFlag) candidates.clear();
        candidates.push_back(group);
        if (group->additionalBossFlag) break;
    }
    float total = 0;
    for (const auto* const group : candidates) total += group->rate;
    // Draws between LOWEST_DRAW and the total. With rates of 30 and 70, a random 0.25 gives about
    // 25.1 and picks the first group, while 0.5 gives about 50.1 and picks the second. Starting
    // above 0 keeps a leading group of rate 0 from being chosen, since its sum of 0 would satisfy
    // a draw of 0.
    const float drawn = LOWEST_DRAW + randomFloat() * (total - LOWEST_DRAW);
    float sum = 0;
    for (const auto* const group : candidates)
        if ((sum += group->rate) >= drawn) return group;
    return nullptr;
}

void addWave(QuestEnemies& enemies, const master::QuestStageEnemyGroup& group) {
    const auto rows = rules().findQuestStageEnemies(&group);
    // Checked before the wave is added, so a group without enemies leaves no empty wave behind.
    if (!ASSERTED(!rows.empty())) return;
    Wave& wave = enemies.waves.emplace_back(Wave{{}, group.additionalBossFlag, group.locatorPath});
    for (const master::QuestStageEnemy* const row : rows) {
        // The fighter is shared, so a reward assigned after the server's reply reaches this same
        // object.
        const auto fighter = wave.fighters.emplace_back(std::make_shared<Battle::EntryCharacter>());
        fighter->setEnemy(row);
        fighter->isBoss = row->bossFlag;
        fighter->isGroupLeader = row->knockDownFlag;
        // The server counts waves without gaps.
        const api::QuestStartEnemyRequest request{int(enemies.waves.size()), fighter->rank, row->bossFlag};
        enemies.requests.push_back(std::make_shared<api::QuestStartEnemyRequest>(request));
    }
}

bool hasBoss(const Wave& wave) {
    return std::any_of(wave.fighters.begin(), wave.fighters.end(), [](const auto& fighter) { return fighter->isBoss; });
}

// A boss's own tune comes first, then the stage's, then a numbered one. The numbers are 01 and 02,
// or 03 and 04 in an extra area, the higher being for the last wave: the last wave of an extra
// area plays bgm_bt_quest_04.
std::string musicOf(const master::QuestStage* stage, const Wave& wave, bool isLast) {
    if (hasBoss(wave) && !stage->bossBattleBgmPath.empty()) return "sound/bgm/" + stage->bossBattleBgmPath;
    if (!stage->battleBgmPath.empty()) return "sound/bgm/" + stage->battleBgmPath;
    const int firstTune = areaOf(stage).areaType == AreaType::EXTRA ? 3 : 1;
    return format("sound/bgm/bgm_bt_quest_%02d", firstTune + isLast);
}

void addWaves(Battle::Argument& argument, const master::QuestStage* stage, const QuestEnemies& enemies, bool isFirstPlay) {
    const master::QuestArea& area = areaOf(stage);
    const std::vector<int> backgrounds = getWaveIndices(stage->waveIndices, enemies.waves.size());
    size_t bossGroupSize = 0;
    for (size_t index = 0; index < enemies.waves.size(); ++index) {
        const Wave& drawn = enemies.waves[index];
        Battle::Wave& wave = argument.waveList.emplace_back();
        wave.entryMode = Battle::ENTRY_RUN_IN;
        wave.isExtra = drawn.isAdditionalBoss;
        wave.backgroundOption = drawn.locatorPath;
        wave.background = area.getBgPath(backgrounds[index], stage->bgNo);
        // The battle gets copies, so what happens to them there does not alter the drawn enemies.
        for (const auto& fighter : drawn.fighters) wave.enemies.push_back(std::make_shared<Battle::EntryCharacter>(*fighter));
        wave.bgm = musicOf(stage, drawn, index + 1 == enemies.waves.size());
        wave.layout = stage->postCcbiPath;
        // Numbered by the wave's position in this battle, from 1. Difficulty 1, area 101, stage 3
        // and the second wave give "script/qst/1/qst_101_3_w02.lua".
        const std::string script = format("script/qst/%u/qst_%d_%u_w%02zu.lua", unsigned(stage->difficultyType),
                                          stage->questAreaId, stage->stageId, index + 1);
        if (isFirstPlay && FileUtils::fileExists(script)) wave.script = script;
        // A later boss wave overwrites an earlier one, so the last of them decides on the target
        // priority below.
        if (hasBoss(drawn)) bossGroupSize = drawn.fighters.size();
    }
    if (bossGroupSize == BOSS_GROUP_SIZE && (area.areaType == AreaType::EXTRA || area.areaType == AreaType::EVENT))
        argument.attackTargetPrioritySlot = area.questAreaId;
}

Battle::Argument::NodeHook soundOnly(const char* sound) {
    return [sound](Battle*) {
        Audio::getInstance()->playSE(sound);
        // The hook has to return a node, so it hands over an empty one that removes itself as soon
        // as its action runs.
        SceneNode* const node = SceneNode::create();
        node->runAction(RemoveSelf::create());
        return node;
    };
}

SceneNode* askForDraw(Battle* battle) {
    // The answer may come after the battle has gone, and whileAlive() keeps the callback from
    // reaching it then.
    PopupUtil::showYesNoPopup(localized(Localized::CONFIRM), "무승부로 종료합니다.\n종료합니까?\n※패배로 처리됩니다.",
                              PopupFrame::closing(whileAlive(battle, [battle] { battle->retire(false); })));
    return nullptr;
}

void addHooks(Battle::Argument& argument, const master::QuestStage* stage) {
    // The hook set so far is captured before it is replaced, since ordinary waves still use it. An
    // additional boss gets the default opening instead.
    argument.onStartNode = [usual = argument.onStartNode](Battle* battle) -> SceneNode* {
        const bool isExtra = battle->getBattleArgument()->waveList[battle->getWaveIndex()].isExtra;
        return isExtra ? battle->createDefaultBattleStartCCB(nullptr) : usual(battle);
    };
    setSoundOnlyOutcome(argument);
    argument.onDrawButton = askForDraw;
    // Without the flag onContinue stays as it was, and no offer to continue is made.
    if (!stage->continueFlag) return;
    argument.onContinue = [stage](Battle* battle) {
        auto* const offer = make<PopupContinue>();
        battle->addChild(offer);
        offer->start(stage, whileAlive(battle, [battle](bool continues) { battle->setContinue(continues); }));
    };
}

}  // namespace

// --- The saved party.

int getKey(const master::QuestStage* stage) {
    const AreaType type = areaOf(stage).areaType;
    if (type == AreaType::EXTRA) return stage->questAreaId;
    if (type == SHARED_EXTRA) return 1;
    if (type != AreaType::NORMAL && type != AreaType::EVENT && type != AreaType::BOOST) return FULL_PARTY;
    if (!ASSERTED(stage->slotCount >= 2 && stage->slotCount <= FULL_PARTY)) return FULL_PARTY;
    return stage->slotCount == 2 ? 0 : stage->slotCount;
}

void saveParty(const std::vector<int64_t>& userIds, const master::QuestStage* stage) {
    (void)ASSERTED(!userIds.empty());
    LocalStorage::getInstance()->setStringForKey(std::to_string(getKey(stage)).c_str(), StringUtil::toString(userIds, ','));
}

std::vector<int64_t> loadBeforeUsedParty(const master::QuestStage* stage) {
    return StringUtil::splitToLong(LocalStorage::getInstance()->getStringForKey(std::to_string(getKey(stage)).c_str(), ""), ',');
}

QuestParty getQuestParty(const master::QuestStage* stage) {
    return findOwnFighters(loadBeforeUsedParty(stage), stage->slotCount);
}

// Ids the player no longer owns are skipped and the rest move up; then the party is cut or filled
// with nulls to the slot count. Ids 11, 12 and 13 with 12 gone and five slots give 11, 13 and
// three nulls. Callers have to expect those nulls.
QuestParty findOwnFighters(const std::vector<int64_t>& userIds, int slotCount) {
    QuestParty party;
    for (const int64_t id : userIds)
        if (auto* const fighter = player().findBattleCharacterById(id)) party.push_back(fighter);
    party.resize(std::max(slotCount, 0));
    return party;
}

// Returns copies, so changing them does not change the player's fighters.
std::vector<user::BattleCharacter> getQuestSelectableMembers() {
    std::vector<user::BattleCharacter> members;
    for (const auto& fighter : player().battleCharacters) members.push_back(*fighter);
    return members;
}

// --- The enemies.

std::shared_ptr<QuestEnemies> getQuestEnemies(const master::QuestStage* stage,
                                              const std::vector<const master::QuestStageEnemy*>& previews) {
    // A stage the player already has a record of is drawn without its additional waves.
    const Groups groups = player().findQuestStage(stage) ? rules().findQuestStageEnemyGroupsWithoutAdditionalWave(stage)
                                                         : rules().findQuestStageEnemyGroups(stage);
    int waveCount = 1;
    for (const auto* const group : groups) waveCount = std::max(waveCount, group->wave);

    auto enemies = std::make_shared<QuestEnemies>();
    // Waves are numbered from 1 in the rules. One for which no group is drawn is left out, and the
    // following ones close up.
    for (int wave = 1; wave <= waveCount; ++wave)
        if (const auto* const group = drawGroup(groups, wave)) addWave(*enemies, *group);
    (void)ASSERTED(!enemies->waves.empty());
    // Previews are for showing only: they are neither fought nor sent to the server.
    for (const auto* const row : previews)
        enemies->previews.emplace_back(rules().findCharacterById(row->characterId), row->level);
    return enemies;
}

// --- The start.

void QuestBattle::start() {
    if (party.empty()) party = getQuestParty(stage);
    // A saved party is filled up with nulls, and both the request and goBattle() need real
    // fighters.
    party.erase(std::remove(party.begin(), party.end(), nullptr), party.end());
    if (!ASSERTED(!party.empty())) return call(errorCallback, 0);
    // Enemies set beforehand are kept, so the battle can match what was shown to the player.
    if (!enemies) enemies = getQuestEnemies(stage, {});
    if (enemies->waves.empty()) return call(errorCallback, 0);

    // The callbacks hold this reference, which keeps the object alive until the server has
    // answered.
    const RefPtr<QuestBattle> self(this);
    auto* const request = api::QuestStart::create();
    request->_onGotResponse = [self](auto&& drops, auto&& boosters) {
        // Has to come first, as goWhenReady() may start the battle at once and the fighters are
        // copied there.
        self->assignDrops(drops);
        self->goWhenReady(boosters);
    };
    request->request(stage, party, enemies->requests);
    // In place of the request's own, which tells no code.
    const auto lastCode = std::make_shared<int>();
    request->_onFailure = [lastCode](const std::string&, VariantValue&, int code) { *lastCode = code; };
    request->_onGivenUp = [self, lastCode] { call(self->errorCallback, *lastCode); };
}

void QuestBattle::assignDrops(const std::vector<api::QuestStart::Drop>& drops) {
    for (const api::QuestStart::Drop& drop : drops) {
        // The server counts from 1, so wave 2 with id 1 means waves[1].fighters[0]. A 0 wraps
        // round to a huge value and fails the bounds check, like any other number without a
        // fighter.
        const size_t wave = size_t(drop.wave) - 1, place = size_t(drop.internalId) - 1;
        if (wave < enemies->waves.size() && place < enemies->waves[wave].fighters.size())
            enemies->waves[wave].fighters[place]->reward = drop.reward;
    }
}

void QuestBattle::goWhenReady(const std::vector<ActiveBoosterType>& boosters) {
    if (readyToBattle) return goBattle(stage, party, *enemies, boosters);
    // It ends with the scene from which the battle starts.
    SceneNode* const scene = Engine::getInstance()->runningScene();
    // Holds its own reference and a copy of the boosters, since the reply's callback has returned
    // by the time it runs.
    const auto poll = [self = RefPtr<QuestBattle>(this), scene, boosters](float) {
        if (!self->readyToBattle) return;
        goBattle(self->stage, self->party, *self->enemies, boosters);
        // Stops the polling, so that the battle is started only once.
        scene->unschedule(KEY_WAIT);
    };
    scene->schedule(poll, KEY_WAIT);
}

std::vector<int> getWaveIndices(const std::string& list, size_t waveCount) {
    std::vector<int> indices = StringUtil::splitToInt(list, ',');
    // A short list repeats its last index and a long one is cut: "0,1" for four waves gives 0, 1,
    // 1, 1. With no indices at all, each wave gets 0.
    indices.resize(waveCount, indices.empty() ? 0 : indices.back());
    return indices;
}

void setSoundOnlyOutcome(Battle::Argument& argument) {
    argument.onWinNode = soundOnly("se_4001");
    argument.onLoseNode = soundOnly("se_4002");
}

// Needs a party without nulls. It saves the party and then changes the scene.
void goBattle(const master::QuestStage* stage, const QuestParty& party, const QuestEnemies& enemies,
              const std::vector<ActiveBoosterType>& boosters) {
    const master::QuestArea& area = areaOf(stage);
    // Read now and handed on to the finish, because the player's record of the stage may have
    // changed by the time the battle ends.
    const bool isFirstPlay = !player().findQuestStage(stage);
    const RefPtr<Battle::Argument> argument = scene::createArgument<Battle::Argument>();
    argument->retireEnabled = scene::TutorialManager::getInstance()->isTutorialFinished();
    argument->title = stage->getName(area);
    argument->battleType =
        area.areaType == AreaType::EXTRA || area.areaType == SHARED_EXTRA ? BattleType::EXTRA_QUEST : BattleType::QUEST;

    std::vector<int64_t> ownIds;
    for (const user::BattleCharacter* const member : party) {
        argument->party.members.push_back(std::make_shared<Battle::EntryCharacter>(*member));
        // Another player's fighter joins the battle but is not saved, as it could not be found
        // among the player's own later.
        if (!member->isOtherUserCharacter()) ownIds.push_back(member->userBattleCharacterId);
    }
    saveParty(ownIds, stage);
    addWaves(*argument, stage, enemies, isFirstPlay);
    addHooks(*argument, stage);
    argument->onBattleFinished = [stage, isFirstPlay, boosters](Battle* battle) {
        finishQuestBattle(battle, stage, isFirstPlay, boosters);
    };

    // Holds the argument, so it outlives this function while the story is playing.
    const auto fight = [argument] { scene::Manager::getInstance()->changeScene("Battle", argument, scene::Manager::FADE_WHITE); };
    // The story before the battle is shown on the first play only, and only if its script exists.
    if (!isFirstPlay || !FileUtils::fileExists(stage->getPreNovelScriptPath())) return fight();
    auto* const story = scene::createArgument<scene::NovelArgument>();
    story->scriptPath = stage->getPreNovelScriptPath();
    story->title = stage->beforeNovelTitle;
    story->timeText = getQuestStoryLabel(*stage);
    story->isBattleAhead = true;
    // The battle is entered from the end of the story, with the argument prepared above.
    story->finishCallback = fight;
    scene::Manager::getInstance()->changeScene("Novel", story);
}

}  // namespace talvek::parts
