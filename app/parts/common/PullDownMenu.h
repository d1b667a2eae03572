#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/parts/BuilderPart.h"
#include "app/scene/BackKeyRecievable.h"

namespace talvek {
class TableViewEasyLambda;
}

namespace talvek::parts {

// A drum of texts over the whole screen: the one that comes to rest on the line in the middle is chosen. The back key
// leaves without a choice.
//
//     auto* const menu = PullDownMenu::create();
//     menu->items = {"자유 가입", "승인 필요"};
//     menu->decideCallback = [this](const std::string& text) { setPolicy(text); };
//     scene->addChild(menu, layer::POPUP_TOP);
class PullDownMenu : public BuilderPart, public BackKeyRecievable {
public:
    static PullDownMenu* create() { return make<PullDownMenu>(); }
    ~PullDownMenu() override;
    bool init() override;

    // Before the menu enters the scene. Without items there is nothing to decide.
    std::vector<std::string> items;
    int initialIndex = 0;
    std::function<void(const std::string& item)> decideCallback;

    void onEnter() override;
    void update(float seconds) override;
    bool onBackKeyEventRecieved() override;
    void onBackKeyListenerDestroy() override;

private:
    void onTappedDecideButton();
    SceneNode* fillRow(int index, SceneNode* used) const;
    // Enlarges the item next to the line.
    void focusNearest();
    void showOnLine(int index);

    TableViewEasyLambda* _table = nullptr;
    int _focusedIndex = 0;
    bool _wasDragged = false;
    float _lastOffset = 0;
};

}  // namespace talvek::parts
