#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "app/parameter/master/StatusTables.h"

namespace talvek::parameter {

namespace user {
class AcquaintanceCharacter;
class Menu;
}  // namespace user

// The weather of a run. Trainees fill four gauges by their elements. With all four full the player may call the rainbow,
// under which every weather's effect holds and trainings gather drops.
class TrainingRainbow {
public:
    enum Weather : int32_t { CLOUDY, SUNNY, RAIN, WIND, THUNDER, RAINBOW };
    static constexpr size_t WEATHER_COUNT = 6;
    static constexpr std::array<Weather, 4> BasicWeathers = {SUNNY, RAIN, WIND, THUNDER};
    static constexpr int32_t FULL_GAUGE = 100, MAX_DROPS = 999;
    // Places on the rainbow's bridge.
    static constexpr int32_t LAST_BRIDGE_TURN = 9;

    // What a story switches on once; the player is told of it when the story ends.
    enum Switch : int32_t { UNTOUCHED, THROWN, TOLD };

    // By weather; the rainbow's entry is its drops.
    using Power = std::array<int32_t, WEATHER_COUNT>;

    // What a menu would add.
    struct Estimate {
        std::map<const user::AcquaintanceCharacter*, Power> contributions;
        // One for each element among the trainees.
        std::vector<int32_t> activeWeathers;
        // What the weather may turn to.
        std::vector<int32_t> nextWeathers;
        Power result{};

        void reset() { *this = Estimate(); }
    };

    Weather weather = CLOUDY;
    bool weatherChanged = false;
    Power power{};
    Power lastPowerChanged{};
    // Elements in this turn's training: the more, the likelier the rainbow lasts.
    int32_t lastElementCount = 0;
    bool powerChanged = false;
    // A line for the log, with colour tags.
    std::string powerChangedComment;
    std::map<const user::Menu*, Estimate> addValueList;
    // The place on the bridge: 0 before the first rainbow, above the last when it is crossed.
    int32_t turn = 0;
    // Trainings under this rainbow, from 1.
    int32_t continuesCount = 0;
    // This turn's training was under the rainbow; the last turn's was.
    bool advanceTurn = false;
    bool lastAdvancedTurn = false;
    // The rainbow has ended, and its story is due.
    bool suspendEvent = false;
    // The weather has begun, and the player has yet to be told.
    bool released = false;
    // The conversion of points is open.
    Switch releasePointConverter = UNTOUCHED;
    // The weather has ended for good.
    Switch finished = UNTOUCHED;
    // The difficulty and the party with which the third round was won: a seed for the fourth.
    int32_t type = 0;
    std::vector<int32_t> party;
    // By weather: it took effect, and a screen has yet to say so and clear this.
    std::array<bool, WEATHER_COUNT> weatherNotifyReserved{};

    static Weather getWeatherFromElement(master::Element::Type element);
    // Empty for what is no weather.
    static std::string getWeatherString(int32_t weather);
    static std::string getWeatherColor(int32_t weather);

    // 0 while that weather's effect doesn't hold.
    float getWeatherEffectValue(Weather asked) const;
    // The basic weathers that would lead after the addition.
    std::vector<int32_t> getWeatherCandidate(const Power& add) const;
    Estimate estimate(const user::Menu& menu) const;
    // Half of what would overflow full gauges is shared among the others.
    void shareOverflow(Power& add) const;
    // The adverb goes into the comment. The weather turns to one of the candidates.
    void addPower(const Power& add, const std::string& adverb, const std::vector<int32_t>& candidates);

    // After either change the menus need `ProduceTraining::calculateRainbowPowerAll`.
    bool canPerformEvent() const;
    void applyEvent();
    void clearBasic();
    // At the change of turn: the rainbow fades, or the main character goes on over its bridge, if no match holds him there.
    void passTurn(bool mayGoOn = true);
    // The weather ends for good, and the rainbow with it.
    void finish();

private:
    void addDrops(int32_t count);
    // Gives the comment.
    std::string fillGauges(const Power& add, const std::string& adverb);
    bool drawFading() const;
};

}  // namespace talvek::parameter
