#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/RefCounted.h"
#include "lib/Names.h"
#include "lib/Singleton.h"

namespace talvek {

namespace parameter::master {
class QuestStage;
class RareGacha;
}  // namespace parameter::master

namespace parts {
class TinyDownloadGauge;
}

namespace scene {

class TutorialController;
class TutorialProduceController;

// Leads a new player through the first steps, section by section, from the opening to the first free look at home. A
// section begins with its own scene and ends when a screen calls `finish`; a restart begins it anew. Three features have
// short tutorials of their own, whose state is here too.
class TutorialManager {
public:
    enum Section {
        OPENING = 1,
        FIRST_STORY,
        MAIN_ASSETS,
        FIRST_BATTLE,
        NAME_ENTRY,
        DEVICE,
        GACHA,
        GO_TO_PRODUCE,
        PRODUCE_PREPARATION,
        PRODUCE,
        GO_TO_QUEST,
        FIRST_QUEST,
        QUEST_MAP,
        SECOND_QUEST,
        MOVIE,
        HOME_BEFORE,
        FINISHED
    };
    // What the server counts.
    enum TutorialPoint { OPENING_SEEN = 2, BATTLE_FOUGHT };

    // In the player's store: the home screen has explained the game's flow.
    static constexpr auto KEY_TUTORIAL_STORY_MISSION = "TutorialManager::KEY_TUTORIAL_STORY_MISSION";

    static TutorialManager* getInstance();
    static void destroyInstance();

    // Begins with the section that the player left last.
    void start();
    // Ends the present section.
    void finish();
    // The section's scene follows in the next frame.
    void change(int section);
    // Only for the next start.
    void save(int section);
    // Asks for a name and goes on without all sections.
    void skip(const std::function<void()>& onSkipped, const std::function<void()>& onGivenUp);
    // The account comes from another device, where it was past the tutorial.
    void inherit();
    // The account is gone.
    void reset();

    // Once on a device the switch for notices follows the system's; the server learns of it each time.
    static void initializeNotifications();

    bool isTutorialFinished() const { return _section == FINISHED; }
    bool isEqual(int section) const { return _section == section; }
    int _section;

    // What the gachas' page shows while the section is `GACHA`.
    std::vector<std::shared_ptr<const parameter::master::RareGacha>> _tutorialGachaList;
    // While the section is `PRODUCE`.
    TutorialProduceController* getProduceTutorialController() const;

    // --- Short tutorials of single features.

    enum LevelUpState { LEVEL_UP_NONE = 0, LEVEL_UP_ENDED = 6 };
    enum PvpBattleState { PVP_UNKNOWN, PVP_RUNNING, PVP_ENDED };
    int _produceLevelUpTutorialState = LEVEL_UP_NONE;
    int _pvpBattleTutorialState = PVP_UNKNOWN;
    bool isEndedProduceLevelUpTutorial() const;
    bool isShownProduceLevelUpTutorial();
    bool isEndedPvpBattleTutorial();
    bool isEndedPvpDefenseDeckTutorial() const;
    // Gives the arena a first deck to defend it.
    void updateInitPvpDefenseDeck();
    // Any tutorial at all.
    bool isSomethingTutorialState();

private:
    friend class Singleton<TutorialManager>;
    TutorialManager();
    ~TutorialManager();
    void update();
    void run(int section);
    // The section's own controller. Its end leads to the next section.
    void control(std::unique_ptr<TutorialController> controller);
    // A function that leads from the present section to the next. A screen may report its end twice; only the first counts.
    std::function<void()> sectionEnd(std::function<void()> before = nullptr);
    // For a request without which there is no way on: begins the section again, unless the player has left its scene.
    std::function<void()> sectionRepeat();

    // Behind a screen to wait on, if there is anything to wait for.
    void awaitAssets(const std::function<void()>& callback);
    // In a corner, as long as assets arrive.
    void showTinyDownloadGauge();
    void hideTinyDownloadGauge();

    void startStory();
    void startAssets();
    void startBattle();
    void initializeDevice();
    void startProduce();
    void startQuest(int stageId);
    void startQuestMap(int stageId);
    void startMovieNotice();
    void prepareHome();
    void finishTutorial();

    std::unique_ptr<TutorialController> _controller;
    WeakPtr<parts::TinyDownloadGauge> _tinyDownloadGauge;
    bool _isPending = false;
    bool _isDefenseDeckSet = false;
};

}  // namespace scene

}  // namespace talvek
