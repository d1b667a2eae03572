#pragma once

#include <optional>
#include <string>
#include <vector>

namespace engine {

class SceneNode;

// Names something on the screen for a step; `Steps.h` tells how it is written.
class Sight {
public:
    // Nothing for a text that makes no sense.
    static std::optional<Sight> read(const std::string& text);

    // Null while it is not shown.
    SceneNode* find() const { return find(false); }
    // The same among those whose middle a finger can reach.
    SceneNode* findInReach() const { return find(true); }

    // All that is shown, in a few lines and under the names that a sight can use.
    static std::string describeScreen();
    // Without namespaces.
    static const std::string& classOf(const SceneNode& node);

private:
    // One node on the way, inside the one before.
    struct Part {
        std::string name, text;
        int number = 0;
    };
    static std::optional<Part> readPart(std::string text);
    static SceneNode* choose(const Part& part, std::vector<SceneNode*> candidates);
    SceneNode* find(bool inReach) const;

    std::vector<Part> _parts;
};

// The trimmed pieces between the separators that do not stand in double quotes.
std::vector<std::string> splitOutsideQuotes(const std::string& text, const std::string& separator);

}  // namespace engine
