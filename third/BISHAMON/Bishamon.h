#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/base/ByteBuffer.h"
#include "engine/event/Listeners.h"
#include "engine/kit/Effect.h"
#include "lib/Names.h"

namespace talvek {

class BishamonDrawNode;

// Serves the effect runtime with what it asks for. Files and textures are read once and shared by all effects that need
// them, for as long as one of them, or a preloader, does.
class Bishamon {
public:
    static Bishamon* getInstance();
    static void destroyInstance();
    ~Bishamon();
    Bishamon(const Bishamon&) = delete;
    Bishamon& operator=(const Bishamon&) = delete;

    // Once, at the launch.
    void init();
    const std::string& baseDirectory() const { return _baseDirectory; }
    // Effect frames, 30 a second, that pass in a frame of the game.
    float frameScale = 0.5f;

    // Keeps the files of effects loaded. It may outlive all else here.
    class PreLoader {
    public:
        PreLoader() = default;
        ~PreLoader();
        PreLoader(const PreLoader&) = delete;
        PreLoader& operator=(const PreLoader&) = delete;

    private:
        friend class Bishamon;
        std::vector<std::string> _files;
    };
    std::unique_ptr<PreLoader> preload(const std::string& path);

    struct Data {
        int users;
        ByteBuffer bytes;
    };
    struct Texture {
        int users;
        unsigned glName;
        std::string name;
    };
    // Each `add` takes one `remove`. Null when there is no such file. Folders lie below the base directory.
    const Data* addData(const std::string& folder, const std::string& file);
    void removeData(const std::string& file);
    Texture* addTexture(const std::string& name);
    void removeTexture(const std::string& name);
    const std::unordered_map<std::string, Data>& data() const { return _data; }
    const std::unordered_map<std::string, Texture>& textures() const { return _textures; }

    // Loads all textures anew after the GL context was lost.
    void restore();
    // For effects that fade where they touch a surface.
    void setDepthTexture(unsigned glName);

private:
    friend class BishamonDrawNode;
    template <class T>
    friend class Singleton;
    Bishamon();
    void serveFiles(ml::bmfw::Kind kind, const std::string& folder, const std::string& extension);
    void serveTextures();

    std::string _baseDirectory;
    std::unordered_map<std::string, Data> _data;
    std::unordered_map<std::string, Texture> _textures;
    // All that live, in order of creation.
    std::vector<BishamonDrawNode*> _drawNodes;
    // What takes the files of the effect that is being preloaded, or null.
    PreLoader* _preLoader = nullptr;
    RefPtr<CustomListener> _rendererListener;
};

}  // namespace talvek
