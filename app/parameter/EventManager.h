#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "app/parameter/master/ThemeEventTables.h"

namespace talvek::parameter {

namespace user {
class BattleCharacter;
}

class ThemeEventInfo {
public:
    const master::ThemeEvent* themeEvent = nullptr;
    // The story that opens it.
    bool alreadyReadNovel = false;
};

// The player in the championship. Its matches have two rounds, with a deck for each.
class ChampionshipInfo {
public:
    using Decks = std::array<std::vector<user::BattleCharacter*>, 2>;

    const master::Event* event = nullptr;
    int32_t battlePoint = 0;
    int32_t rank = 0;
    int32_t gachaLevel = 0;
    bool alreadyReadNovelFlag = false;
    Decks attackDecks;
    Decks defenseDecks;
    std::string currentEnemyName;
    int32_t currentEnemyBattlePoint = 0;

    // What the server tells at home.
    void setParam(const VariantMap& map);
};

// The events of limited time that many screens ask for: the theme event and the championship. Without one, what is set
// for it is dropped.
class EventManager {
public:
    // By user battle character id, for each round.
    using DeckIds = std::array<std::vector<int64_t>, 2>;

    std::unique_ptr<ThemeEventInfo> themeEventInfo;
    std::unique_ptr<ChampionshipInfo> championshipInfo;

    static EventManager* getInstance();
    static void destroyInstance();

    // The theme event goes by itself when it is over.
    void setActiveThemeEventInfo(std::unique_ptr<ThemeEventInfo> info) { themeEventInfo = std::move(info); }
    void setAlreadyReadThemeEventNovelFlag(bool read);
    void checkThemeEventRemainingTime();
    const master::ThemeEvent* getActiveThemeEvent();
    // True without an event, so that no story starts.
    bool isAlreadyReadThemeEventNovel();

    // The championship while it is announced.
    ChampionshipInfo* getActiveChampionship() const;
    bool isChampionshipPeriod();
    bool isChampionshipBattlePeriod();
    void setChampionshipBattlePoint(int battlePoint);
    void setChampionshipRank(int rank);
    void setChampionshipGachaLevel(int level);
    void setAlreadyReadChampionshipNovelFlag(bool read);
    void setChampionshipCurrentEnemy(const std::string& name, int battlePoint);
    // Ids that the player has no character for are left out.
    void setChampionshipAttackDeck(const DeckIds& ids);
    void setChampionshipDefenseDeck(const DeckIds& ids);
    // The character is about to go.
    void removeFromDecks(const user::BattleCharacter* character);
};

}  // namespace talvek::parameter
