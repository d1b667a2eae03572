#pragma once

#include <array>

#include "app/parts/BuilderPart.h"
#include "app/parts/home/BadgeHolder.h"
#include "app/parts/home/HomePageInterface.h"

namespace talvek::parts {

class CharacterModel;
class HomePvpBtn;
class HomeQuestBtn;
class TutorialMask;

// The home screen's page of quests and the arena. Four of the player's fighters stand on the scene's stage behind it; they
// are loaded one a frame, so that the page shows first.
class HomeBattle : public BuilderPart, public HomePageInterface {
public:
    HomeBattle();
    ~HomeBattle() override;
    bool init() override;

    static void openQuest();
    // Or the championship; while the week is being counted the player is told how long that takes. `transition` is a
    // `scene::Manager::TransitionType`.
    static void openPvp(int transition = 0);

    void setQuestBadgeNode(const std::string& path, BadgeHolder::Callback onPressed);
    void setPvpBadgeNode(const std::string& path, BadgeHolder::Callback onPressed);
    // Takes the fighters and their ground along.
    void setVisible(bool visible) override;
    void setVisibleCharacters(bool visible);

    void onEnter() override;
    void update(float seconds) override;
    void onPageShow() override;

private:
    struct Character {
        // The master character; 0 leaves the slot empty.
        int characterId = 0;
        int totalRankId = 0;
        RefPtr<CharacterModel> model;
        RefPtr<BuilderNode> tagNode;
    };
    static constexpr int SLOT_COUNT = 4;
    // Between the first two lie the steps that build a slot each.
    enum BuildStep { NOT_STARTED = -1, STARTED, EQUIP = SLOT_COUNT + 1, APPEAR, BUILT };

    void addTouchListener();
    void showQuestTutorial();
    void chooseCharacters();
    void removeCharacters();
    void buildCharacter(int slot);
    void greet() const;
    void showCharacters();

    HomeQuestBtn* _partsHomeQuestBtn = nullptr;
    HomePvpBtn* _partsHomePvpBtn = nullptr;
    RefPtr<BuilderNode> _background;
    std::array<Character, SLOT_COUNT> _characters;
    int _buildStep = NOT_STARTED;
    bool _charactersVisible = true;
    TutorialMask* _tutorialMask = nullptr;
};

}  // namespace talvek::parts
