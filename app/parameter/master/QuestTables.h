#pragma once

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

class QuestArea {
public:
    int32_t questAreaId = 0;
    std::string areaName;
    // LINK areaType | enum `QuestArea::Type` (int32) | "areaType"
    // LINK battleRestrictionType | enum `parameter::master::BattleRestrictionType` (int32) | "battleRestrictionType"
    std::string bgPath;
    std::string imagePath;
    std::string areaMapBgPath;
    std::string areaIconPath;
    std::string lockImagePath;
    std::string releaseAnimationCcbiPath;
    int32_t eventId = 0;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;
    int32_t dailyClearableCount = 0;

    void read(const VariantMap& row, const Data& data);
};

class QuestStage {
public:
    int32_t questAreaId = 0;
    // LINK stageId | uint16 | "questStageId"
    // LINK difficultyType | uint16 (`DifficultyType`) | "difficultyType"
    std::string waveIndices;
    int32_t bgNo = 0;
    int32_t slotCount = 0;
    int32_t questEnergy = 0;
    int32_t bossElementType = 0;
    std::string beforeNovelTitle;
    std::string afterNovelTitle;
    std::string battleBgmPath;
    std::string bossBattleBgmPath;
    std::string postCcbiPath;
    bool continueFlag = false;
    std::string stageName;
    int32_t clearableCount = 0;

    void read(const VariantMap& row, const Data& data);
};

class QuestAreaReleaseCondition {
public:
    int32_t questAreaId = 0;
    int32_t releaseConditionType = 0;
    std::vector<int32_t> conditionValues;

    void read(const VariantMap& row, const Data& data);
};

// Quest areas and stages.
class QuestTables {
public:
protected:
    std::vector<QuestArea> _questAreas;
    std::vector<QuestStage> _questStages;
    std::vector<QuestAreaReleaseCondition> _questAreaReleaseConditions;
};

}  // namespace talvek::parameter::master
