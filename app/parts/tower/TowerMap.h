#pragma once

#include <array>
#include <functional>
#include <memory>
#include <vector>

#include "app/parameter/Tower.h"
#include "app/parts/BuilderPart.h"

namespace engine {
class ScrollView;
}

namespace talvek::parts {

class UserInfoHeader;

// The tower's screen: a road of floor icons to scroll, between the header and the buttons. Icons out of sight are hidden
// and stand still.
class TowerMap : public BuilderPart {
public:
    using Friends = std::vector<parameter::tower::FriendInfo>;

    static TowerMap* create() { return make<TowerMap>(); }
    bool init() override;

    // Scrolled to its next floor, which is seen to open if `animated`.
    void showQuest(parameter::tower::Quest& quest, bool animated);
    // In place of those before. Floors that the tower lacks are left out.
    void showFriends(const parameter::tower::FriendsByFloor& friends);
    // Only the energies stay above the road.
    void setCovered(bool isCovered);
    UserInfoHeader* getHeader() const { return _header; }

    // Each frame. False while the road rests.
    bool followScroll();
    // 0 at the lowest floors, 1 at the top.
    float getScrollRatio() const;

    std::function<void(int floor)> _floorCallback;
    std::function<void(int floor, const Friends& members)> _friendsCallback;

    void onEnter() override;

private:
    struct Stage {
        int floor = 0;
        BuilderNode* node = nullptr;
        SceneNode* icon = nullptr;
        // Null without members.
        BuilderNode* guildMark = nullptr;
        Friends members;
    };
    struct Layer {
        BuilderNode* layerNode = nullptr;
        std::array<Stage, parameter::tower::FLOORS_PER_LAYER> stages;
    };

    void addFloors();
    void listenToTaps();
    void onTap(const Vec2& location);
    Stage& getStage(int floor);
    void showRemainingTime(int64_t endDatetime);
    void showLayerReward(parameter::tower::Quest& quest, int floor);
    void scrollTo(const Stage& stage);
    void cull();

    ScrollView* _road = nullptr;
    UserInfoHeader* _header = nullptr;
    std::array<Layer, parameter::tower::LAYER_COUNT> _layers;
    // No offset is above 0.
    float _lastScrollY = 1;
    float _touchDistance = 0;
};

}  // namespace talvek::parts
