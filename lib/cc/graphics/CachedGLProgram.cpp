/*
 * Builds shader programs from files and shares them under a key of both names and the defines. A
 * new program is stored only after it has compiled and linked, so a failure leaves no entry
 * behind. Each program keeps its paths and defines, which lets `reload` read the sources again.
 */
#include "lib/cc/graphics/CachedGLProgram.h"

#include "engine/host/GlView.h"
#include "engine/file/FileUtils.h"
#include "lib/Assert.h"

namespace talvek {

CachedGLProgram* CachedGLProgram::createCacheWithFilenames(const std::string& vertexFile, const std::string& fragmentFile,
                                                           const std::string& defines) {
    // The line breaks keep the parts distinct: "ab" with "c" and "a" with "bc" must not give the
    // same key.
    const std::string key = vertexFile + "\n" + fragmentFile + "\n" + defines + "\nCachedGLProgram";
    if (ShaderProgram* const found = find(key)) {
        auto* const ret = dynamic_cast<CachedGLProgram*>(found);
        if (!ASSERTED(ret)) return nullptr;
        // One that was made before there was a surface is not compiled yet.
        if (!ret->glName() && GlView::exists() && ret->reload() && ret->link()) ret->updateUniforms();
        return ret;
    }
    // `adopt` takes over the reference that `new` made, so a program that fails is freed on
    // return.
    const auto program = RefPtr<CachedGLProgram>::adopt(new CachedGLProgram);
    if (!program->initCacheWithFilenames(vertexFile, fragmentFile, defines) || !program->link()) return nullptr;
    program->updateUniforms();
    store(key, program);
    return program;
}

bool CachedGLProgram::initCacheWithFilenames(const std::string& vertexFile, const std::string& fragmentFile,
                                             const std::string& defines) {
    _vertexPath = FileUtils::fullPath(vertexFile);
    _fragmentPath = FileUtils::fullPath(fragmentFile);
    _defines = defines;
    return reload();
}

bool CachedGLProgram::reload() {
    const std::string vertexText = FileUtils::readText(_vertexPath), fragmentText = FileUtils::readText(_fragmentPath);
    // An empty text counts as a failure and does not reach the compiler.
    return !vertexText.empty() && !fragmentText.empty() && init(vertexText, fragmentText, _defines);
}

}  // namespace talvek
