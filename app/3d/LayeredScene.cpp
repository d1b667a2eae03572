/*
 * Builds a scene out of stacked layers, each with a camera of its own. Background and 3D layer are
 * drawn into a shared off-screen buffer, the bloom layer makes a smaller picture from it, and the
 * UI layer shows both on the window beneath the 2D parts. `activate3dLayer` sets this up once;
 * until then the scene takes children like a plain one, afterwards they go to the UI layer. Fog,
 * light and bloom come from the shared graphics parameters, which are loaded again whenever the
 * scene is entered, first for the scene and then for its background model.
 */
#include "app/3d/LayeredScene.h"

#include <algorithm>
#include <cstdlib>
#include <memory>

#include "app/AppData.h"
#include "app/parameter/Graphics.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "engine/draw/FrameBuffer.h"
#include "engine/draw/ShaderProgram.h"
#include "engine/draw/Sprite.h"
#include "engine/file/FileUtils.h"
#include "engine/host/GlView.h"
#include "engine/model/Light.h"
#include "engine/model/Mesh.h"
#include "engine/model/Motion.h"
#include "engine/model/MotionAction.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/Singleton.h"
#include "lib/cc/graphics/CachedGLProgram.h"
#include "lib/cc/graphics/EffectSprite3D.h"
#include "lib/cc/graphics/MultiCamera.h"

namespace talvek::scene {

using parameter::Graphics;

// Its whole subtree is seen by the layer's own camera, whenever a node was added.
class SceneLayer : public SceneNode {
public:
    void visit(Renderer* renderer, const Mat4& parentTransform, unsigned flags) override {
        // Setting the mask again passes it on to children that were added since the last visit. It
        // has to happen before they are visited.
        setCameraMask(getCameraMask());
        SceneNode::visit(renderer, parentTransform, flags);
    }
};

namespace {

constexpr auto SETTINGS_FOLDER = "3d/sceneconfig/";
constexpr auto USUAL_SETTINGS = "3d/sceneconfig/Default.bin";
constexpr auto KEY_FOG = "LayeredScene::updateFog";
constexpr float PERSPECTIVE_NEAR = 50, PERSPECTIVE_FAR = 40000;
constexpr float FLAT_NEAR = 5, FLAT_FAR = 10000;
constexpr int BEHIND_MODELS = -1;
// A global z: the picture of the stage lies below even those 2D parts that have a negative one.
constexpr float BELOW_ALL_PARTS = -100;
// Holds for models that have no "fogType" property.
constexpr int USUAL_FOG_MODE = 2;

// What all stages are drawn into. Larger ones cost more than they show.
struct FrameBuffers {
    static constexpr float MAX_WIDTH = 1024;
    static constexpr float ECONOMY_SCALE = 0.5f, BLOOM_SCALE = 0.5f;

    explicit FrameBuffers(bool isEconomy) : economy(isEconomy) {
        const Engine& engine = *Engine::getInstance();
        const Size pixels = engine.windowPixels();
        const float frameWidth = engine.view() ? engine.view()->frameSize().width : pixels.width;
        // A window of 1280 x 720 pixels gives a main buffer of 1024 x 576 and a bloom buffer of
        // 512 x 288, with scales of 0.8 and 0.4. Economy halves all of these.
        const float width = std::min(std::max(frameWidth, pixels.width), MAX_WIDTH);
        const Size size = Size(width, width * pixels.height / pixels.width) * (economy ? ECONOMY_SCALE : 1);
        main = FrameBuffer::create(int(size.width), int(size.height), PixelFormat::RGBA8888, true);
        bloom = FrameBuffer::create(int(size.width * BLOOM_SCALE), int(size.height * BLOOM_SCALE), PixelFormat::RGB565, false);
        if (bloom) bloom->setClearColor({0, 0, 0, 0});
        mainScale = size.width / pixels.width;
        bloomScale = mainScale * BLOOM_SCALE;
    }

    // `activate3dLayer` compares this with the current setting and builds new buffers when they
    // differ.
    const bool economy;
    RefPtr<FrameBuffer> main, bloom;
    // Their pixels to the window's.
    float mainScale, bloomScale;
};

// Shared by all scenes, so a clear colour or texture set by one is also what the next one finds.
Singleton<std::unique_ptr<FrameBuffers>> theBuffers;

// Null before the first stage.
std::unique_ptr<FrameBuffers>& buffers() { return *theBuffers.get(); }

// "a/b.c3b" becomes "a/b"; a path without a dot stays whole.
std::string withoutEnding(const std::string& path) { return path.substr(0, path.rfind('.')); }

// The picture of a buffer, as large as the window. Buffers are upside down.
Sprite* createPicture(const RefPtr<FrameBuffer>& buffer, float scale, const Size& area, const BlendMode& blend) {
    Sprite* const sprite = Sprite::createWithTexture(buffer ? buffer->texture() : nullptr);
    sprite->setFlippedY(true);
    // The scale leads from the buffer's pixels to those of the target: 1024 divided by a main
    // scale of 0.8 fills a window 1280 wide.
    sprite->setScale(scale);
    sprite->setPosition(Vec2(area) / 2);
    sprite->setBlend(blend);
    return sprite;
}

Camera* createFlatCamera(const Size& size, float far) {
    Camera* const camera = Camera::create();
    camera->setOrthographic(size.width, size.height, 0, far);
    return camera;
}

// How a further picture of a mesh lies on those below it.
const char* blendFunction(int mode) {
    switch (mode) {
        case 1: return "texModulate";
        case 2: return "texAdditive";
        case 3: return "texSubtract";
        case 4: return "texLuminosity";
        // Any other mode simply covers what is below.
        default: return "texOver";
    }
}

}  // namespace

// The clear colour belongs to the engine, so each new scene resets it to black. `activate3dLayer`
// takes it over for the main buffer, which keeps a colour that was set before.
LayeredScene::LayeredScene() { LayeredScene::setBackgroundColor(Color3B::BLACK); }

LayeredScene::~LayeredScene() = default;

SceneNode* LayeredScene::get3dLayer() const { return _3dLayer; }

SceneNode* LayeredScene::getBackgroundLayer() const { return _backgroundLayer; }

SceneNode* LayeredScene::getUILayer() const { return _uiLayer; }

// --- Layers.

void LayeredScene::activate3dLayer(float fieldOfView, float far) {
    // The UI layer is among the last things created, so its presence means that everything is set
    // up.
    if (_uiLayer) return;
    const bool isEconomy = appData().isEconomyGraphics();
    if (!buffers() || buffers()->economy != isEconomy) buffers() = std::make_unique<FrameBuffers>(isEconomy);
    buffers()->main->setClearColor(Engine::getInstance()->getClearColor());

    // The order of the layers counts, since each gets a higher z than the one before: the bloom
    // reads what the first two have drawn, and the output shows both buffers.
    _backgroundLayer = addLayer(createFlatCamera(getContentSize(), far), buffers()->main);
    _camera = MultiCamera::create();
    _3dLayer = addLayer(_camera, buffers()->main);
    setFOV(fieldOfView);
    addLights();
    addBloom(far);
    addOutput(far);
    // Needs the bloom layer and its overlay, so it comes after both have been created.
    setBloomVisible(!_bloomPath.empty());
    applyLightConfig();
}

SceneLayer* LayeredScene::addLayer(Camera* camera, FrameBuffer* buffer) {
    ++_layerCount;
    auto* const layer = make<SceneLayer>();
    layer->setContentSize(buffer ? buffer->texture()->size() : getContentSize());
    // Called on the base class, because the scene's own `addChild` sends children to the UI layer
    // once there is one. The layer's number serves as its z and, shifted, as the flag of its
    // camera.
    Scene::addChild(layer, _layerCount, "");
    camera->setFlag(1u << _layerCount);
    camera->setFrameBuffer(buffer);
    layer->addChild(camera);
    layer->setCameraMask(camera->getFlag());
    return layer;
}

void LayeredScene::addLights() {
    _ambientLight = Light::createAmbient({1, 1, 1, 1});
    _3dLayer->addChild(_ambientLight);
    _directionalLight = Light::createDirectional({1, 1, 1, 1});
    // Both lights start out white; `applyLightConfig` gives them their real colours.
    _camera->addChild(_directionalLight);
}

void LayeredScene::addBloom(float far) {
    const Size size = buffers()->bloom->texture()->size();
    // This camera measures in pixels of the bloom buffer, not of the window. The main picture is
    // therefore scaled by bloom scale over main scale, which is one half.
    _bloomLayer = addLayer(createFlatCamera(size, far), buffers()->bloom);
    _bloomSource = createPicture(buffers()->main, buffers()->bloomScale / buffers()->mainScale, size, BlendMode::none);
    // Without a program the main picture is copied as it is.
    if (const auto& program = Graphics::getInstance()->bloom.program) _bloomSource->setShaderState(program->getCachedState());
    _bloomLayer->addChild(_bloomSource);
}

void LayeredScene::addOutput(float far) {
    const Size size = getContentSize();
    // Without a buffer this layer is drawn to the window itself.
    _uiLayer = addLayer(createFlatCamera(size, far), nullptr);
    _output = createPicture(buffers()->main, 1 / buffers()->mainScale, size, BlendMode::none);
    _uiLayer->addChild(_output);
    _bloomOverlay = createPicture(buffers()->bloom, 1 / buffers()->bloomScale, size, BlendMode::additive);
    // The glow's shader has turned it over already.
    _bloomOverlay->setFlippedY(false);
    _uiLayer->addChild(_bloomOverlay);
    for (Sprite* const picture : {_output, _bloomOverlay}) picture->setGlobalZOrder(BELOW_ALL_PARTS);
}

void LayeredScene::setBloomVisible(bool visible) {
    // Before the 3D layer is active there is nothing to switch; `activate3dLayer` catches up on it
    // from `_bloomPath`.
    if (!_bloomLayer) return;
    _bloomLayer->setVisible(visible);
    _bloomOverlay->setVisible(visible);
}

void LayeredScene::setFOV(float degrees) {
    if (!ASSERTED(_camera)) return;
    const Size& size = _3dLayer->getContentSize();
    // Zero or a negative angle chooses a view without perspective, as large as the layer.
    if (degrees > 0)
        _camera->setPerspective(degrees, size.width / size.height, PERSPECTIVE_NEAR, PERSPECTIVE_FAR);
    else
        _camera->setOrthographic(size.width, size.height, FLAT_NEAR, FLAT_FAR);
}

void LayeredScene::addChild(SceneNode* child, int z, int tag) {
    if (_uiLayer)
        _uiLayer->addChild(child, z, tag);
    else
        Scene::addChild(child, z, tag);
}

void LayeredScene::addChild(SceneNode* child, int z, const std::string& name) {
    if (_uiLayer)
        _uiLayer->addChild(child, z, name);
    else
        Scene::addChild(child, z, name);
}

SceneNode* LayeredScene::getChildByTag(int tag) const {
    // Children added before the 3D layer was activated still hang on the scene itself, so both
    // places are searched, the UI layer first.
    SceneNode* const found = _uiLayer ? _uiLayer->getChildByTag(tag) : nullptr;
    return found ? found : Scene::getChildByTag(tag);
}

SceneNode* LayeredScene::getChildByName(const std::string& name) const {
    SceneNode* const found = _uiLayer ? _uiLayer->getChildByName(name) : nullptr;
    return found ? found : Scene::getChildByName(name);
}

// --- Background.

void LayeredScene::setBackgroundColor(const Color3B& color) {
    Engine::getInstance()->setClearColor(Color4F(color));
    // An active stage is cleared by its buffer's own colour, so the engine's alone would not show
    // there.
    if (buffers() && buffers()->main) buffers()->main->setClearColor(Color4F(color));
}

void LayeredScene::createBackground(const std::string& picture) {
    if (!ASSERTED(_backgroundLayer)) return;
    Sprite* const sprite = Sprite::create(picture);
    sprite->setPosition(Vec2(getContentSize()) / 2);
    // Each call adds another picture; the earlier ones stay.
    _backgroundLayer->addChild(sprite);
}

void LayeredScene::setBackgroundModel(const std::string& path) {
    if (!ASSERTED(_3dLayer)) return;
    // The same model is kept and only shown again, but its settings are applied anew, as others
    // may have been loaded since.
    if (_backgroundModel && _backgroundModel->getModelPath() == path) {
        _backgroundModel->setVisible(true);
        return applyModelSettings(path);
    }
    if (_backgroundModel) _backgroundModel->removeFromParent();
    _backgroundModel = nullptr;
    // These belong to the meshes of the old model. The callback below fills the list again, and
    // `updateFog` finds it empty if there is no new model.
    _backgroundShaders.clear();
    if (path.empty()) return;

    _backgroundModel = EffectSprite3D::createWithAttribsCallback(path, [this](EffectSprite3D* model, Mesh* mesh) {
        ShaderState* const shader = chooseShader(model, mesh);
        _backgroundShaders.emplace_back(shader);
        // May be null if no program could be made; `updateFog` skips such entries.
        return shader;
    });
    if (!_backgroundModel) return;
    _3dLayer->addChild(_backgroundModel, BEHIND_MODELS);
    // For "a/b.c3b" this is "a/b_anim.c3b". The file is optional, and without it the model stands
    // still.
    const std::string motionPath = withoutEnding(path) + "_anim.c3b";
    if (FileUtils::fileExists(motionPath))
        if (Motion* const motion = Motion::load(motionPath))
            _backgroundModel->runAction(Repeat::create(MotionAction::create(motion)));
    schedule([this](float) { updateFog(); }, KEY_FOG);
    applyModelSettings(path);
    // Once right away, after the settings are loaded, so that the fog does not wait for the first
    // scheduled update.
    updateFog();
}

bool LayeredScene::hasBackgroundBloom() const {
    return _backgroundModel && FileUtils::fileExists(withoutEnding(_backgroundModel->getModelPath()) + ".ban");
}

// What the names of its meshes and its properties say.
ShaderState* LayeredScene::chooseShader(EffectSprite3D* model, Mesh* mesh) {
    // The property replaces the usual mode, and "NOFOG" in the mesh's name beats both because it
    // is checked last. A value that is not a number becomes 0, just like "NOFOG".
    int fogMode = USUAL_FOG_MODE;
    model->callProperty("fogType", [&fogMode](const std::vector<std::string>& row) {
        if (row.size() > 1) fogMode = std::atoi(row[1].c_str());
    });
    // The marks may stand anywhere in the name and can be combined, but must be in capitals.
    const auto isNamed = [mesh](const char* part) { return mesh->name().find(part) != std::string::npos; };
    if (isNamed("ADD")) mesh->setBlend(BlendMode::additive);
    if (isNamed("NOSORT")) mesh->setSorted(false);
    if (isNamed("NOFOG")) fogMode = 0;

    // A mesh with normals and a second picture of mode 1 gets "BLEND_TEX2 texModulate;FOG_MODE
    // 2;WITH_NORMAL;". Water ignores further pictures.
    std::string defines;
    const bool isWater = isNamed("WATER");
    if (!isWater && mesh->stageCount() > 1) defines += format("BLEND_TEX2 %s;", blendFunction(mesh->stageMode(1)));
    if (!isWater && mesh->stageCount() > 2) defines += format("BLEND_TEX3 %s;", blendFunction(mesh->stageMode(2)));
    defines += format("FOG_MODE %d;", fogMode);
    if (mesh->has("a_normal")) defines += "WITH_NORMAL;";
    if (mesh->has("a_color")) defines += "WITH_VCOLOR;";
    auto* const program = CachedGLProgram::createCacheWithFilenames(isWater ? "shader/water.vert" : "shader/bg.vert",
                                                                    isWater ? "shader/water.frag" : "shader/bg.frag", defines);
    return program ? program->getCachedState() : nullptr;
}

void LayeredScene::updateFog() {
    // Read afresh on each call, so that changed parameters reach shaders that already exist.
    const Graphics::FogConfig& fog = Graphics::getInstance()->fog;
    for (const auto& shader : _backgroundShaders) {
        if (!shader) continue;
        shader->set("u_fogStart", fog.start);
        shader->set("u_fogEnd", fog.end);
        shader->set("u_fogPower", fog.power);
        shader->set("u_fogColor", fog.color);
    }
}

void LayeredScene::applyModelSettings(const std::string& modelPath) {
    const std::string base = withoutEnding(modelPath);
    // Each file next to the model replaces only its own path: with just a ".bin", the bloom stays
    // that of the scene.
    const bool hasSettings = FileUtils::fileExists(base + ".bin");
    const bool hasBloom = FileUtils::fileExists(base + ".ban");
    if (hasSettings) _graphicsPath = base + ".bin";
    if (hasBloom) _bloomPath = base + ".ban";
    if (hasSettings || hasBloom) reloadGraphicsParameter();
}

// --- Look.

void LayeredScene::loadSceneGraphicsParameter(const std::string& path) {
    // Only chooses the paths; `reloadGraphicsParameter` reads them. A scene named "Battle" looks
    // for "3d/sceneconfig/Battle.bin" and falls back to the usual settings. Bloom has no fallback:
    // an empty path means none, and a given `path` does not affect it.
    const std::string own = SETTINGS_FOLDER + getName();
    _graphicsPath = path.empty() ? own + ".bin" : path;
    if (!FileUtils::fileExists(_graphicsPath)) _graphicsPath = USUAL_SETTINGS;
    _bloomPath = own + ".ban";
    if (!FileUtils::fileExists(_bloomPath)) _bloomPath.clear();
}

void LayeredScene::reloadGraphicsParameter() {
    Graphics& graphics = *Graphics::getInstance();
    if (!_graphicsPath.empty()) {
        graphics.deserialize(_graphicsPath, Graphics::GroupScene);
        // The lights copy their values, so they have to be told after each load. The fog is
        // fetched by `updateFog`.
        applyLightConfig();
    }
    if (!_bloomPath.empty()) graphics.deserialize(_bloomPath, Graphics::GroupBloom);
    setBloomVisible(!_bloomPath.empty());
}

void LayeredScene::applyLightConfig() {
    // The lights exist only once the 3D layer is active, which then calls this itself.
    if (!_ambientLight) return;
    const Graphics::LightConfig& light = Graphics::getInstance()->light;
    _ambientLight->setLight(light.ambientColor);
    _directionalLight->setLight(light.directionalColor);
    // It hangs on the camera and turns with it.
    _directionalLight->setRotation3D(light.directionalAngle);
}

void LayeredScene::onEnter() {
    Scene::onEnter();
    // Only now the scene has its name. And scenes share the values: another one may have set its own in between.
    loadSceneGraphicsParameter("");
    reloadGraphicsParameter();
    // Last, because the model's settings take precedence over those of the scene, whose paths have
    // just replaced them.
    if (_backgroundModel) applyModelSettings(_backgroundModel->getModelPath());
}

// --- The drawn stage.

Texture* LayeredScene::getFrameBufferTexture() const { return buffers() ? buffers()->main->texture() : nullptr; }

// Before the first stage there is no buffer, and 1 leaves sizes unchanged.
float LayeredScene::getFrameBufferTextureScale() const { return buffers() ? buffers()->mainScale : 1; }

Texture* LayeredScene::getCapturedTexture() {
    if (!_output) return nullptr;
    // Nothing is copied: the caller gets the texture that was drawn into, and the buffer goes on
    // with a new one of the same size. Buffer, output and bloom source must all change to it
    // together, or they would go on showing the captured picture.
    const RefPtr<Texture> last(buffers()->main->texture());
    const Size pixels = last->size() * Engine::getInstance()->getContentScale();
    const auto next = RefPtr<Texture>(Texture::create(int(pixels.width), int(pixels.height), PixelFormat::RGBA8888));
    buffers()->main->setTexture(next);
    _output->setTexture(next);
    _bloomSource->setTexture(next);
    // The local reference ends with this method. The extra one lasts until the autorelease pool is
    // emptied, so whoever needs the picture longer must retain it.
    last->retain();
    last->autorelease();
    return last;
}

}  // namespace talvek::scene
