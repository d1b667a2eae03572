#pragma once

#include "app/scene/Arguments.h"
#include "app/scene/SceneBase.h"

namespace talvek {
class BuilderNode;
namespace parameter::master {
class Character;
}  // namespace parameter::master
namespace parts {
class TabFriend;
}  // namespace parts
}  // namespace talvek

namespace talvek::scene {

// One character that is raised: its model and four tabs. Given the character as it was before it grew, it marks what rose.
class ProduceCharacterDetail : public Base {
public:
    using Argument = ProduceCharacterDetailArgument;

    // Any player's character; others' are asked of the server. An own one that the player lacks opens nothing.
    static void pushScene(int characterId, int64_t userId);
    // As it would be when it is new.
    static void pushScene(const parameter::master::Character* character);
    // One that isn't the player's: the scene keeps it, and has no chat.
    static void pushStranger(std::shared_ptr<parameter::user::ProduceCharacter> character, bool isTalkButtonVisible = true);
    // With the character as it was, the scene marks what rose.
    static void pushOwn(const parameter::user::ProduceCharacter* character,
                        std::shared_ptr<parameter::user::ProduceCharacter> previous = nullptr);

    bool init() override;
    void onEnter() override;

private:
    using ProduceCharacter = parameter::user::ProduceCharacter;
    enum class TabType { Info, Skill, Story, Bonus };
    struct TabInfo {
        TabType type;
        parts::TabFriend* tab;
        SceneNode* view;
    };

    void initModel(const parameter::master::Character* character);
    void initPanel(const ProduceCharacter* character, const ProduceCharacter* previous);
    void initTabs(const ProduceCharacter* character, const ProduceCharacter* previous);
    void addTab(TabType type, const char* caption, SceneNode* view);
    void changeTabType(TabType type);

    BuilderNode* _layout = nullptr;
    std::vector<TabInfo> _tabs;
    TabType _tabType = TabType::Bonus;
    std::string _bgmName;
};

}  // namespace talvek::scene
