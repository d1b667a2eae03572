#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "app/scene/Arguments.h"
#include "app/scene/SceneBase.h"

namespace talvek {

class BuilderNode;

namespace parts {
class BannerBoostQuest;
class BattlePreparation;
class ButtonReturn;
class ChangeAreaMapButton;
class CommonEnergyHeader;
class PopupQuestStageSelect;
class QuestAreaMap;
struct QuestEnemies;
class ThumbnailQuestArea;
class UserInfoHeader;
}  // namespace parts

namespace scene {

// The map of the quests, or that of a theme event. An area opens its list of stages, and a stage the preparation for its
// battle (quest/QuestTopStage.cpp). What has opened since the last visit is announced first (quest/QuestTopRelease.cpp).
class QuestTop : public Base {
public:
    using Argument = QuestTopArgument;
    enum State : int {
        NO_STATE,
        IDLE,
        EPILOGUE_NOVEL,
        OPEN_MAP = Argument::USUAL,
        CHECK_FUNCTION_RELEASE,
        MAP_SELECTED,
        RELEASE_AREA_ANIMATION,
        MONITOR_AREA_ANIMATION,
        SHOW_STAGE_SELECT = Argument::AREA,
        SHOW_CHARACTER_SELECT = Argument::STAGE
    };

    QuestTop();
    ~QuestTop() override;
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

    void changeState(State state);

private:
    using QuestArea = parameter::master::QuestArea;
    using QuestStage = parameter::master::QuestStage;
    using Callback = std::function<void()>;

    // --- The first entry. The first two give the state to begin with.
    State openAsAsked(const Argument& argument);
    State openQuestMap();
    void enterFirst();
    // Looks what the present map has to announce.
    void lockReleasedAreas();
    void appealReviewIfNeed();
    void pointAtFirstArea();

    // --- The maps.
    void initQuestArea();
    void initEventArea();
    void addBoostBanner();
    bool checkEventMap();
    void addChangeAreaMapButton();
    parts::QuestAreaMap* addMap();
    void showMap(parts::QuestAreaMap* map);
    bool isEventMap() const { return _currentMap && _currentMap == _eventMap; }
    bool isMapComingIn() const { return _state == OPEN_MAP || _state == RELEASE_AREA_ANIMATION; }
    void switchMap();
    // First comes the story of what is to be announced.
    void openMap();
    // Those that belong to the present map.
    void showButtons(bool visible);
    void playBgm();
    void leave(const Callback& destination);
    void goBack();

    // --- Taps on the map.
    void onAreaTapped(const parts::ThumbnailQuestArea* thumbnail);
    void enterArea(const QuestArea* area);
    void enterTower();
    void zoomIn(Callback then);
    void showAlert(const std::string& text);
    void tellAreaToClear(int areaId);
    void openExtraArea();

    // --- States. None runs while `_isWaiting`, but for the zoom.
    void stateEpilogueNovel();
    void stateOpenMap();
    void stateCheckFunctionRelease();
    void stateMapSelected();
    void stateReleaseAreaAnimation();
    void stateMonitorAreaAnimation();
    void stateShowStageSelect();
    void stateShowCharacterSelect();
    void nextStep();
    void playEpilogue(const std::string& script);
    void playReleaseAnimation(parts::ThumbnailQuestArea* thumbnail);

    // --- From the list of stages to the battle.
    void openStage();
    void showStageList();
    void onStageListClosed();
    void selectStage(const QuestStage* stage);
    void setupBattlePreparation();
    void addBattlePreparation();
    void cancelBattlePreparation();
    void setSimpleHeader(bool simple);
    parts::CommonEnergyHeader* getEnergyHeader() const;
    // False while something is missing or asked.
    bool decide();
    void startQuest(const QuestStage* stage);

    BuilderNode* _layout = nullptr;
    SceneNode* _mapNode = nullptr;
    parts::ButtonReturn* _returnButton = nullptr;
    parts::UserInfoHeader* _header = nullptr;
    // These exist only when they are needed.
    BuilderNode* _homeButton = nullptr;
    parts::ChangeAreaMapButton* _changeMapButton = nullptr;
    parts::BannerBoostQuest* _boostBanner = nullptr;
    parts::QuestAreaMap *_normalMap = nullptr, *_eventMap = nullptr, *_currentMap = nullptr;
    parts::PopupQuestStageSelect* _stageList = nullptr;
    parts::BattlePreparation* _preparation = nullptr;

    State _state = NO_STATE;
    int _step = 0;
    bool _isWaiting = false;
    bool _isPaused = false;
    Callback _afterZoom, _tutorialHook;

    const parameter::master::ThemeEvent* _themeEvent = nullptr;
    const QuestArea* _selectedArea = nullptr;
    const QuestStage* _selectedStage = nullptr;
    // What the scene was opened with, until the list of stages has used it.
    const QuestStage* _presetStage = nullptr;
    int _presetDifficulty = 0;
    bool _reopensExtraList = false;
    // Of the areas that are still to be announced, the next one last.
    std::vector<RefPtr<parts::ThumbnailQuestArea>> _releasedThumbnails;
    std::shared_ptr<parts::QuestEnemies> _enemies;
};

}  // namespace scene
}  // namespace talvek
