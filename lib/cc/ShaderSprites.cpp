/*
 * Draws sprites with fragment shaders that are read from files. A sprite looks for the program
 * stored under its file's name when it is initialised, and builds and stores one only if there is
 * none. On the return to the foreground it builds its current program again in place.
 * SpriteUVScroll also moves an offset in update and hands it to the shader in draw.
 */
#include "lib/cc/ShaderSprites.h"

#include "engine/draw/ShaderProgram.h"
#include "engine/event/EventDispatcher.h"
#include "engine/file/FileUtils.h"
#include "engine/host/Application.h"
#include "engine/scene/Engine.h"

namespace talvek {

namespace {

// False when it does not work; it then draws nothing.
bool build(ShaderProgram& program, const char* file, ShaderProgram::Kind vertexKind) {
    const std::string text = FileUtils::readText(file);
    if (text.empty() || !program.init(ShaderProgram::vertexText(vertexKind), text) || !program.link()) return false;
    // Must follow the link, since a program's uniforms have no locations before it.
    program.updateUniforms();
    return true;
}

// Whole pictures can be dropped because the texture repeats: 1.25 becomes 0.25, and -1.25 becomes
// -0.25. This keeps the offset small, where a float is precise.
float wrapped(float offset) {
    if (offset > 1) return offset - 1;
    return offset < -1 ? offset + 1 : offset;
}

template <class T>
T* makeWithTexture(Texture* texture) {
    T* const sprite = T::create();
    if (sprite) sprite->setTexture(texture);
    return sprite;
}

}  // namespace

ShaderSprite::ShaderSprite(const char* fragShaderFile) : _file(fragShaderFile) {
    const auto rebuild = [this](Event*) {
        if (getShaderState()) build(*getShaderState()->program(), _file, ShaderProgram::SpriteMvp);
    };
    CustomListener* const listener = CustomListener::create(Application::CAME_TO_FOREGROUND, rebuild);
    Engine::getInstance()->dispatcher()->add(listener, this);
}

bool ShaderSprite::init() {
    if (!Sprite::init()) return false;
    initProgram();
    return true;
}

void ShaderSprite::initProgram() {
    // All sprites of a kind share one program.
    ShaderProgram* program = ShaderProgram::find(_file);
    if (!program) {
        const auto fresh = RefPtr<ShaderProgram>::adopt(new ShaderProgram);
        // A failed build is not stored, so the next sprite of the kind tries again.
        if (!build(*fresh, _file, ShaderProgram::Sprite)) return;
        ShaderProgram::store(_file, fresh);
        program = fresh;
    }
    setProgram(program);
}

SpriteSilhouette* SpriteSilhouette::createWithTexture(Texture* texture) { return makeWithTexture<SpriteSilhouette>(texture); }
SpriteUVScroll* SpriteUVScroll::createWithTexture(Texture* texture) { return makeWithTexture<SpriteUVScroll>(texture); }

void SpriteUVScroll::setTexture(Texture* texture) {
    Sprite::setTexture(texture);
    // Offsets reach past the picture's edge, which needs a texture that repeats. The setting is
    // the texture's own, so other sprites that use the same one get it too.
    if (texture) texture->setRepeat(true);
}

void SpriteUVScroll::onNodeLoaded(SceneNode*, NodeLoader* loader) {
    const VariantMap& properties = loader->customProperties();
    const auto read = [&](const char* name, float& speed) {
        const auto found = properties.find(name);
        // A name that the layout lacks leaves its speed as it was.
        if (found != properties.end()) speed = found->second.asFloat();
    };
    read("u", _uvSpeed.x);
    read("v", _uvSpeed.y);
}

void SpriteUVScroll::onEnter() {
    ShaderSprite::onEnter();
    startUpdate();
}

void SpriteUVScroll::onExit() {
    ShaderSprite::onExit();
    stopUpdate();
}

void SpriteUVScroll::update(float seconds) {
    _uvOffset += _uvSpeed * seconds;
    _uvOffset = {wrapped(_uvOffset.x), wrapped(_uvOffset.y)};
}

void SpriteUVScroll::draw(Renderer* renderer, const Mat4& transform, unsigned flags) {
    if (ShaderState* const state = getShaderState()) {
        state->set("uvOffset", _uvOffset);
        state->set("uvScale", Vec2(getScaleX(), getScaleY()));
    }
    ShaderSprite::draw(renderer, transform, flags);
}

}  // namespace talvek
