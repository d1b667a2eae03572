#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/widget/PageView.h"
#include "lib/Names.h"

namespace talvek {

// Pages that turn by a drag or a flick. Their content lies in cells that are filled on demand: of three pages or more,
// only the current one and the next (after the last, the first) have one.
class ScrollPageView : public PageView {
public:
    static ScrollPageView* create();
    bool init() override;

    // Fills a cell for a page. The cell may still hold what it showed on another page.
    std::function<void(int page, SceneNode* cell)> onPageCell;
    // When a finger has left the view, with the page that it leaves behind.
    std::function<void(ScrollPageView*, int page)> onTouchEndedCallback;
    // With every turn, also one back to the same page.
    std::function<void(ScrollPageView*, int page)> onPageChangedCallback;
    std::function<void(ScrollPageView*, bool)> onScrollBegan;

    // In the world; at first the whole window. A touch that begins elsewhere moves nothing.
    void setCanTouchArea(const Rect& area) { _canTouchArea = area; }
    bool isFirstPage() const { return getCurPageIndex() == 0; }
    bool isLastPage() const { return getCurPageIndex() + 1 == int(getPages().size()); }

    void scrollToPage(int page) override;
    // At once and without a sound.
    void setPage(int page);
    // Fills all cells anew.
    void reloadData();

    bool _scrollEnabled = true;
    bool _soundEnabled = true;
    // For all views; "" is silent.
    static std::string s_soundEffectPath;

    void update(float seconds) override;
    bool onTouchBegan(Touch* touch, Event* event) override;
    void onTouchMoved(Touch* touch, Event* event) override;
    void onTouchEnded(Touch* touch, Event* event) override;
    void onTouchCancelled(Touch* touch, Event* event) override;

protected:
    void handleReleaseLogic(Touch* touch) override;

private:
    SceneNode* getCellNode();
    SceneNode* cellOf(const Widget* page) const;
    void updatePageIndex();
    void detachCells();
    void measureSpeed(const Touch* touch);

    Rect _canTouchArea;
    // A cell without a parent is free.
    std::vector<RefPtr<SceneNode>> _cells;
    // Points a second.
    float _releaseSpeed = 0;
    double _lastMoveTime = 0;
    float _lastX = 0;
    bool _dragStarted = false;
};

}  // namespace talvek
