/*
 * Opens the character and skill rankings for two boss areas and for the floors of a challenge
 * quest. Both ways build one unit per stage or floor and hand them to openRankings() with a pair
 * of fetch functions, which travel inside the creators that PopupRanking calls when a tab is first
 * shown. A fetch only sends a request; the answer arrives later and goes to the list through
 * setData(), or giveUp() is called if the request is given up.
 */
#include "app/parts/quest/ranking/UsageRanking.h"

#include "app/api/quest/ApiQuest.h"
#include "app/api/tower/ApiQuestChallenge.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/quest/ranking/UsageRankingList.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
using master::QuestStageID;
using Units = std::vector<UsageRankingList::Unit>;

constexpr struct {
    const char* cell;
    int questAreaId;
} BOSSES[] = {{"_ccbNodeCell1", 201}, {"_ccbNodeCell2", 202}};
constexpr int FIRST_RANKED_STAGE = 5;
constexpr int FIRST_RANKED_FLOOR = 50, TOP_FLOOR = 100, FLOORS_IN_A_LAYER = 10;

// A request whose answer brings the floor's ranking under `key`.
template <class Request>
Request* createRequest(UsageRankingList* list, const QuestStageID& floor, const char* key) {
    Request* const request = Request::create();
    // The popup may be closed before the answer comes, so both callbacks, which hold a bare
    // pointer to the list, are wrapped in whileAlive(). The floor is copied in and tells the list
    // which unit the answer is for. The key is kept as a pointer, so it has to outlive the
    // request, as the literals passed below do.
    request->_onSuccess = whileAlive(list, [list, floor, key](const std::string&, VariantValue& answer) {
        list->setData(floor, list->getRankingList(answer.asMap().at(key).asVector()));
    });
    request->_onGivenUp = whileAlive(list, [list] { list->giveUp(); });
    return request;
}

void fetchStageCharacters(UsageRankingList* list, const QuestStageID& stage) {
    createRequest<api::QuestCharacterRankGet>(list, stage, "crl")->request(stage.questAreaId, stage.stageId);
}

void fetchStageSkills(UsageRankingList* list, const QuestStageID& stage) {
    // The key depends on the request: skills come under "skillRanks" here but under "srl" for the
    // challenge quest.
    createRequest<api::QuestSkillRankGet>(list, stage, "skillRanks")->request(stage.questAreaId, stage.stageId);
}

void fetchTowerCharacters(UsageRankingList* list, const QuestStageID& floor) {
    // The request wants the layer and not the floor, so 50 becomes 5 and 100 becomes 10. The
    // answer is still stored under the floor itself.
    createRequest<api::QuestChallenge>(list, floor, "crl")
        ->getCharacterRanking(floor.questAreaId, int(floor.difficultyType), floor.stageId / FLOORS_IN_A_LAYER);
}

void fetchTowerSkills(UsageRankingList* list, const QuestStageID& floor) {
    createRequest<api::QuestChallenge>(list, floor, "srl")
        ->getSkillRanking(floor.questAreaId, int(floor.difficultyType), floor.stageId / FLOORS_IN_A_LAYER);
}

void openRankings(const std::string& title, const Units& units, const UsageRankingList::Fetch& fetchCharacters,
                  const UsageRankingList::Fetch& fetchSkills) {
    if (units.empty()) return;
    // The creators run after this function has returned, the second one perhaps much later. [=]
    // copies the objects behind the reference parameters, so nothing in them points back to the
    // caller's locals.
    auto* const popup = PopupRanking::create(
        PopupRanking::Type::Character, [=] { return CharaRankingListContainer::create(units, fetchCharacters); },
        [=] { return SkillRankingListContainer::create(units, fetchSkills); });
    if (!popup) return;
    popup->setTitle(title);
    popup->open();
}

}  // namespace

void SkillRankingTopContainer::openPopup() {
    if (PopupFrame* const popup = createRankingFrame(create())) {
        popup->setTitle("공략");
        popup->open();
    }
}

bool SkillRankingTopContainer::init() {
    if (!BuilderPart::init("ccbi/parts/quest/skillRanking/PartsSkillRankingTopContainer.ccbi")) return false;
    for (const auto& boss : BOSSES) {
        auto* const cell = layout()->getVariableAs<BuilderNode*>(boss.cell);
        if (!ASSERTED(cell)) return false;
        cell->setHandler("_button", [id = boss.questAreaId] { showPopup(id); });
        const master::QuestArea* const area = rules().findQuestArea(boss.questAreaId);
        // An area that the tables lack leaves its cell without name and picture, and its button
        // does nothing, as showPopup() looks the area up again and stops. A cell missing from the
        // layout, in contrast, makes init() fail.
        if (!area) continue;
        cell->setLabelText("_nameLabel", area->areaName);
        cell->setSpriteTexture("_picture", area->getRewardInformationImagePath());
    }
    return true;
}

void SkillRankingTopContainer::showPopup(int questAreaId) {
    const master::QuestArea* const area = rules().findQuestArea(questAreaId);
    if (!area) return;
    Units units;
    for (const master::QuestStage* stage : rules().getQuestStageList(questAreaId, parameter::DifficultyType::NORMAL)) {
        // Stages 1 to 4 are left out. If an area has no stage from 5 upwards, the units stay empty
        // and openRankings() opens nothing.
        if (stage->stageId < FIRST_RANKED_STAGE) continue;
        const std::string caption = format("2d/quest/skillranking/skillrank_tab_text_%d.png", stage->stageId);
        units.push_back({{}, *stage, caption, stage->bossElementType});
    }
    openRankings(format("공략 정보 [%s]", area->areaName.c_str()), units, fetchStageCharacters, fetchStageSkills);
}

void showChallengeUsageRanking(int challengeQuestId, parameter::DifficultyType difficulty) {
    Units units;
    // Gives six units, for floors 50, 60, 70, 80, 90 and 100. Steps of ten put each unit in a
    // layer of its own, so no two of them ask for the same ranking.
    for (int number = FIRST_RANKED_FLOOR; number <= TOP_FLOOR; number += FLOORS_IN_A_LAYER) {
        QuestStageID floor;
        floor.questAreaId = challengeQuestId;
        floor.stageId = uint16_t(number);
        floor.difficultyType = difficulty;
        units.push_back({{}, floor, format("2d/quest/zankyo/skillrank_tab_text_%d.png", number), 0});
    }
    openRankings("공략 성공 랭킹", units, fetchTowerCharacters, fetchTowerSkills);
}

}  // namespace talvek::parts
