#include "engine/kit/Movie.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Text.h"
#include "engine/draw/ShaderProgram.h"
#include "engine/draw/TextureCache.h"
#include "engine/kit/Kit.h"
#include "engine/kit/StandInFile.h"

namespace engine::kit::movie {

namespace {
constexpr int64_t TIME_UNIT = 1000000;
// Frames add up to a movie's length only roughly.
constexpr double ROUNDING = 1e-4;
constexpr Color3B PLACE_HOLDER(40, 40, 40);

struct Kit {
    std::vector<Player*> players;
    bool paused = false;
};

// Never destroyed: players may outlive whatever dies at the process's end.
Kit& theKit() {
    static auto* const kit = [] {
        onAdvance([](float seconds) {
            if (theKit().paused) return;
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
    players.erase(std::find(players.begin(), players.end(), this));
}

void Player::setFile(const std::string& path) {
    _path = path;
    _data = nullptr;
}

void Player::setData(const void* bytes, size_t size, const std::string& path) {
    _path = path;
    _data = std::make_unique<Content>(read(readStandIn(bytes, size)));
}

Player::Content Player::read(const Lines& lines) {
    if (lines.size() != 1 || lines[0].size() != 3) return {};
    const auto number = [&](int i) { return exactReal(lines[0][i]); };
    return {{static_cast<int>(number(0)), static_cast<int>(number(1))}, std::max(0.0, number(2))};
}

void Player::prepare() { log("movie prepare " + _path); }

void Player::start() {
    _content = _data ? *_data : read(readStandIn(_path));
    _time = 0;
    _hasFrame = false;
    _status = _content.seconds > 0 ? Playing : Error;
    log((_status == Playing ? "movie start " : "movie missing ") + _path);
}

void Player::stop() {
    if (_status != Stopped) log("movie stop " + _path);
    _status = Stopped;
    _time = 0;
    _hasFrame = _paused = false;
}

void Player::setPaused(bool paused) {
    if (paused != _paused) log((paused ? "movie pause " : "movie resume ") + _path);
    _paused = paused;
}

void Player::advance(float seconds) {
    if (_status != Playing) return;
    _hasFrame = true;
    if (_paused) return;
    _time += seconds;
    if (_time < _content.seconds - ROUNDING) return;
    if (_loop) {
        _time = std::fmod(std::max(0.0, _time - _content.seconds), _content.seconds);
        return;
    }
    _time = _content.seconds;
    _status = PlayEnd;
    log("movie end " + _path);
}

Time Player::getTime() const { return {std::llround(_time * TIME_UNIT), TIME_UNIT}; }

bool Player::getFrameInfo(FrameInfo& info) const {
    if (_hasFrame) info = _content.frame;
    return _hasFrame;
}

void criManaPlayer_SetBufferingTime(Player*, float seconds) { log(format("movie buffer %.0f s", seconds)); }

void criMana_SetAllPauseFlag(bool paused) {
    theKit().paused = paused;
    log(paused ? "movie pause all" : "movie resume all");
}

FrameSprite* FrameSprite::create() { return make<FrameSprite>(); }

// Looked up once a movie: the cache tries the file itself each time.
Texture* FrameSprite::tile() {
    if (_tilePath != _player->path()) {
        _tilePath = _player->path();
        _tile = TextureCache::hasStandIns() ? TextureCache::load(_tilePath) : nullptr;
    }
    return _tile;
}

void FrameSprite::draw(Renderer* renderer, const Mat4& transform, unsigned) {
    FrameInfo info;
    if (!_player || !_player->getFrameInfo(info)) return;
    Texture* const frame = tile();
    const Color4B color(frame ? shownColor() : PLACE_HOLDER, shownOpacity());
    const Size size = getContentSize();
    const Quad quad{{{0, 0, 0}, color, {0, 1}},
                    {{size.width, 0, 0}, color, {1, 1}},
                    {{0, size.height, 0}, color, {0, 0}},
                    {{size.width, size.height, 0}, color, {1, 0}}};
    renderer->addQuads(&quad, 1, transform, frame, frame ? BlendMode::premultiplied : BlendMode::alpha, getGlobalZOrder());
}

}  // namespace engine::kit::movie
