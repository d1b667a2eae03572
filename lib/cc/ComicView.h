#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/event/Listeners.h"
#include "engine/event/Touch.h"
#include "lib/Names.h"

namespace talvek {

// Reads a comic whose pages are pictures on a server, one page at a time. The next page lies to the left, or below. Pages
// near the present one are kept ready; a download that fails is tried again every few seconds.
class ComicView : public SceneNode {
public:
    struct Attribute {
        // In reading order.
        std::vector<std::string> pageUrls;
        // 1: pages turn sideways, else upwards.
        int direction = 1;
        // Below the writable folder.
        std::string cacheDirectory;
        // So many pages on each side of the present one are kept ready.
        int cacheRange = 5;
        // False: pages scroll freely and run out.
        bool paging = true;
        // Of the way that is left, a second.
        float snapSpeed = 8;
        // Parts of a page: how far a finger goes to turn it on release.
        float pageTurnRatio = 0.05f;
        // Points a frame.
        float snapMinStep = 10;
        // Points a frame that a thrown page loses a second.
        float inertiaDeceleration = 100;
        // Taps so near to either edge turn the page.
        float tapEdgeWidth = 128;
        // Seconds before a page follows the finger.
        float dragDelay = 0;
        // Parts of a page after which it turns under the finger; 0 for never.
        float dragTurnRatio = 0.2f;
        std::function<void(ComicView*)> onPageChanged;
        // Once, when the reader goes on from the last page.
        std::function<void(ComicView*)> onReachEnd;
        // Makes what is shown in place of a page that is not ready.
        std::function<SceneNode*()> createLoadingNode;
        std::function<void(ComicView*)> onTapCenter;
    };

    static ComicView* createWithAttribute(std::unique_ptr<Attribute> attribute);
    ComicView();
    ~ComicView() override;
    virtual bool initWithAttribute(std::unique_ptr<Attribute> attribute);

    // Held to the last page.
    void setPage(int page);
    // From 0; -1 before the view first enters the scene.
    int getCurrentPage() const { return _currentPage; }
    int getPageCount() const { return int(_pages.size()); }
    virtual void setTouchEnabled(bool enabled);
    // In place of the attribute's `onReachEnd`, which may have been called.
    void awaitEnd(std::function<void(ComicView*)> onReachEnd) { _attribute->onReachEnd = std::move(onReachEnd); }
    // Where a page's file belongs.
    std::string makePath(const std::string& url) const;

    void setContentSize(const Size& size) override;
    void onEnter() override;
    void update(float seconds) override;

private:
    class Decoder;

    struct PageData {
        // As downloaded. Stays for as long as the view lives.
        std::vector<uint8_t> data;
        RefPtr<Texture> texture;
        // From the first wish for it until its bytes are there.
        bool requested = false;
        bool decoding = false;

        // Inverts the first eight bytes, if there are so many: enough to make a stored page no picture, and one again.
        void flipData();
    };
    // A place beside the present page.
    struct PageView {
        int index;
        int relativePosition;
        RefPtr<Sprite> sprite;
        RefPtr<SceneNode> placeholder;
    };

    bool isHorizontal() const { return _attribute->direction == 1; }
    float along(const Vec2& point) const { return isHorizontal() ? point.x : point.y; }
    bool isLastPage() const { return _currentPage + 1 >= getPageCount(); }
    bool isNear(int page) const;

    void showPages();
    void updatePage(PageView& view);
    void updateSpritePosition();
    void prepare(int page);
    void startDownload(int page);
    void downloaded(int page, std::vector<uint8_t> data);
    void retryLater(int page);
    void retry(float seconds);
    void takeDecodedPages();

    bool touchBegan(Touch* touch);
    void touchMoved(Touch* touch);
    void touchEnded(Touch* touch);
    void tapped(float place);
    void release();
    void turn(int pages);
    void reachEnd();
    void snap(float seconds);
    void runOut(float seconds);

    std::unique_ptr<Attribute> _attribute;
    std::vector<PageView> _views;
    std::vector<PageData> _pages;
    // Ends before the pages that it reads.
    std::unique_ptr<Decoder> _decoder;
    RefPtr<TouchListener> _touchListener;
    int _currentPage = -1;
    float _pageSize = 0;

    // Null once the touch has turned the page.
    WeakPtr<Touch> _finger;
    float _touchTime = 0, _lastPlace = 0, _movedDistance = 0;
    // How far the pages are from their places; above 0 the next one comes in.
    float _offset = 0, _targetOffset = 0;
    bool _snapping = false;
    bool _inertia = false;
    // Points a frame.
    float _velocity = 0;

    std::vector<int> _retryPages;
    float _retryTimer = 0;
};

}  // namespace talvek
