/*
 * Gives the running scene one of the 3D backgrounds from a fixed table and dresses it in weather.
 * The weather comes from the caller or, in the shorter call, from the rainbow data of the run. The
 * model goes in first, because weather exchanges pictures of the loaded model; a tagged overlay is
 * then added to the scene. Nothing is remembered here: the next call finds the old overlay by its
 * tag and removes it.
 */
#include "app/3d/BackGroundEnvironment.h"

#include <string>
#include <vector>

#include "app/3d/LayeredScene.h"
#include "app/parameter/produce/ThisRun.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/cc/BuilderNode.h"
#include "lib/cc/graphics/EffectSprite3D.h"

namespace talvek {

namespace {

const std::string FOLDER = "3d/models/bg/";
// By `EnviromentType`.
constexpr const char* MODELS[] = {
    "bg_produce1_01/bg_produce1_training.c3b",    "bg_produce1_01/bg_produce1_training.c3b",
    "bg_produce3_01/bg_produce3_01_training.c3b", "bg_produce3_01/bg_produce3_02_training.c3b",
    "bg_produce03/bg_produce03_training.c3b",     "bg_produce03/bg_produce03_training_rainbow.c3b",
    "bg_produce2_01/bg_produce2_training.c3b",
};

// An overlay, and what the names of the pictures that take the place of the usual ones end in.
struct Weather {
    const char* overlay;
    const char* ending;
};
// Both produce1 types load the same model file; only the storm's pictures and overlay tell them
// apart.
constexpr Weather STORM{"Storm", "_storm"};
constexpr Weather TRAINING_WEATHERS[] = {{"Fine", "_red"}, {"Rain", "_blue"}, {"Wind", "_green"}, {"Thunder", "_yellow"}};
const std::vector<const char*> STORM_PICTURES = {"bg_produce1_01/bg_produce01_lightmap_01", "bg_produce1_01/bg_qst01_cloud_01",
                                                 "bg_produce1_01/bg_qst01_sky_01"};
// Without folder, ending and ".png": in wind the sky's "bg_produce03_sky_01.png" gives way to
// "bg_produce03_sky_01_green.png".
const std::vector<const char*> WEATHER_PICTURES = {"bg_produce03/bg_produce03_lightmap", "bg_produce03/bg_produce03_sky_01"};

void showWeather(scene::LayeredScene* scene, const Weather& weather, const std::vector<const char*>& pictures) {
    if (EffectSprite3D* const background = scene->getBackgroundModel())
        for (const char* picture : pictures)
            background->changeTexture(FOLDER + picture + ".png", FOLDER + picture + weather.ending + ".png");
    const std::string layout = std::string("ccbi/parts/backGroundEnviroment/") + weather.overlay + ".ccbi";
    BuilderNode* const overlay = BuilderNode::createFromFile(layout.c_str());
    // The pictures are changed by now, so a missing layout costs only the overlay.
    if (!overlay) return;
    overlay->setTag(BackGroundEnvironment::OVERLAY_TAG);
    scene->addChild(overlay);
}

// 0 without a run, or in one that has none.
int weatherOfRun() {
    const auto* const rainbow = thisRun::rainbow();
    return rainbow ? rainbow->weather : 0;
}

}  // namespace

void BackGroundEnvironment::setBackGroundByEnviroment(EnviromentType type) { setBackGroundByEnviroment(type, weatherOfRun()); }

void BackGroundEnvironment::setBackGroundByEnviroment(EnviromentType type, int weather) {
    auto* const scene = dynamic_cast<scene::LayeredScene*>(Engine::getInstance()->runningScene());
    // A negative type turns into a huge size_t, so one comparison guards both ends of the table.
    if (!ASSERTED(scene) || !ASSERTED(size_t(type) < std::size(MODELS))) return;
    // The same model again would keep the pictures of the weather before.
    scene->setBackgroundModel("");
    scene->setBackgroundModel(FOLDER + MODELS[type]);
    if (SceneNode* const overlay = scene->getChildByTag(OVERLAY_TAG)) overlay->removeFromParent();
    if (type == EnvProduce1Storm) showWeather(scene, STORM, STORM_PICTURES);
    // Weather counts from 1, the table from 0: 2 takes entry 1, "Rain" with "_blue", while 0 or 5
    // leaves the usual pictures.
    const bool hasWeather = weather >= 1 && weather <= int(std::size(TRAINING_WEATHERS));
    if (type == EnvProduce3Weather && hasWeather && scene->getBackgroundModel())
        showWeather(scene, TRAINING_WEATHERS[weather - 1], WEATHER_PICTURES);
}

}  // namespace talvek
