#pragma once

#include <memory>
#include <vector>

#include "app/parameter/master/ProduceCharacterTables.h"
#include "app/parts/growth/GrowthBonusTable.h"
#include "app/parts/growth/GrowthPopup.h"

namespace talvek::parts {

// Raises a produce character by as many levels as the player chooses, for coins and strength balls. Ends in the
// character's details.
class ProduceCharacterLevelUp : public GrowthPopup {
public:
    static ProduceCharacterLevelUp* create() { return make<ProduceCharacterLevelUp>(); }
    bool init() override;
    void setProduceCharacterThumbnail(ProduceCharacter* character);

    // For the tutorial: the question has been asked; the result was confirmed; the request has failed.
    Callback _decideCallback, _finishCallback, _errorCallback;
    // The player has chosen a higher level.
    std::function<void(int level)> _levelChangedCallback;
    int targetLevel() const { return _currentLevel + int(_levelRows.size()); }

private:
    using Step = void (ProduceCharacterLevelUp::*)();
    // What the player was asked about.
    struct Choice {
        int levels, coin, materials;
    };
    void onStepButton(Control::EventType event, const char* key, Step step);
    void cancelTapEvent(const std::string& key) { unschedule(key); }
    void upLevel();
    void downLevel();
    // False for a level that the tables don't have.
    bool addCost(int level);
    void changedBonus(int level);
    void updateContents();
    int coinCost() const;
    int itemCost() const;

    void onTappedDecideButton();
    // Tells the player what he lacks, if he does.
    bool handleError();
    void request(const Choice& choice);
    void showResult(int levelBefore);
    void finish();
    void showDetail();

    int _currentLevel = 0;
    // As it was at first, for the details to show what rose.
    std::shared_ptr<ProduceCharacter> _beforeCharacter;
    GrowthBonusTable _bonusRows;
    // One for each level chosen, the lowest first.
    std::vector<const parameter::master::ProduceCharacterLevel*> _levelRows;
};

}  // namespace talvek::parts
