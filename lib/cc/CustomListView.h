#pragma once

#include <functional>
#include <string>

#include "engine/widget/ListView.h"
#include "lib/Names.h"

namespace talvek {

// A list that makes a sound when it is dragged and tells when it has come to rest by itself.
class CustomListView : public ListView {
public:
    static CustomListView* create() { return make<CustomListView>(); }
    static CustomListView* createInstance() { return create(); }

    std::function<void(CustomListView*)> onScrollEnded;
    // For all lists; "" is silent.
    static std::string s_soundEffectPath;

    void update(float seconds) override;

protected:
    void interceptTouchEvent(TouchPhase phase, SceneNode* sender, Touch* touch) override;

private:
    bool _scrollEndPending = false;
    // The next sound waits until the list has run out.
    bool _soundPlayed = false;
};

}  // namespace talvek
