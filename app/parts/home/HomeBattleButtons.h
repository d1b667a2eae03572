#pragma once

#include <functional>

#include "app/parts/home/BadgeHolder.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// One of the two large buttons of the battle page.
class HomeBattleButton : public BuilderNode, public NodeLoadedListener {
public:
    std::function<void()> _buttonCallback;
    void setBadgeNode(const std::string& path, BadgeHolder::Callback onPressed) { _badge.show(path, std::move(onPressed)); }

protected:
    void bind(const char* button);

private:
    BadgeHolder _badge;
};

// Leads to the quests, and shows the furthest area that the player has reached.
class HomeQuestBtn : public HomeBattleButton {
public:
    static constexpr auto KEY_CLASS_NAME = "HomeQuestBtn";
    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
};

// Leads to the arena once that is open, and shows the player's title.
class HomePvpBtn : public HomeBattleButton {
public:
    static constexpr auto KEY_CLASS_NAME = "HomePvpBtn";
    // While a championship takes the arena's place.
    void setChampionsipButton();
    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
};

}  // namespace talvek::parts
