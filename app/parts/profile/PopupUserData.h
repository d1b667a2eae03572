#pragma once

#include <memory>
#include <vector>

#include "app/api/user/ProfileRecords.h"
#include "app/parameter/user/FollowUser.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "lib/platform/Keyboard.h"

namespace engine {
class TableView;
}

namespace talvek::parts {

class LeaderCharacterSelectContainer;
class TabFriend;

// A player's profile. In the own one the name and the leaders are changed; others are followed, blocked and invited.
class PopupUserData : public PopupFrame {
public:
    // 0 is the player's own. Another's shows itself when the server has answered.
    static PopupUserData* create(int64_t userId) { return make<PopupUserData>(userId); }
    bool init(int64_t userId);
    void open(SceneNode* parent = nullptr) override;

    // Fetches a player's fighters, and lists them in a scene of its own.
    static void showBattleCharacters(int64_t userId);

    // Whether the guild's row offers a visit.
    bool _mayVisitGuild = true;

private:
    enum class State { MY_DATA, USER_DATA };
    enum Tab { GUILD, PVP, TRAINER_SKILL, PRODUCE };

    void initMyData();
    void showMyRecords(const api::ProfileRecords& records);
    void requestUserData();
    void initUserData();
    void showNameAndLevel(const std::string& name, int level);
    void setupTabData(api::ProfileRecords records);
    void setupPvpData(int rank, int rate);
    void setupPvpEventData(int championshipId, int rank, int points);
    void showStanding(int rank, int points, SceneNode* emblem);
    void setupChanpionShipBadge(const std::string& layoutPath);

    void setupStoryLeader(const parameter::user::ProduceCharacter* character);
    void setupBattleLeader(const parameter::user::BattleCharacter* character);
    void showMyLeaders();
    void chooseLeader(const char* kind, std::function<LeaderCharacterSelectContainer*()> createContainer);
    void openBattleLeader(const parameter::user::BattleCharacter& character) const;
    void toggleCharaView();

    void setupTableView();
    void setupTabButtons();
    void changeTab(Tab tab);
    int rowCount() const;
    Size rowSize(int index) const;
    void fillRow(SceneNode* holder, int index);
    void fillTrainerSkillHead(SceneNode* holder);

    // In PopupUserDataActions.cpp.
    void setRelationState();
    void setFollowState();
    void setBlockState();
    void pressFollow();
    void openAddFollowPopup();
    void follow(PopupFrame* question);
    void openReleaseFollowPopup();
    void openDialog(PopupFrame* dialog);
    void pressBlock();
    void setupInviteButton();
    void askToRename(const std::string& typed);

    State _state = State::MY_DATA;
    int64_t _userId = 0;
    // Null in the own profile, and until the server has answered.
    std::shared_ptr<parameter::user::FollowUser> _user;
    api::ProfileRecords _records;
    Tab _currentTab = GUILD;
    TableView* _tableView = nullptr;
    std::vector<TabFriend*> _tabButtons;
    Keyboard _keyboard;
    // Where the layout has it: beside the badge of the relation.
    Vec2 _blockIconPosition;
    // False while a question about following or blocking is open.
    bool _isActionEnabled = true;
};

}  // namespace talvek::parts
