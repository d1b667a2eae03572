/*
 * Simulates a swarm of small textured squares and hands the living ones to the renderer in a
 * single call. Named properties are matched against tables of member pointers, which write the
 * values into the settings of the hidden Swarm. On update the particles age, expired ones are
 * erased, the rest move, and then new ones are emitted for the elapsed time. Emission ends with
 * the duration or on request, while those already born live on. Positions are kept relative to
 * where the node stood at birth, and draw brings them into the node's present space.
 */
#include "engine/draw/ParticleNode.h"

#include <algorithm>
#include <cmath>
#include <random>
#include <vector>

#include "engine/base/Text.h"
#include "engine/draw/TextureCache.h"
#include "engine/file/FileUtils.h"

namespace engine {

namespace {

// Compared exactly: a duration of -0.5 is not endless but ends the emission after the first step.
constexpr float ENDLESS = -1;
// Looked for in the value of endSize alone, before its spread is applied.
constexpr float SAME_SIZE = -1;
// Where living particles belong: to the world, or to the node, whose moves they follow.
constexpr int IN_WORLD = 0;

// A value and how far single particles may differ from it.
struct Range {
    float value = 0, spread = 0;
};
struct ColorRange {
    Vec4 value{1, 1, 1, 1}, spread;
};

// What a property list leaves out keeps these values: one second of life, heading straight up at
// 90 degrees, 32 units across.
struct Settings {
    Range life{1}, angle{90}, speed, startSize{32}, endSize{SAME_SIZE}, startSpin, endSpin;
    ColorRange startColor, endColor;
    float max = 100, duration = ENDLESS, rate = 0, radialAccel = 0, tangentialAccel = 0, positionType = IN_WORLD;
    Vec2 gravity, area;
};

// The changes are amounts a second, worked out once at birth, so new settings do not alter how a
// living particle fades, grows or spins. Gravity and the other accelerations are read on every
// move and do reach it.
struct Particle {
    float left;  // seconds to live
    Vec2 position, velocity;
    Vec2 birthplace;  // of the node, in the world
    Vec4 color, colorChange;
    float size, sizeChange;
    float spin, spinChange;
};

// Only base names stand here. The spread of an entry is reached through the same row, after set()
// has cut off "Var".
constexpr struct {
    const char* name;
    Range Settings::*range;
} RANGES[] = {
    {"life", &Settings::life},           {"angle", &Settings::angle},     {"speed", &Settings::speed},
    {"startSize", &Settings::startSize}, {"endSize", &Settings::endSize}, {"startSpin", &Settings::startSpin},
    {"endSpin", &Settings::endSpin},
};
constexpr struct {
    const char* name;
    ColorRange Settings::*range;
} COLORS[] = {{"startColor", &Settings::startColor}, {"endColor", &Settings::endColor}};
// Numbers and pairs have no spread. Their full name is compared, so "rateVar" is unknown.
constexpr struct {
    const char* name;
    float Settings::*number;
} NUMBERS[] = {
    {"max", &Settings::max},
    {"duration", &Settings::duration},
    {"rate", &Settings::rate},
    {"radialAccel", &Settings::radialAccel},
    {"tangentialAccel", &Settings::tangentialAccel},
    {"positionType", &Settings::positionType},
};
constexpr struct {
    const char* name;
    Vec2 Settings::*pair;
} PAIRS[] = {{"gravity", &Settings::gravity}, {"area", &Settings::area}};

Vec2 toPair(const VariantValue& value) {
    const VariantVector& parts = value.asVector();
    return {parts.at(0).asFloat(), parts.at(1).asFloat()};
}

Vec4 toColor(const VariantValue& value) {
    const VariantVector& parts = value.asVector();
    return {parts.at(0).asFloat(), parts.at(1).asFloat(), parts.at(2).asFloat(), parts.at(3).asFloat()};
}

// Two GL factors, or "add" for light on light.
BlendMode toBlend(const VariantValue& value) {
    if (value.textRef() == "add") return BlendMode::additive;
    const VariantVector& parts = value.asVector();
    if (parts.size() < 2) return BlendMode::premultiplied;
    return {unsigned(parts.at(0).asInt()), unsigned(parts.at(1).asInt())};
}

// Rounds to the nearest step: 0.5 gives 128. The clamp is needed because spreads can push a part
// beyond 0 to 1, and such a float must not be converted to a byte.
uint8_t toByte(float part) { return uint8_t(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); }

}  // namespace

struct ParticleNode::Swarm {
    Settings settings;
    RefPtr<Texture> texture;
    BlendMode blend = BlendMode::premultiplied;
    std::vector<Particle> particles;
    // Its own, so that what is only looked at does not change the game's chances.
    std::minstd_rand random;
    float elapsed = 0, untilNext = 0;
    bool emitting = true;
    bool removesNode = false;

    // A life of 1 with a spread of 0.5 gives 0.5 to 1.5 seconds.
    float pick(const Range& range) { return range.value + range.spread * either(); }
    Vec4 pick(const ColorRange& range) {
        const Vec4& s = range.spread;
        const Vec4 spread(s.x * either(), s.y * either(), s.z * either(), s.w * either());
        return range.value + spread;
    }
    // From -1 up to, but not including, 1. The generator starts from its default seed, so swarms
    // with equal settings and equal time steps get the same picks.
    float either() { return std::uniform_real_distribution<float>(-1, 1)(random); }

    void emit(const Vec2& birthplace);
    void emitFor(float seconds, const Vec2& birthplace);
    void move(Particle& particle, float seconds) const;
};

void ParticleNode::Swarm::emit(const Vec2& birthplace) {
    Particle p;
    // The lower limit also protects the divisions by p.left below.
    p.left = std::max(pick(settings.life), 0.001f);
    p.birthplace = birthplace;
    p.position = {settings.area.x * either(), settings.area.y * either()};
    const float angle = toRadians(pick(settings.angle));
    p.velocity = Vec2(std::cos(angle), std::sin(angle)) * pick(settings.speed);
    p.color = pick(settings.startColor);
    // Reaches the picked end colour just as life runs out: from 1 to 0 in 2 seconds is -0.5 a
    // second.
    p.colorChange = (pick(settings.endColor) - p.color) / p.left;
    p.size = std::max(pick(settings.startSize), 0.f);
    p.sizeChange = settings.endSize.value == SAME_SIZE ? 0 : (std::max(pick(settings.endSize), 0.f) - p.size) / p.left;
    p.spin = pick(settings.startSpin);
    p.spinChange = (pick(settings.endSpin) - p.spin) / p.left;
    particles.push_back(p);
}

void ParticleNode::Swarm::emitFor(float seconds, const Vec2& birthplace) {
    // Without a rate, births are spaced so that about max particles live at once: 100 with a life
    // of 1 second makes 100 a second.
    const float rate = settings.rate > 0 ? settings.rate : settings.max / std::max(settings.life.value, 0.001f);
    untilNext -= seconds;
    // untilNext carries the remainder from step to step. At 100 a second, a step of 0.016 from 0
    // goes to -0.016, -0.006 and 0.004: two births, and the next one is due in 0.004. A max of 0
    // or less emits nothing.
    while (untilNext <= 0 && particles.size() < size_t(std::max(settings.max, 0.f))) {
        emit(birthplace);
        untilNext += 1 / rate;
    }
    // What found no room is not made up for later.
    untilNext = std::max(untilNext, 0.f);
    // Checked after emitting, so the step that reaches the duration still gets its births in full.
    elapsed += seconds;
    if (settings.duration != ENDLESS && elapsed >= settings.duration) emitting = false;
}

void ParticleNode::Swarm::move(Particle& p, float seconds) const {
    // The position counts from the place of birth of the node, so this points away from the
    // emitter; its left-hand normal drives the tangential pull. Velocity changes first, and the
    // new one moves the particle.
    const Vec2 outward = p.position.normalized();
    const Vec2 along(-outward.y, outward.x);
    p.velocity += (outward * settings.radialAccel + along * settings.tangentialAccel + settings.gravity) * seconds;
    p.position += p.velocity * seconds;
    p.color += p.colorChange * seconds;
    p.size = std::max(p.size + p.sizeChange * seconds, 0.f);
    p.spin += p.spinChange * seconds;
}

ParticleNode* ParticleNode::create() { return make<ParticleNode>(); }

ParticleNode* ParticleNode::create(const std::string& path) {
    const VariantMap properties = FileUtils::readMap(path);
    if (properties.empty()) return nullptr;
    ParticleNode* node = create();
    // An unknown name is only logged; the other properties still take effect.
    for (const auto& [name, value] : properties) {
        if (!node->set(name, value)) logLine("ParticleNode: \"%s\" has an unknown \"%s\"", path.c_str(), name.c_str());
    }
    return node;
}

ParticleNode::ParticleNode() : _swarm(std::make_unique<Swarm>()) { setCascadeOpacity(false); }

ParticleNode::~ParticleNode() = default;

bool ParticleNode::set(const std::string& name, const VariantValue& value) {
    Settings& settings = _swarm->settings;
    // The length check keeps a bare "Var" from being cut down to an empty name.
    const bool isSpread = name.size() > 3 && name.compare(name.size() - 3, 3, "Var") == 0;
    const std::string ranged = isSpread ? name.substr(0, name.size() - 3) : name;
    for (const auto& entry : RANGES) {
        if (ranged != entry.name) continue;
        Range& range = settings.*entry.range;
        (isSpread ? range.spread : range.value) = value.asFloat();
        return true;
    }
    for (const auto& entry : COLORS) {
        if (ranged != entry.name) continue;
        ColorRange& range = settings.*entry.range;
        (isSpread ? range.spread : range.value) = toColor(value);
        return true;
    }
    for (const auto& entry : NUMBERS) {
        if (name != entry.name) continue;
        settings.*entry.number = value.asFloat();
        return true;
    }
    for (const auto& entry : PAIRS) {
        if (name != entry.name) continue;
        settings.*entry.pair = toPair(value);
        return true;
    }
    if (name == "texture")
        _swarm->texture = TextureCache::load(value.asString());
    else if (name == "blend")
        _swarm->blend = toBlend(value);
    else
        return false;
    return true;
}

void ParticleNode::restart() {
    // The random generator runs on, so a second run need not look like the first. Settings and the
    // wish for removal stay as they are.
    _swarm->particles.clear();
    _swarm->elapsed = _swarm->untilNext = 0;
    _swarm->emitting = true;
}

void ParticleNode::stopEmitting() { _swarm->emitting = false; }

void ParticleNode::setRemoveWhenFinished(bool remove) { _swarm->removesNode = remove; }

size_t ParticleNode::particleCount() const { return _swarm->particles.size(); }

void ParticleNode::onEnter() {
    SceneNode::onEnter();
    startUpdate();
}

void ParticleNode::update(float seconds) {
    auto& particles = _swarm->particles;
    // Ageing comes before moving, so the dead are not moved. Births come last: a new particle
    // stays at its start until the next update.
    for (Particle& particle : particles) particle.left -= seconds;
    const auto isDead = [](const Particle& particle) { return particle.left <= 0; };
    particles.erase(std::remove_if(particles.begin(), particles.end(), isDead), particles.end());
    for (Particle& particle : particles) _swarm->move(particle, seconds);
    if (_swarm->emitting) _swarm->emitFor(seconds, toWorld(Vec2()));
    // Has to remain the last step, since leaving the parent may release the last hold on this
    // node.
    if (particles.empty() && !_swarm->emitting && _swarm->removesNode) removeFromParent();
}

void ParticleNode::draw(Renderer* renderer, const Mat4& transform, unsigned) {
    const Color4F tint(Color4B(shownColor(), shownOpacity()));
    if (!_swarm->texture || _swarm->particles.empty() || tint.a == 0) return;
    const bool inWorld = int(_swarm->settings.positionType) == IN_WORLD;
    // Birthplaces in the world are brought back into the node's space, because addQuads applies
    // the transform again. Thus a moving node leaves its older particles behind.
    const Mat4 toNode = inWorld ? transform.inverted() : Mat4();
    std::vector<Quad> quads;
    quads.reserve(_swarm->particles.size());
    for (const Particle& p : _swarm->particles) {
        const Vec2 middle = p.position + (inWorld ? toNode.transformPoint(p.birthplace) : Vec2());
        // Negated, so a positive spin turns clockwise. The two half sides then span the square
        // round its middle.
        const float angle = toRadians(-p.spin), half = p.size / 2;
        const Vec2 right = Vec2(std::cos(angle), std::sin(angle)) * half, up(-right.y, right.x);
        const Color4B color(toByte(p.color.x * tint.r), toByte(p.color.y * tint.g), toByte(p.color.z * tint.b),
                            toByte(p.color.w * tint.a));
        quads.push_back({{Vec3(middle - right - up), color, {0, 1}},
                         {Vec3(middle + right - up), color, {1, 1}},
                         {Vec3(middle - right + up), color, {0, 0}},
                         {Vec3(middle + right + up), color, {1, 0}}});
    }
    renderer->addQuads(quads.data(), quads.size(), transform, _swarm->texture, _swarm->blend, getGlobalZOrder());
}

}  // namespace engine
