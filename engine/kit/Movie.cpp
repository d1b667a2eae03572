/*
 * Plays a movie from a short description: a frame size, a length, shots made of pictures, and a
 * sound. Each player enters itself in a shared list, and one step registered with the engine's kit
 * moves the time of them all and keeps their sound in line. FrameSprite holds no time of its own:
 * it asks the player for its progress whenever it draws. The source has to be set before the
 * start, and a frame is there only after the first advance that follows.
 */
#include "engine/kit/Movie.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Text.h"
#include "engine/draw/ShaderProgram.h"
#include "engine/draw/TextureCache.h"
#include "engine/file/Missing.h"
#include "engine/kit/Kit.h"
#include "engine/kit/StandInFile.h"

namespace engine::kit::movie {

namespace {
constexpr int64_t TIME_UNIT = 1000000;
// Frames add up to a movie's length only roughly.
constexpr double ROUNDING = 1e-4;
// As high as the game's music, which a movie's sound takes the place of.
constexpr int SOUND_PRIORITY = 100;
// The part of a shot's time in which the next one comes through, and how much closer the camera gets meanwhile.
constexpr float DISSOLVE = 0.15f, BACKDROP_ZOOM = 0.08f, FIGURE_ZOOM = 0.06f;
// The part of the frame's height and of their share of its width that figures may fill.
constexpr float FIGURE_ROOM = 0.86f;

// `part` of a picture, in its coordinates from 0 to 1, over `rect`.
Quad upright(const Rect& rect, const Rect& part, const Color4B& color) {
    // Pictures count their rows from the top, so the lower edge of the rectangle takes the greater
    // coordinate.
    return {{{rect.minX(), rect.minY(), 0}, color, {part.minX(), part.maxY()}},
            {{rect.maxX(), rect.minY(), 0}, color, {part.maxX(), part.maxY()}},
            {{rect.minX(), rect.maxY(), 0}, color, {part.minX(), part.minY()}},
            {{rect.maxX(), rect.maxY(), 0}, color, {part.maxX(), part.minY()}}};
}

Rect around(const Vec2& middle, float width, float height) {
    return {middle.x - width / 2, middle.y - height / 2, width, height};
}

// Covers the frame with the middle of the picture.
Quad backdrop(const Size& frame, const Size& picture, float closeness, const Color4B& color) {
    // The larger ratio leaves no gap. For a frame of 100 by 100 and a picture of 200 by 100 it is
    // 1, and the middle half of the picture's width is shown. Closeness shrinks that part further.
    const float scale = std::max(frame.width / picture.width, frame.height / picture.height) * (1 + BACKDROP_ZOOM * closeness);
    const Rect part = around({0.5f, 0.5f}, frame.width / scale / picture.width, frame.height / scale / picture.height);
    return upright(Rect({}, frame), part, color);
}

Quad figure(const Rect& room, const Size& picture, float closeness, const Color4B& color) {
    // The smaller ratio keeps the whole picture inside; it fills 0.86 of the room at first and
    // 0.92 at the closest.
    const float fitting = std::min(room.size.width / picture.width, room.size.height / picture.height);
    const float scale = fitting * (FIGURE_ROOM + FIGURE_ZOOM * closeness);
    return upright(around({room.midX(), room.midY()}, picture.width * scale, picture.height * scale), Rect(0, 0, 1, 1), color);
}

struct Kit {
    std::vector<Player*> players;
    bool paused = false;
};

// Never destroyed: players may outlive whatever dies at the process's end.
Kit& theKit() {
    static auto* const kit = [] {
        // Registered once, with the first use of the kit. The step itself calls theKit only later,
        // when the static is complete.
        onAdvance([](float seconds) {
            if (theKit().paused) return;
            // Nothing that advance does may create or destroy a player, as that would change the
            // list under this loop.
            for (Player* player : theKit().players) player->advance(seconds);
        });
        return new Kit;
    }();
    return *kit;
}
}  // namespace

Player::Player() { theKit().players.push_back(this); }

Player::~Player() {
    auto& players = theKit().players;
    // The list holds plain addresses, so a player has to leave it before its memory goes.
    players.erase(std::find(players.begin(), players.end(), this));
}

void Player::setFile(const std::string& path) {
    _path = path;
    // Makes the next start read the file. A movie that is already running keeps its content.
    _data = nullptr;
}

void Player::setData(const void* bytes, size_t size, const std::string& path) {
    _path = path;
    // Read at once, so the bytes need not outlive the call. The path then serves only for the
    // journal and the note of a missing movie.
    _data = std::make_unique<Content>(read(readStandIn(bytes, size)));
}

// "WIDTH HEIGHT SECONDS", then lines "shot BACKDROP FIGURE..." and "sound FILE".
Player::Content Player::read(const Lines& lines) {
    // An empty content has no length, which start takes as an error.
    if (lines.empty() || lines[0].size() != 3) return {};
    const auto number = [&](int i) { return exactReal(lines[0][i]); };
    // A negative length becomes 0 and so fails at the start as well.
    Content content{{static_cast<int>(number(0)), static_cast<int>(number(1))}, std::max(0.0, number(2)), {}, {}};
    for (auto line = lines.begin() + 1; line != lines.end(); ++line) {
        if (line->front() == "shot" && line->size() > 1)
            content.shots.emplace_back(line->begin() + 1, line->end());
        else if (line->front() == "sound" && line->size() == 2)
            content.sound.path = line->back();
        else
            return {};
    }
    return content;
}

void Player::prepare() { log("movie prepare " + _path); }

void Player::start() {
    // A copy, so that a new source set during play waits for the next start.
    _content = _data ? *_data : read(readStandIn(_path));
    _time = 0;
    // Nothing is drawn until the first advance. The pause is left as it is: a player paused
    // beforehand starts paused.
    _hasFrame = false;
    _voice = nullptr;
    _status = _content.seconds > 0 ? Playing : Error;
    if (_status == Error) missing::note("movie", _path);
    log((_status == Playing ? "movie start " : "movie missing ") + _path);
}

void Player::stop() {
    if (_status != Stopped) log("movie stop " + _path);
    _status = Stopped;
    _time = 0;
    _hasFrame = _paused = false;
    _voice = nullptr;
}

void Player::setPaused(bool paused) {
    if (paused != _paused) log((paused ? "movie pause " : "movie resume ") + _path);
    // The voice learns of it in the next advance, which updates the sound before it returns for
    // the pause.
    _paused = paused;
}

void Player::updateSpeaker() {
    if (_status != Playing) return;
    // Made on the first update after a start, with the loop setting of that moment; volume and
    // pause are passed on at every update.
    if (!_voice) _voice = std::make_unique<speaker::Voice>(_content.sound, _loop, SOUND_PRIORITY);
    _voice->follow(_volume, _paused || theKit().paused);
}

void Player::advance(float seconds) {
    if (_status != Playing) return;
    updateSpeaker();
    // Set before the pause is looked at, so a player that starts paused still shows its first
    // frame.
    _hasFrame = true;
    if (_paused) return;
    _time += seconds;
    // Many small steps may add up to 2.99995 of 3 seconds; that counts as the end.
    if (_time < _content.seconds - ROUNDING) return;
    if (_loop) {
        // The surplus is kept, so loops do not drift: 3.02 of 3 seconds goes on at 0.02. The lower
        // bound is for a time just short of the length, whose remainder would be negative.
        _time = std::fmod(std::max(0.0, _time - _content.seconds), _content.seconds);
        return;
    }
    // Exactly the length, so progress is 1 and the last shot stays on view.
    _time = _content.seconds;
    _status = PlayEnd;
    _voice = nullptr;
    log("movie end " + _path);
}

Time Player::getTime() const { return {std::llround(_time * TIME_UNIT), TIME_UNIT}; }

float Player::progress() const { return _content.seconds > 0 ? float(_time / _content.seconds) : 0; }

bool Player::getFrameInfo(FrameInfo& info) const {
    if (_hasFrame) info = _content.frame;
    return _hasFrame;
}

void criManaPlayer_SetBufferingTime(Player*, float seconds) { log(format("movie buffer %.0f s", seconds)); }

void criMana_SetAllPauseFlag(bool paused) {
    theKit().paused = paused;
    // While the kit is paused its step advances no player, so the voices have to be told here.
    for (Player* player : theKit().players) player->updateSpeaker();
    log(paused ? "movie pause all" : "movie resume all");
}

FrameSprite* FrameSprite::create() { return make<FrameSprite>(); }

// Looked up once: for a missing picture the cache tries the file each time.
Texture* FrameSprite::picture(const std::string& path) {
    const auto [entry, isNew] = _pictures.try_emplace(path);
    if (isNew) entry->second = TextureCache::load(path);
    return entry->second;
}

void FrameSprite::drawShot(Renderer* renderer, const Mat4& transform, const Shot& shot, float progress, float opacity) {
    const Size frame = getContentSize();
    // The blend mode expects colours multiplied by their alpha, so opacity scales all four
    // channels: half of 255 gives 127.
    const auto dimmed = [&](uint8_t value) { return static_cast<uint8_t>(value * opacity * shownOpacity() / 255); };
    const Color4B color(dimmed(shownColor().r), dimmed(shownColor().g), dimmed(shownColor().b), dimmed(255));
    // There and back, so that a loop of one shot has no jump.
    const bool returns = _player->isLoop() && _player->shots().size() == 1;
    // The cosine gives 0 at both ends and 1 halfway, so the camera is back where it began when the
    // loop closes.
    const float closeness = returns ? (1 - std::cos(2 * static_cast<float>(M_PI) * progress)) / 2 : progress;
    // The first picture is the backdrop; the rest share the width, so two figures in a frame of
    // 900 get 450 each. The lower bound avoids a division by zero for a backdrop alone.
    const float share = frame.width / static_cast<float>(std::max<size_t>(shot.size() - 1, 1));
    for (size_t i = 0; i < shot.size(); ++i) {
        Texture* const texture = picture(shot[i]);
        // A missing figure leaves its room empty; the others keep their places.
        if (!texture) continue;
        const Size size = texture->size();
        const Quad quad = i == 0
                              ? backdrop(frame, size, closeness, color)
                              : figure(Rect(share * static_cast<float>(i - 1), 0, share, frame.height), size, closeness, color);
        renderer->addQuads(&quad, 1, transform, texture, BlendMode::premultiplied, getGlobalZOrder());
    }
}

void FrameSprite::draw(Renderer* renderer, const Mat4& transform, unsigned) {
    FrameInfo info;
    if (!_player || !_player->getFrameInfo(info) || _player->shots().empty()) return;
    const std::vector<Shot>& shots = _player->shots();
    // With 4 shots, a progress of 0.6 gives 2.4: the shot at index 2, 0.4 of the way through.
    const float place = _player->progress() * static_cast<float>(shots.size());
    // At the very end the place equals the number of shots, so the index is held at the last one,
    // whose progress is then 1.
    const size_t index = std::min(static_cast<size_t>(place), shots.size() - 1), next = (index + 1) % shots.size();
    const float progress = place - static_cast<float>(index);
    drawShot(renderer, transform, shots[index], progress, 1);
    // The last shot dissolves into the first only in a loop, and a single shot never into itself.
    const bool hasNext = next != index && (next > 0 || _player->isLoop());
    // At 0.925 of a shot the next one is half visible. It is drawn at its own beginning, so it
    // takes over without a jump in size.
    if (hasNext && progress > 1 - DISSOLVE) drawShot(renderer, transform, shots[next], 0, 1 - (1 - progress) / DISSOLVE);
}

}  // namespace engine::kit::movie
