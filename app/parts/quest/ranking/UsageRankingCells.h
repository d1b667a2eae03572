#pragma once

#include <string>

#include "app/parts/BuilderPart.h"

// What the lists of the usage rankings are made of.
namespace talvek::parts {

// How many of those who cleared a floor had a character, or a skill.
struct UsageRank {
    // Percent.
    float useRate = 0;
    // Of the character or the skill.
    int id = 0;
    int rank = 0;
};

// A rank on its medal.
class SkillRankingGradeNum : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "SkillRankingGradeNum";
    void setRank(int rank);
};

// A rate as a bar and in figures.
class SkillRankingUsageGauge : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "SkillRankingUsageGauge";
    static constexpr int BAR_TAG = 102874;
    enum class eGaugeType { LARGE, SMALL };
    // The bar is full at `max`.
    void setGaugeTypeAndValue(eGaugeType type, float max, float value);

private:
    eGaugeType _type = eGaugeType::LARGE;
};

// The same in the ranking of characters.
class CharaRankingUsageGauge : public SkillRankingUsageGauge {
public:
    static constexpr auto KEY_CLASS_NAME = "CharaRankingUsageGauge";
};

// One entry of a ranking: its rank, what is ranked, and how much it is used.
class UsageGradeCellUnit : public BuilderNode {
public:
    virtual void setGradeCellData(const UsageRank& ranking, float topRate) = 0;

protected:
    void showGrade(const char* gaugeMember, const UsageRank& ranking, float topRate);
};

// A skill's entry.
class SkillRankingGradeCellUnit : public UsageGradeCellUnit {
public:
    static constexpr auto KEY_CLASS_NAME = "SkillRankingGradeCellUnit";
    void setGradeCellData(const UsageRank& ranking, float topRate) override;
};

// A character's entry. A tap on the face tells more.
class CharaRankingGradeCellUnit : public UsageGradeCellUnit {
public:
    static constexpr auto KEY_CLASS_NAME = "CharaRankingGradeCellUnit";
    void setGradeCellData(const UsageRank& ranking, float topRate) override;
};

// The caption of a floor's tab.
class SkillRankingFloorInfo : public BuilderPart {
public:
    static SkillRankingFloorInfo* create() { return make<SkillRankingFloorInfo>(); }
    bool init() override;
    // Element 0 shows none.
    void setFloorInfo(const std::string& imagePath, int elementType);
};

}  // namespace talvek::parts
