#pragma once

#include <functional>
#include <string>

#include "app/parameter/user/HomeRecords.h"
#include "app/parts/BuilderPart.h"
#include "engine/layout/NodeLoadedListener.h"

namespace talvek {

namespace parameter::master {
class ProduceTotalRank;
}

// The pieces of the home screen's produce page.
namespace parts {

// A course's place, with the buttons to its rewards and its explanation. It shrinks and fades as its page leaves the middle.
class HomeProducePlaceBase : public BuilderPart {
public:
    void addStageNode(int produceId);
    void runInAnimation();
    void setBadgeVisible(bool visible, const std::string& imagePath);

    void update(float seconds) override;

private:
    void showBestRank();
    void onTappedMaxRankButton();
    void onTappedHowtoButton() const;

    int _produceId = 0;
    // Both null for a course whose picture the device lacks.
    BuilderNode* _course = nullptr;
    SceneNode* _pictures = nullptr;
};

// Under a course's explanation: opens the page with more about it.
class HomeProduceHowtoMoreBtn : public BuilderPart {
public:
    bool init() override;
    int _produceId = 0;
};

// A course's explanation when the player asks for it: with that button, and without the check box.
void showHowtoProduce(int produceId);

// Starts a run, or goes on with one.
class HomeProduceBtn : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "HomeProduceBtn";

    std::function<void()> _tapCallback;
    void setProduceStatus(bool inProgress);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
};

// A total rank as a badge.
class HomeProduceMaxRank : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "HomeProduceMaxRank";

    // Null changes nothing.
    void setTotalRank(const parameter::master::ProduceTotalRank* rank);
};

// What a new player gets for finishing so many runs. A tap opens the event's page.
class HomeProduceBeginnerReward : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "HomeProduceBeginnerReward";

    // Hidden without an event.
    void setEvnetInfo(const parameter::user::ProduceBeginnerEvent* event);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    int _bannerId = 0;
};

}  // namespace parts
}  // namespace talvek
