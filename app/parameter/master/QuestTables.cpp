/*
 * Fills quest areas, stages and release conditions from table rows and answers questions about
 * them: whether an area is open, what a stage is called or costs, which model, layout or script
 * belongs to it. The searches of QuestTables walk the lists in table order and hand out pointers
 * into them, so these hold only while the lists stay unchanged. Records are joined by id, not by
 * pointer: an area or stage that needs other rows asks for them through rules(). Reading never
 * does so and takes everything from its own row.
 */
#include "app/parameter/master/QuestTables.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"
#include "lib/StringUtil.h"

namespace talvek::parameter::master {

// The stage number is cut to 16 bits because the id must stay 8 bytes long. A difficulty outside
// the enum is kept as it comes.
void QuestStageID::readId(const VariantMap& row) {
    questAreaId = rowInt(row, "questAreaId");
    stageId = uint16_t(rowInt(row, "questStageId"));
    difficultyType = DifficultyType(rowInt(row, "difficultyType"));
}

void QuestArea::read(const VariantMap& row, const Data&) {
    questAreaId = rowInt(row, "questAreaId");
    areaName = rowText(row, "areaName");
    areaType = rowEnum<Type>(row, "areaType");
    battleRestrictionType = rowEnum<BattleRestrictionType>(row, "battleRestrictionType");
    bgPath = rowText(row, "bgPath");
    imagePath = rowText(row, "imagePath");
    areaMapBgPath = rowText(row, "areaMapBgPath");
    areaIconPath = rowText(row, "areaIconPath");
    lockImagePath = rowText(row, "lockImagePath");
    releaseAnimationCcbiPath = rowText(row, "releaseAnimationCcbiPath");
    eventId = rowInt(row, "eventId");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
    dailyClearableCount = rowInt(row, "dailyClearableCount");
}

void QuestStage::read(const VariantMap& row, const Data&) {
    readId(row);
    waveIndices = rowText(row, "waveIndices");
    bgNo = rowInt(row, "bgNo");
    slotCount = rowInt(row, "slotCount");
    questEnergy = rowInt(row, "questEnergy");
    bossElementType = rowInt(row, "bossElementType");
    beforeNovelTitle = rowText(row, "beforeNovelTitle");
    afterNovelTitle = rowText(row, "afterNovelTitle");
    battleBgmPath = rowText(row, "battleBgmPath");
    bossBattleBgmPath = rowText(row, "bossBattleBgmPath");
    postCcbiPath = rowText(row, "postCcbiPath");
    continueFlag = rowBool(row, "continueFlag");
    stageName = rowText(row, "stageName");
    clearableCount = rowInt(row, "clearableCount");
}

void QuestAreaReleaseCondition::read(const VariantMap& row, const Data&) {
    questAreaId = rowInt(row, "questAreaId");
    releaseConditionType = rowInt(row, "releaseConditionType");
    conditionValues = rowIntList(row, "conditionValues");
}

bool QuestArea::isActive() const { return UnixTime::getInstance()->isValidTerm(startDatetime, endDatetime); }

// Looks at the stages of all difficulties; an area without stages gives false.
bool QuestArea::isOnceClearableArea() const {
    const auto stages = rules().findQuestStagePtrList(questAreaId);
    return std::any_of(stages.begin(), stages.end(), [](const QuestStage* stage) { return stage->clearableCount == 1; });
}

// The units digit of the code is the wave, the digits above it pick the variant. A bgNo of 0 or
// less falls back to the last two digits of the area id, so area 103 uses set 3.
std::string QuestArea::getBgPath(int32_t waveCode, int32_t bgNo) const {
    const int32_t number = bgNo > 0 ? bgNo : questAreaId % 100;
    const int32_t wave = waveCode % 10;
    if (areaType == Type::EXTRA) {
        // The tens digit becomes a number and the hundreds a letter, counted from the character
        // before 'a'. Code 312 in area 205 without a bgNo gives the suffix 01c and the file
        // bg_spc05_wave02_01c.c3b.
        const std::string suffix = format("%02d%c", waveCode / 10 % 10, '`' + waveCode / 100);
        return format("3d/models/bg/bg_spc%02d_%s/bg_spc%02d_wave%02d_%s.c3b", number, suffix.c_str(), number, wave,
                      suffix.c_str());
    }
    // A code of 0 or less stands for wave 1, variant 1; code 23 is wave 3, variant 2.
    const int32_t shownWave = waveCode > 0 ? wave : 1;
    const int32_t variant = waveCode > 0 ? waveCode / 10 : 1;
    // Above 1000 the number names an event set: 1012 gives bg_evt012. Exactly 1000 still takes the
    // path below.
    if (bgNo > 1000)
        return format("3d/models/bg/bg_evt%03d/bg_evt%03d_wave%02d_%02d.c3b", bgNo % 1000, bgNo % 1000, shownWave, variant);
    return format("3d/models/bg/bg_qst%02d/bg_qst%02d_wave%02d_%02d.c3b", number, number, shownWave, variant);
}

std::string QuestArea::getStoryViewerIconPath() const { return format("2d/quest/story/story_area%d.png", questAreaId); }

std::string QuestArea::getReleaseAnimationCcbiPath(int32_t part) const {
    if (releaseAnimationCcbiPath.empty()) return format("ccbi/parts/quest/animation/AreaOpen%d.ccbi", part);
    // The table's text is no pattern to format with: only this one mark counts.
    std::string path = releaseAnimationCcbiPath;
    // open_%d.ccbi with part 2 becomes open_2.ccbi; a text without the mark serves both parts
    // alike.
    StringUtil::replace(path, "%d", std::to_string(part));
    return path;
}

std::string QuestArea::getRewardInformationImagePath() const {
    constexpr int32_t SECOND_BOSS_AREA = 201;
    (void)ASSERTED(areaType == Type::EXTRA);
    return format("2d/quest/skillranking/skillrank_btn_bossselect_%d.png", questAreaId == SECOND_BOSS_AREA ? 2 : 1);
}

// A name in the row wins. Otherwise the area's type decides the form, so the area must be the one
// that the stage belongs to: stage 4 of normal area 103 gets the area's name and 3-4. Boost areas
// and unknown types give an empty text.
std::string QuestStage::getName(const QuestArea& area) const {
    if (!stageName.empty()) return stageName;
    const char* areaName = area.areaName.c_str();
    switch (area.areaType) {
        case QuestArea::Type::EXTRA: return format("%s 제%u계층", areaName, stageId);
        case QuestArea::Type::EVENT: return format("%s -%u", areaName, stageId);
        case QuestArea::Type::NORMAL: return format("%s %d-%u", areaName, questAreaId % 100, stageId);
        default: return "";
    }
}

// The folder is the number of the difficulty: hard stage 4 of area 103 has
// script/qst/2/qst_103_4_pre.lua. The cast is needed because a scoped enum does not turn into a
// number by itself.
std::string QuestStage::getPreNovelScriptPath() const {
    return format("script/qst/%u/qst_%d_%u_pre.lua", unsigned(difficultyType), questAreaId, stageId);
}

std::string QuestStage::getPostNovelScriptPath() const {
    return format("script/qst/%u/qst_%d_%u_post.lua", unsigned(difficultyType), questAreaId, stageId);
}

// No stage number goes in, so all stages of the area and difficulty share the path.
std::string QuestStage::getPrologueNovelScriptPath() const {
    return format("script/qst/%u/qst_%d_pro.lua", unsigned(difficultyType), questAreaId);
}

std::string QuestStage::getEpilogueNovelScriptPath() const {
    return format("script/qst/%u/qst_%d_epi.lua", unsigned(difficultyType), questAreaId);
}

// Goes by the titles alone: it looks for no file and does not cover prologue and epilogue.
bool QuestStage::hasScript() const { return !beforeNovelTitle.empty() || !afterNovelTitle.empty(); }

// A cost row that rules() finds replaces the stage's own cost, even with 0; questEnergy counts
// only without one.
int32_t QuestStage::getConsumeEnergy() const {
    const QuestStageConsumeEnergy* cost =
        rules().findEnableQuestStageConsumeEnergy(questAreaId, stageId, int32_t(difficultyType));
    return cost ? cost->questEnergy : questEnergy;
}

const QuestArea* QuestTables::findQuestArea(int32_t questAreaId) const {
    return findFirst(_questAreas, [=](const QuestArea& area) { return area.questAreaId == questAreaId; });
}

// Extra and boost areas have no successor. The first row with a higher id is taken, not the lowest
// such id, so the nearest area comes out only if the table lists the areas in ascending order.
const QuestArea* QuestTables::findNextQuestArea(const QuestArea* area) const {
    if (area->areaType != QuestArea::Type::NORMAL && area->areaType != QuestArea::Type::EVENT) return nullptr;
    return findFirst(_questAreas, [=](const QuestArea& next) {
        return next.areaType == area->areaType && next.questAreaId > area->questAreaId &&
               (area->areaType == QuestArea::Type::NORMAL || next.eventId == area->eventId);
    });
}

const QuestAreaReleaseCondition* QuestTables::findQuestAreaReleaseCondition(const QuestArea* area) const {
    return findFirst(_questAreaReleaseConditions,
                     [=](const QuestAreaReleaseCondition& condition) { return condition.questAreaId == area->questAreaId; });
}

std::vector<const QuestArea*> QuestTables::findQuestAreas(QuestArea::Type type) const {
    return findAll(_questAreas, [=](const QuestArea& area) { return area.areaType == type; });
}

// Rows without an eventId read as 0, so asking for 0 finds the areas that have none.
std::vector<const QuestArea*> QuestTables::findQuestAreasByEventId(int32_t eventId) const {
    return findAll(_questAreas, [=](const QuestArea& area) { return area.eventId == eventId; });
}

std::vector<const QuestArea*> QuestTables::findActiveQuestAreasByEventId(int32_t eventId) const {
    return findAll(_questAreas, [=](const QuestArea& area) { return area.eventId == eventId && area.isActive(); });
}

// The wanted number is cut to 16 bits like the stored one, so both sides compare alike.
const QuestStage* QuestTables::findQuestStage(int32_t questAreaId, DifficultyType difficulty, int32_t questStageId) const {
    return findFirst(_questStages, [=](const QuestStage& stage) {
        return stage.questAreaId == questAreaId && stage.difficultyType == difficulty && stage.stageId == uint16_t(questStageId);
    });
}

// Counts on numbers without gaps: after stage 4 only 5 will do, and null comes back if it is
// missing, even if there is a 6.
const QuestStage* QuestTables::findNextQuestStage(const QuestStage* stage) const {
    return findQuestStage(stage->questAreaId, stage->difficultyType, stage->stageId + 1);
}

// Not for the first stage: numbers start at 1, so nothing comes before it.
const QuestStage* QuestTables::findPreviousQuestStage(const QuestStage* stage) const {
    (void)ASSERTED(stage->stageId > 1);
    return findQuestStage(stage->questAreaId, stage->difficultyType, stage->stageId - 1);
}

std::vector<const QuestStage*> QuestTables::findQuestStagePtrList(int32_t questAreaId) const {
    return findAll(_questStages, [=](const QuestStage& stage) { return stage.questAreaId == questAreaId; });
}

// The stages come in table order, not sorted by number.
std::vector<const QuestStage*> QuestTables::findQuestStagePtrList(int32_t questAreaId, DifficultyType difficulty) const {
    return findAll(_questStages, [=](const QuestStage& stage) {
        return stage.questAreaId == questAreaId && stage.difficultyType == difficulty;
    });
}

}  // namespace talvek::parameter::master
