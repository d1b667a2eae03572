#pragma once

#include "lib/Assert.h"

namespace talvek::scene {
class Base;
}

namespace talvek::parts {

// The second base class of the home screen's pages.
class HomePageInterface {
public:
    virtual ~HomePageInterface() = default;

    // Each time that the page gets the focus.
    virtual void onPageShow() {}

    // Set after the page's `init`, before it is added.
    scene::Base* _ownerScene = nullptr;

protected:
    scene::Base* getOwnerScene() const { return ASSERTED(_ownerScene) ? _ownerScene : nullptr; }
};

}  // namespace talvek::parts
