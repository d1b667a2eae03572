/*
 * Compiles the text of a layout into a plan: a tree of numbered nodes with their classes,
 * properties and timelines. `readWithBases` first merges the file with the files it is based on,
 * then `Compiler` walks the merged text from the root down, and last it connects the tracks of
 * timelines with node numbers. A mistake in the merged text is told through `tell` with its line
 * and the faulty piece is left out, while the rest still compiles; a file or base that can't be
 * read gives no plan.
 */
#include "engine/layout/LayoutPlan.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <unordered_map>

namespace engine {
namespace {

// The top file has depth 0, so a chain of 32 bases still passes and a 33rd is refused. This is
// also what ends a circle.
constexpr int MAX_BASES = 32;
// The most names that one key may spread to.
constexpr size_t MAX_NAMES = 1000;
// Compared with the count so far before a group of children is built, as nested braces multiply
// quickly.
constexpr size_t MAX_NODES = 20000;

// The kinds of value that each key takes; keys that are not here take anything.
enum Takes { Number = 1, Text = 2, Bool = 4, List = 8, Object = 16, Color = 32 };
// The values are sets of bits, so a key can take several kinds: "scale" takes 1 | 8 = 9, a number
// or a list.
const std::unordered_map<std::string, int> KEYS = {
    {"scale", Number | List}, {"rotation", Number}, {"z", Number},       {"tag", Number},    {"opacity", Number},
    {"color", Color},         {"visible", Bool},    {"image", Text},     {"text", Text},     {"font", Text},
    {"fontSize", Number},     {"align", Text},      {"outline", Number}, {"pressed", Text},  {"disabled", Text},
    {"title", Text},          {"zoom", Bool},       {"swallow", Bool},   {"enabled", Bool},  {"bounce", Bool},
    {"slice", Number | List}, {"direction", Text},  {"plist", Text},     {"custom", Object}, {"nodes", Object},
    {"timelines", Object},    {"class", Text},      {"file", Text},      {"step", List},     {"size", List},
    {"inner", List},          {"anchor", List},     {"at", List | Text},
};

// What may follow the last dot in the name of a track.
const std::unordered_map<std::string, TimelineProperty> PROPERTIES = {
    {"at", TimelineProperty::At},           {"move", TimelineProperty::Move},
    {"scale", TimelineProperty::Scale},     {"rotation", TimelineProperty::Rotation},
    {"opacity", TimelineProperty::Opacity}, {"color", TimelineProperty::Color},
    {"visible", TimelineProperty::Visible}, {"image", TimelineProperty::Image},
};

const std::unordered_map<std::string, TimelineTrack::Ease> EASES = {
    {"linear", TimelineTrack::Linear}, {"in", TimelineTrack::In},     {"out", TimelineTrack::Out},
    {"inOut", TimelineTrack::InOut},   {"hold", TimelineTrack::Hold},
};

// Takes exactly a '#' and six hex digits, so "#fff" is none. The item must be a text already.
bool isColor(const LayoutText& item) {
    const std::string& text = item.value.textRef();
    return text.size() == 7 && text[0] == '#' &&
           std::all_of(text.begin() + 1, text.end(), [](unsigned char c) { return std::isxdigit(c); });
}

// Null fits nowhere, which lets `get` treat it like an absent member.
bool fits(const LayoutText& item, int takes) {
    switch (item.kind) {
        case LayoutText::Null: return false;
        case LayoutText::Bool: return takes & Bool;
        case LayoutText::Number: return takes & Number;
        case LayoutText::Text: return (takes & Text) || ((takes & Color) && isColor(item));
        case LayoutText::List: return takes & List;
        case LayoutText::Object: return takes & Object;
    }
    return false;
}

// Names the kinds in the order of the table: 9 becomes "a number or a list".
std::string describe(int takes) {
    static const std::pair<int, const char*> WORDS[] = {{Number, "a number"}, {Text, "a text"},      {Bool, "true or false"},
                                                        {List, "a list"},     {Object, "an object"}, {Color, "\"#rrggbb\""}};
    std::string result;
    for (const auto& [bit, word] : WORDS)
        if (takes & bit) result += (result.empty() ? "" : " or ") + std::string(word);
    return result;
}

// For blanks alone `first` is npos, and the result is empty.
std::string trimmed(const std::string& text) {
    const size_t first = text.find_first_not_of(" \t"), last = text.find_last_not_of(" \t");
    return first == std::string::npos ? "" : text.substr(first, last - first + 1);
}

// "12", "50%", "100%-24".
bool readCoordinate(const LayoutText& item, LayoutCoordinate& out) {
    // A coordinate is a number of points plus a part of a whole, where 1 is 100%. "100%-24"
    // becomes {-24, 1}. `out` may be written even if the result is false, so go by the result.
    if (item.kind == LayoutText::Number) {
        out = {item.value.asFloat(), 0};
        return true;
    }
    if (item.kind != LayoutText::Text) return false;
    const char* text = item.value.textRef().c_str();
    char* end;
    const float first = std::strtof(text, &end);
    if (end == text) return false;
    if (*end != '%') {
        out = {first, 0};
        // Without a percent sign the number must fill the text: "12px" is refused.
        return *end == 0;
    }
    out = {0, first / 100};
    text = end + 1;
    while (*text == ' ') text++;
    if (*text == 0) return true;
    // After the percent sign there must be nothing or a signed number of points. The sign is taken
    // off here and put back by the factor.
    const bool minus = *text == '-';
    if (!minus && *text != '+') return false;
    out.points = std::strtof(text + 1, &end) * (minus ? -1 : 1);
    // The first test refuses a sign without a number, as in "50%+", the second one anything behind
    // the number.
    return end != text + 1 && *end == 0;
}

bool readPoint(const LayoutText& item, LayoutPoint& out) {
    if (item.kind == LayoutText::Text && item.value.textRef() == "center") {
        out = {{0, 0.5f}, {0, 0.5f}};
        return true;
    }
    return item.kind == LayoutText::List && item.items.size() == 2 && readCoordinate(item.items[0], out.x) &&
           readCoordinate(item.items[1], out.y);
}

// "a, r{0-2}c{0-1}" is a, r0c0, r0c1, r1c0 and so on.
bool spreadName(const std::string& name, std::vector<std::string>& out) {
    const size_t open = name.find('{');
    if (open == std::string::npos) {
        out.push_back(name);
        // An empty name fails, and so does the name that exceeds the limit, which stops the whole
        // spreading early.
        return !name.empty() && out.size() <= MAX_NAMES;
    }
    int first, last, length = 0;
    // `%n` is reached just if the closing brace matched, so a length of 0 means that it is
    // missing. Four characters at most per number keep the range small. Numbers are written
    // without leading zeros: {01-03} gives 1, 2, 3.
    if (std::sscanf(name.c_str() + open, "{%4d-%4d}%n", &first, &last, &length) != 2 || length == 0 || last < first) return false;
    for (int64_t i = first; i <= last; i++)
        if (!spreadName(name.substr(0, open) + std::to_string(i) + name.substr(open + length), out)) return false;
    return true;
}

bool spreadNames(const std::string& key, std::vector<std::string>& out) {
    // The `<=` gives a key that ends in a comma one more, empty name, so "a," is refused instead
    // of passing as "a". An empty key fails the same way.
    for (size_t start = 0; start <= key.size();) {
        const size_t comma = std::min(key.find(',', start), key.size());
        if (!spreadName(trimmed(key.substr(start, comma - start)), out)) return false;
        start = comma + 1;
    }
    return true;
}

// Holds the state of one compilation: the plan being filled, the way to tell faults and the count
// of nodes. It keeps references, so plan and `tell` must outlive it.
class Compiler {
public:
    Compiler(LayoutPlan& plan, const LayoutText::Tell& tell) : _plan(plan), _tell(tell) {}

    void compile(const LayoutText& text) {
        _plan.root = node(text, "");
        // Has to wait for the whole tree, as it looks the nodes up by their names.
        connectTracks(_plan.root);
    }

private:
    void fault(const LayoutText& at, const std::string& reason) { _tell(at.line, reason); }

    // The member if it is there and of the right kind.
    const LayoutText* get(const LayoutText& object, const char* key) {
        const LayoutText* item = object.find(key);
        return item && check(*item) ? item : nullptr;
    }

    bool check(const LayoutText& item) {
        const auto found = KEYS.find(item.key);
        if (found == KEYS.end() || fits(item, found->second)) return true;
        // A null is passed over without a fault, as if the key were absent.
        if (item.kind != LayoutText::Null) fault(item, "\"" + item.key + "\" takes " + describe(found->second));
        return false;
    }

    // A wrong kind is told by `get`, a wrong content here. A missing key is no fault and gives
    // false as well.
    bool getPoint(const LayoutText& object, const char* key, LayoutPoint& out) {
        const LayoutText* item = get(object, key);
        if (!item) return false;
        if (readPoint(*item, out)) return true;
        fault(*item, "\"" + item->key + "\" takes two numbers or texts like \"50%+8\"");
        return false;
    }

    NodePlan node(const LayoutText& text, const std::string& name) {
        NodePlan plan;
        plan.name = name;
        // Numbers go depth first, a parent before its children, so a node and all below it have
        // the numbers from `number` up to but not including `end`. If the root holds a and c, and
        // a holds b, then a is 1, b is 2, c is 3, and the end of a is 3.
        plan.number = _count++;
        plan.line = text.line;
        readClass(text, plan);
        plan.hasPlace = getPoint(text, "at", plan.place);
        plan.hasSize = getPoint(text, "size", plan.size);
        plan.hasInner = getPoint(text, "inner", plan.inner);
        LayoutPoint anchor;
        plan.hasAnchor = getPoint(text, "anchor", anchor);
        plan.anchor = anchor.in({1, 1});
        if (const LayoutText* custom = get(text, "custom"))
            for (const LayoutText& item : custom->items) plan.custom.emplace_back(item.key, item.toVariant());
        readProperties(text, plan);
        if (const LayoutText* nodes = get(text, "nodes")) readChildren(*nodes, plan);
        if (const LayoutText* timelines = get(text, "timelines")) readTimelines(*timelines, plan);
        plan.end = _count;
        // Tested after everything is read, so one fault covers them all. The numbers that the
        // dropped children took are not given out again.
        if (!plan.file.empty() && (plan.hasSize || plan.hasInner || !plan.children.empty() || !plan.timelines.empty())) {
            fault(text, "a nested layout has its own size, nodes and timelines");
            plan.hasSize = plan.hasInner = false;
            plan.children.clear();
            plan.timelines.clear();
        }
        return plan;
    }

    void readClass(const LayoutText& text, NodePlan& plan) {
        const bool isRoot = plan.number == 0;
        // Without a "class" the keys decide, the first match winning: a node with both "slice" and
        // "image" is a NineSliceSprite. Their presence is enough here, even if the value is
        // faulty.
        std::string className = isRoot               ? "BuilderNode"
                                : text.find("text")  ? "Label"
                                : text.find("slice") ? "NineSliceSprite"
                                : text.find("image") ? "Sprite"
                                                     : "Node";
        const LayoutText* named = get(text, "class");
        const LayoutText* file = get(text, "file");
        if (named) className = named->value.textRef();
        if (file && !isRoot) {
            plan.file = file->value.textRef();
            if (named) fault(*named, "a nested layout names its class itself");
            // Leaves `classNumber` unset, as the class comes from the nested file.
            return;
        }
        if (file) fault(*file, "the root is no nested layout; \"base\" lays this file over another one");
        plan.classNumber = classNumber(className, named ? *named : text);
    }

    // Gives the place of the class in the plan's list and adds it at its first use. Later uses
    // share the entry, which keeps the line of the first one.
    int classNumber(const std::string& name, const LayoutText& at) {
        auto& classes = _plan.classes;
        const auto found = std::find_if(classes.begin(), classes.end(), [&](const auto& c) { return c.name == name; });
        if (found != classes.end()) return int(found - classes.begin());
        classes.push_back({name, at.line});
        return int(classes.size()) - 1;
    }

    void readProperties(const LayoutText& text, NodePlan& plan) {
        // Keys that `readClass`, `node`, `addChildren` and `readWithBases` deal with. One that is
        // neither here nor in `KEYS` passes `check` and lands in the plan as a property.
        static const char* const READ_ELSEWHERE[] = {"class",  "file",  "at",     "step",      "size", "inner",
                                                     "anchor", "nodes", "custom", "timelines", "base"};
        for (const LayoutText& item : text.items) {
            const auto isItem = [&](const char* key) { return item.key == key; };
            if (std::any_of(std::begin(READ_ELSEWHERE), std::end(READ_ELSEWHERE), isItem)) continue;
            if (check(item)) plan.properties.push_back({item.key, item.toVariant(), item.line});
        }
        // A label lays out at every change, so its text comes when all else is set.
        std::stable_partition(plan.properties.begin(), plan.properties.end(),
                              [](const NodePlan::Property& property) { return property.key != "text"; });
    }

    void readChildren(const LayoutText& nodes, NodePlan& parent) {
        for (const LayoutText& item : nodes.items) {
            if (item.kind == LayoutText::Null) continue;
            // A copy, because the short form is rewritten below.
            LayoutText text = item;
            if (item.kind == LayoutText::Text) {
                LayoutText inner = item;
                // The short form, a bare text, becomes an object with that text as its one member,
                // under the key that `shortFormKey` picks. From here on there are just objects.
                inner.key = shortFormKey(item.value.textRef());
                text.items = {inner};
                text.kind = LayoutText::Object;
            } else if (item.kind != LayoutText::Object) {
                fault(item, "a node is an object, a class name or a path");
                continue;
            }
            std::vector<std::string> names;
            if (!spreadNames(item.key, names)) {
                fault(item, "\"" + item.key + "\" is no name; several look like \"a, b\" or \"icon{1-3}\"");
                continue;
            }
            // Gives up the rest of these children too, not just this group.
            if (_count + names.size() > MAX_NODES) return fault(item, "too many nodes");
            addChildren(text, names, parent);
        }
    }

    void addChildren(const LayoutText& text, const std::vector<std::string>& names, NodePlan& parent) {
        LayoutPoint step;
        const bool steps = getPoint(text, "step", step);
        if (steps && !text.find("at")) fault(text, "\"step\" counts from \"at\"");
        // Compiles the same text once per name, so each node gets numbers and children of its own.
        for (size_t i = 0; i < names.size(); i++) {
            const auto isSame = [&](const NodePlan& other) { return other.name == names[i]; };
            // Tells of a name that is used twice among siblings; both nodes still go into the
            // plan.
            if (std::any_of(parent.children.begin(), parent.children.end(), isSame))
                fault(text, "a second node \"" + names[i] + "\" hides the first");
            parent.children.push_back(node(text, names[i]));
            LayoutPoint& place = parent.children.back().place;
            // The first node stays at "at", and each further one moves on by a step: at [10, 0]
            // with a step of [30, 5] the nodes stand at 10, 0, then 40, 5, then 70, 10. Points and
            // parts add up separately.
            place.x = {place.x.points + step.x.points * i, place.x.part + step.x.part * i};
            place.y = {place.y.points + step.y.points * i, place.y.part + step.y.part * i};
        }
    }

    // --- Timelines

    void readTimelines(const LayoutText& text, NodePlan& owner) {
        for (const LayoutText& item : text.items) {
            if (item.kind == LayoutText::Null) continue;
            if (item.kind != LayoutText::Number && item.kind != LayoutText::Object) {
                fault(item, "a timeline is its length or an object");
                continue;
            }
            Timeline timeline;
            timeline.name = item.key;
            // In the short form the number itself is the length. Otherwise the members read next
            // can raise it.
            timeline.length = item.value.asFloat();
            readTimeline(item, timeline);
            owner.timelines.push_back(std::move(timeline));
        }
        // A second pass, since "next" may name a timeline that comes later in the file, or the
        // timeline itself.
        for (const LayoutText& item : text.items) {
            const LayoutText* next = item.find("next");
            if (!next) continue;
            const int id = timelineNumber(owner, item.key), nextId = timelineNumber(owner, next->value.textRef());
            if (nextId < 0) fault(*next, "no timeline \"" + next->value.asString() + "\"");
            // `id` is -1 for a timeline that was refused above. An unknown successor is stored as
            // -1.
            if (id >= 0) owner.timelines[id].next = nextId;
        }
    }

    // The number is the position in the owner's list, so the order must not change once "next" is
    // resolved. Of two equal names the first is found.
    static int timelineNumber(const NodePlan& owner, const std::string& name) {
        for (size_t i = 0; i < owner.timelines.size(); i++)
            if (owner.timelines[i].name == name) return int(i);
        return -1;
    }

    void readTimeline(const LayoutText& text, Timeline& timeline) {
        for (const LayoutText& item : text.items) {
            // A length just ever grows: with "length" 1 and a last key at 1.5 the timeline lasts
            // 1.5, whatever the order of the members. So no key or call lies beyond the end.
            if (item.key == "length" && item.kind == LayoutText::Number)
                timeline.length = std::max(timeline.length, item.value.asFloat());
            else if (item.key == "tracks" && item.kind == LayoutText::Object)
                for (const LayoutText& track : item.items) readTrack(track, timeline);
            else if (item.key == "calls" && item.kind == LayoutText::List)
                readCalls(item, timeline);
            else if (item.key != "next" || item.kind != LayoutText::Text)
                fault(item, "a timeline has a length, the name of the next one, tracks and calls, not this \"" + item.key + "\"");
        }
    }

    void readCalls(const LayoutText& text, Timeline& timeline) {
        for (const LayoutText& call : text.items) {
            if (call.items.size() != 2 || call.items[0].kind != LayoutText::Number || call.items[1].kind != LayoutText::Text) {
                fault(call, "a call is [seconds, \"function\"]");
                continue;
            }
            // A negative time becomes 0.
            timeline.calls.push_back({std::max(0.f, call.items[0].value.asFloat()), call.items[1].value.textRef()});
            timeline.length = std::max(timeline.length, timeline.calls.back().time);
        }
        // Stable, so calls at the same time keep the order of the file.
        std::stable_sort(timeline.calls.begin(), timeline.calls.end(),
                         [](const auto& a, const auto& b) { return a.time < b.time; });
    }

    void readTrack(const LayoutText& text, Timeline& timeline) {
        if (text.kind == LayoutText::Null) return;
        // The last dot separates the property, so a node's name may itself contain dots.
        const size_t dot = text.key.rfind('.');
        const auto property = dot == std::string::npos ? PROPERTIES.end() : PROPERTIES.find(text.key.substr(dot + 1));
        if (property == PROPERTIES.end())
            return fault(text,
                         "a track is called \"node.property\", with at, move, scale, rotation, opacity, color, visible "
                         "or image");
        TimelineTrack track;
        track.property = property->second;
        track.line = text.line;
        for (const LayoutText& item : text.items) {
            TimelineTrack::Key key;
            if (!readKey(item, track.property, key)) {
                fault(item, "a key of \"" + text.key +
                                "\" is [seconds, value] or [seconds, value, \"in\", \"out\", \"inOut\" or "
                                "\"hold\"], with a value as the node takes it");
                continue;
            }
            track.keys.push_back(key);
        }
        // `back` below needs at least one key.
        if (track.keys.empty()) return fault(text, "\"" + text.key + "\" has no keys");
        // Sorting comes first, because the last key must be the latest one for the length.
        std::stable_sort(track.keys.begin(), track.keys.end(), [](const auto& a, const auto& b) { return a.time < b.time; });
        timeline.length = std::max(timeline.length, track.keys.back().time);

        std::vector<std::string> names;
        // A key that begins with the dot, like ".opacity", means the node that owns the timeline,
        // which has the empty name here.
        if (dot == 0)
            names = {""};
        else if (!spreadNames(text.key.substr(0, dot), names))
            return fault(text, "\"" + text.key + "\" names no node");
        // One copy of the track per name: "a, b.opacity" becomes two tracks with the same keys.
        for (const std::string& name : names) {
            track.name = name;
            timeline.tracks.push_back(track);
        }
    }

    // May leave `key` half filled when it returns false, so the caller has to drop it then.
    static bool readKey(const LayoutText& text, TimelineProperty property, TimelineTrack::Key& key) {
        const auto& items = text.items;
        if (text.kind != LayoutText::List || items.size() < 2 || items.size() > 3) return false;
        if (items[0].kind != LayoutText::Number) return false;
        key.time = std::max(0.f, items[0].value.asFloat());
        if (items.size() == 3) {
            const auto ease = EASES.find(items[2].value.textRef());
            if (ease == EASES.end()) return false;
            key.ease = ease->second;
        }
        const LayoutText& value = items[1];
        switch (property) {
            case TimelineProperty::At:
            case TimelineProperty::Move: {
                LayoutPoint point;
                if (!readPoint(value, point)) return false;
                // The order is points and part of x, then points and part of y: "center" gives 0,
                // 0.5, 0, 0.5.
                key.values = {point.x.points, point.x.part, point.y.points, point.y.part};
                return true;
            }
            case TimelineProperty::Scale:
                if (value.kind == LayoutText::List && value.items.size() == 2)
                    key.values = {value.items[0].value.asFloat(), value.items[1].value.asFloat()};
                else
                    key.values = {value.value.asFloat(), value.value.asFloat()};
                return fits(value, Number | List);
            case TimelineProperty::Rotation:
            case TimelineProperty::Opacity: key.values[0] = value.value.asFloat(); return fits(value, Number);
            case TimelineProperty::Color: {
                if (!fits(value, Color)) return false;
                // `fits` has made sure of the six digits behind the '#'. "#ff8000" gives 255, 128,
                // 0.
                const auto rgb = std::strtoul(value.value.textRef().c_str() + 1, nullptr, 16);
                key.values = {float(rgb >> 16), float(rgb >> 8 & 255), float(rgb & 255)};
                return true;
            }
            case TimelineProperty::Visible:
                key.values[0] = value.value.asBool();
                // Replaces an ease that the file gave, as there is nothing between shown and
                // hidden. Images do the same.
                key.ease = TimelineTrack::Hold;
                return fits(value, Bool);
            case TimelineProperty::Image:
                key.image = value.value.textRef();
                key.ease = TimelineTrack::Hold;
                return fits(value, Text);
        }
        return false;
    }

    // Gives the tracks the numbers of their nodes, once all nodes have one.
    void connectTracks(NodePlan& node) {
        for (Timeline& timeline : node.timelines) {
            auto& tracks = timeline.tracks;
            for (size_t i = 0; i < tracks.size();) {
                // Looks just below the owner of the timeline, so a track can't reach a node
                // elsewhere in the tree. The empty name stands for the owner and keeps its list of
                // nodes empty.
                if (!tracks[i].name.empty()) collect(node, tracks[i].name, tracks[i].nodes);
                if (tracks[i].name.empty() || !tracks[i].nodes.empty()) {
                    i++;
                    continue;
                }
                _tell(tracks[i].line, "no node \"" + tracks[i].name + "\" for a track of \"" + timeline.name + "\"");
                // `i` stays where it is, since the next track moves into this place.
                tracks.erase(tracks.begin() + i);
            }
        }
        for (NodePlan& child : node.children) connectTracks(child);
    }

    // Finds the name at any depth, not just the first match, so one track can drive several nodes.
    // The numbers come out in rising order.
    static void collect(const NodePlan& node, const std::string& name, std::vector<int>& out) {
        for (const NodePlan& child : node.children) {
            if (child.name == name) out.push_back(child.number);
            collect(child, name, out);
        }
    }

    LayoutPlan& _plan;
    const LayoutText::Tell& _tell;
    // The number that the next node gets, and so also the count of nodes up to now.
    size_t _count = 0;
};

// The file with everything that it is based on.
bool readWithBases(const ByteBuffer& bytes, const std::string& path, const LayoutPlan::Load& load, const LayoutText::Tell& tell,
                   int depth, LayoutText& out) {
    // Calls itself for the base first, so the deepest base fills `out` and the others are laid
    // over it on the way back. If c is based on b and b on a, the order is a, b, c, and the top
    // file comes last.
    LayoutText text;
    if (!LayoutText::parse(bytes, path, text, tell)) return false;
    const LayoutText* base = text.find("base");
    if (!base) {
        out = std::move(text);
        return true;
    }
    if (base->kind != LayoutText::Text || depth == MAX_BASES) {
        tell(base->line, depth == MAX_BASES ? "the bases go round in a circle" : "\"base\" takes a path");
        return false;
    }
    std::string basePath = base->value.textRef();
    const auto baseBytes = load(basePath);
    if (!baseBytes) {
        tell(base->line, "no base \"" + basePath + "\"");
        return false;
    }
    if (!readWithBases(*baseBytes, basePath, load, tell, depth + 1, out)) return false;
    // `base` points into `text` and must not be used after this move.
    out.overlay(std::move(text));
    return true;
}

}  // namespace

std::shared_ptr<const LayoutPlan> LayoutPlan::compile(const ByteBuffer& bytes, const std::string& path, const Load& load,
                                                      const LayoutText::Tell& tell) {
    LayoutText text;
    // Null comes just from here: faults that the compiler finds are told, but still leave a plan.
    if (!readWithBases(bytes, path, load, tell, 0, text)) return nullptr;
    auto plan = std::make_shared<LayoutPlan>();
    Compiler(*plan, tell).compile(text);
    return plan;
}

}  // namespace engine
