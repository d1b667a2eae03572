/*
 * Reads layouts written as JSON in the tests and checks the node trees built from them. A layout
 * goes through the LayoutFiles fixture to the reader, which picks a loader by class name, places
 * the nodes and gathers named members in the builder node that owns them. Along the way the tests
 * cover included files, base files, custom properties, loaded listeners and the wording of faults.
 * Loaders added to the shared library outlive a test, so the tests that add one also remove it.
 */
#include <gmock/gmock.h>

#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/layout/NodeLoadedListener.h"
#include "engine/layout/NodeLoaderLibrary.h"
#include "engine/text/Label.h"
#include "engine/widget/ControlButton.h"
#include "engine/widget/ScrollView.h"
#include "tests/engine/LayoutFiles.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class LayoutReaderTest : public LayoutFiles {};

// Lists the names in the order in which the node keeps its children, so a test can check order and
// presence together.
std::vector<std::string> childNames(SceneNode* node) {
    std::vector<std::string> names;
    for (SceneNode* child : node->getChildren()) names.push_back(child->getName());
    return names;
}

TEST_F(LayoutReaderTest, MembersWithTheirKindAreEnoughForAScreen) {
    files["ccbi/parts/Badge.ccbi"] = R"({"nodes": {"_count": "Label"}})";
    // Names separated by commas share one description, and a range in braces makes one node per
    // number: _icon{1-3} gives _icon1, _icon2 and _icon3. Nothing here has a position or size, so
    // the reader has to lay the nodes out itself.
    const auto root = read(R"({
        // comments and trailing commas are fine
        "nodes": {
            "_titleLabel, _detailLabel": "Label", "_icon{1-3}": "Sprite", "_okButton": "ControlButton",
            "_list": {"class": "ScrollView", "nodes": {"_row{1-9}": "ControlButton"}}, "_group": {"nodes": {"_left, _right": "ControlButton"}}, "_badge": "parts/Badge.ccbi",
        },
        "timelines": {"in": 0.3, "out": 0.2}, })");
    // The checks below use root directly, so a failed read has to end the test here.
    ASSERT_TRUE(root);
    EXPECT_THAT(faults, IsEmpty());
    // Members inside plain groups and lists belong to the root too: _left is written inside _group
    // and is still found here.
    EXPECT_TRUE(root->member<Label>("_detailLabel") && root->member<Sprite>("_icon3") &&
                root->member<ControlButton>("_okButton") && root->member<ScrollView>("_list") &&
                root->member<ControlButton>("_left") && root->member<LayoutNode>("_badge"));
    EXPECT_EQ(root->getContentSize().width, 320);

    std::vector<Rect> boxes;
    for (SceneNode* child : root->getChildren()) {
        const Rect box = child->boundingBox();
        EXPECT_GT(box.size.width * box.size.height, 0) << child->getName();
        // The height is compared with the root and not with the window, since the root may grow
        // with its content.
        EXPECT_TRUE(box.minX() >= 0 && box.minY() >= 0 && box.maxX() <= 320 && box.maxY() <= root->getContentSize().height)
            << child->getName();
        // Each box meets only those before it, which covers every pair once.
        for (const Rect& other : boxes) EXPECT_FALSE(box.intersects(other)) << child->getName();
        boxes.push_back(box);
    }
    // Two labels, three icons, the button, the list, the group and the badge. Rows and group
    // members are not direct children.
    EXPECT_EQ(boxes.size(), 9u);
    // A list holds all that is in it and begins at the top.
    auto* const list = root->member<ScrollView>("_list");
    EXPECT_GT(list->getContainer()->getContentSize().height, 5 * 40);
    // Compared in world coordinates, because the row lies in the list's container and not in the
    // list itself.
    EXPECT_NEAR(root->member("_row1")->worldBox().maxY(), list->worldBox().maxY(), 10);
}

TEST_F(LayoutReaderTest, DrawsInTheOrderOfTheFile) {
    // 10 stands before 9, so names must not be sorted. With two ranges the last one runs fastest,
    // and a z of -1 moves a node to the front although it is written last.
    const auto root = read(R"({"nodes": {"10, _a": "Node", "9": "Node", "r{1-2}c{0-1}": "Node", "low": {"z": -1}}})");
    EXPECT_THAT(childNames(root), ElementsAre("low", "10", "_a", "9", "r1c0", "r1c1", "r2c0", "r2c1"));
}

TEST_F(LayoutReaderTest, PlacesAndSizes) {
    const auto root = read(R"({"size": [200, 100], "nodes": {
        "points": {"at": [10, 20], "size": [5, 6]},
        "parts": {"at": ["50%+8", "100% - 24"], "size": ["50%", "100%"]},
        "middle": {"at": "center"},
        "row{0-2}": {"at": [10, "50%"], "step": [30, -5]},
        "picture": {"image": "missing.png", "size": [30, 40], "at": [0, 0], "scale": [2, 3], "opacity": 7, "visible": false},
        "wrapped": {"text": "a b c", "size": [50, 0], "at": [0, 0], "color": "#ff8000", "fontSize": 20} }})");
    EXPECT_THAT(faults, IsEmpty());
    const auto place = [&](const char* name) { return root->member(name)->getPosition(); };
    EXPECT_EQ(place("points"), Vec2(10, 20));
    EXPECT_EQ(root->member("points")->getContentSize(), Size(5, 6));
    // Percentages refer to the parent of 200 by 100: half of 200 plus 8 is 108, and 100 less 24 is
    // 76.
    EXPECT_EQ(place("parts"), Vec2(108, 76));
    EXPECT_EQ(root->member("parts")->getContentSize(), Size(100, 100));
    EXPECT_EQ(place("middle"), Vec2(100, 50));
    // Third of its row, so two steps from the start: 10 + 2 * 30 = 70, and 50 - 2 * 5 = 40.
    EXPECT_EQ(place("row2"), Vec2(70, 40));

    SceneNode* const picture = root->member("picture");
    // A picture that is not found counts as no fault, and the node still takes the size it was
    // given.
    EXPECT_EQ(picture->getContentSize(), Size(30, 40));
    EXPECT_EQ(Vec2(picture->getScaleX(), picture->getScaleY()), Vec2(2, 3));
    EXPECT_EQ(picture->getOpacity(), 7);
    EXPECT_FALSE(picture->isVisible());
    auto* const label = root->member<Label>("wrapped");
    // For a label the size is the box in which text wraps, and its height of 0 follows the text.
    EXPECT_EQ(label->dimensions(), Size(50, 0));
    EXPECT_EQ(label->getTextColor(), Color4B(255, 128, 0));
    EXPECT_EQ(label->fontSize(), 20);

    // The root fills the window, and a group grows with what is placed in it.
    EXPECT_EQ(read(R"({"size": ["100%", "100%-68"]})")->getContentSize(), Size(320, 500));
    // The top edge of far lies at 300 + 10 = 310, beyond the room given, so the group becomes 310
    // high. The 100% of top is taken from that final height and not from the one before.
    const auto group = read(R"({"nodes": {"far": {"at": [0, 300], "size": [10, 10]}, "top": {"at": [0, "100%"]}}})");
    EXPECT_EQ(group->getContentSize(), Size(320, 310));
    EXPECT_EQ(group->member("top")->getPosition(), Vec2(0, 310));
}

TEST_F(LayoutReaderTest, AFadedOrTintedGroupFadesAndTintsWhatIsInIt) {
    const auto root = read(R"({"nodes": {"group": {"opacity": 51, "color": "#ff0000", "nodes": {
        "inner": {"nodes": {"label": {"text": "x"}, "sprite": "Sprite"}}}}}})");
    for (const char* name : {"label", "sprite"}) {
        // Both nodes keep their own full opacity and white. What is shown is multiplied down the
        // tree, here through an inner group that sets neither.
        EXPECT_EQ(root->member(name)->shownOpacity(), 51);
        EXPECT_EQ(root->member(name)->shownColor(), Color3B::RED);
    }
}

TEST_F(LayoutReaderTest, EachBuilderNodeOwnsItsMembers) {
    files["ccbi/parts/Side.ccbi"] = R"({"nodes": {"group": {"nodes": {"arrow": "Sprite"}}}, "custom": {"side": "none", "n": 1}})";
    // Two copies of one file, one builder node written in place, and the root each hold a member
    // called arrow.
    const auto root = read(R"({"nodes": {
        "left, right": {"file": "parts/Side.ccbi", "custom": {"side": "given"}, "opacity": 9},
        "here": {"class": "BuilderNode", "nodes": {"arrow": "Sprite"}}, "arrow": "Sprite"}})");
    ASSERT_TRUE(root);
    // A set, so that an arrow found twice would lower the count. A missing one would enter as
    // null, which the second check rules out.
    std::set<SceneNode*> arrows{root->member("arrow")};
    for (const char* name : {"left", "right", "here"}) arrows.insert(root->member<LayoutNode>(name)->member("arrow"));
    EXPECT_EQ(arrows.size(), 4u);
    EXPECT_EQ(arrows.count(nullptr), 0u);
    // The group belongs to the builder nodes of the included file and must not show up among the
    // root's own members.
    EXPECT_FALSE(root->member("group"));
    auto* const left = root->member<LayoutNode>("left");
    // The place of use overrides the custom values of the file one by one: side is replaced, while
    // n stays.
    EXPECT_EQ(left->customProperty("side").asString(), "given");
    EXPECT_EQ(left->customProperty("n").asInt(), 1);
    EXPECT_EQ(left->getOpacity(), 9);
}

// Writes down what it knows when it is told that it is complete.
class Witness : public LayoutNode, public NodeLoadedListener {
public:
    // Static because the loader makes the nodes and the test has no hold on them; the test has to
    // clear it first.
    static std::vector<std::string> heard;
    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override {
        // Members have to be filled in before a node hears that it is complete.
        SceneNode* const inner = member("inner");
        // Another one of the class in between changes nothing.
        if (inner) LayoutReader::readFile("ccbi/one.ccbi");
        // Writes name, id and, where there is an inner node, its x. It runs after the nested read,
        // so it shows whether the loader still holds this node's own properties.
        heard.push_back(node->getName() + loader->customProperties().at("id").asString() +
                        (inner ? format(" %g", inner->getPositionX()) : ""));
    }
};
std::vector<std::string> Witness::heard;

TEST_F(LayoutReaderTest, PartsHearThatTheyAreCompleteInnerOnesFirst) {
    Witness::heard.clear();
    NodeLoaderLibrary::shared()->add("Witness", RefPtr<NodeLoader>::adopt(new LoaderFor<Witness>));
    files["ccbi/one.ccbi"] = R"({"class": "Witness", "custom": {"id": 9}})";
    read(R"({"nodes": {"a": {"class": "Witness", "custom": {"id": 1}, "size": [100, 100],
                             "nodes": {"inner": {"class": "Witness", "custom": {"id": 2}, "size": [20, 20]}}},
                       "b": {"class": "Witness"}}})");
    // The inner node hears first. While a is being told, it reads another Witness, which writes 9
    // before a gets to write. Then a still has its id 1 and sees its inner node at (100 - 20) / 2
    // = 40. Without custom properties b has an empty id.
    EXPECT_THAT(Witness::heard, ElementsAre("inner2", "9", "a1 40", "b"));
    // The library is shared, so the loader would otherwise stay for later tests.
    NodeLoaderLibrary::shared()->remove("Witness");
}

TEST_F(LayoutReaderTest, AFileIsLaidOverItsBase) {
    files["ccbi/base.ccbi"] =
        R"({"size": [100, 100], "nodes": {"icon": "Sprite", "gone": "Node", "text": {"text": "old", "tag": 3}},
                                  "timelines": {"in": 1}})";
    // Objects are merged key by key, and null takes an inherited node away.
    const auto root = read(R"({"base": "base.ccbi", "nodes": {
        "icon": {"tag": 5}, "gone": null, "new": "Node", "text": {"text": "fresh"}}, "timelines": {"out": 2}})");
    EXPECT_THAT(faults, IsEmpty());
    // Inherited nodes keep their places and new ones follow after them.
    EXPECT_THAT(childNames(root), ElementsAre("icon", "text", "new"));
    // In the base icon is only a class name. Laying an object over it keeps the class and adds the
    // tag.
    EXPECT_EQ(root->member<Sprite>("icon")->getTag(), 5);
    EXPECT_EQ(root->member<Label>("text")->getString(), "fresh");
    // The tag comes from the base, although the file above gives this node a new text.
    EXPECT_EQ(root->member("text")->getTag(), 3);
    EXPECT_TRUE(root->timelines()->has("in") && root->timelines()->has("out"));
}

TEST_F(LayoutReaderTest, TellsWhatIsWrongAndWhere) {
    // Both files lead back to themselves, one through its nodes and the other through its base, so
    // following them without a check would never end.
    files["ccbi/self.ccbi"] = R"({"nodes": {"me, too": "self.ccbi"}})";
    files["ccbi/round.ccbi"] = R"({"base": "round.ccbi"})";
    const struct {
        const char* text;
        // Only a part of the message has to match. Where it holds a number after the file name,
        // that is the line of the fault, so those texts contain real line breaks.
        const char* fault;
        // False if the fault costs the whole layout. True if the reader reports it and still
        // builds a root node.
        bool readable;
    } CASES[] = {
        {"{\n\"nodes\": {\n\"a\" \"Label\"}}", "test.ccbi:3: ", false},
        {"[]", "test.ccbi:1: a layout is one object", false},
        {"{\"nodes\": {\n\"a\": \"Lable\"}}", "test.ccbi:2: no class \"Lable\"", false},
        {R"({"base": "none.ccbi"})", "no base \"ccbi/none.ccbi\"", false},
        {R"({"base": "round.ccbi"})", "circle", false},
        {"{\"nodes\": {\"a\": {\n\"colour\": \"#ffffff\"}}}", "test.ccbi:2: Node does not know \"colour\"", true},
        {R"({"nodes": {"a": {"color": "red"}}})", "\"color\" takes \"#rrggbb\"", true},
        {R"({"nodes": {"a": {"text": "", "align": "middle"}}})", "\"align\"", true},
        {R"({"nodes": {"a": {"at": [1]}}})", "\"at\" takes two numbers", true},
        {R"({"nodes": {"a": {"at": ["50", "5%%"]}}})", "\"at\" takes two numbers", true},
        {R"({"nodes": {"a{3-1}": "Node"}})", "is no name", true},
        {R"({"nodes": {"a{0-9999}": "Node"}})", "is no name", true},
        {R"({"nodes": {"a": "Node", "a": "Node"}})", "stands twice", true},
        {R"({"nodes": {"a": "none.ccbi"}})", "no layout \"ccbi/none.ccbi\"", true},
        {R"({"nodes": {"a": "self.ccbi"}})", "contains itself", true},
        {R"({"nodes": {"a": {"timelines": {"in": 1}}}})", "timelines belong to builder nodes", true},
        {R"({"timelines": {"in": {"tracks": {"b.opacity": [[0, 1]]}}}})", "no node \"b\"", true},
        {R"({"timelines": {"in": {"tracks": {".opcity": [[0, 1]]}}}})", "a track is called", true},
        {R"({"timelines": {"in": {"tracks": {".opacity": [[0, "full"]]}}}})", "a key of", true},
        {R"({"timelines": {"in": {"next": "on"}}})", "no timeline \"on\"", true},
    };
    for (const auto& one : CASES) {
        // Each row starts with no remembered files and no old faults, so a match cannot come from
        // the row before.
        LayoutReader::clearCache();
        faults.clear();
        EXPECT_EQ(readNode(one.text) != nullptr, one.readable) << one.text;
        EXPECT_THAT(faults, testing::Contains(HasSubstr(one.fault))) << one.text;
    }
    EXPECT_FALSE(LayoutReader::readFile("ccbi/none.ccbi"));
    // Deep nesting ends with a word, not with the stack.
    EXPECT_FALSE(readNode("{\"nodes\": " + std::string(100000, '[')));
}

TEST_F(LayoutReaderTest, ChangedBytesTakeEffectAtOnce) {
    EXPECT_EQ(readNode(R"({"tag": 1})")->getTag(), 1);
    EXPECT_EQ(readNode(R"({"tag": 2})")->getTag(), 2);
    // The path stays the same throughout. The third read returns to the first bytes, so a result
    // kept for the path alone would give the wrong tag.
    EXPECT_EQ(readNode(R"({"tag": 1})")->getTag(), 1);
}

TEST_F(LayoutReaderTest, TheFirstLoaderOfANameStaysButThePlainBuilderMakesRoom) {
    // Marks its nodes with a number, so that a test can tell which loader made them.
    class Tagged : public NodeLoader {
    public:
        explicit Tagged(int tag) : _tag(tag) {}
        SceneNode* createNode(SceneNode*, LayoutReader*) override {
            SceneNode* node = SceneNode::create();
            node->setTag(_tag);
            return node;
        }

    private:
        int _tag;
    };
    auto* const library = NodeLoaderLibrary::shared();
    // The first of the two displaces the plain builder that holds this name; the second finds a
    // loader that was added and is ignored, so the tag below is 1.
    for (int tag : {1, 2}) library->add("BuilderNode", RefPtr<NodeLoader>::adopt(new Tagged(tag)));
    EXPECT_EQ(readNode("{}")->getTag(), 1);
    // Makes the plain builder serve the name again. The next read proves it, since read gives null
    // for a root that is no LayoutNode, and Tagged makes only plain scene nodes.
    library->remove("BuilderNode");
    EXPECT_TRUE(read("{}"));
}

}  // namespace
