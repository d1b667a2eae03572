/*
 * Answers the effect runtime's requests for memory, shaders, effect files, models and textures
 * through callbacks, which must be registered before the runtime starts. Files and textures sit in
 * two caches that count their users, and an entry goes when its last user gives it back.
 * Preloading runs the same callbacks with `_preLoader` set, so that the files stay with the loader
 * instead of the effect. After a lost GL context the texture cache is emptied and refilled through
 * the effects that are alive.
 */
#include "third/BISHAMON/Bishamon.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cstdlib>

#include "engine/base/Text.h"
#include "engine/draw/Image.h"
#include "engine/draw/Renderer.h"
#include "engine/event/EventDispatcher.h"
#include "engine/file/FileUtils.h"
#include "engine/host/Application.h"
#include "engine/host/GlView.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/CrashlyticsUtil.h"
#include "lib/Singleton.h"
#include "third/BISHAMON/BishamonDrawNode.h"

namespace talvek {

namespace runtime = ml::bmfw;

namespace {

constexpr auto BASE_DIRECTORY = "3d/bishamon/";
constexpr auto SHADER_FILE = "bmshaderpack.bin";
constexpr auto TEXTURE_FOLDER = "texture/";
constexpr auto TEXTURE_EXTENSION = ".png";
constexpr int RUNTIME_CAPACITY = 256;

Singleton<Bishamon> instance;

// The name without folder and extension.
std::string titleOf(const std::string& path) {
    // Without a slash `rfind` gives `npos`, and adding 1 wraps to 0, so the whole path is the
    // name. "fx/hit.bmb" and "hit" both become "hit".
    const std::string name = path.substr(path.rfind('/') + 1);
    return name.substr(0, name.rfind('.'));
}

void serveMemory() {
    runtime::SetResourceCallback(
        runtime::Kind::Memory,
        [](runtime::Resource& asked) {
            // Never below the size of a pointer, which also keeps the division below from dividing
            // by 0.
            const size_t alignment = std::max(asked.alignment, sizeof(void*));
            // `aligned_alloc` wants a length that is a multiple of the alignment, so it is rounded
            // up: 20 bytes at 16 become (20 + 15) / 16 * 16 = 32.
            asked.length = (asked.size + alignment - 1) / alignment * alignment;
            asked.bytes = std::aligned_alloc(alignment, asked.length);
        },
        [](runtime::Resource& asked) { std::free(asked.bytes); });
}

void serveShaders(const std::string& path) {
    runtime::SetResourceCallback(
        runtime::Kind::Shader,
        [path](runtime::Resource& asked) {
            ByteBuffer file = FileUtils::readData(path);
            asked.length = file.size();
            // The second callback frees these bytes, so the local buffer must give them up.
            asked.bytes = file.handOut();
        },
        [](runtime::Resource& asked) { std::free(asked.bytes); });
}

// 0 on failure.
GLuint createTexture(const Image& image) {
    const PixelFormatInfo& pixelFormat = Image::formatInfo(image.format());
    if (!ASSERTED(!pixelFormat.compressed) || !GlView::exists()) return 0;
    GLuint name;
    glGenTextures(1, &name);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, name);
    // Rows lie without gaps. At GL's default of 4, an RGB row of 3 pixels would be read as 12
    // bytes instead of 9, and the picture would be skewed.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    // With GL's own settings it would be black: it has no mipmaps and any size.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexImage2D(GL_TEXTURE_2D, 0, pixelFormat.internalFormat, image.width(), image.height(), 0, pixelFormat.format,
                 pixelFormat.type, image.pixels());
    glBindTexture(GL_TEXTURE_2D, 0);
    // The binding was changed behind the renderer's back, so it must not rely on what it remembers
    // of it.
    Engine::getInstance()->renderer()->forgetState();
    return name;
}

}  // namespace

Bishamon* Bishamon::getInstance() { return instance.get(); }
void Bishamon::destroyInstance() { instance.destroy(); }

Bishamon::Bishamon() : _rendererListener(CustomListener::create(Application::RENDERER_RECREATED, [this](Event*) { restore(); })) {
    Engine::getInstance()->dispatcher()->add(_rendererListener, -1);
}

Bishamon::~Bishamon() {
    Engine::getInstance()->dispatcher()->remove(_rendererListener);
    // These callbacks capture `this` and must go with it. Those for memory and shaders hold
    // nothing of it and stay, so the runtime can still free what it was given.
    for (const auto kind : {runtime::Kind::Effect, runtime::Kind::Model, runtime::Kind::Texture})
        runtime::SetResourceCallback(kind, nullptr, nullptr);
}

void Bishamon::init() {
    // Comes first, since the shader path is put together from it at once; the other callbacks read
    // it only when asked.
    _baseDirectory = BASE_DIRECTORY;
    serveMemory();
    serveShaders(_baseDirectory + SHADER_FILE);
    serveFiles(runtime::Kind::Effect, "bmsln/", ".bmb");
    serveFiles(runtime::Kind::Model, "model/", ".m3r");
    serveTextures();
    runtime::Init(RUNTIME_CAPACITY, 0);
    if (const GlView* const view = Engine::getInstance()->view()) {
        runtime::Scene.width = static_cast<int>(view->frameSize().width);
        runtime::Scene.height = static_cast<int>(view->frameSize().height);
    }
    for (Vec3& color : runtime::Scene.colors) color = {1, 1, 1};
    // Must follow the loop, which would make this one white too.
    runtime::Scene.colors[3] = {};
    runtime::Scene.numbers[0] = 0;
    runtime::Scene.numbers[1] = 1;
}

// --- What the runtime asks for. What it discards while something is being preloaded belongs to the preloader.

void Bishamon::serveFiles(runtime::Kind kind, const std::string& folder, const std::string& extension) {
    runtime::SetResourceCallback(
        kind,
        [this, kind, folder, extension](runtime::Resource& asked) {
            // The runtime's folder and extension are dropped: for effects, "any/hit.x" is read
            // from "bmsln/hit.bmb". The second callback builds the same key from the same name.
            const Data* const data = addData(folder, titleOf(asked.name) + extension);
            // Of a preloaded effect only the effect itself is read, to learn of the rest.
            if (!data || (_preLoader && kind == runtime::Kind::Model)) return;
            // The runtime only reads it.
            asked.bytes = const_cast<uint8_t*>(data->bytes.bytes());
            asked.length = data->bytes.size();
        },
        [this, extension](runtime::Resource& asked) {
            // While preloading, the user counted by `addData` is the loader's. Giving it back here
            // would take a fresh count from 1 to 0 and drop the file at once.
            if (!_preLoader) removeData(titleOf(asked.name) + extension);
        });
}

void Bishamon::serveTextures() {
    runtime::SetResourceCallback(
        runtime::Kind::Texture,
        [this](runtime::Resource& asked) {
            if (_preLoader) {
                // Preloading only reads the file and makes no GL texture.
                addData(TEXTURE_FOLDER, titleOf(asked.name) + TEXTURE_EXTENSION);
                return;
            }
            Texture* const texture = addTexture(asked.name);
            if (!texture) return;
            asked.texture = texture->glName;
            // Lets the second callback find the entry again. Elements of an `unordered_map` keep
            // their address when others come and go, so the pointer holds until this entry is
            // erased.
            asked.entry = texture;
        },
        [this](runtime::Resource& asked) {
            if (!_preLoader) removeTexture(static_cast<Texture*>(asked.entry)->name);
        });
}

Bishamon::PreLoader::~PreLoader() {
    // A file stands in the list once for each time it was added, so each count is given back
    // exactly once.
    for (const std::string& file : _files) Bishamon::getInstance()->removeData(file);
}

std::unique_ptr<Bishamon::PreLoader> Bishamon::preload(const std::string& path) {
    auto loader = std::make_unique<PreLoader>();
    _preLoader = loader.get();
    // Creating the effect makes the runtime ask for its files, which `addData` notes in the
    // loader. It is destroyed before `_preLoader` is cleared, or its discards would release those
    // files again.
    runtime::DestroyAnimation(runtime::CreateAnimation(path));
    _preLoader = nullptr;
    return loader;
}

// --- The caches

const Bishamon::Data* Bishamon::addData(const std::string& folder, const std::string& file) {
    // The key is the file name alone; the folder matters only for the first reading. Equal names
    // in two folders would share one entry.
    auto entry = _data.find(file);
    if (entry == _data.end()) {
        ByteBuffer bytes = FileUtils::readData(_baseDirectory + folder + file);
        // A failed reading leaves no entry and no user, so the next request tries again.
        if (bytes.isNull()) return nullptr;
        entry = _data.emplace(file, Data{0, std::move(bytes)}).first;
    }
    ++entry->second.users;
    if (_preLoader) _preLoader->_files.push_back(file);
    return &entry->second;
}

void Bishamon::removeData(const std::string& file) {
    // Unknown names are passed over. After two adds the first removal leaves 1 user, and the
    // second erases the entry along with its bytes.
    const auto known = _data.find(file);
    if (known != _data.end() && --known->second.users == 0) _data.erase(known);
}

Bishamon::Texture* Bishamon::addTexture(const std::string& name) {
    const auto known = _textures.find(name);
    if (known != _textures.end()) {
        ++known->second.users;
        return &known->second;
    }
    const std::string file = name + TEXTURE_EXTENSION, path = _baseDirectory + TEXTURE_FOLDER + file;
    // Only looked at, without becoming a user: the bytes are needed just until the image is
    // decoded.
    const auto preloaded = _data.find(file);
    const auto image = RefPtr<Image>::adopt(new Image);
    const bool isRead = preloaded != _data.end()
                            ? image->initWithData(preloaded->second.bytes.bytes(), preloaded->second.bytes.size())
                            : image->initWithFile(path);
    if (!isRead) {
        CrashlyticsUtil::log(format("[%s] Not found texture for bmb[%s]", "addTexture", path.c_str()).c_str());
        return nullptr;
    }
    const GLuint texture = createTexture(*image);
    if (!texture) return nullptr;
    // Starts with the caller as its one user. Failures above are not cached.
    return &_textures.emplace(name, Texture{1, texture, name}).first->second;
}

void Bishamon::removeTexture(const std::string& name) {
    const auto known = _textures.find(name);
    if (known == _textures.end() || --known->second.users > 0) return;
    glDeleteTextures(1, &known->second.glName);
    // Called from the runtime's discard, `name` is the entry's own string and dies here, so
    // nothing may read it afterwards.
    _textures.erase(known);
}

void Bishamon::restore() {
    // All effects let go before any is restored, because they share textures. An entry left in the
    // cache would make `addTexture` hand out its old GL name instead of loading the file.
    for (BishamonDrawNode* const node : _drawNodes) runtime::DestroyGFXResources(node->_bmfwAnim);
    // Their GL names may belong to others by now.
    _textures.clear();
    for (BishamonDrawNode* const node : _drawNodes) runtime::RestoreGFXResources(node->_bmfwAnim);
}

void Bishamon::setDepthTexture(unsigned glName) { runtime::Scene.depthTexture = glName; }

}  // namespace talvek
