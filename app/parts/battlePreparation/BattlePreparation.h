#pragma once

#include "app/parts/battlePreparation/BattleCharacterSelect.h"

namespace talvek::parameter::master {
class QuestBattleCharacterRestriction;
}

namespace talvek::parts {

class ThemeEventBattlePreparationTotalBonus;
class TutorialMask;

// The screen on which the player fixes the party for a battle, facing the enemies. Its owner sets it up, adds it, opens
// it, starts the battle when the player has decided, and removes it.
class BattlePreparation : public BuilderPart {
public:
    enum class ModeType : int { QUEST, VERSUS, EXTRA_QUEST, PRODUCE, CHALLENGE_QUEST };
    using Slot = int;
    using BattleCharacter = parameter::user::BattleCharacter;

    // Only quests have a stage.
    static BattlePreparation* createWithMode(ModeType mode, const parameter::master::QuestStage* stage) {
        return make<BattlePreparation>(mode, stage);
    }
    bool init(ModeType mode, const parameter::master::QuestStage* stage);

    // --- Before the slots are set up.
    void setTitle(const std::string& text) { layout()->setLabelText("_title", text); }
    void setEnemyName(const std::string& name) { showName("_rivalName", name); }
    void setPlayerName(const std::string& name) { showName("_playerName", name); }
    void setEnergy(int energy) { layout()->setLabelText("energy", "%d", energy); }
    void setBattleRestrictionType(parameter::master::BattleRestrictionType type) {
        _characterSelect->_battleRestrictionType = type;
    }
    void setQuestBattleCharacterRestriction(const parameter::master::QuestBattleCharacterRestriction* restriction);
    void setThemeEvent(const parameter::master::ThemeEvent* event);

    // --- The decks. Whoever gives fighters keeps them.
    void setupSlot(int playerSlotNumber, int enemySlotNumber, bool useSupporter, bool enemyLeaderBadge, bool enemyLarge,
                   bool enemyLeaderSkill);
    void setDeck(const BattleDeck& deck);
    // The arena's stored decks, opened at this one.
    void setPvpCharacterDeck(int index);
    void addEnemyCharacter(Slot slot, BattleCharacter* character) { _enemyDeck->addCharacter(slot, character); }
    void addMyCharacter(Slot slot, BattleCharacter* character);
    void setLeaderCharacter(BattleCharacter* leader) { _characterSelect->setLeaderCharacter(leader); }
    void setProduceMyCharacterList(const std::vector<BattleCharacter>& characters) {
        _characterSelect->setProduceMyCharacterList(characters);
    }
    void clearSupporter() { _playerDeck->clearSupporter(); }

    // Without the empty slots.
    BattleDeck makePlayerDeck() const;
    BattleDeck makeEnemyDeck() const;
    int getCurrentDeckIndex() const { return _playerDeck->getCurrentPage(); }
    bool hasEmptySlot() const { return makePlayerDeck().size() < _playerDeck->getCurrentDeck().size(); }
    LeaderSkillTarget getTargetType() const;
    std::string getDeckName() const;

    // --- For tutorials to point at.
    ThumbnailBattleCharacter* getMyCharacterThumbnail(Slot slot) const { return _playerDeck->getCurrentDeckThumbnail(slot); }
    ThumbnailBattleCharacter* getSlotThumbnail(Slot slot) const { return _characterSelect->getSlotThumbnail(slot); }
    SceneNode* getSelectionDecideNode() const { return _characterSelect->getVariable("_decideButton"); }
    SceneNode* getButtonNode() const { return layout()->getVariable("buttonNode"); }
    void setReturnButtonEnabled(bool enabled);

    // --- The flow.
    void open();
    void close();
    void runDecideAniamtion(std::function<void()> callback);
    // The owner clears the two flags as well.
    void cancelDecideAniamtion();
    // That of the first quests, after `open`.
    void startTutorial();

    // True when the owner takes over.
    std::function<bool()> _decideCallback;
    std::function<void(bool)> _closeCallback;
    // In place of closing, while the screen is hidden.
    std::function<void()> _hiddenReturnCallback;
    std::function<void()> _enterCallback;
    bool _isLocked = false, _isDecided = false;

    void onEnter() override;
    void onEnterTransitionDidFinish() override;

private:
    using TapCase = ThumbnailBase::TapCase;

    void addCharacterSelect();
    void addRestrictionButton();
    void showName(const char* label, const std::string& name);
    void showPicker(bool visible);
    void onSlotTouched(const BattleDeck& deck, ThumbnailBattleCharacter* thumbnail, TapCase tapCase);
    void showDetail(const ThumbnailBattleCharacter& thumbnail);
    void onPicked(const BattleDeck& deck);
    bool isDefenseDeckChanged(const BattleDeck& deck) const;
    void applyDeck(const BattleDeck& deck);
    void switchTab(bool ownCharacters);
    void reloadSupport();
    void culculateThemeEventBonus();
    void decide();

    void advanceTutorial();
    void tutorialFocus(SceneNode* node);
    void tutorialFocusDecide(bool showText);

    ModeType _mode = ModeType::QUEST;
    const parameter::master::QuestStage* _questStage = nullptr;
    const parameter::master::ThemeEvent* _themeEvent = nullptr;
    BattleCharacterSelect* _characterSelect = nullptr;
    BattlePreparationDeck* _playerDeck = nullptr;
    BattlePreparationDeckCell* _enemyDeck = nullptr;
    ThemeEventBattlePreparationTotalBonus* _totalBonus = nullptr;
    std::vector<std::shared_ptr<BattleCharacter>> _supporterList;
    std::string _restrictionPopText, _restrictionMaskLayout;
    RestrictionConditions _restrictionConditions;
    bool _hasEntered = false;
    TutorialMask* _tutorialMask = nullptr;
    int _tutorialStep = 0;
};

}  // namespace talvek::parts
