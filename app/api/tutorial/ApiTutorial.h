#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "app/parameter/master/Gacha.h"
#include "app/parameter/user/QuestProgress.h"
#include "app/parameter/user/Rune.h"
#include "lib/Api/ApiHttp.h"

namespace talvek::api {

// --- What requests ask of the tutorial, which lies above them. Defined beside `scene::TutorialManager`.

bool isTutorialFinished();
// At the tutorial's run.
bool isProduceTutorial();
bool isEndedProduceLevelUpTutorial();
void endProduceLevelUpTutorial();
bool isEndedPvpBattleTutorial();
// The account that another device had is past the tutorial.
void skipTutorial();

// --- Lessons.

// Which of his lessons the player has seen. Null before the first sign-in.
parameter::user::UserTutorial* ownTutorial();
// For a request that ends a lesson, when it has its callbacks: it tells the server so, and the lesson counts as finished once
// the server has heard it.
void reportLessonEnd(ApiBase* request, VariantMap& params, int32_t parameter::user::UserTutorial::*status);

// --- Requests.

// How far the player is. The caller sets the callbacks.
class TutorialUpdate : public ApiHttp {
public:
    static TutorialUpdate* create() { return make<TutorialUpdate>(); }
    void request(int tutorialStatusType) {
        ask("tutorial/status/update", VariantMap{{"tutorialStatusType", tutorialStatusType}});
    }
};
class TutorialSkip : public ApiHttp {
public:
    static TutorialSkip* create() { return make<TutorialSkip>(); }
    void request() { ApiHttp::request("tutorial/skip", VariantMap()); }
};

// What the tutorial gives to raise a character with. It is booked before the callback.
class TutorialProduce : public ApiHttp {
public:
    static TutorialProduce* create() { return make<TutorialProduce>(); }
    void request(const std::function<void()>& onGiven);
};

// The runes that the tutorial gives, and the coins to enhance them.
class TutorialRune : public ApiHttp {
public:
    struct CallbackData {
        int64_t coin = 0;
        std::vector<std::unique_ptr<parameter::user::Rune>> runes;
    };

    static TutorialRune* create() { return make<TutorialRune>(); }
    void request(const std::function<void(CallbackData&&)>& callback);
};

// The first draw. The callback also gets the character that leads from now on.
class TutorialGacha : public ApiHttp {
public:
    using Results = std::vector<std::shared_ptr<const parameter::master::GachaResultInfo>>;

    static TutorialGacha* create() { return make<TutorialGacha>(); }
    void request(const std::function<void(const Results&, int leaderProduceCharacterId)>& callback);
};

}  // namespace talvek::api
