#pragma once

#include <string>
#include <vector>

#include "app/api/event/ApiThemeEvent.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parameter::master {
class ThemeEvent;
class ThemeEventReward;
}  // namespace talvek::parameter::master

namespace talvek::parts {

class PopupFrame;

// The page of a theme event: its period, the player's points, and the ways to its quests, rewards and stories. At the
// first visit the opening story plays over it.
class ThemeEventTop : public BuilderPart {
public:
    static ThemeEventTop* create() { return make<ThemeEventTop>(); }
    // How the event is played.
    static PopupFrame* showGuide(int eventId);

    bool init() override;
    // Once, before it enters the scene.
    void setThemeEvent(const parameter::master::ThemeEvent* themeEvent);
    void onEnter() override;

protected:
    void setupHandler() override;

private:
    int getEventId() const;
    void showHeader();
    void showPeriod();
    void playMusic() const;
    void playStory();
    void onStoryFinished();

    void requestEventThemeTop();
    void apply(const api::EventThemeTop::Answer& answer);
    void setBadgeNum();
    void updateBadgeCount();
    void updateNewBadge();
    // Whether that mark shows. If so, the event is remembered under the key.
    bool noteSeen(const char* badge, const char* key) const;

    void onTouchedQuestButton();
    void onTouchedRewardButton();
    void onTouchedStoryButton();
    void onTouchedHowToButton();
    void onTouchedComicButton();
    void openMissions();
    void leave();

    const parameter::master::ThemeEvent* _themeEvent = nullptr;
    std::vector<const parameter::master::ThemeEventReward*> _rewards;
    // By display id.
    std::vector<int> _receivedRewardIds;
    // Empty for an event without challenges.
    std::string _challengeRewardTitle;
    std::vector<api::ThemeEventChallenge> _challengeRewards;
    int _themeEventType = 0;
    int _totalPoint = 0;
    // Null without one.
    BuilderNode* _headerNode = nullptr;
    // Only its rewards are left.
    bool _isEventEnded = false;
    // False while the opening story plays.
    bool _isReady = true;
};

}  // namespace talvek::parts
