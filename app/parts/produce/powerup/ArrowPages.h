#pragma once

#include <functional>

#include "lib/Names.h"

namespace engine {
class SceneNode;
}

namespace talvek {
class BuilderNode;
class ScrollPageView;
}  // namespace talvek

namespace talvek::parts {

// The pages of a tab of the power-up screen, turned by a swipe or by the arrows beside them. It belongs to the part whose
// layout has "_pageViewNode", "_leftArrowBtn" and "_rightArrowBtn".
class ArrowPages {
public:
    std::function<void(int page)> onPageChanged;
    std::function<void()> onDragStarted;

    void bind(BuilderNode* layout);
    // In the middle of a new last page.
    void add(SceneNode* content);
    void clear();

    // At once.
    void show(int page);
    void scrollTo(int page);
    int getCurrentPage() const;
    // Off while a button is held, so that the finger on it can't turn the page.
    void setSwipeEnabled(bool enabled);

private:
    void showArrows();

    ScrollPageView* _view = nullptr;
    SceneNode *_leftArrow = nullptr, *_rightArrow = nullptr;
};

}  // namespace talvek::parts
