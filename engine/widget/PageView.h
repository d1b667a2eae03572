#pragma once

#include <functional>
#include <vector>

#include "engine/event/Listeners.h"
#include "engine/event/Touch.h"
#include "engine/widget/Reach.h"
#include "engine/widget/Widget.h"

namespace engine {

// Pages side by side, one of them in the view. Page i stands at x = (i - current) * view width.
class PageView : public Widget, public TouchWindow {
public:
    static PageView* create();
    bool init() override;

    // Pages may be filled later.
    void addPage(Widget* page);
    void removeAllPages();
    const std::vector<RefPtr<Widget>>& getPages() const { return _pages; }
    // Null outside.
    Widget* getPage(int index) const;
    int getCurPageIndex() const { return _current; }
    void setContentSize(const Size& size) override;

    // The index changes at once, the pages follow in 0.3 s divided by the scroll speed. Nothing for an unknown page.
    virtual void scrollToPage(int index);
    void setScrollSpeed(float factor) { _scrollSpeed = factor; }
    float getScrollSpeed() const { return _scrollSpeed; }
    bool isScrolling() const { return _scrolling; }
    // Once each time that pages which a touch or `scrollToPage` moved stand still again, also on the old page.
    std::function<void(PageView*)> onPageEvent;

    // On at first. On makes a new listener, above older ones of equal rank.
    void setTouchEnabled(bool enabled) override;
    // On at first.
    void setSwallowTouches(bool swallow) override;
    // Null while touches are off.
    TouchListener* touchListener() const { return _touchListener; }

    void visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) override;
    void onEnter() override;
    // Runs at all times on stage.
    void update(float seconds) override;

    // One finger at a time; others are refused.
    virtual bool onTouchBegan(Touch* touch, Event* event);
    virtual void onTouchMoved(Touch* touch, Event* event);
    // These two end with `handleReleaseLogic`, unless a mere tap meets a page scroll under way, which then goes on.
    virtual void onTouchEnded(Touch* touch, Event* event);
    virtual void onTouchCancelled(Touch* touch, Event* event);

protected:
    // The number alone; ends a page scroll under way.
    void setCurPageIndex(int index);
    // Moves all pages now.
    virtual void scrollPages(float distance);
    // Turns the page or moves it back.
    virtual void handleReleaseLogic(Touch* touch);
    // The finger's last step, past the ends too.
    void movePages(Touch* touch);
    // Makes the current page and the two beside it visible.
    void showNeighbours();

private:
    void letGo(Touch* touch);

    std::vector<RefPtr<Widget>> _pages;
    RefPtr<TouchListener> _touchListener;
    WeakPtr<Touch> _finger;
    int _current = 0;
    float _scrollSpeed = 1;
    float _scrollTime = 0, _scrollElapsed = 0;
    // Where the current page was when the scroll began.
    float _scrollFrom = 0;
    bool _scrolling = false;
    // Pages were moved, and nobody has been told yet that they stand still.
    bool _moved = false;
    bool _fingerMoved = false;
    bool _swallow = true;
};

}  // namespace engine
