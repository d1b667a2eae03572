#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "app/parameter/master/ChampionshipTables.h"
#include "app/scene/SceneBase.h"
#include "lib/ProgressiveNumber.h"

namespace talvek {
class BuilderNode;
namespace api {
struct BoxGachaDraw;
}
}  // namespace talvek

namespace talvek::scene {

// Draws from the championship's treasure box, batch after batch. Up to ten rewards come in boxes that open in turn; more are
// merged into a list. A finger on the screen speeds it up.
class ChampionshipGachaDraw : public Base {
public:
    struct Argument : RefCounted {
        // The scene keeps these two up to date.
        int remainingCount = 0;
        int drawCount = 1;
        const parameter::master::PvpEventBoxGacha* levelRecord = nullptr;
        // May be null.
        const parameter::master::PvpEventBoxGachaReward* bestReward = nullptr;
        // The player wants to leave. The scene never does so by itself.
        std::function<void(ChampionshipGachaDraw* scene)> onFinished;
    };

    struct Reward {
        parameter::master::GiftType giftType{};
        int giftId = 0, count = 0;
        // How often it was drawn.
        int num = 0;
        bool isBest = false;

        template <class Other>
        bool isSameAs(const Other& other) const {
            return giftType == other.giftType && giftId == other.giftId && count == other.count;
        }
    };

    ChampionshipGachaDraw() { setChatAllowed(false); }
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

private:
    // The boxes of a small batch.
    using Work10 = std::vector<RefPtr<BuilderNode>>;
    // In frames.
    struct Pace {
        int intervalIn = 0, intervalOpen = 0, waitOpen = 0;
    };
    enum class Step { Begin, Arrive, Reveal, Finish, Rest };

    // --- A batch.
    void reload();
    void requestDraw();
    void takeRewards(const api::BoxGachaDraw& draw);
    void showFailure();
    void clearScreen();
    void setStage(const char* layoutName);
    bool isLargeBatch() const;

    // --- Up to ten draws.
    void state10(float seconds);
    void beginBoxes();
    void placeBoxes();
    void openBoxes();

    // --- More.
    void state100(float seconds);
    void beginHeap();
    void showList();
    void countUp(float seconds);
    static void setThumbnail(BuilderNode* node, const Reward& reward, bool withCount);

    // --- Either.
    void showBestRewardCutin(std::function<void()> done);
    void showButtons();
    void playLater(const char* sound, float seconds);

    Argument* _draw = nullptr;
    Step _step = Step::Rest;
    bool _isHeld = false, _isAnswered = false, _isCutinShown = false;
    int _frames = 0;
    Pace _pace;

    std::vector<Reward> _rewards;
    // Its `num` is 0 unless this batch has brought it.
    Reward _bestReward;
    Work10 _boxes;
    size_t _openedBoxes = 0;
    // Slots of the list, each with the number that it counts up to.
    std::vector<std::pair<BuilderNode*, int>> _counters;
    ProgressiveNumber<float> _counted;

    RefPtr<BuilderNode> _stage, _buttons;
};

}  // namespace talvek::scene
