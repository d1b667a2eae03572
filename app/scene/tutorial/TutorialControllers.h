#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "app/parameter/master/RareGacha.h"
#include "app/scene/Arguments.h"
#include "engine/base/RefCounted.h"
#include "engine/base/Variant.h"
#include "lib/Names.h"

namespace talvek::scene {

// Opens the popup for the name, again after each refusal, until the server has taken one.
void askForPlayerName(const std::function<void(const VariantMap& answer)>& onRegistered);

// Runs one section of the tutorial. This one only waits until a screen ends the section.
class TutorialController {
public:
    virtual ~TutorialController() = default;
    virtual void start() {}
    virtual void finish() { call(_onFinish); }

    std::function<void()> _onFinish;
};

// The opening movie, which can be skipped.
class TutorialOpeningController : public TutorialController {
public:
    void start() override;
};

// A story in which the player gives a name.
class TutorialNameEntryController : public TutorialController {
public:
    void start() override;
};

// A first draw from a gacha of its own.
class TutorialGachaController : public TutorialController {
public:
    // The one free gacha that the page shows meanwhile.
    static parameter::master::RareGacha::List createGachaTopParam();
    void start() override;
};

// The home screen on a page.
class TutorialHomeController : public TutorialController {
public:
    explicit TutorialHomeController(int page) : _page(page) {}
    void start() override;

private:
    int _page;
};

class TutorialProducePreaparationController : public TutorialController {
public:
    void start() override;
};

// A short produce run: a story, four trainings, a companion's story, a training, the end.
class TutorialProduceController : public TutorialController {
public:
    enum State { FIRST_STORY, FIRST_TRAINING, SECOND_TRAINING, STATUS_UP, REST, COMPANION_STORY, SKILL_EQUIP, COMPLETION };

    // The run has begun, and is the next section from now on.
    static void noteStart();
    // Where the player left the run, if there is one.
    void setup();
    // Without a run the tutorial goes on behind it if the player has finished one, else back to the preparation.
    void start() override;
    // Of the present step; `start` begins the next one.
    void finish() override;

    int _produceTutorialState = FIRST_STORY;

private:
    void changeNovelScene();
    void changeTrainingScene();
    void changeCompleteScene();
};

// The first rune, which a fighter gets when the first quest area is cleared.
class TutorialRuneController {
public:
    // Also when nobody is signed in.
    static bool isTutorialEnded();
    // Whether to begin it now.
    static bool isRuneTutorial();
    // From 0 to 2.
    static std::string getTutorialText(int index);
    // Fetches the runes that the player is given, and hands over their ids.
    static void getTutorialRune(const std::function<void(const std::vector<int64_t>& userRuneIds)>& callback);
};

}  // namespace talvek::scene
