#include "engine/kit/Movie.h"

#include <algorithm>
#include <array>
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
// The still picture that stands for every movie: a sky, a sign for "play", and a bar that fills as the time passes.
constexpr Color3B SKY(0x2d, 0x6f, 0x9f), HORIZON(0xdf, 0xf1, 0xfb), SIGN(0xfb, 0xf7, 0xec);
constexpr Color3B BAR(0x24, 0x30, 0x40), BAR_PASSED(0xf5, 0x9b, 0x2f);
// Parts of the movie's shorter side.
constexpr float SIGN_RADIUS = 0.16f, BAR_MARGIN = 0.1f, BAR_HEIGHT = 0.025f;

Quad upright(const Rect& rect, const Color4B& below, const Color4B& above) {
    return {{{rect.minX(), rect.minY(), 0}, below, {0, 1}},
            {{rect.maxX(), rect.minY(), 0}, below, {1, 1}},
            {{rect.minX(), rect.maxY(), 0}, above, {0, 0}},
            {{rect.maxX(), rect.maxY(), 0}, above, {1, 0}}};
}

std::array<Quad, 4> stillPicture(const Size& size, float progress, uint8_t opacity) {
    const float side = std::min(size.width, size.height), radius = side * SIGN_RADIUS, margin = side * BAR_MARGIN;
    const Color4B signColor(SIGN, opacity), barColor(BAR, opacity), passedColor(BAR_PASSED, opacity);
    const Rect signBox(size.width / 2 - radius * 2 / 3, size.height / 2 - radius, radius * 5 / 3, radius * 2);
    Quad sign = upright(signBox, signColor, signColor);
    sign.lowerRight.position.y = sign.upperRight.position.y = signBox.midY();
    const Rect bar(margin, margin, size.width - 2 * margin, side * BAR_HEIGHT);
    return {upright(Rect({}, size), Color4B(HORIZON, opacity), Color4B(SKY, opacity)), sign, upright(bar, barColor, barColor),
            upright(Rect(margin, margin, bar.size.width * progress, bar.size.height), passedColor, passedColor)};
}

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
    if (_status == Error) missing::note("movie", _path);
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

float Player::progress() const { return _content.seconds > 0 ? float(_time / _content.seconds) : 0; }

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
    if (Texture* const frame = tile()) {
        const Color4B color(shownColor(), shownOpacity());
        const Quad quad = upright(Rect({}, getContentSize()), color, color);
        return renderer->addQuads(&quad, 1, transform, frame, BlendMode::premultiplied, getGlobalZOrder());
    }
    const auto quads = stillPicture(getContentSize(), _player->progress(), shownOpacity());
    renderer->addQuads(quads.data(), quads.size(), transform, nullptr, BlendMode::alpha, getGlobalZOrder());
}

}  // namespace engine::kit::movie
