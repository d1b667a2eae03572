/*
 * Turns the bytes of a layout into a tree of scene nodes. The hash of the bytes leads to a
 * compiled plan, and one `Work` walks that plan from the root down: a node is created by its
 * loader, gets its properties, joins its parent, has its children built and arranged, and then
 * gets its timelines and its listener's call. A nested layout is read by a `Work` of its own,
 * linked to the outer one. Plans, told faults and the hooks set at launch are shared by all reads.
 */
#include "engine/layout/LayoutReader.h"

#include <algorithm>
#include <cstring>
#include <unordered_map>
#include <unordered_set>

#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "engine/layout/LayoutPlan.h"
#include "engine/layout/MemberAssigner.h"
#include "engine/layout/NodeLoadedListener.h"
#include "engine/layout/NodeLoaderLibrary.h"
#include "engine/layout/TimelineState.h"
#include "engine/scene/Engine.h"
#include "engine/scene/SceneNode.h"

namespace engine {
namespace {

// Counted over separate reads too: a loader or listener that calls `readFile` starts with no
// `outer`, so the check for a file inside itself cannot see that loop, and this limit ends it.
constexpr int MAX_READERS = 32;
// The screen that layouts are drawn for.
constexpr float ROOT_WIDTH = 320;
constexpr Size PLAIN_SIZE{64, 64};
constexpr float MIN_HEIGHT = 40;
// Between and around nodes that are arranged.
constexpr float GAP = 8;

struct Shared {
    std::string root = "ccbi/";
    LayoutReader::DataProvider provider;
    // By the hash of the file's bytes, not its path. A changed base leaves the hash of the file on
    // top as it was, so the old plan stays until `clearCache`.
    std::unordered_map<uint64_t, std::shared_ptr<const LayoutPlan>> plans;
    std::function<void(const std::string&)> faultListener;
    std::unordered_set<std::string> told;
    int readers = 0;
};

// Never deleted, so it can still be used while other statics are destroyed at exit.
Shared& shared() {
    static Shared* const instance = new Shared;
    return *instance;
}

void log(const std::string& line) {
    logLine("%s", line.c_str());
    call(shared().faultListener, line);
}

std::string at(const LayoutLine& line, const std::string& reason) {
    return format("%s:%d: %s", line.file->c_str(), line.number, reason.c_str());
}

// Once for each fault: lists read the same layout again and again.
void tell(const LayoutLine& line, const std::string& reason) {
    const std::string text = at(line, reason);
    if (shared().told.insert(text).second) log(text);
}

// 20 bytes go in as 8, 8 and 4, the last word filled up with zeros. Starting from the size keeps
// apart texts that differ just in zero bytes at the end.
uint64_t hash(const ByteBuffer& bytes) {
    const uint8_t* data = bytes.bytes();
    uint64_t result = bytes.size();
    for (size_t left = bytes.size(); left > 0;) {
        const size_t step = std::min<size_t>(left, 8);
        uint64_t word = 0;
        std::memcpy(&word, data, step);
        result = (result ^ word) * 0x9E3779B97F4A7C15u;
        result ^= result >> 29;
        data += step;
        left -= step;
    }
    return result;
}

std::string wholePath(const std::string& path) {
    const std::string& root = shared().root;
    return path.compare(0, root.size(), root) == 0 ? path : root + path;
}

std::shared_ptr<ByteBuffer> load(const std::string& path) {
    auto bytes = call(shared().provider, path);
    if (!bytes || bytes->isNull()) bytes = std::make_shared<ByteBuffer>(FileUtils::readData(path));
    return bytes->isNull() ? nullptr : bytes;
}

// The path counts for the first compile alone: the same bytes under another path get the plan that
// is there. A failed compile is not stored and is tried again.
std::shared_ptr<const LayoutPlan> planOf(const ByteBuffer& bytes, const std::string& path) {
    const uint64_t key = hash(bytes);
    const auto found = shared().plans.find(key);
    if (found != shared().plans.end()) return found->second;
    const auto loadBase = [](std::string& base) { return load(base = wholePath(base)); };
    const auto plan = LayoutPlan::compile(bytes, path, loadBase, tell);
    if (plan) shared().plans.emplace(key, plan);
    return plan;
}

void cascade(SceneNode* node) {
    node->setCascadeOpacity(true);
    node->setCascadeColor(true);
    if (node->getChildrenCount() == 0) return;
    for (SceneNode* child : node->getChildren()) cascade(child);
}

// What the node covers in its parent, rotation left out. The absolute value lets a mirrored node
// take its full room: 100 x 40 at a scale of -0.5 and 1 gives 50 x 40.
Size shownSize(const SceneNode* node) {
    const Size& size = node->getContentSize();
    return {size.width * std::abs(node->getScaleX()), size.height * std::abs(node->getScaleY())};
}

// From the lower left corner of what shows to the node's position.
Vec2 anchorOffset(const SceneNode* node) {
    if (node->isAnchorIgnored()) return {};
    const Size size = shownSize(node);
    return {size.width * node->getAnchor().x, size.height * node->getAnchor().y};
}

}  // namespace

// The reading of one file.
struct LayoutReader::Work {
    // What a node finds above it.
    struct Place {
        SceneNode* parent = nullptr;
        // The nearest builder node, its number, and its other face.
        SceneNode* owner = nullptr;
        MemberAssigner* assigner = nullptr;
        int ownerNumber = -1;
        // What percentages count from, and the width for a node that fits itself in.
        Size room;
        float width = 0;
    };
    // Nodes live at least until the turn ends, loaders as long as `loaders`.
    struct Made {
        SceneNode* node = nullptr;
        NodeLoader* loader = nullptr;
        int owner = -1;
        Size room;
    };

    // `width` holds a gap on both sides of what stands in the row: two nodes of 100 give 8 + 108 +
    // 108 = 224.
    struct Row {
        std::vector<SceneNode*> nodes;
        float width = GAP, height = 0;
    };
    struct Rows {
        std::vector<Row> rows;
        float height = 0;
        // With the nodes that have a place.
        float needed = 0;
    };

    LayoutReader reader{*this};
    std::shared_ptr<const LayoutPlan> plan;
    // One for each class of the plan, then those of nested roots.
    std::vector<RefPtr<NodeLoader>> loaders;
    // By the nodes' numbers.
    std::vector<Made> made;
    // The file around this one, and the node there that this one becomes.
    const Work* outer = nullptr;
    const NodePlan* outerNode = nullptr;
    // Set before the loader's first call, for `isGiven`; building a child moves it on to that
    // child.
    const NodePlan* current = nullptr;
    // Made by `timelineManager` if the loader asks within `createNode`; `build` takes it out again
    // before the children, which clear this field.
    RefPtr<TimelineManager> timelines;

    SceneNode* read(const ByteBuffer& bytes, const std::string& path, float width);
    bool findLoaders();
    SceneNode* build(const NodePlan& node, const Place& place);
    // Both give the reason why there is no node, or "".
    std::string create(const NodePlan& node, const Place& place, Made& out);
    std::string createNested(const NodePlan& node, const Place& place, Made& out);
    void setProperties(const NodePlan& node, const Place& place, const Made& self);
    void fill(const NodePlan& node, const Place& place, const Made& self);
    Rows rowsOf(const NodePlan& parent, float width) const;
    void arrange(const Rows& rows, const Size& room);
    void settle(const NodePlan& parent, const Size& room);
    void attach(const NodePlan& node, const Made& self, TimelineManager* manager);
    void finish(const NodePlan& node, const Made& self);
};

// --- A file

// `width` is for a root without a size.
SceneNode* LayoutReader::Work::read(const ByteBuffer& bytes, const std::string& path, float width) {
    if (shared().readers == MAX_READERS) {
        log(path + ": more than 32 layouts inside one another; does a part load the file that names it?");
        return nullptr;
    }
    plan = planOf(bytes, path);
    if (!plan || !findLoaders()) return nullptr;
    // Compares plans, not paths, so a file is recognised inside itself under another name as well.
    for (const Work* around = outer; around; around = around->outer) {
        if (around->plan != plan) continue;
        log(path + ": contains itself");
        return nullptr;
    }
    // Sized once for all numbers of the file: `build` holds references into it while children are
    // built.
    made.resize(plan->root.end);
    Place place;
    // Parts of a root's size and place count from the window, although a root that fits its
    // children takes its width from `width`.
    place.room = Engine::getInstance()->windowSize();
    place.width = width;
    shared().readers++;
    SceneNode* root = build(plan->root, place);
    shared().readers--;
    return root;
}

bool LayoutReader::Work::findLoaders() {
    for (const LayoutPlan::Class& one : plan->classes) {
        loaders.push_back(NodeLoaderLibrary::shared()->find(one.name));
        if (loaders.back()) continue;
        log(at(one.line, "no class \"" + one.name + "\""));
        return false;
    }
    return true;
}

// --- A node

SceneNode* LayoutReader::Work::build(const NodePlan& node, const Place& place) {
    const bool nested = !node.file.empty();
    Made& self = made[node.number];
    self.owner = place.ownerNumber;
    self.room = place.room;
    current = &node;
    timelines = nullptr;
    const std::string reason = nested ? createNested(node, place, self) : create(node, place, self);
    // Without a root the read fails; another node is left out with what is below it, and its
    // siblings are still built.
    if (!self.node) {
        if (node.number == 0)
            log(at(node.line, "no root: " + reason));
        else
            tell(node.line, "\"" + node.name + "\" is left out: " + reason);
        return nullptr;
    }
    const RefPtr<TimelineManager> manager = std::move(timelines);
    if (!node.name.empty()) self.node->setName(node.name);
    setProperties(node, place, self);
    if (place.parent) place.parent->addChild(self.node);
    if (!nested) {
        fill(node, place, self);
        attach(node, self, manager);
        finish(node, self);
    }
    // Comes after the node's own listener, so the builder node is given a finished part, and
    // before the builder's listener, which runs when its children are done.
    if (place.assigner) place.assigner->assignMember(place.owner, node.name, self.node);
    return self.node;
}

std::string LayoutReader::Work::create(const NodePlan& node, const Place& place, Made& out) {
    out.loader = loaders[node.classNumber];
    out.node = out.loader->createNode(place.parent, &reader);
    if (!out.node) return "\"" + plan->classes[node.classNumber].name + "\" could not be made";
    cascade(out.node);
    out.loader->setDefaults(out.node, node.name, &reader);
    return {};
}

std::string LayoutReader::Work::createNested(const NodePlan& node, const Place& place, Made& out) {
    const std::string path = wholePath(node.file);
    const auto bytes = load(path);
    if (!bytes) return "no layout \"" + path + "\"";
    Work inner;
    inner.outer = this;
    inner.outerNode = &node;
    out.node = inner.read(*bytes, path, place.width);
    if (!out.node) return "\"" + path + "\" could not be read";
    out.loader = inner.made[0].loader;
    // `inner` and its list of loaders go at the return, so this one is kept here; `setProperties`
    // still needs it.
    loaders.push_back(out.loader);
    return {};
}

// On a nested layout these go to the root that the inner file made, over what that file set.
void LayoutReader::Work::setProperties(const NodePlan& node, const Place& place, const Made& self) {
    const auto size = Size(node.size.in(place.room));
    if (node.hasSize) self.loader->onHandlePropTypeSize(self.node, place.parent, "size", size, &reader);
    if (node.hasAnchor) self.node->setAnchor(node.anchor);
    if (node.hasPlace) self.node->setPosition(node.place.in(place.room));
    for (const NodePlan::Property& property : node.properties) {
        if (self.loader->setProperty(self.node, place.parent, property.key, property.value, &reader)) continue;
        const std::string kind = node.classNumber < 0 ? node.file : plan->classes[node.classNumber].name;
        tell(property.line, kind + " does not know \"" + property.key + "\", or not this value");
    }
    // Pictures bring a size of their own.
    if (node.hasSize && self.node->getContentSize() != size)
        self.loader->onHandlePropTypeSize(self.node, place.parent, "size", size, &reader);
}

// Size and children.
void LayoutReader::Work::fill(const NodePlan& node, const Place& place, const Made& self) {
    // The name under which the height found from the children is set at the end: "size" for the
    // node, "inner" for its holder, null when neither depends on them.
    const char* sizeToFit = nullptr;
    const auto setSize = [&](const char* name, const Size& size) {
        self.loader->onHandlePropTypeSize(self.node, place.parent, name, size, &reader);
    };
    if (!node.hasSize) {
        Size size = self.loader->defaultSize(self.node);
        if (size == NodeLoader::FITTING && node.children.empty()) size = PLAIN_SIZE;
        if (size == NodeLoader::FITTING) {
            size = {place.width, MIN_HEIGHT};
            sizeToFit = "size";
        }
        if (size != self.node->getContentSize()) setSize("size", size);
    }
    SceneNode* const holder = self.loader->holder(self.node);
    if (holder != self.node) {
        const Size& view = self.node->getContentSize();
        setSize("inner", node.hasInner ? Size(node.inner.in(view)) : view);
        if (!node.hasInner) sizeToFit = "inner";
    }
    if (node.children.empty()) return;

    Place inside = place;
    inside.parent = self.node;
    inside.room = holder->getContentSize();
    if (auto* assigner = dynamic_cast<MemberAssigner*>(self.node)) {
        inside.owner = self.node;
        inside.assigner = assigner;
        inside.ownerNumber = node.number;
    }
    for (const NodePlan& child : node.children) {
        inside.width = inside.room.width - (child.hasPlace ? 0 : 2 * GAP);
        build(child, inside);
    }
    const Rows rows = rowsOf(node, inside.room.width);
    if (sizeToFit) {
        setSize(sizeToFit, {inside.room.width, std::max(MIN_HEIGHT, rows.needed)});
        // First the children that count from the new height, then `arrange`, which needs their
        // final sizes.
        settle(node, holder->getContentSize());
    }
    arrange(rows, holder->getContentSize());
}

// --- Children without a place

// Sorts them into rows, and finds out how high their parent must be.
LayoutReader::Work::Rows LayoutReader::Work::rowsOf(const NodePlan& parent, float width) const {
    Rows result;
    for (const NodePlan& child : parent.children) {
        SceneNode* const node = made[child.number].node;
        if (!node) continue;
        const Size size = shownSize(node);
        if (child.hasPlace) {
            // Such a child cannot help to decide the height, since its own top edge depends on it.
            const bool followsParent = child.place.y.part != 0 || child.size.y.part != 0;
            // At y 100, 40 high and anchored in its middle: 100 - 20 + 40 = 120.
            const float top = node->getPositionY() - anchorOffset(node).y + size.height;
            if (!followsParent) result.needed = std::max(result.needed, top);
            continue;
        }
        // With 320 of width and nodes of 100, the third would make 224 + 108 = 332 and starts a
        // new row. A node wider than the room still gets a row, alone.
        if (result.rows.empty() || result.rows.back().width + size.width + GAP > width) result.rows.emplace_back();
        Row& row = result.rows.back();
        row.nodes.push_back(node);
        row.width += size.width + GAP;
        row.height = std::max(row.height, size.height);
    }
    for (const Row& row : result.rows) result.height += row.height + GAP;
    if (!result.rows.empty()) result.needed = std::max(result.needed, result.height + GAP);
    return result;
}

void LayoutReader::Work::arrange(const Rows& rows, const Size& room) {
    if (rows.rows.empty()) return;
    // Where the room is too low, the rows move together, so that all remain to be seen and touched.
    const float last = rows.rows.back().height;
    // How far the top of the last row lies below that of the first: rows of 40 and 30 have a
    // height of 48 + 38 = 86, and 86 - 8 - 30 = 48.
    const float way = rows.height - GAP - last;
    // At a height of 78 the last top may go down by 78 - 16 - 30 = 32, so the steps shrink to 32 /
    // 48. The limit of 1 keeps spare room from spreading the rows, that of 0 keeps their order. A
    // single row has no way to divide by.
    const float squeeze = way > 0 ? std::clamp((room.height - 2 * GAP - last) / way, 0.f, 1.f) : 1;
    float top = 0;
    for (const Row& row : rows.rows) {
        const float middle = room.height - GAP - top * squeeze - row.height / 2;
        // Centres the row; since its width includes the outer gap, 224 in 320 starts at 48 + 8 =
        // 56.
        float x = (room.width - row.width) / 2 + GAP;
        for (SceneNode* node : row.nodes) {
            const Size size = shownSize(node);
            node->setPosition(Vec2(x, middle - size.height / 2) + anchorOffset(node));
            x += size.width + GAP;
        }
        top += row.height + GAP;
    }
}

// The parent's height is known only now: what counts from it is set again.
void LayoutReader::Work::settle(const NodePlan& parent, const Size& room) {
    for (const NodePlan& child : parent.children) {
        Made& self = made[child.number];
        if (!self.node) continue;
        // For `attach` of the builder node above, which hands this room to the timelines.
        self.room = room;
        if (child.hasSize && child.size.y.part != 0)
            self.loader->onHandlePropTypeSize(self.node, made[parent.number].node, "size", Size(child.size.in(room)), &reader);
        if (child.hasPlace && child.place.y.part != 0) self.node->setPosition(child.place.in(room));
    }
}

// --- The end of a node

void LayoutReader::Work::attach(const NodePlan& node, const Made& self, TimelineManager* manager) {
    if (!manager) {
        if (!node.timelines.empty()) tell(node.line, "timelines belong to builder nodes, and this is none");
        return;
    }
    TimelineManager::State& state = *manager->_state;
    state.node = self.node;
    // Given along with the plan, which holds the timelines and the tracks that the targets point
    // to.
    state.timelines = {plan, &node.timelines};
    state.file = node.line.file;
    for (size_t i = 0; i < node.timelines.size(); i++) {
        for (const TimelineTrack& track : node.timelines[i].tracks) {
            if (track.nodes.empty()) {
                state.targets.push_back({int(i), &track, nullptr, {}, self.room});
                continue;
            }
            const auto isOwn = [&](int number) { return made[number].owner == node.number; };
            // The last of the builder's own nodes is taken: of 3, 7 and 9, with owners 0, 0 and 5,
            // builder 0 gets 7. They are built and arranged by now, so their positions are the
            // resting ones.
            const auto number = std::find_if(track.nodes.rbegin(), track.nodes.rend(), isOwn);
            // A node that was left out gives no target and no second line, as `build` has told it.
            if (number == track.nodes.rend())
                tell(track.line, "\"" + track.name + "\" belongs to another builder node");
            else if (const Made& target = made[*number]; target.node)
                state.targets.push_back({int(i), &track, target.node, target.node->getPosition(), target.room});
        }
    }
}

// A nested root also gets the custom values written at its node in the outer file. They are added
// here because its listener runs within the inner read.
void LayoutReader::Work::finish(const NodePlan& node, const Made& self) {
    const bool hasCustom = !node.custom.empty() || (outerNode && node.number == 0);
    auto* assigner = hasCustom ? dynamic_cast<MemberAssigner*>(self.node) : nullptr;
    VariantMap custom;
    // The first value of a name stays: that of the file around this one.
    const auto add = [&](const NodePlan& from) {
        // With speed 2 outside and 1 inside, `emplace` refuses the 1, and 2 is assigned once.
        for (const auto& [name, value] : from.custom)
            if (custom.emplace(name, value).second && assigner) assigner->assignCustomProperty(self.node, name, value);
    };
    if (outerNode && node.number == 0) add(*outerNode);
    add(node);
    auto* listener = dynamic_cast<NodeLoadedListener*>(self.node);
    if (!listener) return;
    // Put back afterwards, since the listener may load more nodes of its class.
    custom.swap(self.loader->_customProperties);
    listener->onNodeLoaded(self.node, self.loader);
    custom.swap(self.loader->_customProperties);
}

// --- The class

SceneNode* LayoutReader::readFile(const std::string& path) {
    const auto bytes = load(path);
    if (bytes) return readBytes(bytes, path);
    log(path + ": no such layout");
    return nullptr;
}

SceneNode* LayoutReader::readBytes(std::shared_ptr<ByteBuffer> bytes, const std::string& path) {
    if (!bytes) return nullptr;
    Work work;
    return work.read(*bytes, path, ROOT_WIDTH);
}

// Needs its slash at the end, since paths are joined to it as they are.
void LayoutReader::setRootDirectory(const std::string& directory) { shared().root = directory; }
void LayoutReader::setDataProvider(DataProvider provider) { shared().provider = std::move(provider); }
void LayoutReader::setFaultListener(std::function<void(const std::string&)> listener) {
    shared().faultListener = std::move(listener);
}

// A read under way holds its own plan and can go on. Faults already told will be told again.
void LayoutReader::clearCache() {
    shared().plans.clear();
    shared().told.clear();
}

// Repeated calls for one node give the same manager. `build` lets go of it at its end, so a node
// that wants it longer must hold it.
TimelineManager* LayoutReader::timelineManager() {
    if (!_work.timelines) _work.timelines = RefPtr<TimelineManager>::adopt(new TimelineManager);
    return _work.timelines;
}

// Looks through `properties` alone, not the separate fields for place, size, inner and anchor.
// Needs a node in the making.
bool LayoutReader::isGiven(const char* key) const {
    const auto& properties = _work.current->properties;
    return std::any_of(properties.begin(), properties.end(), [&](const auto& property) { return property.key == key; });
}

}  // namespace engine
