/*
 * Slides a row of sprites around the present page by one shared offset; when the offset reaches a
 * whole page, the page number moves on and the offset drops back, so the same few sprites serve
 * the whole comic. Bytes pass from a download into the page's data, then to the decoder's thread,
 * and return as an image that `update` makes into a texture. Touches leave offsets, targets, a
 * speed and flags behind, from which `update` moves the row in each frame. A page's data must stay
 * unchanged while it is being decoded, since the decoder reads it in place.
 */
#include "lib/cc/ComicView.h"

#include <algorithm>
#include <cmath>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/base/Text.h"
#include "engine/base/Work.h"
#include "engine/event/EventDispatcher.h"
#include "engine/file/FileUtils.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"

namespace talvek {

namespace {

constexpr int LOADING_TAG = 255;
constexpr float RETRY_SECONDS = 3;
// Points that a finger may move in a tap.
constexpr float TAP_DISTANCE = 8;
// Points beyond the last page that mean "go on".
constexpr float END_DISTANCE = 10;
// Points a frame.
constexpr float FASTEST = 50, SLOWEST = 1;

// Hands things from one thread to another.
template <class T>
class ThreadSafeQueue {
public:
    void push(T item) {
        {
            const std::lock_guard lock(_mutex);
            _items.push_back(std::move(item));
        }
        // The lock has ended by now, so the woken thread finds the mutex free.
        _condition.notify_one();
    }
    T pop_wait() {
        std::unique_lock lock(_mutex);
        // The condition is checked under the lock: an item pushed before the wait isn't missed,
        // and a wake-up without an item goes back to sleep.
        _condition.wait(lock, [this] { return !_items.empty(); });
        T item = std::move(_items.front());
        _items.pop_front();
        return item;
    }
    // Doesn't wait for an item; an empty queue gives an empty deque, so `update` can ask in each
    // frame.
    std::deque<T> takeAll() {
        const std::lock_guard lock(_mutex);
        return std::exchange(_items, {});
    }

private:
    std::mutex _mutex;
    std::condition_variable _condition;
    std::deque<T> _items;
};

}  // namespace

// Turns downloaded bytes into pictures on a thread of its own.
class ComicView::Decoder {
public:
    struct Result {
        int page;
        // Null when the bytes are no picture.
        RefPtr<Image> image;
    };

    Decoder() : _thread([this] { run(); }) {}
    // Drops the waiting tasks first, or STOP would come up only after all of them had been
    // decoded. The join still waits for the picture in hand, whose bytes must live until then.
    ~Decoder() {
        _pageDecodeQueue.takeAll();
        _pageDecodeQueue.push({STOP, nullptr});
        _thread.join();
    }

    // The bytes stay as they are until the result has been taken.
    void decode(int page, const std::vector<uint8_t>& data) { _pageDecodeQueue.push({page, &data}); }
    std::deque<Result> takeResults() { return _pageImageReadyQueue.takeAll(); }

private:
    static constexpr int STOP = -1;
    struct Task {
        int page;
        const std::vector<uint8_t>* data;
        Work work{};
    };

    void run() {
        for (;;) {
            const Task task = _pageDecodeQueue.pop_wait();
            if (task.page == STOP) return;
            auto image = RefPtr<Image>::adopt(new Image);
            // A failure is sent back as null too, since the page counts as decoding until some
            // result arrives.
            if (!image->initWithData(task.data->data(), task.data->size())) image = nullptr;
            _pageImageReadyQueue.push({task.page, std::move(image)});
        }
    }

    ThreadSafeQueue<Task> _pageDecodeQueue;
    ThreadSafeQueue<Result> _pageImageReadyQueue;
    // Last, since it uses the queues.
    std::thread _thread;
};

ComicView* ComicView::createWithAttribute(std::unique_ptr<Attribute> attribute) {
    auto* const view = new ComicView;
    // Comes before the init, so that a view whose init fails is given up as well.
    view->autorelease();
    return view->initWithAttribute(std::move(attribute)) ? view : nullptr;
}

ComicView::ComicView() = default;
ComicView::~ComicView() = default;

bool ComicView::initWithAttribute(std::unique_ptr<Attribute> attribute) {
    if (!SceneNode::init() || !attribute) return false;
    _attribute = std::move(attribute);
    if (!ASSERTED(_attribute->cacheRange > 0)) _attribute->cacheRange = 1;
    std::string& directory = _attribute->cacheDirectory;
    // Turns the relative folder into a full path that ends in a slash, because `makePath` simply
    // appends to it.
    directory = FileUtils::writablePath() + directory;
    if (directory.empty() || directory.back() != '/') directory += '/';

    // The number of pages is fixed from here on. The decoder is handed pointers into these
    // elements, which a later resize could move.
    _pages.resize(_attribute->pageUrls.size());
    // Makes one view for each relative position: a range of 5 gives -5 to 5, eleven views. They
    // keep these positions and only change their page.
    for (int i = -_attribute->cacheRange; i <= _attribute->cacheRange; ++i) {
        PageView view{-1, i, Sprite::create(), SceneNode::create()};
        view.placeholder->setAnchor({0.5f, 0.5f});
        view.placeholder->setVisible(false);
        addChild(view.sprite);
        addChild(view.placeholder);
        _views.push_back(std::move(view));
    }
    _decoder = std::make_unique<Decoder>();

    _touchListener = TouchListener::create();
    _touchListener->onTouchBegan = [this](Touch* touch, Event*) { return touchBegan(touch); };
    _touchListener->onTouchMoved = [this](Touch* touch, Event*) { touchMoved(touch); };
    _touchListener->onTouchEnded = [this](Touch* touch, Event*) { touchEnded(touch); };
    _touchListener->onTouchCancelled = [this](Touch* touch, Event*) {
        // A cancelled touch is released but can't count as a tap.
        if (touch == _finger) release();
    };
    Engine::getInstance()->dispatcher()->add(_touchListener, this);
    return true;
}

void ComicView::setTouchEnabled(bool enabled) { _touchListener->setEnabled(enabled); }

// Splits the address at its last slash and encodes both parts: "a/b.png" becomes the encoded "a"
// as folder and the encoded "b.png" as file. Without a slash, or with nothing after it, the hash
// of the whole address is the name.
std::string ComicView::makePath(const std::string& url) const {
    const auto encoded = [](const std::string& text) { return base64Encode(text.data(), text.size()); };
    const size_t slash = url.rfind('/');
    if (slash == std::string::npos || slash + 1 == url.size())
        return _attribute->cacheDirectory + std::to_string(std::hash<std::string>()(url));
    const std::string folder = slash > 0 ? encoded(url.substr(0, slash)) + "/" : "";
    return _attribute->cacheDirectory + folder + encoded(url.substr(slash + 1));
}

void ComicView::setContentSize(const Size& size) {
    SceneNode::setContentSize(size);
    // Length of a page along the direction of turning; offsets, turn distances and edges are all
    // measured against it, so it must follow each change of size.
    _pageSize = isHorizontal() ? size.width : size.height;
}

void ComicView::onEnter() {
    SceneNode::onEnter();
    startUpdate();
    // Entering again keeps the page. Whoever sets a page before the first entry must give a size
    // too, as both steps below are then passed over.
    if (_currentPage >= 0) return;
    if (getContentSize() == Size()) {
        const Size room = getParent() ? getParent()->getContentSize() : Size();
        setContentSize(room == Size() ? Engine::getInstance()->windowSize() : room);
    }
    setPage(0);
}

// --- Pages.

bool ComicView::isNear(int page) const { return std::abs(page - _currentPage) <= _attribute->cacheRange; }

void ComicView::setPage(int page) {
    // The lower bound comes last, so that a comic without pages ends at page 0 and not at -1.
    page = std::max(std::min(page, getPageCount() - 1), 0);
    if (page == _currentPage) return;
    _currentPage = page;
    // Other pages keep the offset, so that a turn under way glides on; at either end a leftover
    // target would lead beyond the comic.
    if (page == 0 || isLastPage()) _offset = _targetOffset = 0;

    // Frees only the textures. The bytes stay, so a page that comes near again is decoded without
    // a download.
    for (int i = 0; i < getPageCount(); ++i)
        if (!isNear(i)) _pages[i].texture = nullptr;
    for (PageView& view : _views) {
        const int index = _currentPage + view.relativePosition;
        // Places before the first or after the last page get -1 and show nothing.
        view.index = index >= 0 && index < getPageCount() ? index : -1;
        updatePage(view);
        if (view.index >= 0) prepare(view.index);
    }
    // The handler already finds the new page number and the views assigned to it.
    call(_attribute->onPageChanged, this);
    updateSpritePosition();
}

// Shows the page, or the placeholder as long as there is none.
void ComicView::updatePage(PageView& view) {
    Texture* const texture = view.index >= 0 ? _pages[view.index].texture.get() : nullptr;
    view.sprite->setVisible(texture != nullptr);
    view.sprite->setTexture(texture);
    view.placeholder->setVisible(view.index >= 0 && !texture);
    if (texture) {
        const Size size = texture->size(), &room = getContentSize();
        view.sprite->setTextureRect({{}, size});
        // Fits the whole picture in: one of 1280 x 1600 in a room of 640 x 960 gives 0.5 and 0.6,
        // takes 0.5 and shows as 640 x 800.
        view.sprite->setScale(std::min(room.width / size.width, room.height / size.height));
    } else if (view.index >= 0 && _attribute->createLoadingNode && !view.placeholder->getChildByTag(LOADING_TAG)) {
        // Made at the first need and then kept in the placeholder, where the tag finds it. If the
        // function gives null, it is asked again next time.
        if (SceneNode* const loading = call(_attribute->createLoadingNode)) view.placeholder->addChild(loading, 0, LOADING_TAG);
    }
}

void ComicView::updateSpritePosition() {
    const Size& size = getContentSize();
    for (const PageView& view : _views) {
        // With pages of 320 points and no offset, the next page lies at -320; an offset of 320
        // brings it to the middle.
        const float distance = _offset - float(view.relativePosition) * _pageSize;
        const Vec2 place = Vec2(size.width, size.height) / 2 + (isHorizontal() ? Vec2(distance, 0) : Vec2(0, distance));
        view.sprite->setPosition(place);
        view.placeholder->setPosition(place);
    }
}

void ComicView::prepare(int index) {
    PageData& page = _pages[index];
    // Does nothing while a page is ready or on its way, so it may be called on each page change.
    // `requested` also covers the wait for a retry.
    if (page.texture || page.requested || page.decoding) return;
    if (page.data.empty()) {
        page.requested = true;
        startDownload(index);
        return;
    }
    page.decoding = true;
    _decoder->decode(index, page.data);
}

void ComicView::startDownload(int page) {
    const auto request = RefPtr<HttpRequest>::adopt(new HttpRequest);
    request->url = _attribute->pageUrls[page];
    // The answer may come after the view has gone, hence the weak pointer. A failed request hands
    // on an empty vector, so that `downloaded` judges by the bytes alone.
    request->callback = [view = WeakPtr<ComicView>(this), page](HttpClient*, HttpResponse* response) {
        if (view) view->downloaded(page, response->success ? std::move(response->body) : std::vector<uint8_t>());
    };
    HttpClient::getInstance()->send(request);
}

void ComicView::downloaded(int index, std::vector<uint8_t> data) {
    // `requested` stays true here, which keeps `prepare` from starting a second download beside
    // the retry.
    if (Image::detect(data.data(), data.size()) == Image::Kind::Unknown) return retryLater(index);
    PageData& page = _pages[index];
    page.data = std::move(data);
    page.requested = false;
    // A page the reader has left keeps its bytes and is decoded when it comes near again.
    if (isNear(index)) prepare(index);
}

void ComicView::retryLater(int page) {
    // Only the first failure starts the clock; later ones join it. If page 4 fails now and page 5
    // two seconds later, both are tried again a second after that.
    if (_retryPages.empty()) _retryTimer = RETRY_SECONDS;
    _retryPages.push_back(page);
}

void ComicView::retry(float seconds) {
    if (_retryPages.empty()) return;
    _retryTimer -= seconds;
    if (_retryTimer > 0) return;
    // The list is emptied before the downloads start, so a page that fails again goes into a fresh
    // list and not into the one being walked.
    for (const int page : std::exchange(_retryPages, {})) startDownload(page);
}

void ComicView::takeDecodedPages() {
    for (const auto& [index, image] : _decoder->takeResults()) {
        PageData& page = _pages[index];
        page.decoding = false;
        if (!image) {
            // Bytes that looked like a picture but couldn't be decoded are thrown away, and the
            // page waits for a new download as after a failed one.
            page.data.clear();
            page.requested = true;
            retryLater(index);
            continue;
        }
        // The reader may have gone on meanwhile.
        if (!isNear(index)) continue;
        page.texture = Texture::create(*image, PixelFormat::RGB888);
        for (PageView& view : _views)
            if (view.index == index) updatePage(view);
    }
}

void ComicView::PageData::flipData() {
    constexpr size_t FLIPPED_BYTES = 8;
    if (data.size() < FLIPPED_BYTES) return;
    for (size_t i = 0; i < FLIPPED_BYTES; ++i) data[i] = uint8_t(~data[i]);
}

// --- Touches.

bool ComicView::touchBegan(Touch* touch) {
    const Vec2 point = toLocal(touch->location());
    // Follows one finger at a time; a second is refused until the first is let go.
    if (_finger || !Rect({}, getContentSize()).contains(point)) return false;
    _finger = touch;
    _lastPlace = along(point);
    _movedDistance = _touchTime = _velocity = 0;
    // Touching stops a page that is running out. A snap goes on, and `touchMoved` leaves the
    // offset alone meanwhile.
    _inertia = false;
    return true;
}

void ComicView::touchMoved(Touch* touch) {
    if (touch != _finger) return;
    const float place = along(toLocal(touch->location()));
    // The way since the last move is also the speed at which a thrown page starts. Positive values
    // lead to the next page.
    _velocity = place - std::exchange(_lastPlace, place);
    _movedDistance += _velocity;
    const float turnDistance = _attribute->dragTurnRatio * _pageSize;
    // At a ratio of 0.2 and pages of 320 points, the page turns once the finger is more than 64
    // points away. The finger is then forgotten, so its later moves and its end are ignored.
    if (turnDistance > 0 && std::abs(_movedDistance) > turnDistance) release();
    if (_snapping || _touchTime < _attribute->dragDelay) return;
    _offset += _velocity;
    if (isLastPage() && _offset > END_DISTANCE) reachEnd();
}

void ComicView::touchEnded(Touch* touch) {
    if (touch != _finger) return;
    const bool isTap = std::abs(_movedDistance) < TAP_DISTANCE;
    if (!isTap) return release();
    // Brings back what little the page has followed the finger.
    _finger = nullptr;
    // Without paging the row stays where the finger stopped it.
    _snapping = _attribute->paging;
    tapped(along(toLocal(touch->location())));
}

void ComicView::tapped(float place) {
    const float edge = _attribute->tapEdgeWidth;
    // The near edge leads on because the next page lies on that side. With edges of 128 on a page
    // of 320, up to 128 turns forward, from 192 turns back, and between them is the centre. An
    // edge of 0 makes everything centre.
    if (edge > 0 && place <= edge)
        turn(1);
    else if (edge > 0 && place >= _pageSize - edge)
        turn(-1);
    else
        call(_attribute->onTapCenter, this);
}

void ComicView::turn(int pages) {
    if (pages > 0 && isLastPage()) return reachEnd();
    if (pages < 0 && _currentPage == 0) return;
    if (_attribute->paging) {
        // Added, not assigned, so that quick taps add up: two of them ask for two pages, which
        // `update` turns one after the other.
        _targetOffset += float(pages) * _pageSize;
        _snapping = true;
        return;
    }
    setPage(_currentPage + pages);
    _offset = 0;
}

// The handler is taken out before it is called. It therefore runs once, however often a drag comes
// by, and may set its own successor with `awaitEnd`.
void ComicView::reachEnd() { call(std::exchange(_attribute->onReachEnd, nullptr), this); }

// The finger lets go of the page, which turns, falls back or runs out.
void ComicView::release() {
    _finger = nullptr;
    if (!_attribute->paging) {
        _inertia = true;
        return;
    }
    // With a ratio of 0.05 and pages of 320 points, 16 points or less let the page fall back. At
    // either end no branch applies and the target stays as it is.
    if (std::abs(_movedDistance) <= _attribute->pageTurnRatio * _pageSize)
        _targetOffset = 0;
    else if (_movedDistance > 0 && !isLastPage())
        _targetOffset += _pageSize;
    else if (_movedDistance < 0 && _currentPage > 0)
        _targetOffset -= _pageSize;
    _movedDistance = 0;
    _snapping = true;
}

// --- Frames.

void ComicView::update(float seconds) {
    // A long frame counts as a normal one, so that the page doesn't leap after a stall.
    seconds = std::min(seconds, Engine::getInstance()->getFrameInterval());
    if (_finger) _touchTime += seconds;
    retry(seconds);

    // Nobody goes on past a page that can't be read yet.
    if (_currentPage < getPageCount() && !_pages[_currentPage].texture) {
        _targetOffset = std::min(_targetOffset, 0.f);
        _offset = std::min(_offset, 0.f);
    }
    if (_snapping)
        snap(seconds);
    else if (_inertia)
        runOut(seconds);

    if (_pageSize > 0 && (!_attribute->paging || !_finger)) {
        // Under paging this waits until the finger is off. At most one page is turned in a frame;
        // the rest stays in the offset for the next.
        const int pages = _offset >= _pageSize ? 1 : _offset <= -_pageSize ? -1 : 0;
        if (pages != 0) {
            // Moves the origin along with the page, so nothing jumps: at an offset of 330 with
            // pages of 320, the next page stands at 10, and as the present page with offset 10 it
            // still does. This precedes `setPage`, which may set both values to 0.
            _offset -= float(pages) * _pageSize;
            _targetOffset -= float(pages) * _pageSize;
            setPage(_currentPage + pages);
        }
        // Free scrolling has no target to fall back to, so it is stopped at the first and last
        // page here.
        if (!_attribute->paging && _currentPage == 0) _offset = std::max(_offset, 0.f);
        if (!_attribute->paging && isLastPage()) _offset = std::min(_offset, 0.f);
    }
    takeDecodedPages();
    updateSpritePosition();
}

void ComicView::snap(float seconds) {
    const float way = _targetOffset - _offset, smallest = _attribute->snapMinStep;
    if (std::abs(way) <= smallest) {
        _offset = _targetOffset;
        _snapping = false;
        return;
    }
    // Fast at first, then slower: at speed 8 and 60 frames a second, 320 points left give a step
    // of about 43, and 60 left would give 8, raised to the smallest step of 10. The step is held
    // to the way left, so it can't overshoot.
    const float step = std::max(seconds * _attribute->snapSpeed * std::abs(way), smallest);
    _offset += std::copysign(std::min(step, std::abs(way)), way);
}

void ComicView::runOut(float seconds) {
    _velocity = std::clamp(_velocity, -FASTEST, FASTEST);
    _offset += _velocity;
    // Held to the present speed, so that braking can't turn the page around. At 100 and 60 frames
    // a second, a speed of 50 loses about 1.7 a frame and runs out in some 30 frames.
    const float loss = std::min(seconds * _attribute->inertiaDeceleration, std::abs(_velocity));
    _velocity -= std::copysign(loss, _velocity);
    if (std::abs(_velocity) < SLOWEST) _inertia = false;
}

}  // namespace talvek
