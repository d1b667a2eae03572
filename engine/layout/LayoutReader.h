#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/ByteBuffer.h"
#include "engine/base/Math.h"

namespace engine {

class SceneNode;
class TimelineManager;

// Makes node trees from layout files. A file is compiled once, however often and under whatever name its bytes are read.
// What is wrong with one is told in a log line with path, line and reason, and the rest of the file still works.
class LayoutReader {
public:
    // The autoreleased root. Null, with a log line, for a missing file, bad JSON, an unknown class, or a file that
    // contains itself.
    static SceneNode* readFile(const std::string& path);
    // The path only names the bytes in log lines.
    static SceneNode* readBytes(std::shared_ptr<ByteBuffer> bytes, const std::string& path);

    // --- Set at launch.
    // In front of the paths that layouts write; "ccbi/" at first.
    static void setRootDirectory(const std::string& directory);
    // Asked first for every file, by its whole path; null: read the file.
    using DataProvider = std::function<std::shared_ptr<ByteBuffer>(const std::string& path)>;
    static void setDataProvider(DataProvider provider);

    // Forgets what was compiled: for files that others are based on and that have changed.
    static void clearCache();
    // Hears each line that the reader logs: for tests and tools.
    static void setFaultListener(std::function<void(const std::string& line)> listener);

    // --- For loaders, about the node that is being made.
    // Its own player of timelines, for builder nodes; inside `createNode`.
    TimelineManager* timelineManager();
    // Whether the file gives this key; for what `setProperty` handles.
    bool isGiven(const char* key) const;

    LayoutReader(const LayoutReader&) = delete;
    LayoutReader& operator=(const LayoutReader&) = delete;

private:
    struct Work;
    explicit LayoutReader(Work& work) : _work(work) {}
    Work& _work;
};

}  // namespace engine
