/*
 * Finds a node on the screen from a short path of names, quoted texts and numbers, and describes
 * the screen in the same terms. Reading splits the path at its slashes into parts. Finding takes
 * them in order: the first is sought on the whole screen, each later one inside the node chosen
 * before it. Both finding and describing walk only visible nodes, in drawing order, and gather
 * them afresh each time, so the pointers are good only as long as the scene keeps its nodes.
 */
#include "engine/host/Sight.h"

#include <cxxabi.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <sstream>
#include <typeindex>
#include <unordered_map>

#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "engine/widget/Control.h"
#include "engine/widget/Reach.h"

namespace engine {

namespace {

using Nodes = std::vector<SceneNode*>;

// In bytes, not letters.
constexpr size_t LONGEST_TEXT_SHOWN = 60;

std::string trim(const std::string& text) {
    constexpr auto BLANKS = " \t\r\n";
    const size_t from = text.find_first_not_of(BLANKS);
    return from == std::string::npos ? "" : text.substr(from, text.find_last_not_of(BLANKS) + 1 - from);
}

struct ClassName {
    // Without namespaces.
    std::string name;
    bool isEngines;
};

// Demangles once per class and keeps the result. The reference stays good, since an
// `unordered_map` does not move its entries when it grows and none is erased here.
const ClassName& typeOf(const SceneNode& node) {
    static std::unordered_map<std::type_index, ClassName> known;
    const auto [entry, isNew] = known.try_emplace(typeid(node));
    if (!isNew) return entry->second;
    char* const readable = abi::__cxa_demangle(typeid(node).name(), nullptr, nullptr, nullptr);
    std::string whole = readable ? readable : "";
    // The demangler allocates with `malloc`, and gives null when it fails; the name is then empty.
    std::free(readable);
    // Template arguments go first, because their colons would mislead the search for the last one:
    // "engine::Box<game::Item>" becomes "engine::Box", then "Box".
    whole = whole.substr(0, whole.find('<'));
    return entry->second = {whole.substr(whole.find_last_of(':') + 1), whole.rfind("engine::", 0) == 0};
}

// In the order of drawing.
void collectShown(SceneNode* node, Nodes& shown) {
    // An invisible node hides all below it. The null check lets callers pass a scene or a
    // notification node that is not there.
    if (!node || !node->isVisible()) return;
    shown.push_back(node);
    for (const auto& child : node->getChildren()) collectShown(child, shown);
}

Nodes shownInside(SceneNode* root) {
    Nodes shown;
    collectShown(root, shown);
    return shown;
}

Nodes shownOnScreen() {
    Nodes shown = shownInside(Engine::getInstance()->runningScene());
    collectShown(Engine::getInstance()->notificationNode(), shown);
    return shown;
}

// Empty for all but labels that can be read.
std::string textOf(const SceneNode* node) {
    const auto* const label = dynamic_cast<const Label*>(node);
    std::string text = label && label->shownOpacity() > 0 ? label->getString() : "";
    // A text that wraps can so be sought, and listed, as a single line.
    std::replace(text.begin(), text.end(), '\n', ' ');
    return text;
}

bool reads(const SceneNode* node, const std::string& text) { return textOf(node).find(text) != std::string::npos; }

bool holdsText(SceneNode* node, const std::string& text) {
    const Nodes inside = shownInside(node);
    return std::any_of(inside.begin(), inside.end(), [&](const SceneNode* each) { return reads(each, text); });
}

bool isInReach(const SceneNode* node) {
    // Only the middle counts. In a window 960 wide, a box from 900 to 1100 has its middle at 1000
    // and is out of reach, though part of it shows.
    const Rect box = node->worldBox();
    const Vec2 middle(box.midX(), box.midY());
    return !box.size.isZero() && Rect({}, Engine::getInstance()->windowSize()).contains(middle) && touchReaches(node, middle);
}

// Rows from the top, each from the left.
bool isReadBefore(const SceneNode* one, const SceneNode* other) {
    // The y axis points up, so the negated height puts upper rows first. Rounding joins boxes of
    // nearly one height: 300.2 and 299.8 both give -300, and then x decides.
    const auto place = [](const Rect& box) { return std::pair(-std::lround(box.midY()), box.midX()); };
    return place(one->worldBox()) < place(other->worldBox());
}

std::string shorten(std::string text) {
    if (text.size() <= LONGEST_TEXT_SHOWN) return text;
    size_t end = LONGEST_TEXT_SHOWN;
    const auto continuesLetter = [](char byte) { return (byte & 0xc0) == 0x80; };
    while (continuesLetter(text[end])) --end;
    return text.substr(0, end) + "…";
}

// "title: a, b x3, c"
std::string listLine(const char* title, const std::vector<std::string>& names) {
    std::string line;
    for (auto name = names.begin(); name != names.end(); ++name) {
        // Only the first occurrence is written, with the count of all: Ok, Back, Ok gives "Ok x2,
        // Back".
        if (std::find(names.begin(), name, *name) != name) continue;
        const auto count = std::count(name, names.end(), *name);
        line += (line.empty() ? "" : ", ") + *name + (count > 1 ? format(" x%d", int(count)) : "");
    }
    return format("\n  %s: %s", title, line.c_str());
}

}  // namespace

std::vector<std::string> splitOutsideQuotes(const std::string& text, const std::string& separator) {
    std::vector<std::string> pieces;
    size_t begin = 0;
    bool isQuoted = false;
    for (size_t at = 0; at < text.size(); ++at) {
        if (text[at] == '"') isQuoted = !isQuoted;
        // `at < begin` skips the rest of a longer separator just found: "a///b" split at "//"
        // gives "a" and "/b". After a quote that is never closed, the rest stays one piece.
        if (isQuoted || at < begin || text.compare(at, separator.size(), separator) != 0) continue;
        pieces.push_back(trim(text.substr(begin, at - begin)));
        begin = at + separator.size();
    }
    // There is always a last piece, even for an empty text.
    pieces.push_back(trim(text.substr(begin)));
    return pieces;
}

std::optional<Sight> Sight::read(const std::string& text) {
    Sight sight;
    for (const std::string& piece : splitOutsideQuotes(text, "/")) {
        const std::optional<Part> part = readPart(piece);
        if (!part) return std::nullopt;
        sight._parts.push_back(*part);
    }
    return sight;
}

std::optional<Sight::Part> Sight::readPart(std::string text) {
    Part part;
    const size_t open = text.find('"'), close = text.rfind('"');
    // Equal when there is no quote, but also when there is just one. That one stays in the text,
    // and its word is refused below.
    if (open != close) {
        part.text = text.substr(open + 1, close - open - 1);
        // The space keeps the neighbours apart: `Ok"Buy"2` leaves the words "Ok" and "2".
        text.replace(open, close + 1 - open, " ");
    }
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        const bool isNumber = word.find_first_not_of("0123456789") == std::string::npos;
        // A 0 counts as no number. A second name, or another number after one above 0, makes the
        // part invalid.
        if (isNumber && part.number == 0)
            part.number = std::atoi(word.c_str());
        else if (!isNumber && part.name.empty() && word.find('"') == std::string::npos)
            part.name = word;
        else
            return std::nullopt;
    }
    if (part.name.empty() && part.text.empty()) return std::nullopt;
    return part;
}

SceneNode* Sight::choose(const Part& part, Nodes candidates) {
    if (candidates.empty() || size_t(part.number) > candidates.size()) return nullptr;
    // Without a number the node drawn last wins, which is the one on top.
    if (part.number == 0) return candidates.back();
    // Numbers count from 1 in reading order. Stable, so nodes in the same place keep their drawing
    // order.
    std::stable_sort(candidates.begin(), candidates.end(), isReadBefore);
    return candidates[part.number - 1];
}

SceneNode* Sight::find(bool inReach) const {
    SceneNode* found = nullptr;
    for (const Part& part : _parts) {
        const auto isMeant = [&](SceneNode* node) {
            // Text alone means the label itself; with a name, the text may stand anywhere inside
            // the node.
            if (part.name.empty()) return reads(node, part.text);
            if (node->getName() != part.name && typeOf(*node).name != part.name) return false;
            return part.text.empty() || holdsText(node, part.text);
        };
        // Nodes on the way may be covered or off the window; only the target must be in reach. As
        // this filters before the choice, a number counts only reachable nodes.
        const bool mustBeInReach = inReach && &part == &_parts.back();
        Nodes candidates;
        // `shownInside` includes the node itself, so a later part may match the same node again.
        for (SceneNode* const node : found ? shownInside(found) : shownOnScreen())
            if (isMeant(node) && (!mustBeInReach || isInReach(node))) candidates.push_back(node);
        // The choice is final. If the next part is not inside this node, the search fails, even if
        // another candidate holds it.
        found = choose(part, std::move(candidates));
        if (!found) return nullptr;
    }
    return found;
}

const std::string& Sight::classOf(const SceneNode& node) { return typeOf(node).name; }

std::string Sight::describeScreen() {
    std::vector<std::string> buttons, classes, texts, others;
    for (const SceneNode* const node : shownOnScreen()) {
        const ClassName& type = typeOf(*node);
        const std::string& name = node->getName();
        if (!type.isEngines) classes.push_back(type.name);
        if (const auto* const control = dynamic_cast<const Control*>(node)) {
            // A control out of reach is listed under no other heading, except its class if that is
            // not the engine's.
            if (isInReach(node)) buttons.push_back((name.empty() ? type.name : name) + (control->isEnabled() ? "" : " (off)"));
        } else if (const std::string text = textOf(node); !text.empty()) {
            // Listed even out of reach. The trim removes the blank in front when the label has no
            // name.
            texts.push_back(trim(name + " \"" + shorten(text) + '"'));
        } else if (!name.empty() && isInReach(node)) {
            others.push_back(name);
        }
    }
    const Scene* const scene = Engine::getInstance()->runningScene();
    return "  scene: " + (scene ? scene->getName() : "none") + listLine("classes", classes) + listLine("buttons", buttons) +
           listLine("texts", texts) + listLine("others", others);
}

}  // namespace engine
