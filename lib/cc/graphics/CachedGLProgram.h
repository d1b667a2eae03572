#pragma once

#include <string>

#include "engine/draw/ShaderProgram.h"
#include "lib/Names.h"

namespace talvek {

// A shader program that knows its files. Each pair of files and defines is compiled once and shared by all models.
class CachedGLProgram : public ShaderProgram {
public:
    // Null when it does not compile; the next call tries again.
    static CachedGLProgram* createCacheWithFilenames(const std::string& vertexFile, const std::string& fragmentFile,
                                                     const std::string& defines = "");
    bool initCacheWithFilenames(const std::string& vertexFile, const std::string& fragmentFile, const std::string& defines = "");

    // The one state that all users of the program share.
    ShaderState* getCachedState() { return ShaderState::shared(this); }
    // From the same files, after the GL context was lost. `reset` comes before it, `link` and `updateUniforms` after.
    bool reload();

private:
    std::string _vertexPath, _fragmentPath, _defines;
};

}  // namespace talvek
