/*
 * Lets the layout reader take its files from a map in memory and collects the faults it reports. A
 * test puts the files that a layout refers to into the map, passes the main layout to read or
 * readNode, and then looks at the node and the faults.
 */
#pragma once

#include <gtest/gtest.h>

#include <map>
#include <string>
#include <vector>

#include "engine/layout/LayoutNode.h"
#include "engine/layout/LayoutReader.h"

// Layouts written in the test itself, by their paths, and what the reader says about them.
class LayoutFiles : public testing::Test {
protected:
    LayoutFiles() {
        using namespace engine;
        // The cache belongs to the reader, not to the fixture, so files of an earlier test could
        // still be in it.
        LayoutReader::clearCache();
        LayoutReader::setDataProvider([this](const std::string& path) {
            // A path that is not in the map gives null, which tells the reader that there is no
            // such file.
            const auto found = files.find(path);
            return found == files.end() ? nullptr : std::make_shared<ByteBuffer>(found->second.data(), found->second.size());
        });
        LayoutReader::setFaultListener([this](const std::string& line) { faults.push_back(line); });
    }
    ~LayoutFiles() override {
        // Both functions capture this fixture and must not outlive it.
        engine::LayoutReader::setDataProvider(nullptr);
        engine::LayoutReader::setFaultListener(nullptr);
        engine::RefCounted::drain();
    }

    engine::SceneNode* readNode(const std::string& text) {
        // Every read replaces the same path, which is why faults name test.ccbi.
        files["ccbi/test.ccbi"] = text;
        return engine::LayoutReader::readFile("ccbi/test.ccbi");
    }
    // Null if the layout could not be read or if its root is no LayoutNode.
    engine::RefPtr<engine::LayoutNode> read(const std::string& text) { return dynamic_cast<engine::LayoutNode*>(readNode(text)); }

    std::map<std::string, std::string> files;
    std::vector<std::string> faults;
};
