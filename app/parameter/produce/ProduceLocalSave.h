#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "lib/FileUtil.h"

namespace talvek::parameter {

namespace user {

// Where a run was saved, and so where it goes on. Most are just before the story or the screen that they name.
enum class SavePhase : int32_t {
    // The first turn is still to come.
    None,
    PreFirstHalf,
    FirstHalf,
    BeforeAction,
    AfterTraining,
    Injury,
    Rest,
    Refresh,
    SpecialTraining,
    SecondHalf,
    BeforeChoiceBattleDifficulty,
    AfterChoiceBattleDifficulty,
    BeforeBattleHome,
    // A run taken up here has lost the battle.
    Battle,
    AfterBattleCommon,
    AfterBattleUnique,
    SectionClear,
    Epilogue,
    Complete
};

}  // namespace user

// The two files of runs on the device: the run under way, and the decks that the player has arranged.
class ProduceLocalSave {
public:
    using Decks = std::vector<std::vector<int32_t>>;
    static constexpr int32_t DECK_COUNT = 6;

    // Of the last save, or of the one that was loaded.
    user::SavePhase _savePhase = user::SavePhase::None;

    ProduceLocalSave();

    // --- The run.
    bool hasSaveDataFile();
    // The state is taken at once, and written by another thread.
    void save(user::SavePhase phase);
    // Again at the same point.
    void save() { save(_savePhase); }
    // For `Produce::loadFromSaveData`. A file that can't be used is deleted.
    bool load();
    void deleteSaveDataFile();
    std::string getSaveDataFilePath() { return _obfuscatedPath.getFilePath(); }

    // --- The decks. They outlive the runs.
    static std::string getLocalSaveDeckFilaPath();
    static void clearLocalSaveDeckFile();
    // Each of the two saves writes the other half as it was last saved or loaded.
    void saveDeckNo(int32_t deckNo);
    void saveDeck(const Decks* decks);
    // From 1.
    int32_t loadDeckNo();
    // Appends them.
    bool loadDeck(Decks* decks);

private:
    void writeDeckFile() const;

    FileUtil::ObfuscatedPath _obfuscatedPath;
    Decks _deckList;
    int32_t _deckNo = 1;
};

}  // namespace talvek::parameter
