#pragma once

#include <string>
#include <vector>

#include "engine/base/Color.h"
#include "engine/scene/Scene.h"
#include "lib/Names.h"

namespace engine {
class Camera;
class FrameBuffer;
class Light;
class Mesh;
class ShaderState;
class Sprite;
class Texture;
}  // namespace engine

namespace talvek {

class EffectSprite3D;
class MultiCamera;

namespace scene {

class SceneLayer;

// A scene that can have a 3D stage below its 2D parts: a background, models seen by a camera of their own, and a glow
// over what is bright. The stage is drawn into a buffer that all scenes share, smaller than the screen. How it looks
// stands in a file by the scene's name.
class LayeredScene : public Scene {
public:
    LayeredScene();
    ~LayeredScene() override;

    // --- Once, while the scene is built. From then on its children lie above the stage.

    // With a field of view of 0 or less the models are seen without perspective.
    void activate3dLayer(float fieldOfView, float far);
    void setFOV(float degrees);
    MultiCamera* getCamera() const { return _camera; }
    SceneNode* get3dLayer() const;
    SceneNode* getBackgroundLayer() const;
    SceneNode* getUILayer() const;

    // --- What lies behind the models.

    void setBackgroundColor(const Color3B& color);
    void createBackground(const std::string& picture);
    // In place of the one before; "" is none. Settings beside the model's file change the scene's look.
    void setBackgroundModel(const std::string& path);
    EffectSprite3D* getBackgroundModel() const { return _backgroundModel; }
    // Whether a ".ban" beside the model's file makes it glow.
    bool hasBackgroundBloom() const;

    // --- Look. Scenes with lights of their own override `applyLightConfig`.

    // "" is the file by the scene's name, or the usual one.
    void loadSceneGraphicsParameter(const std::string& path);
    void reloadGraphicsParameter();
    virtual void applyLightConfig();
    // Until the settings are read again.
    void setBloomVisible(bool visible);

    // --- The drawn stage. Null without one.

    Texture* getFrameBufferTexture() const;
    // Of the screen's pixels.
    float getFrameBufferTextureScale() const;
    // Keeps the last picture as it is; the stage goes on in a new one.
    Texture* getCapturedTexture();

    using Scene::addChild;
    void addChild(SceneNode* child, int z, int tag) override;
    void addChild(SceneNode* child, int z, const std::string& name) override;
    SceneNode* getChildByTag(int tag) const override;
    SceneNode* getChildByName(const std::string& name) const override;
    using Scene::getChildByName;
    void onEnter() override;

private:
    // Null draws on the screen.
    SceneLayer* addLayer(Camera* camera, FrameBuffer* buffer);
    void addLights();
    void addBloom(float far);
    void addOutput(float far);
    static ShaderState* chooseShader(EffectSprite3D* model, Mesh* mesh);
    void applyModelSettings(const std::string& modelPath);
    void updateFog();

    SceneLayer* _backgroundLayer = nullptr;
    SceneLayer* _3dLayer = nullptr;
    SceneLayer* _bloomLayer = nullptr;
    SceneLayer* _uiLayer = nullptr;
    int _layerCount = 0;
    MultiCamera* _camera = nullptr;
    Light* _ambientLight = nullptr;
    Light* _directionalLight = nullptr;
    Sprite* _output = nullptr;
    Sprite* _bloomSource = nullptr;
    Sprite* _bloomOverlay = nullptr;
    RefPtr<EffectSprite3D> _backgroundModel;
    std::vector<RefPtr<ShaderState>> _backgroundShaders;
    std::string _graphicsPath, _bloomPath;
};

}  // namespace scene

}  // namespace talvek
