#pragma once

#include "app/scene/SceneBase.h"

namespace engine {
class Label;
}

namespace talvek::scene {

// For developers: one of the playable characters says all its stock comments. The game never opens it.
class SpeakComment : public Base {
public:
    void onEnter() override;

private:
    void addList();
    void addStartButton();
    void select(int groupId, Label* label);
    void start();

    int _groupId = 1001;
    Label* _selectedLabel = nullptr;
    bool _isBuilt = false;
};

}  // namespace talvek::scene
