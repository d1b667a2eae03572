/*
 * Turns the trainees of a training menu into weather power, fills four gauges with it and runs the
 * rainbow that follows full gauges. `estimate` works out a menu's addition and the weathers that
 * may come of it, and changes nothing; `addPower` takes such an addition with its candidates and
 * writes them to `power` and `weather`. `applyEvent` empties the gauges and starts the rainbow,
 * under which additions become drops. `passTurn` may end it by a draw and moves the place on the
 * bridge.
 */
#include "app/parameter/produce/TrainingRainbow.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/AcquaintanceCharacter.h"
#include "app/parameter/produce/Draws.h"
#include "app/parameter/produce/Menu.h"
#include "lib/Korean.h"
#include "lib/StringUtil.h"

namespace talvek::parameter {

namespace {

// Ids of the runs' settings. The last four are followed by one setting for each number that is added to them.
enum Setting : int32_t {
    BASE_POWER = 301,
    UNIQUE_CHARACTER_FACTOR = 302,
    DROP_FACTOR = 303,
    POWER_BY_RARITY = 307,
    FACTOR_BY_ELEMENT_COUNT = 313,
    LASTING_CHANCES_BY_COUNT = 320,
    EFFECT_BY_WEATHER = 330
};

constexpr const char* NAMES[] = {"구름", "맑음", "비", "강풍", "천둥", "무지개"};
constexpr const char* COLORS[] = {"gray", "red", "blue", "green", "yellow", "rainbow"};

double setting(int32_t id) { return rules().getProduceConfigValueById(id); }

// `weatherOf` reads the element without a check, so ask this first.
bool contributes(const user::AcquaintanceCharacter& trainee) {
    return trainee.getRoleType() != master::CharacterGroup::RoleType::JUDGE && trainee.getCharacterParam()->element;
}

TrainingRainbow::Weather weatherOf(const user::AcquaintanceCharacter& trainee) {
    return TrainingRainbow::getWeatherFromElement(trainee.getCharacterParam()->element->elementType);
}

// Rounded up, so a small positive value still gives 1. With a value of 10.2 a trainee of a basic
// element gives 11 to its own gauge; one of another element gives ceil(2.55) = 3 to each of the
// four. Under the rainbow only the drops get something.
TrainingRainbow::Power contribution(const user::AcquaintanceCharacter& trainee, double variety, bool isUnderRainbow) {
    const bool isCompanion = trainee.eventCharacterFlg;
    const double base = isCompanion ? setting(POWER_BY_RARITY + trainee.character->rarityType) : 1;
    const double unique = isCompanion && trainee.isUniqueMobCharacterGroup() ? setting(UNIQUE_CHARACTER_FACTOR) : 1;
    const double value = base * setting(BASE_POWER) * unique * variety;

    TrainingRainbow::Power power{};
    if (isUnderRainbow)
        power[TrainingRainbow::RAINBOW] = int32_t(std::ceil(setting(DROP_FACTOR) * value));
    else if (weatherOf(trainee) != TrainingRainbow::RAINBOW)
        power[weatherOf(trainee)] = int32_t(std::ceil(value));
    else
        for (const auto basic : TrainingRainbow::BasicWeathers) power[basic] = int32_t(std::ceil(value * 0.25));
    return power;
}

}  // namespace

TrainingRainbow::Weather TrainingRainbow::getWeatherFromElement(master::Element::Type element) {
    // The element's number is taken as the weather's, so the two enums must agree from `RED` to
    // `YELLOW`.
    return element >= master::Element::Type::RED && element <= master::Element::Type::YELLOW ? Weather(element) : RAINBOW;
}

std::string TrainingRainbow::getWeatherString(int32_t weather) { return size_t(weather) < WEATHER_COUNT ? NAMES[weather] : ""; }

std::string TrainingRainbow::getWeatherColor(int32_t weather) { return size_t(weather) < WEATHER_COUNT ? COLORS[weather] : ""; }

float TrainingRainbow::getWeatherEffectValue(Weather asked) const {
    if (finished || suspendEvent || (weather != asked && weather != RAINBOW)) return 0;
    return asked >= SUNNY && asked <= THUNDER ? float(setting(EFFECT_BY_WEATHER + asked)) : 0;
}

std::vector<int32_t> TrainingRainbow::getWeatherCandidate(const Power& add) const {
    if (power[weather] >= FULL_GAUGE) return {};
    std::vector<int32_t> leading;
    // Starting at 1 keeps empty gauges out. Sums of 30, 40, 40 and 0 drop SUNNY when RAIN comes
    // and end with RAIN and WIND.
    int32_t highest = 1;
    for (const Weather basic : BasicWeathers) {
        const int32_t gauge = std::min(FULL_GAUGE, add[basic] + power[basic]);
        if (gauge > highest) leading.clear();
        if (gauge >= highest) leading.push_back(basic);
        highest = std::max(highest, gauge);
    }
    return leading;
}

TrainingRainbow::Estimate TrainingRainbow::estimate(const user::Menu& menu) const {
    Estimate made;
    if (menu.trainees.empty()) return made;

    std::set<int32_t> weathers;
    for (const user::AcquaintanceCharacter* trainee : menu.trainees)
        if (contributes(*trainee) && weatherOf(*trainee) != RAINBOW) weathers.insert(weatherOf(*trainee));
    made.activeWeathers.assign(weathers.begin(), weathers.end());
    const double variety = weathers.empty() ? 1 : setting(FACTOR_BY_ELEMENT_COUNT + int32_t(weathers.size()));

    for (const user::AcquaintanceCharacter* trainee : menu.trainees) {
        if (!contributes(*trainee)) continue;
        const Power& given = made.contributions[trainee] = contribution(*trainee, variety, weather == RAINBOW);
        for (size_t i = 0; i < WEATHER_COUNT; ++i) made.result[i] += std::max(0, given[i]);
    }
    // Changes the total only, so the contributions need not add up to it. The candidates come
    // afterwards because shared overflow can change who leads.
    if (weather != RAINBOW) shareOverflow(made.result);
    made.nextWeathers = getWeatherCandidate(made.result);
    return made;
}

void TrainingRainbow::shareOverflow(Power& add) const {
    int32_t overflow = 0, allRoom = 0;
    for (const Weather basic : BasicWeathers) {
        const int32_t room = FULL_GAUGE - (add[basic] + power[basic]);
        if (room < 0) add[basic] += room;
        (room < 0 ? overflow : allRoom) += std::abs(room);
    }
    if (overflow == 0) return;
    for (const Weather basic : BasicWeathers) {
        const int32_t room = FULL_GAUGE - (add[basic] + power[basic]);
        // With all gauges full `allRoom` is 0, but then no room is above 0 and nothing is divided.
        if (room > 0) add[basic] += std::min(room, int32_t(std::ceil(overflow * 0.5 * room / allRoom)));
    }
}

// The candidates must be worked out before this call, since `getWeatherCandidate` itself puts the
// addition on top of the gauges.
void TrainingRainbow::addPower(const Power& add, const std::string& adverb, const std::vector<int32_t>& candidates) {
    lastPowerChanged = add;
    powerChanged = true;
    powerChangedComment.clear();
    if (weather == RAINBOW) return addDrops(add[RAINBOW]);

    powerChangedComment = fillGauges(add, adverb);
    const Weather next = candidates.empty() ? weather : Weather(randomElement(candidates));
    if (next != weather) weatherChanged = true;
    weather = next;
}

void TrainingRainbow::addDrops(int32_t count) {
    if (count <= 0 || power[RAINBOW] >= MAX_DROPS) return;
    power[RAINBOW] += std::min(count, MAX_DROPS - power[RAINBOW]);
    powerChangedComment = sentence("<green:%s을(를) %d 획득했다.>", "무지개 물방울", count);
}

std::string TrainingRainbow::fillGauges(const Power& add, const std::string& adverb) {
    std::string names;
    for (const Weather basic : BasicWeathers) {
        if (add[basic] < 1 || power[basic] >= FULL_GAUGE) continue;
        power[basic] += std::min(add[basic], FULL_GAUGE - power[basic]);
        names += (names.empty() ? "" : "ㆍ") + getWeatherString(basic);
    }
    if (names.empty()) return "";
    if (canPerformEvent()) return "<red:전체 날씨 게이지가 최대치가 되었다!>";
    if (std::all_of(BasicWeathers.begin(), BasicWeathers.end(), [&](Weather basic) { return add[basic] >= 1; })) names = "전체";
    // The adverb replaces the space between the words, so it has to bring its own.
    return "<green:" + names + "의 날씨 게이지가" + (adverb.empty() ? " " : adverb) + "올라갔다.>";
}

bool TrainingRainbow::canPerformEvent() const {
    return std::all_of(BasicWeathers.begin(), BasicWeathers.end(), [this](Weather basic) { return power[basic] >= FULL_GAUGE; });
}

void TrainingRainbow::applyEvent() {
    // Has to come first, as it sets the weather to `CLOUDY`. The drops stay.
    clearBasic();
    weather = RAINBOW;
    continuesCount = 1;
    turn = std::max(turn, 1);
}

void TrainingRainbow::clearBasic() {
    weather = CLOUDY;
    for (const Weather basic : BasicWeathers) power[basic] = 0;
}

// The setting lists chances of lasting by element count. Where the entry is 60, a draw above 60
// ends the rainbow. Without a setting or an entry it goes on.
bool TrainingRainbow::drawFading() const {
    const auto* const config = rules().findProduceConfigById(LASTING_CHANCES_BY_COUNT + continuesCount);
    if (!config) return false;
    const std::vector<int> chances = StringUtil::splitToInt(config->configValue, ' ');
    return size_t(lastElementCount) < chances.size() && chances[size_t(lastElementCount)] < drawPercent();
}

void TrainingRainbow::finish() {
    finished = THROWN;
    suspendEvent = false;
    if (weather == RAINBOW) weather = CLOUDY;
}

void TrainingRainbow::passTurn(bool mayGoOn) {
    if (weather == RAINBOW) {
        // Drawn before the counters change, since it reads this turn's element count and the
        // trainings so far.
        if (drawFading()) {
            weather = CLOUDY;
            suspendEvent = true;
        }
        lastAdvancedTurn = advanceTurn && mayGoOn;
        if (lastAdvancedTurn) ++turn;
        // Counts the training even if `mayGoOn` held the character back.
        if (std::exchange(advanceTurn, false)) ++continuesCount;
        // A step from 9 to 10 leaves the bridge and ends the rainbow without its story, even if
        // the draw has just called for it.
        if (lastAdvancedTurn && turn > LAST_BRIDGE_TURN) {
            weather = CLOUDY;
            suspendEvent = false;
        }
    }
    lastElementCount = 0;
}

}  // namespace talvek::parameter
