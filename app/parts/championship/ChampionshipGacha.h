#pragma once

#include <functional>
#include <vector>

#include "app/api/championship/BoxGachaAnswers.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parameter::user {
class Item;
}

namespace talvek::parts {

class ChampionshipGachaContents;

// The championship's treasure boxes, one a level, from which tickets draw rewards. It covers the screen, and removes itself
// when the player returns or the server won't tell how his box stands.
class ChampionshipGacha : public BuilderPart {
public:
    using Level = parameter::master::PvpEventBoxGacha;
    // The last event in which the player has drawn a large batch. Until then a balloon points to it.
    static constexpr auto KEY_UD_LAST_BEST_REWARD_EVENT_ID = "ChampionshipGacha::KEY_UD_LAST_BEST_REWARD_EVENT_ID";

    static ChampionshipGacha* createWithEventId(int eventId) { return make<ChampionshipGacha>(eventId); }
    ChampionshipGacha();
    ~ChampionshipGacha() override;
    bool init(int eventId) { return initWithEventId(eventId); }
    bool initWithEventId(int eventId);

    std::function<void()> onClose;
    // The player's tickets for his box; null without a stack of them.
    const parameter::user::Item* priceItem() const;

    // As the server has last told.
    int getLevel() const { return _state.level; }
    int getRemainingCount() const { return _state.remainingCount; }
    int getMaxLevel() const { return _maxLevel; }
    // Null for none.
    const Level* getGachaByLevel(int level) const;

    // `done` follows the answer, or the panel's end without one.
    void reloadTop(const std::function<void()>& done = nullptr);
    void drawGacha(int drawCount);
    // For the box after the one that is shown: of the next level, or the last one filled again.
    void showLvUpAnimation();

private:
    void setupHandler() override;
    void close();
    bool isAtMaxLevel() const { return _state.level == _maxLevel; }

    void showBox(const Level& level);
    void showSteps();
    void showNextLevelButton();
    void showDrawButtons(const Level& level);

    void openContents();
    void requestNextLevel();
    void onDrawFinished(bool isBoxEmpty);

    std::vector<const Level*> _levels;
    int _maxLevel = 0;
    api::BoxGachaState _state;
    // What the middle button draws.
    int _manyDrawCount = 0;
    // Of the first button, while there are three.
    float _draw1X = 0;
    // Null until it is first shown.
    RefPtr<ChampionshipGachaContents> _contents;
};

}  // namespace talvek::parts
