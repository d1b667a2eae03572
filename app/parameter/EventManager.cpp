/*
 * Holds the theme event and the championship of the player and judges by the current time whether
 * they are open. A theme event that is over is dropped when a getter comes across it, while the
 * championship info stays and is only withheld outside its dates. Decks arrive as ids and are kept
 * as pointers to the player's own characters, so a character has to be taken out of them before it
 * is deleted.
 */
#include "app/parameter/EventManager.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/Pvp.h"
#include "lib/Singleton.h"
#include "lib/UnixTime.h"

namespace talvek::parameter {

namespace {
Singleton<EventManager> instance;

bool isNowBetween(int64_t start, int64_t end) { return UnixTime::getInstance()->isValidTerm(start, end); }

// The order of the ids is kept. With ids 11, 12 and 13 and no character for 12, the deck holds 11
// and 13.
ChampionshipInfo::Decks findDecks(const EventManager::DeckIds& ids) {
    ChampionshipInfo::Decks decks;
    for (size_t round = 0; round < ids.size(); ++round)
        for (const int64_t id : ids[round])
            if (auto* character = player().findBattleCharacterById(id)) decks[round].push_back(character);
    return decks;
}
}  // namespace

EventManager* EventManager::getInstance() { return instance.get(); }
void EventManager::destroyInstance() { instance.destroy(); }

void ChampionshipInfo::setParam(const VariantMap& map) {
    event = rules().findEventByEventId(map.at("eventId").asInt());
    // Without this key the former points stay.
    if (map.has("battlePoint")) battlePoint = map.at("battlePoint").asInt();
    alreadyReadNovelFlag = map.at("alreadyReadNovelFlag").asBool();
}

void EventManager::setAlreadyReadThemeEventNovelFlag(bool read) {
    if (themeEventInfo) themeEventInfo->alreadyReadNovel = read;
}

void EventManager::checkThemeEventRemainingTime() {
    if (!themeEventInfo) return;
    const master::Event* event = themeEventInfo->themeEvent ? themeEventInfo->themeEvent->event : nullptr;
    // An end equal to the present second still counts as running. An info without its master event
    // goes too, since it has no end to compare.
    if (!event || event->eventEndDatetime < UnixTime::getInstance()->getUnixTime()) themeEventInfo.reset();
}

const master::ThemeEvent* EventManager::getActiveThemeEvent() {
    checkThemeEventRemainingTime();
    return themeEventInfo ? themeEventInfo->themeEvent : nullptr;
}

bool EventManager::isAlreadyReadThemeEventNovel() {
    checkThemeEventRemainingTime();
    return !themeEventInfo || themeEventInfo->alreadyReadNovel;
}

ChampionshipInfo* EventManager::getActiveChampionship() const {
    const master::Event* event = championshipInfo ? championshipInfo->event : nullptr;
    return event && isNowBetween(event->publishStartDatetime, event->publishEndDatetime) ? championshipInfo.get() : nullptr;
}

bool EventManager::isChampionshipPeriod() {
    if (getActiveChampionship()) {
        const master::Event* event = championshipInfo->event;
        // It stays open while the arena counts its week.
        return isNowBetween(event->publishStartDatetime, event->eventEndDatetime) ||
               user::Pvp::getRemainingTimeUntilReopening() >= 1;
    }
    // Reached when the info is missing, has no event yet or has one outside its publish dates, so
    // the tables are asked for a running championship.
    const master::Event* running = master::findFirst(rules().getEvents(), [](const master::Event& event) {
        return event.eventType == master::Event::Type::CHAMPIONSHIP &&
               isNowBetween(event.publishStartDatetime, event.eventEndDatetime);
    });
    // The info takes over the event just found, so that later questions about dates are answered
    // by the running one.
    if (running && championshipInfo) championshipInfo->event = running;
    return running;
}

bool EventManager::isChampionshipBattlePeriod() {
    // The call to isChampionshipPeriod has to come before the event is read, since it may replace
    // it. The period can begin at the publish date, the battles only at the event start.
    if (!isChampionshipPeriod() || !championshipInfo) return false;
    const master::Event* event = championshipInfo->event;
    return event && isNowBetween(event->eventStartDatetime, event->eventEndDatetime);
}

void EventManager::setChampionshipBattlePoint(int battlePoint) {
    if (championshipInfo) championshipInfo->battlePoint = battlePoint;
}

void EventManager::setChampionshipRank(int rank) {
    if (championshipInfo) championshipInfo->rank = rank;
}

void EventManager::setChampionshipGachaLevel(int level) {
    if (championshipInfo) championshipInfo->gachaLevel = level;
}

void EventManager::setAlreadyReadChampionshipNovelFlag(bool read) {
    if (championshipInfo) championshipInfo->alreadyReadNovelFlag = read;
}

void EventManager::setChampionshipCurrentEnemy(const std::string& name, int battlePoint) {
    if (!championshipInfo) return;
    championshipInfo->currentEnemyName = name;
    championshipInfo->currentEnemyBattlePoint = battlePoint;
}

// Both rounds are replaced, and an empty list of ids clears its deck.
void EventManager::setChampionshipAttackDeck(const DeckIds& ids) {
    if (championshipInfo) championshipInfo->attackDecks = findDecks(ids);
}

void EventManager::setChampionshipDefenseDeck(const DeckIds& ids) {
    if (championshipInfo) championshipInfo->defenseDecks = findDecks(ids);
}

void EventManager::removeFromDecks(const user::BattleCharacter* character) {
    if (!championshipInfo) return;
    // Characters are compared by address, and the rest of a deck closes up in its old order.
    for (ChampionshipInfo::Decks* decks : {&championshipInfo->attackDecks, &championshipInfo->defenseDecks})
        for (auto& deck : *decks) deck.erase(std::remove(deck.begin(), deck.end(), character), deck.end());
}

}  // namespace talvek::parameter
