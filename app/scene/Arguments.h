#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/RefCounted.h"
#include "lib/Names.h"

namespace talvek {

namespace parameter::master {
class ExperimentPoint;
class QuestArea;
class QuestStage;
class ThemeEvent;
class SkillDiscountDetail;
}  // namespace parameter::master
namespace parameter::user {
class BattleCharacter;
class ProduceCharacter;
}  // namespace parameter::user

namespace parts {
class Novel;
}

// What scenes are opened with, by the scene's name. Each scene class calls its own `Argument` too.
namespace scene {

struct HomeArgument : RefCounted {
    enum Page : int { COMICS, PRODUCE, BATTLE, GACHA, GUILD };
    int page = PRODUCE;
    // To be shown on the gacha's page; 0 for none.
    int rareGachaId = 0;
    // What the gacha's page shows first: a `master::PriceType`, 0 for nothing, and the id of a gacha of that kind.
    int firstViewPriceType = 0;
    int firstViewValue = 0;
};
using HomeType = HomeArgument::Page;

// A scene that tells when it has done its part. Whoever opened it goes on from there.
struct EndingArgument : RefCounted {
    std::function<void()> finishCallback;
};

struct NovelArgument : EndingArgument {
    std::string scriptPath;
    std::string title;
    std::string timeText;
    bool showSkip = true;
    bool showChat = true;
    // It belongs to a battle that has been paid for: the player can't go away.
    bool isBattleAhead = false;
    // For callers who go on in the scene: its characters stay, and only the footer goes.
    bool staysAtEnd = false;
    // For the script's first `idle`.
    std::function<void(parts::Novel* player)> idleCallback;
    // In its place, where the script asks for the player's name: the story stands still until `advance` is called.
    std::function<void(const std::function<void()>& advance)> nameEntryCallback;
};

struct BattleTutorialArgument : EndingArgument {};

struct QuestTopArgument : RefCounted {
    enum Mode { USUAL = 3, AREA = 8, STAGE = 9 };
    int mode = USUAL;
    const parameter::master::QuestArea* area = nullptr;
    const parameter::master::QuestStage* stage = nullptr;
    // 0 is the one in which the area was last won.
    int difficultyType = 0;
    enum MapType { QUEST_MAP, THEME_EVENT_MAP };
    int mapType = QUEST_MAP;
    const parameter::master::ThemeEvent* themeEvent = nullptr;
};

struct GuildTopArgument : RefCounted {
    int64_t guildId = 0;
};

struct ProducePreparationArgument : RefCounted {
    int produceId = 1;
};

struct ProduceHomeArgument : RefCounted {
    enum Mode { TURN, BEFORE_MATCH, COMPLETION };
    int mode = TURN;
};

struct ProduceNovelArgument : EndingArgument {
    std::string scriptPath;
    // What a trick has brought, to be told after the story. It has been given already.
    const parameter::master::SkillDiscountDetail* discountSkillAnimation = nullptr;
    const parameter::master::ExperimentPoint* expAnimation = nullptr;
    // When the script says so.
    std::function<void()> messageCallback;
};

// A fighter. Whoever opens the scene keeps the record, or shares one that nobody else keeps.
struct BattleCharacterDetailArgument : RefCounted {
    const parameter::user::BattleCharacter* battleCharacter = nullptr;
    std::shared_ptr<parameter::user::BattleCharacter> sharedBattleCharacter;
    bool isViewOnly = false;
};

// A character that is raised, kept in the same way.
struct ProduceCharacterDetailArgument : RefCounted {
    const parameter::user::ProduceCharacter* produceCharacter = nullptr;
    std::shared_ptr<parameter::user::ProduceCharacter> sharedProduceCharacter;
    // As it was before it grew, to show what rose.
    std::shared_ptr<parameter::user::ProduceCharacter> previousProduceCharacter;
    bool isTalkButtonVisible = true;
    bool isChatAllowed = true;
};

// A fresh one, which lives as long as somebody keeps it.
template <class T>
T* createArgument() {
    auto* const argument = new T;
    argument->autorelease();
    return argument;
}

}  // namespace scene

}  // namespace talvek
