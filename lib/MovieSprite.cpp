/*
 * Drives a movie player from the frame updates of a scene node. Starting a movie schedules
 * `update` and takes a reference to the node itself; `update` watches for the end, then either
 * starts the queued movie or gives up both and calls the finished callback. `stop` only tells the
 * player, so the end still passes through `update`, whereas leaving the stage ends everything
 * without that callback. `_playing` means a movie was started and not yet wound up, `_scheduled`
 * that the updates and the reference are held.
 */
#include "lib/MovieSprite.h"

#include <utility>

#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/FastFileIO.h"
#include "lib/FileUtil.h"

namespace talvek {

using namespace kit::movie;

MovieSprite* MovieSprite::create(const std::string& path, bool fromMemory, int bufferingSeconds) {
    MovieSprite* const movie = make<MovieSprite>();
    if (!movie) return nullptr;
    movie->play(path, fromMemory, bufferingSeconds);
    movie->fullscreen();
    return movie;
}

// Makes the player on first use, so loop and volume can be set before any movie. Const methods
// can't make one and ask `getPlayer()`, which may be null.
Player& MovieSprite::player() {
    if (!getPlayer()) setPlayer(std::make_unique<Player>());
    return *getPlayer();
}

// --- Playing

void MovieSprite::play(const std::string& path, bool fromMemory, int bufferingSeconds) {
    if (path.empty()) return;
    if (_playing) {
        // The player must end the running movie first; `update` then starts the queued one. Only
        // the path is kept, so it plays from its file with default buffering, and of several calls
        // the last wins.
        player().stop();
        _queuedPath = path;
        return;
    }
    if (bufferingSeconds > 1) criManaPlayer_SetBufferingTime(&player(), static_cast<float>(bufferingSeconds));
    const std::string file = FileUtil::applyBundleAsset(path);
    if (fromMemory && !file.empty()) {
        _bytes = FastFileIO::read(file);
        player().setData(_bytes.bytes(), _bytes.size(), file);
    } else {
        player().setFile(file);
    }
    begin();
}

void MovieSprite::preload(const std::string& path) {
    if (path.empty() || !ASSERTED(!_playing)) return;
    player().setFile(FileUtil::applyBundleAsset(path));
    player().prepare();
}

void MovieSprite::play() {
    if (ASSERTED(!_playing)) begin();
}

void MovieSprite::begin() {
    player().start();
    _playing = true;
    // A queued movie begins while the updates still run. A second `retain` here would have no
    // matching `release`, and the node would never be freed.
    if (std::exchange(_scheduled, true)) return;
    retain();
    startUpdate();
}

void MovieSprite::endUpdates() {
    // Both `update` and `onExit` come here; the flag lets only the first of them give the
    // reference back.
    if (!std::exchange(_scheduled, false)) return;
    stopUpdate();
    // Comes last, since it may destroy this object.
    release();
}

void MovieSprite::stop() {
    if (getPlayer()) getPlayer()->stop();
}

void MovieSprite::setFinishedCallback(Callback callback) {
    ASSERTED(callback);
    _finishedCallback = std::move(callback);
}

bool MovieSprite::isEnded() const {
    if (stopTime > 0 && getPlaybackTime() >= stopTime) return true;
    // The player exists here: only `begin` schedules the updates, and it has made one.
    const int status = getPlayer()->getStatus();
    // Whoever waits for a movie that cannot be shown must go on too.
    return status == Stopped || status == PlayEnd || status == Error;
}

void MovieSprite::update(float) {
    if (!isEnded()) return;
    // `endUpdates` gives up the node's own reference and the callback may drop others; this one
    // keeps the members valid until the method returns.
    const RefPtr<MovieSprite> self(this);
    player().stop();
    _playing = false;
    // Needs `_playing` to be false already, or `play` would just queue the path again. The
    // finished callback waits for the last movie.
    if (!_queuedPath.empty()) return play(std::exchange(_queuedPath, {}), false, 1);
    // Before the callback, which may start the next movie.
    endUpdates();
    call(_finishedCallback, this);
}

void MovieSprite::pause() {
    if (getPlayer()) getPlayer()->setPaused(true);
}

void MovieSprite::resume() {
    if (getPlayer()) getPlayer()->setPaused(false);
}

bool MovieSprite::isPaused() const { return getPlayer() && getPlayer()->isPaused(); }

bool MovieSprite::isPlaying() const { return getPlayer() && getPlayer()->getStatus() == Playing; }

void MovieSprite::setLoop(bool loop) { player().setLoop(loop); }

void MovieSprite::setVolume(float volume) { player().setVolume(volume); }

double MovieSprite::getPlaybackTime() const { return getPlayer() ? getPlayer()->getTime().seconds() : 0; }

// --- Place and touch

Size MovieSprite::getMovieSize() const {
    FrameInfo frame;
    if (!isPlaying() || !getPlayer()->getFrameInfo(frame)) return {};
    return {static_cast<float>(frame.width), static_cast<float>(frame.height)};
}

void MovieSprite::fullscreen() {
    const Size window = Engine::getInstance()->windowSize();
    setContentSize(window);
    setPosition(window.width / 2, window.height / 2);
    setAnchor({0.5f, 0.5f});
}

void MovieSprite::fillTo(const SceneNode* node) {
    const Size size = node->getContentSize();
    setContentSize(size);
    setPosition(size.width / 2, size.height / 2);
    setAnchor({0.5f, 0.5f});
}

void MovieSprite::enableLetterBox(bool enable) {
    if (!enable) {
        if (_letterBox) _letterBox->removeFromParent();
        _letterBox = nullptr;
        return;
    }
    // The box becomes a sibling of the movie, so the movie must have been added to its parent
    // before.
    if (_letterBox || !getParent()) return;
    const Size window = Engine::getInstance()->windowSize(), size = getContentSize();
    // Twice the window, moved back by half the movie: for both at 1280 by 720 it measures 2560 by
    // 1440 and sits at -640, -360. Place and scale are taken once and don't follow later changes.
    _letterBox = ColorLayer::create(Color4B::BLACK, window.width * 2, window.height * 2);
    _letterBox->setPosition(-size.width / 2, -size.height / 2);
    _letterBox->setScale(getScaleX(), getScaleY());
    getParent()->addChild(_letterBox, getLocalZOrder() - 1);
}

bool MovieSprite::isTouched(const Touch* touch) const {
    return _playing && getParent() && boundingBox().contains(getParent()->toLocal(touch->location()));
}

void MovieSprite::setTouchedCallback(Callback callback) {
    if (!ASSERTED(callback) || _touchedCallback) return;
    _touchedCallback = std::move(callback);
    TouchListener* const listener = TouchListener::create();
    listener->setSwallowTouches(true);
    listener->onTouchBegan = [this](Touch* touch, Event*) { return isTouched(touch); };
    listener->onTouchEnded = [this](Touch* touch, Event*) {
        // The callback may remove the movie; this keeps it alive until the call is over.
        const RefPtr<MovieSprite> self(this);
        if (isTouched(touch)) call(_touchedCallback, this);
    };
    Engine::getInstance()->dispatcher()->add(listener, this);
}

// --- Coming and going

void MovieSprite::onEnter() { SceneNode::onEnter(); }

void MovieSprite::onExit() {
    SceneNode::onExit();
    // Clearing `_playing` lets the node start a movie again if it returns to the stage.
    if (std::exchange(_playing, false)) stop();
    endUpdates();
}

}  // namespace talvek
