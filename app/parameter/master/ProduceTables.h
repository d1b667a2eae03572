#pragma once

#include "app/parameter/master/Records.h"
#include "app/parameter/master/StatusTables.h"

namespace talvek::parameter::master {

// The points that a produce run gathers by training, and the changes to them.
class ExperimentPoint {
public:
    int32_t strength = 0;
    int32_t agility = 0;
    int32_t dexterity = 0;
    int32_t spirit = 0;

    int32_t get(EffectStatusType type) const;
    // Keep within 0 and 999, and tell by how much the points changed. A negative amount is added as a loss.
    int32_t add(EffectStatusType type, int32_t amount);
    int32_t sub(EffectStatusType type, int32_t amount);
    // Cuts off fractions.
    ExperimentPoint& operator*=(float factor);
    // What a trick in this training gives.
    static ExperimentPoint getTrickEventExperimentPoint(int32_t trainingId);
};

// The points of one kind that a level of a training menu gives.
class TrainingDetail {
public:
    int32_t trainingId = 0;
    int32_t trainingLevel = 0;
    int32_t effectValue = 0;
    const EffectStatus* effectStatus = nullptr;

    void read(const VariantMap& row, const Data& data);
};

// A level of one of the six training menus.
class TrainingMenu {
public:
    int32_t trainingId = 0;
    int32_t trainingLevel = 0;
    int32_t consumptionStamina = 0;
    int32_t injuryLogicType = 0;
    // Those of all levels.
    std::vector<const TrainingDetail*> details;
    std::string thumbnailImagePath;
    std::string thumbnailImagePath2;
    std::string nameImagePath;
    std::string name;
    std::string specialtyThumbnailImagePath;

    void read(const VariantMap& row, const Data& data);
    // The game's own name of the menu, "-" for none.
    std::string getName() const;
    std::string getTrainingIcon() const;
};

// A course: what a run is started in.
class Produce {
public:
    int32_t produceId = 0;
    std::string produceTitle;
    std::string backgroundPath3d;
    std::vector<int32_t> uniqueMobCharacterIds;
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;

    void read(const VariantMap& row, const Data& data);
};

// A numbered setting of the runs: a number, or whole numbers with blanks between.
class ProduceConfig {
public:
    int32_t configType = 0;
    std::string configValue;

    void read(const VariantMap& row, const Data& data);
};

// A section of a course on one of its routes.
class ProduceSection {
public:
    // The group whose rows decide on the route.
    static constexpr int32_t ROUTE_GROUP_ID = 1;
    static constexpr int32_t DEFAULT_ROUTE_ID = 1;

    int32_t produceId = 0;
    int32_t sectionGroupId = 0;
    int32_t routeId = 0;
    int32_t sectionType = 0;
    std::string sectionTitle;
    std::string description;
    std::string imagePath;
    // While the route is open.
    int64_t startDatetime = 0;
    int64_t endDatetime = 0;

    void read(const VariantMap& row, const Data& data);
};

// Produce courses, their sections and training menus.
class ProduceTables {
public:
    const std::vector<TrainingMenu>& getTrainingMenus() const { return _trainingMenus; }
    // The first level in the table.
    const TrainingMenu* findTrainingById(int32_t trainingId) const;
    const TrainingMenu* getTrainingMenuPtr(int32_t trainingId, int32_t level) const;
    std::vector<const TrainingDetail*> findTrainingDetailsById(int32_t trainingId) const;
    ExperimentPoint getTrainingExperiencePoint(int32_t trainingId, int32_t level) const;

    const std::vector<Produce>& getProduces() const { return _produces; }
    const Produce* findProduceByProduceId(int32_t produceId) const;
    const ProduceConfig* findProduceConfigById(int32_t id) const;
    // 0 for a setting that is missing or no number.
    double getProduceConfigValueById(int32_t id) const;
    const ProduceSection* findProduceSection(int32_t produceId, int32_t sectionGroupId, int32_t routeId) const;
    // The route that a run of the course takes now.
    int32_t findProduceRouteId(int32_t produceId) const;

protected:
    std::vector<TrainingDetail> _trainingDetails;
    std::vector<TrainingMenu> _trainingMenus;
    std::vector<Produce> _produces;
    std::vector<ProduceConfig> _produceConfigs;
    std::vector<ProduceSection> _produceSections;
};

}  // namespace talvek::parameter::master
