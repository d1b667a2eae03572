#pragma once

#include <memory>
#include <vector>

#include "app/parameter/produce/Points.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/produce/menu/RepeatingPress.h"

namespace talvek::parameter::master {
class BattleStatus;
class CharacterStatusUp;
}  // namespace talvek::parameter::master

namespace talvek::parts {

// One battle status of the main character, bought step by step at the price of its rank and refunded in the opposite
// order. It changes the points that it shares with its page; what becomes of the changed value is up to the page.
class ProduceStatusUpCell : public BuilderPart {
public:
    using ExperimentPoint = parameter::master::ExperimentPoint;
    using Callback = std::function<void(ProduceStatusUpCell* cell)>;

    static ProduceStatusUpCell* create() { return make<ProduceStatusUpCell>(); }
    bool init() override;

    std::function<void()> _repeatStartCallback, _repeatEndCallback;
    // After each step; when the rank's letter changes.
    Callback _statusChangedCallback, _rankChangedCallback;
    // For an owner whose list begins to scroll under the finger.
    bool _pressCancelled = false;

    // --- In this order.
    void setBattleStatus(const parameter::master::BattleStatus* status, int growthId);
    void setPossessionExp(std::shared_ptr<ExperimentPoint> points) { _points = std::move(points); }
    void setCurrentStatus(float value);
    // What was bought until now can't be refunded.
    void initData();

    void setChangedStatus(float value);
    const parameter::master::BattleStatus* getBattleStatus() const { return _status; }
    // No higher than the status can be.
    float getChangedStatus() const { return _shownValue; }

    bool hasEnoughExp() const;
    bool isAtTop() const { return _isAtMaximum || !_price; }
    // One step; false, with an alert, when there is none.
    bool upStatus();
    bool downStatus();
    SceneNode* getPlusButton() const { return layout()->getVariable("_plusBtn"); }
    void setPlusButtonSprite(bool enabled);
    void setMinusButtonSprite(bool enabled);

    void update(float seconds) override;

private:
    struct Step {
        const parameter::master::CharacterStatusUp* price;
        // Subtracting the gain again would not always lead back to it.
        float valueBefore;
    };

    void setStatusLabelText(const char* member, float value);
    void setExp(const parameter::master::CharacterStatusUp* price);
    void showRank(int rankBefore);

    const parameter::master::BattleStatus* _status = nullptr;
    int _changedRank = 0;
    float _currentValue = 0, _shownValue = 0, _changedValue = 0;
    std::shared_ptr<ExperimentPoint> _points;
    // Null for a rank that can't be raised.
    const parameter::master::CharacterStatusUp* _price = nullptr;
    std::vector<const parameter::master::CharacterStatusUp*> _prices;
    std::vector<Step> _steps;
    float _multiplier = 1;
    bool _isAtMaximum = false;
    RepeatingPress _plus, _minus;
};

}  // namespace talvek::parts
