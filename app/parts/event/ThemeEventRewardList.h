#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/api/event/ApiThemeEvent.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "engine/base/Variant.h"

namespace engine {
class TableView;
}
namespace talvek::parameter::master {
class ThemeEvent;
class ThemeEventReward;
}  // namespace talvek::parameter::master

namespace talvek::parts {

class AlertMessage;

// The picture of the event's points, covering the node in place of what it held.
void showPointIcon(SceneNode* holder, const parameter::master::ThemeEvent* themeEvent);

// A reward for points, with a button that tells whether it can be received.
class ThemeEventRewardCell : public BuilderPart {
public:
    using Reward = parameter::master::ThemeEventReward;
    static constexpr Size CELL_SIZE{286, 77};

    bool init() override;
    void setRewardParam(const Reward* reward, bool received);
    void updateButton();
    const Reward* getReward() const { return _reward; }
    bool isReceived() const { return _received; }

    // Every tap on the button.
    std::function<void(ThemeEventRewardCell*)> _receiveCallback;
    int _totalPoint = 0;

private:
    const Reward* _reward = nullptr;
    bool _received = false;
};

// A popup in which a theme event's rewards for points are received. Those that are left come first.
class ThemeEventRewardListBase : public PopupFrame {
public:
    using Reward = parameter::master::ThemeEventReward;
    using ChallengeReward = api::ThemeEventChallenge;
    using ReceivedCallback = std::function<void(const Reward*)>;

    // --- Once each, in this order.
    void setTotalPoint(int totalPoint);
    virtual void setRewardList(const std::vector<const Reward*>& rewards, const std::vector<int>& receivedRewardIds,
                               const std::vector<ChallengeReward>& challengeRewards, bool selectChallengeTab);
    // Also told when the popup has gone before the server's answer.
    void onReceivedReward(ReceivedCallback callback) { _receivedCallback = std::move(callback); }
    // An answer is lost for good: the popup closes, and the list has to be asked for again.
    void onLoss(Callback callback) { _lossCallback = std::move(callback); }

protected:
    using NodeFunction = std::function<SceneNode*(int index, SceneNode* used)>;

    bool initList(const char* contentFile, const std::string& title);
    // In the list's place, and so much higher. The first row has a margin above it.
    TableView* addTable(float extraHeight, float topMargin, std::function<int()> count, NodeFunction nodeAt);
    void addPointTable(float topMargin);
    void reloadData();

    // Null until it is added.
    TableView* _pointTable = nullptr;

private:
    struct Entry {
        const Reward* reward;
        bool received;
    };

    SceneNode* tableCellAtIndex(int index, SceneNode* used);
    void receive(const ThemeEventRewardCell& cell);
    void markReceived(const Reward* reward);

    std::vector<Entry> _entries;
    int _totalPoint = 0;
    AlertMessage* _alert = nullptr;
    ReceivedCallback _receivedCallback;
    Callback _lossCallback;
};

// That of an event without challenges.
class ThemeEventRewardList : public ThemeEventRewardListBase {
public:
    bool init() override;
};

// With a second tab, which shows the event's challenges and what they pay.
class ThemeEventRewardListChallenge : public ThemeEventRewardListBase {
public:
    bool init() override;
    void setRewardList(const std::vector<const Reward*>& rewards, const std::vector<int>& receivedRewardIds,
                       const std::vector<ChallengeReward>& challengeRewards, bool selectChallengeTab) override;

private:
    void didOpen() override;
    void toggleTab();
    void updateTab();
    SceneNode* tableCellAtIndexChallenge(int index, SceneNode* used);

    std::vector<ChallengeReward> _challengeRewards;
    TableView* _challengeTable = nullptr;
    bool _isChallengeTab = false;
};

}  // namespace talvek::parts
