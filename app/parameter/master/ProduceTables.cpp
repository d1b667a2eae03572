/*
 * Reads the rows of the training, course and section tables and answers lookups by going through
 * them. Rows are linked while they are read: a training detail takes a pointer to its status and a
 * menu takes pointers to its details, so statuses have to be there first, then details, then
 * menus. Points of a training are summed from its details through ExperimentPoint::add, which
 * keeps them within their limit. The route of a course depends on the clock, the other lookups
 * only on the rows.
 */
#include "app/parameter/master/ProduceTables.h"

#include "app/parameter/master/Data.h"
#include "engine/base/Text.h"
#include "lib/Localized.h"
#include "lib/UnixTime.h"

namespace talvek::parameter::master {

namespace {
// Upper limit of each of the four points. Both `add` and `operator*=` hold it.
constexpr int32_t MAX_POINT = 999;

// By training, from 1.
constexpr Localized::Tag TRAINING_NAMES[] = {Localized::BASIC_TRAINING,     Localized::ARM_TRAINING,
                                             Localized::ENDURANCE_TRAINING, Localized::LEG_TRAINING,
                                             Localized::TECHNIQUE_TRAINING, Localized::FOCUS_TRAINING};
// By training, from 1, with the values in the order in which ExperimentPoint declares its fields.
// A new order of the fields would silently change what they mean. Each row comes to 32 points:
// training 3 gives 16 strength and 16 dexterity.
constexpr ExperimentPoint TRICK_POINTS[] = {{16, 8, 8, 0}, {32, 0, 0, 0},  {16, 0, 16, 0},
                                            {0, 32, 0, 0}, {0, 16, 16, 0}, {0, 0, 0, 32}};

// Null for a status that is not trained.
int32_t ExperimentPoint::*pointOf(EffectStatusType type) {
    // A pointer to a member lets `get`, `add` and `sub` share this one mapping. They have to check
    // it for null before they use it.
    switch (type) {
        case EffectStatusType::STRENGTH: return &ExperimentPoint::strength;
        case EffectStatusType::AGILITY: return &ExperimentPoint::agility;
        case EffectStatusType::DEXTERITY: return &ExperimentPoint::dexterity;
        case EffectStatusType::SPIRIT: return &ExperimentPoint::spirit;
    }
    return nullptr;
}
}  // namespace

int32_t ExperimentPoint::get(EffectStatusType type) const {
    const auto point = pointOf(type);
    return point ? this->*point : 0;
}

// Returns the change that really took place, not the one asked for. At 990 points, adding 20 gives
// 999 and returns 9. At 30 points, adding -50 goes through `sub`, leaves 0 and returns -30.
int32_t ExperimentPoint::add(EffectStatusType type, int32_t amount) {
    if (amount < 0) return -sub(type, -amount);
    const auto point = pointOf(type);
    if (!point) return 0;
    const int32_t added = std::min(amount, MAX_POINT - this->*point);
    this->*point += added;
    return added;
}

// The amount has to be 0 or more, since only the lower end is held here. Taking 50 from 30 leaves
// 0 and returns 30, the loss as a positive number.
int32_t ExperimentPoint::sub(EffectStatusType type, int32_t amount) {
    const auto point = pointOf(type);
    if (!point) return 0;
    const int32_t taken = std::min(amount, this->*point);
    this->*point -= taken;
    return taken;
}

// The limit is applied before the cast, because a float too large for int32_t has no defined
// result when converted. 15 points times 1.5 become 22. There is no lower limit, so the factor
// must not be negative.
ExperimentPoint& ExperimentPoint::operator*=(float factor) {
    for (int32_t* point : {&strength, &agility, &dexterity, &spirit})
        *point = int32_t(std::min(float(*point) * factor, float(MAX_POINT)));
    return *this;
}

ExperimentPoint ExperimentPoint::getTrickEventExperimentPoint(int32_t trainingId) {
    // The id is checked from both sides before it becomes an index: 4 reads entry 3, while 0, 7 or
    // a negative id give no points at all.
    return trainingId >= 1 && size_t(trainingId) <= std::size(TRICK_POINTS) ? TRICK_POINTS[trainingId - 1] : ExperimentPoint();
}

void TrainingDetail::read(const VariantMap& row, const Data& data) {
    trainingId = rowInt(row, "trainingId");
    trainingLevel = rowInt(row, "trainingLevel");
    effectValue = rowInt(row, "effectValue");
    // May be null, and `getTrainingExperiencePoint` then passes over the detail.
    effectStatus = data.findEffectStatusById(rowInt(row, "effectStatusType"));
}

void TrainingMenu::read(const VariantMap& row, const Data& data) {
    trainingId = rowInt(row, "trainingId");
    trainingLevel = rowInt(row, "trainingLevel");
    consumptionStamina = rowInt(row, "consumptionStamina");
    injuryLogicType = rowInt(row, "injuryLogicType");
    // Looked up by training alone, so whoever wants one level has to compare `trainingLevel` too.
    // The pointers lead to the rows themselves, which must not move afterwards.
    details = data.findTrainingDetailsById(trainingId);
    thumbnailImagePath = rowText(row, "thumbnailImagePath");
    thumbnailImagePath2 = rowText(row, "thumbnailImagePath2");
    nameImagePath = rowText(row, "nameImagePath");
    name = rowText(row, "name");
    specialtyThumbnailImagePath = rowText(row, "specialtyThumbnailImagePath");
}

void Produce::read(const VariantMap& row, const Data&) {
    produceId = rowInt(row, "produceId");
    produceTitle = rowText(row, "produceTitle");
    backgroundPath3d = rowText(row, "backgroudPath3d");
    uniqueMobCharacterIds = rowIntList(row, "uniqueMobCharacterIds");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
}

void ProduceConfig::read(const VariantMap& row, const Data&) {
    configType = rowInt(row, "configType");
    // Kept as text because some settings hold several numbers. `getProduceConfigValueById`
    // converts it when asked.
    configValue = rowText(row, "configValue");
}

void ProduceSection::read(const VariantMap& row, const Data&) {
    produceId = rowInt(row, "produceId");
    sectionGroupId = rowInt(row, "sectionGroupId");
    routeId = rowInt(row, "routeId");
    sectionType = rowInt(row, "sectionType");
    sectionTitle = rowText(row, "sectionTitle");
    description = rowText(row, "description");
    imagePath = rowText(row, "imagePath");
    startDatetime = rowInt64(row, "startDatetime");
    endDatetime = rowInt64(row, "endDatetime");
}

// Goes by the training id and not by the `name` read from the row. An id beyond the list of names
// gives an empty text.
std::string TrainingMenu::getName() const {
    if (trainingId == 0) return "-";
    if (trainingId < 0 || size_t(trainingId) > std::size(TRAINING_NAMES)) return "";
    return localized(TRAINING_NAMES[trainingId - 1]);
}

std::string TrainingMenu::getTrainingIcon() const {
    // The id is padded to two digits, so training 3 ends in `_03.png`.
    return format("2d/produce/common/icon/produce_training_selecter_icon_%02d.png", trainingId);
}

const TrainingMenu* ProduceTables::findTrainingById(int32_t trainingId) const {
    return findFirst(_trainingMenus, [=](const TrainingMenu& menu) { return menu.trainingId == trainingId; });
}

const TrainingMenu* ProduceTables::getTrainingMenuPtr(int32_t trainingId, int32_t level) const {
    return findFirst(_trainingMenus,
                     [=](const TrainingMenu& menu) { return menu.trainingId == trainingId && menu.trainingLevel == level; });
}

std::vector<const TrainingDetail*> ProduceTables::findTrainingDetailsById(int32_t trainingId) const {
    return findAll(_trainingDetails, [=](const TrainingDetail& detail) { return detail.trainingId == trainingId; });
}

// Details of the same status add up: two strength rows of 10 and 5 at this level give 15. Without
// a matching detail all points stay 0.
ExperimentPoint ProduceTables::getTrainingExperiencePoint(int32_t trainingId, int32_t level) const {
    ExperimentPoint points;
    for (const TrainingDetail* detail : findTrainingDetailsById(trainingId))
        if (detail->trainingLevel == level && detail->effectStatus) points.add(detail->effectStatus->type, detail->effectValue);
    return points;
}

const Produce* ProduceTables::findProduceByProduceId(int32_t produceId) const {
    return findFirst(_produces, [=](const Produce& produce) { return produce.produceId == produceId; });
}

const ProduceConfig* ProduceTables::findProduceConfigById(int32_t id) const {
    return findFirst(_produceConfigs, [=](const ProduceConfig& config) { return config.configType == id; });
}

// A missing setting looks the same as a stored 0. Where that matters, `findProduceConfigById`
// tells them apart.
double ProduceTables::getProduceConfigValueById(int32_t id) const {
    const ProduceConfig* config = findProduceConfigById(id);
    return config ? exactReal(config->configValue) : 0;
}

const ProduceSection* ProduceTables::findProduceSection(int32_t produceId, int32_t sectionGroupId, int32_t routeId) const {
    return findFirst(_produceSections, [=](const ProduceSection& section) {
        return section.produceId == produceId && section.sectionGroupId == sectionGroupId && section.routeId == routeId;
    });
}

// Looks for another route than the default one whose term is valid now, and only among the rows of
// the route group. The default route is left out of the search because it is the answer when
// nothing else is open, so its own dates play no part here. Two calls can differ when a term
// begins or ends between them.
int32_t ProduceTables::findProduceRouteId(int32_t produceId) const {
    const auto open = findAll(_produceSections, [=](const ProduceSection& section) {
        return section.produceId == produceId && section.sectionGroupId == ProduceSection::ROUTE_GROUP_ID &&
               section.routeId != ProduceSection::DEFAULT_ROUTE_ID &&
               UnixTime::getInstance()->isValidTerm(section.startDatetime, section.endDatetime);
    });
    // With several routes open, the last one found wins.
    return open.empty() ? ProduceSection::DEFAULT_ROUTE_ID : open.back()->routeId;
}

}  // namespace talvek::parameter::master
