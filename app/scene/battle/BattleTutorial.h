#pragma once

#include "app/scene/battle/Battle.h"
#include "lib/ProgressiveTextUtf8.h"

namespace talvek::parts {
class TutorialAlert;
}

namespace talvek::scene {

// The first battle of a new player, opened with a `BattleTutorialArgument`: a given party against a given wave. Its story
// says which skill and target come next; a teacher asks for them, a marker points, and nothing else can be chosen.
class BattleTutorial : public Battle {
public:
    BattleTutorial();
    ~BattleTutorial() override;

    void setUserValue(const char* key, const char* value) override;
    void showMenuPopup() override {}
    bool allowChat() const override { return false; }
    void stateSetup(float seconds) override;
    void stateSelectSkill(float seconds) override;
    void onEnter() override;

private:
    static constexpr int ANY = -1;
    // The only icon that may be tapped, and how the teacher asks for it.
    struct Guidance {
        int index = ANY;
        std::string text;
        int expression = 1;
    };

    void setupArgument();
    void guideSkills();
    void guideTargets();
    // Null points at nothing.
    void pointAt(SceneNode* icon);
    void showText(const std::string& text, int expression);
    void keepTextOnScreen();

    Guidance _forcedSkill, _forcedTarget;
    BuilderNode* _speechBox = nullptr;
    std::string _speech;
    ProgressiveTextUtf8 _typedText;
    parts::TutorialAlert* _alert = nullptr;
};

}  // namespace talvek::scene
