/*
 * Keeps the settings for light, toon shading, outlines, bloom and fog, and passes those for toon,
 * outline and bloom on to the states of shader programs. The constructor fills in defaults, loads
 * the programs and applies the values. Reading a file overwrites settings by section and applies
 * them again, and writing turns them back into such sections. A changed field does not reach a
 * shader until the matching apply method runs; light and fog have none here.
 */
#include "app/parameter/Graphics.h"

#include "engine/draw/ShaderProgram.h"
#include "engine/file/FileUtils.h"
#include "lib/Cipher.h"
#include "lib/Singleton.h"
#include "lib/cc/graphics/CachedGLProgram.h"
#include "lib/cc/json/Json.h"

namespace talvek::parameter {

namespace {

Singleton<Graphics> theGraphics;

RefPtr<CachedGLProgram> load(const char* vertex, const char* fragment) {
    return CachedGLProgram::createCacheWithFilenames(vertex, fragment);
}

// A null program gives a null state, which the apply methods skip.
ShaderState* stateOf(const RefPtr<CachedGLProgram>& program) { return program ? program->getCachedState() : nullptr; }

// A missing key keeps the present value.
void take(const VariantMap& map, const char* key, float& value) {
    if (map.has(key)) value = map.at(key).asFloat();
}

// A list that is too short is ignored as a whole, so no vector is filled halfway. Numbers past the
// third are dropped.
void take(const VariantValue& list, Vec3& value) {
    const VariantVector& numbers = list.asVector();
    if (numbers.size() >= 3) value = {numbers[0].asFloat(), numbers[1].asFloat(), numbers[2].asFloat()};
}

void take(const VariantValue& list, Color4F& value) {
    const VariantVector& numbers = list.asVector();
    if (numbers.size() >= 4) value = {numbers[0].asFloat(), numbers[1].asFloat(), numbers[2].asFloat(), numbers[3].asFloat()};
}

void readFog(const VariantMap& map, Graphics::FogConfig& fog) {
    take(map, "start", fog.start);
    take(map, "end", fog.end);
    take(map, "power", fog.power);
    take(map.at("color"), fog.color);
}

void readLight(const VariantMap& map, Graphics::LightConfig& light) {
    take(map.at("ambientColor"), light.ambientColor);
    take(map.at("directionalColor"), light.directionalColor);
    take(map.at("directionalAngle"), light.directionalAngle);
}

void readToon(const VariantMap& map, Graphics::ToonConfig& toon) {
    const VariantVector& rates = map.at("rate").asVector();
    const VariantVector& colors = map.at("lightColor").asVector();
    // The lists are read as far as they go: a single rate replaces the first and leaves the second
    // as it was.
    for (size_t i = 0; i < 2; ++i) {
        if (i < rates.size()) toon.rate[i] = rates[i].asFloat();
        if (i < colors.size()) take(colors[i], toon.lightColor[i]);
    }
    // The threshold stands in a list of its own, of which only the first number counts.
    const VariantVector& threshold = map.at("threshold").asVector();
    if (!threshold.empty()) toon.threshold = threshold[0].asFloat();
}

void readOutline(const VariantMap& map, Graphics::OutlineConfig& outline) {
    take(map, "offsetY", outline.offsetY);
    take(map, "offsetZ", outline.offsetZ);
    take(map, "width", outline.width);
    take(map, "depthScale", outline.depthScale);
    take(map.at("color"), outline.color);
}

void readBloom(const VariantMap& map, Graphics::BloomConfig& bloom) {
    take(map, "blurSize", bloom.blurSize);
    take(map, "intensity", bloom.intensity);
    take(map.at("threshold"), bloom.threshold);
}

VariantVector listOf(std::initializer_list<VariantValue> values) {
    VariantVector list;
    list.assign(values);
    return list;
}
// The first number is made a VariantValue so that the braces match the list of values. Three plain
// floats could also fill a Vec3, and the call would be ambiguous.
VariantVector listOf(const Vec3& value) { return listOf({VariantValue(value.x), value.y, value.z}); }
VariantVector listOf(const Color4F& value) { return listOf({VariantValue(value.r), value.g, value.b, value.a}); }

// The keys have to match those of readFog, or a written file no longer gives the values back. The
// same holds for the sections below and their readers.
VariantMap sectionOf(const Graphics::FogConfig& fog) {
    return {{"start", fog.start}, {"end", fog.end}, {"power", fog.power}, {"color", listOf(fog.color)}};
}

VariantMap sectionOf(const Graphics::LightConfig& light) {
    return {{"ambientColor", listOf(light.ambientColor)},
            {"directionalColor", listOf(light.directionalColor)},
            {"directionalAngle", listOf(light.directionalAngle)}};
}

VariantMap sectionOf(const Graphics::ToonConfig& toon) {
    return {{"rate", listOf({toon.rate[0], toon.rate[1]})},
            {"threshold", listOf({toon.threshold})},
            {"lightColor", listOf({listOf(toon.lightColor[0]), listOf(toon.lightColor[1])})}};
}

VariantMap sectionOf(const Graphics::OutlineConfig& outline) {
    return {{"offsetY", outline.offsetY},
            {"offsetZ", outline.offsetZ},
            {"width", outline.width},
            {"depthScale", outline.depthScale},
            {"color", listOf(outline.color)}};
}

VariantMap sectionOf(const Graphics::BloomConfig& bloom) {
    return {{"blurSize", bloom.blurSize}, {"intensity", bloom.intensity}, {"threshold", listOf(bloom.threshold)}};
}

}  // namespace

void Graphics::LightConfig::setDefault() {
    ambientColor = directionalColor = {0.8f, 0.8f, 0.8f, 1};
    // The direction becomes about (0.577, -0.577, -0.577), of length 1. An angle from a file is
    // not normalized by readLight and keeps its length.
    directionalAngle = Vec3(1, -1, -1).normalized();
}

void Graphics::ToonConfig::setDefault() {
    threshold = 0.603021f;
    rate[0] = 0.911455f;
    rate[1] = 0.895305f;
    lightColor[0] = {1.36093f, 1.36093f, 1.36093f};
    lightColor[1] = {1.12504f, 1.12504f, 1.12504f};
}

void Graphics::OutlineConfig::setDefaultPerspective() {
    // The orthographic values come first, as they would otherwise overwrite the width and depth
    // scale set below. Offsets and color are the same for both.
    setDefaultOrthographic();
    width = 0.0118113f;
    depthScale = 0.129557f;
}

void Graphics::OutlineConfig::setDefaultOrthographic() {
    width = 0.006845f;
    depthScale = 0.103183f;
    offsetY = -0.1f;
    offsetZ = 0.15f;
    color = {0.106f, 0.106f, 0.106f};
}

void Graphics::BloomConfig::setDefault() {
    blurSize = 0.00219f;
    intensity = 0.247471f;
    threshold = {0.761901f, 0.761901f, 0.761901f};
}

void Graphics::FogConfig::setDefault() {
    start = 0;
    end = 10000;
    power = 2;
    color = {1, 1, 1};
}

Graphics* Graphics::getInstance() { return theGraphics.get(); }

void Graphics::destroyInstance() { theGraphics.destroy(); }

Graphics::Graphics() {
    light.setDefault();
    toon.setDefault();
    toon.program = load("shader/toon.vert", "shader/toon.frag");
    toon.skinnedProgram = load("shader/SkinnedToon.vert", "shader/toon.frag");
    toon.mirrorProgram = load("shader/toon.vert", "shader/toonMirror.frag");
    toon.skinnedMirrorProgram = load("shader/SkinnedToon.vert", "shader/toonMirror.frag");
    // Defaults and programs have to be in place by now, since applying copies the fields into the
    // states and passes over a missing program.
    applyToonConfig();
    outline.setDefaultPerspective();
    outline.program = load("shader/OutLine.vert", "shader/OutLine.frag");
    outline.skinnedProgram = load("shader/SkinnedOutline.vert", "shader/OutLine.frag");
    applyOutlineConfig();
    bloom.setDefault();
    bloom.program = load("shader/bloom.vert", "shader/bloom.frag");
    applyBloomConfig();
    fog.setDefault();
}

Graphics::~Graphics() = default;

void Graphics::applyToonConfig() {
    // The plain and the skinned program use the same uniform names, so both get the same values.
    for (ShaderState* const state : {stateOf(toon.program), stateOf(toon.skinnedProgram)}) {
        if (!state) continue;
        state->set("u_Rate", std::vector<float>{toon.rate[0], toon.rate[1]});
        state->set("u_Threshold", std::vector<float>{toon.threshold});
        state->set("u_ToonColor", std::vector<Vec3>{toon.lightColor[0], toon.lightColor[1]});
    }
}

void Graphics::applyOutlineConfig() {
    for (ShaderState* const state : {stateOf(outline.program), stateOf(outline.skinnedProgram)}) {
        if (!state) continue;
        state->set("OutLineColor", outline.color);
        state->set("OutlineWidth", outline.width);
        state->set("OutlineDepthScale", outline.depthScale);
        state->set("OutlineOffsetY", outline.offsetY);
        // The offset is doubled only on its way to the shader: the default 0.15 arrives as 0.3,
        // while the config and a written file keep 0.15.
        state->set("OutlineOffsetZ", 2 * outline.offsetZ);
        // Opacity is not part of the config, and applying sets it to 1.
        state->set("Opacity", 1.f);
    }
}

void Graphics::applyBloomConfig() {
    ShaderState* const state = stateOf(bloom.program);
    if (!state) return;
    state->set("blurSize", bloom.blurSize);
    state->set("intensity", bloom.intensity);
    state->set("threshold", Vec4{bloom.threshold.x, bloom.threshold.y, bloom.threshold.z, 0});
}

// GroupBloom reads bloom alone, GroupFog fog alone, GroupShading light, toon and outline, and
// another group these three and fog. Sections that are not read keep their values.
void Graphics::deserialize(const std::string& path, Group group) {
    if (path.empty() || !FileUtils::fileExists(path)) return;
    // The file's data is a temporary that lives until the end of this statement, so its bytes stay
    // valid while they are parsed.
    const VariantValue content = Json::valueFromStr(reinterpret_cast<const char*>(Cipher::getCipheredDataFromFile(path).bytes()));
    const VariantMap& map = content.asMap();
    if (group == GroupBloom) {
        readBloom(map.at("bloom").asMap(), bloom);
        return applyBloomConfig();
    }
    if (group != GroupShading) readFog(map.at("fog").asMap(), fog);
    if (group == GroupFog) return;
    readLight(map.at("light").asMap(), light);
    readToon(map.at("toon").asMap(), toon);
    applyToonConfig();
    readOutline(map.at("outline").asMap(), outline);
    applyOutlineConfig();
}

void Graphics::serialize(const std::string& path, Group group) const {
    if (path.empty()) return;
    VariantMap map;
    // Bloom is written alone and left out for the other groups, so it needs a file of its own.
    if (group == GroupBloom)
        map = {{"bloom", sectionOf(bloom)}};
    else if (group != GroupShading)
        map = {{"fog", sectionOf(fog)}, {"light", sectionOf(light)}, {"toon", sectionOf(toon)}, {"outline", sectionOf(outline)}};
    // The text is copied into a string before the converter's temporary result goes. The map is
    // moved from and must not be read afterwards.
    const std::string text = Json::strFromValue(std::move(map), false).get();
    // A path that starts with a slash is used as it stands, while one such as "look.json" goes
    // into the writable folder.
    FileUtils::write(path[0] == '/' ? path : FileUtils::writablePath() + path, text.data(), text.size());
}

}  // namespace talvek::parameter
