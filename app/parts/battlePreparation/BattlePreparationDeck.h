#pragma once

#include <vector>

#include "app/parts/BuilderPart.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"

namespace talvek {
class ScrollPageView;
}

namespace talvek::parts {

class PagerDot;

// A fighter for each slot; an empty one is null.
using BattleDeck = std::vector<parameter::user::BattleCharacter*>;
using RestrictionConditions = std::vector<const parameter::master::BattleCharacterRestrictionCondition*>;
using LeaderSkillTarget = parameter::master::Skill::LeaderSkill::Target;

BattleDeck withoutGaps(BattleDeck deck);
// Marks the thumbnail with what its fighter gains in the event, if there is one and it does.
void showEventBonus(ThumbnailBattleCharacter* thumbnail, const parameter::master::ThemeEvent* event);

// One deck: a row of up to five fighters, with its name and the leader's skill.
class BattlePreparationDeckCell : public BuilderPart {
public:
    static BattlePreparationDeckCell* create() { return make<BattlePreparationDeckCell>(); }
    bool init() override;

    // --- Before it is first drawn.
    int _slotNumber = 1;
    bool _showLeaderBadge = false, _showLeaderSkill = false, _showSupporterMark = true, _isLarge = false;
    // Empty places invite a tap.
    bool _isEditable = true;
    const parameter::master::ThemeEvent* _themeEvent = nullptr;
    ThumbnailBattleCharacter::Callback _tapCallback;
    void setDeckName(const std::string& name);
    void setLeaderSkillTargetType(LeaderSkillTarget target);

    // Without a leader the next fighter leads, and gaps close.
    void setDeck(const BattleDeck& deck);
    void addCharacter(int slot, parameter::user::BattleCharacter* character);
    void clearSupporter();
    // The player's own: on a page that lay above, they may have changed or gone.
    void findFightersAgain();
    void updateView();
    // Until the deck changes.
    void setBattleCharacterRestricitionConditionList(const RestrictionConditions& conditions, const std::string& maskLayout);

    const BattleDeck& getDeck() const { return _characters; }
    float getTotalEventBonusValue() const;
    SceneNode* getThumbnailLocator(int slot) const;
    ThumbnailBattleCharacter* getThumbnail(int slot);

    void startInAnimation(bool backward) { runAnimation(backward ? "back_in" : "in"); }
    void startOutAnimation(bool backward);

private:
    void addThumbnail();

    BattleDeck _characters;
    std::vector<ThumbnailBattleCharacter*> _thumbnails;
    bool _isNamed = false;
};

// The player's decks, a page each.
class BattlePreparationDeck : public BuilderPart {
public:
    static BattlePreparationDeck* create() { return make<BattlePreparationDeck>(); }
    bool init() override;

    // --- For the pages that are made later.
    void setup(int slotNumber, const std::string& deckName, bool showLeaderBadge);
    LeaderSkillTarget _targetType = LeaderSkillTarget::ALL;

    std::function<void(const BattleDeck& deck, ThumbnailBattleCharacter* thumbnail, ThumbnailBase::TapCase tapCase)> _tapCallback;
    std::function<void(BattlePreparationDeck* view)> _pageChangedCallback;

    // Made when it is first asked for.
    BattlePreparationDeckCell* getCell(int page);
    void setDeckList(const std::vector<BattleDeck>& decks);
    void setPvpDeckList();
    void setDeck(const BattleDeck& deck, int page);
    BattleDeck getDeck(int page) { return getCell(page)->getDeck(); }
    int getDeckNum() const { return int(_cells.size()); }

    // --- The page that is shown.
    void setCurrentDeck(int page);
    int getCurrentPage() const { return _currentPage; }
    void setCurrentDeck(const BattleDeck& deck) { setDeck(deck, _currentPage); }
    void addCharacter(int slot, parameter::user::BattleCharacter* character) {
        getCell(_currentPage)->addCharacter(slot, character);
    }
    BattleDeck getCurrentDeck() { return getDeck(_currentPage); }
    bool isCurrentDeckEmpty();
    ThumbnailBattleCharacter* getCurrentDeckThumbnail(int slot) { return getCell(_currentPage)->getThumbnail(slot); }
    float getTotalEventBonusValue() { return getCell(_currentPage)->getTotalEventBonusValue(); }

    // --- All pages.
    void clearSupporter();
    void findFightersAgain();
    void setThemeEvent(const parameter::master::ThemeEvent* event);
    void setBattleCharacterRestricitionConditionList(const RestrictionConditions& conditions, const std::string& maskLayout);

    void changeActivePageIcon(int page);
    void startInAnimation(bool backward);
    void startOutAnimation(bool backward);

private:
    void addPage();
    void markPage(int page);

    ScrollPageView* _pageView = nullptr;
    std::vector<BattlePreparationDeckCell*> _cells;
    PagerDot* _pageIcons = nullptr;
    int _currentPage = 0, _slotNumber = 1;
    std::string _deckName;
    bool _showLeaderBadge = false;
    const parameter::master::ThemeEvent* _themeEvent = nullptr;
};

}  // namespace talvek::parts
