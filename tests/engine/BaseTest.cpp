/*
 * Pins down the base library through its results: the lifetime of counted objects, values that
 * convert between kinds, text encodings, random numbers and the maths of turns and matrices. Most
 * tests walk a table of inputs with the exact result beside them, so a change in rounding,
 * clamping or refusal shows up as one failing row. The lifetime tests share the queue that
 * `RefCounted::drain()` empties, and the last random test seeds the shared generator again before
 * it draws. Failing conversions are tested as closely as good ones, since callers rely on a plain
 * false.
 */
#include <gtest/gtest.h>

#include <cstring>
#include <limits>
#include <thread>

#include "engine/base/Math.h"
#include "engine/base/Random.h"
#include "engine/base/RefCounted.h"
#include "engine/base/Text.h"
#include "engine/base/Variant.h"

using namespace engine;

// --- Counted objects.

namespace {

// Reports its own end through references, so the counter and the thread id must outlive the
// object. Both belong to the test's stack frame, which is why each test drains before it returns.
struct Mortal : RefCounted {
    explicit Mortal(int& deaths, std::thread::id* place = nullptr) : _deaths(deaths), _place(place) {}
    // The brief hold takes the count up and down again while the object is already ending. If that
    // second fall to zero started another deletion, `_deaths` would pass 1 or the destructor would
    // call itself without end.
    ~Mortal() override {
        // What a destructor calls may well hold the object for a moment.
        RefPtr<Mortal>(this).get();
        ++_deaths;
        if (_place) *_place = std::this_thread::get_id();
    }

private:
    int& _deaths;
    std::thread::id* _place;
};

}  // namespace

// The reference that comes with `new` is handed to the queue by `autorelease()`, so the object
// lives on without an owner until `drain()`. Taking and dropping a `RefPtr` in between must not
// end it, and the weak pointer must read as null afterwards. The second `drain()` shows that the
// queue forgot the object and does not release it twice.
TEST(RefCounted, AutoreleasedLivesUntilTheTurnEnds) {
    int deaths = 0;
    auto* const object = new Mortal(deaths);
    object->autorelease();
    const WeakPtr<Mortal> weak(object);
    { const RefPtr<RefCounted> held = RefPtr<Mortal>(object); }
    EXPECT_EQ(deaths, 0);
    EXPECT_EQ(weak, object);
    RefCounted::drain();
    EXPECT_EQ(deaths, 1);
    EXPECT_EQ(weak, nullptr);
    RefCounted::drain();
    EXPECT_EQ(deaths, 1);
}

// A last release on another thread only queues the object; the destructor runs in `drain()` on the
// thread that called `setEngineThread()`. Objects may hold things that must end on that thread, so
// `place` is compared as well as the count.
TEST(RefCounted, TheLastReleaseOnAWorkerLeavesTheEndToTheEngineThread) {
    RefCounted::setEngineThread();
    int deaths = 0;
    std::thread::id place;
    auto* const object = new Mortal(deaths, &place);
    // `join()` comes before the counter is read, so the worker is done and there is no race on
    // `deaths`.
    std::thread([object] { object->release(); }).join();
    EXPECT_EQ(deaths, 0);
    RefCounted::drain();
    EXPECT_EQ(deaths, 1);
    EXPECT_EQ(place, std::this_thread::get_id());
}

// --- Values.

TEST(VariantValue, ReadsOtherKindsByConverting) {
    struct Case {
        VariantValue value;
        int64_t asLong;
        double asDouble;
        std::string asString;
    };
    const int64_t most = std::numeric_limits<int64_t>::max();
    // Texts are read as far as they make a number: "12ab" gives 12. The whole number stops at the
    // dot, so " -7.123456789e2" is -7 as a long, while the double uses the exponent but only seven
    // decimals: -7.1234567e2 is -712.34567. Numbers beyond the range stop at the largest
    // `int64_t`. Doubles are written with 17 significant digits and floats with 8, hence
    // "1.5000000". Maps and null read as zero and as an empty text.
    const Case cases[] = {
        {"12ab", 12, 12, "12ab"},
        {"", 0, 0, ""},
        {" -7.123456789e2", -7, -712.34567, " -7.123456789e2"},
        {"99999999999999999999", most, 1e20, "99999999999999999999"},
        {-2.9, -2, -2.9, "-2.8999999999999999"},
        {1e300 * 1e300, most, 1e300 * 1e300, "inf"},
        {1.5f, 1, 1.5, "1.5000000"},
        {5000000000, 5000000000, 5e9, "5000000000"},
        {uint8_t(200), 200, 200, "200"},
        {true, 1, 1, "1"},
        {VariantMap{{"a", 1}}, 0, 0, ""},
        {VariantValue(), 0, 0, ""},
    };
    for (const Case& each : cases) {
        EXPECT_EQ(each.value.asLong(), each.asLong) << each.asString;
        EXPECT_DOUBLE_EQ(each.value.asDouble(), each.asDouble) << each.asString;
        EXPECT_EQ(each.value.asString(), each.asString);
    }
    // NaN has no nearest whole number, and casting it in C++ is undefined, so it has to be caught
    // before the cast.
    EXPECT_EQ(VariantValue(std::nan("")).asLong(), 0);
    // `asInt()` keeps the low 32 bits instead of stopping at the limit as `asLong()` does:
    // 5000000000 - 4294967296 = 705032704.
    EXPECT_EQ(VariantValue(5000000000).asInt(), 705032704);
    EXPECT_TRUE(VariantValue("1").asBool());
    EXPECT_FALSE(VariantValue("true").asBool());
    // A string literal is a pointer, which C++ would rather turn into a bool than into a
    // `std::string`. This guards the choice of constructor.
    EXPECT_EQ(VariantValue("a").kind(), VariantValue::Text);
}

TEST(VariantValue, LookingChangesNothingAndMovingLeavesNull) {
    VariantValue value;
    // Each step misses: a null value is no map, "a" is absent and index 3 does not exist. Every
    // miss must hand on a null value that can be asked again, without creating entries on the way.
    EXPECT_TRUE(value.asMap().at("a").asVector().at(3).isNull());
    EXPECT_TRUE(value.isNull());
    // The `mutable` calls do the opposite of the `as` calls: they turn a null value into the
    // container that is asked for, and add the missing key.
    value.mutableMap()["list"].mutableVector().emplace_back("inner");
    const VariantValue copy = value;
    // The old content owns what it is replaced by.
    value = std::move(value.mutableMap()["list"].mutableVector()[0]);
    EXPECT_EQ(value.textRef(), "inner");
    const VariantValue moved = std::move(value);
    EXPECT_TRUE(value.isNull());
    // The copy was taken before the list was moved from, so it must still hold its own "inner".
    EXPECT_EQ(copy.asMap().at("list").asVector().at(0).textRef(), "inner");
}

// A second value for a key is dropped, both from `emplace` and without an error. A key with a null
// value still counts as present, so `has` tells it apart from a missing one. Walking the map gives
// "a", "ab", "b", whatever the order of insertion.
TEST(VariantMap, KeepsTheFirstValueAndTheOrderOfBytes) {
    VariantMap map{{"b", 1}, {"ab", 2}, {"a", VariantValue()}};
    map.emplace("b", 9);
    EXPECT_EQ(map.at("b").asInt(), 1);
    EXPECT_TRUE(map.has("a"));
    EXPECT_FALSE(map.has("c"));
    std::string keys;
    for (const auto& entry : map) keys += entry.first + " ";
    EXPECT_EQ(keys, "a ab b ");
}

// --- Texts.

TEST(Text, ConvertsBetweenEncodingsOrRefuses) {
    std::u16string wide;
    std::string text;
    // The four characters take one, two, three and four bytes in UTF-8, and the last needs a
    // surrogate pair in UTF-16, so each length is covered.
    ASSERT_TRUE(utf8ToUtf16("a\u00e9\u3042\U0001F600", wide));
    EXPECT_EQ(wide, u"a\u00e9\u3042\U0001F600");
    ASSERT_TRUE(utf16ToUtf8(wide, text));
    EXPECT_EQ(text, "a\u00e9\u3042\U0001F600");
    // In order: a sequence cut short, two overlong forms, an encoded surrogate, a value above
    // U+10FFFF, a continuation byte without a start, and a start byte followed by an ordinary
    // character.
    for (const char* bad : {"a\xE3\x81", "\xC0\x80", "\xE0\x80\x80", "\xED\xA0\x80", "\xF4\x90\x80\x80", "\x80", "\xC3("}) {
        EXPECT_FALSE(utf8ToUtf16(bad, wide)) << bad;
        // `wide` still holds the good text when the first bad one comes, so a refusal must also
        // empty the output.
        EXPECT_TRUE(wide.empty());
    }
    // A high surrogate at the end, a low one without its partner, and a high one followed by a
    // plain letter.
    for (const std::u16string& bad : {std::u16string(1, 0xD800), std::u16string(1, 0xDC00), std::u16string{0xD800, 'a'}})
        EXPECT_FALSE(utf16ToUtf8(bad, text));
}

TEST(Text, Base64ComesBackOrIsRefused) {
    // One buffer serves every round, so decoding must replace what it held and not append to it.
    ByteBuffer data;
    // The plain texts have lengths 0 to 4 and so meet each kind of padding. The last one has bytes
    // above 0x7F and gives '/', a character in which base64 alphabets differ.
    for (const auto& [plain, packed] :
         {std::pair("", ""), {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"fo\xFF\xFE", "Zm///g=="}}) {
        EXPECT_EQ(base64Encode(plain, strlen(plain)), packed);
        ASSERT_TRUE(base64Decode(packed, data));
        EXPECT_EQ(std::string(reinterpret_cast<char*>(data.bytes()), data.size()), plain);
    }
    // Padding is required and must be exact, nothing may follow it, and neither '-' from the URL
    // alphabet nor a line break is skipped.
    for (const char* bad : {"Zg", "Zg=", "Z===", "====", "Zg==Zg==", "Zm-v", "Zm9v\n"})
        EXPECT_FALSE(base64Decode(bad, data)) << bad;
}

// --- Random numbers.

TEST(Random, ASeedGivesTheSameNumbersEverywhere) {
    std::mt19937 draws(7), generator(7);
    // 1431655765 is 2^32 / 3 rounded down, so dividing a draw by it gives 0, 1 or 2. The engine
    // must use this rule itself: the standard fixes the output of `std::mt19937` but not that of
    // its distributions, which differ between libraries.
    for (int i = 0; i < 100; ++i) EXPECT_EQ(randomInt(0, 2, generator), int(draws() / 1431655765));
    randomGenerator().seed(7);
    draws.seed(7);
    for (int i = 0; i < 100; ++i) {
        // Without a range, draws from 2^31 upwards are thrown away and drawn again, which leaves 0
        // to 2147483647. Both generators must discard the same draws, or they fall out of step for
        // the rest of the loop.
        uint32_t draw;
        do draw = uint32_t(draws());
        while (draw >= 1u << 31);
        EXPECT_EQ(randomInt(), int(draw));
    }
}

// --- Maths.

namespace {

// Compares by distance, as turns through sines and cosines do not come out exact. The first point
// is printed because a failure is reported at this line and not at the caller's.
void expectNear(const Vec3& a, const Vec3& b) { EXPECT_LT(a.distance(b), 1e-3f) << a.x << " " << a.y << " " << a.z; }

}  // namespace

// The right factor acts first. In `z * x` the turn about x takes (0, 1, 0) to (0, 0, 1), which the
// turn about z leaves alone; in `x * z` the turn about z comes first and gives (-1, 0, 0).
// Matrices must follow the same order as quaternions.
TEST(Math, TurnsCombineRightToLeft) {
    const Quaternion x = Quaternion::fromAxis({1, 0, 0}, 90), z = Quaternion::fromAxis({0, 0, 1}, 90);
    expectNear((z * x).rotate({0, 1, 0}), {0, 0, 1});
    expectNear((x * z).rotate({0, 1, 0}), {-1, 0, 0});
    const Mat4 both = Mat4::rotation(z) * Mat4::rotation(x);
    expectNear(both.transformVector({0, 1, 0}), {0, 0, 1});
    // Turned first to (0, 1, 0), then moved by 5 along x. The other order would give (0, 6, 0)
    // after turning (6, 0, 0).
    expectNear((Mat4::translation({5, 0, 0}) * Mat4::rotation(z)).transformPoint(Vec3(1, 0, 0)), {5, 1, 0});
    expectNear((both * both.inverted()).transformPoint(Vec3(1, 2, 3)), {1, 2, 3});
}

TEST(Math, AnglesComeBackFromTheirTurn) {
    // Many triples describe the same turn, so `toEuler` takes angles to stay close to; without
    // them 370 would come back as 10. At 90 and -90 about y the other two angles cannot be told
    // apart, and the given ones settle the split.
    for (const Vec3& angles : {Vec3(10, 20, 30), Vec3(-170, 80, 100), Vec3(30, 90, 40), Vec3(30, -90, 40), Vec3(370, -20, -700)})
        expectNear(Quaternion::fromEuler(angles).toEuler(angles), angles);
    // The angle about z counts clockwise.
    expectNear(Quaternion::fromEuler({0, 0, 90}).rotate({1, 0, 0}), {0, -1, 0});
}

TEST(Math, AMatrixFallsApartIntoItsSteps) {
    const Quaternion turn = Quaternion::fromEuler({200, 40, 100});
    // With one negative factor the matrix mirrors, which no rotation can express. The sign has to
    // end up in the scale, and on x.
    for (const Vec3& factors : {Vec3(1, 2, 3), Vec3(-1, 2, 3)}) {
        const Mat4 whole = Mat4::translation({7, 8, 9}) * Mat4::rotation(turn) * Mat4::scale(factors);
        Vec3 scale, offset;
        Quaternion rotation;
        whole.decompose(&scale, &rotation, &offset);
        expectNear(scale, factors);
        expectNear(offset, {7, 8, 9});
        // The rotations are compared by what they do to a point, since a quaternion and its
        // negative are the same turn.
        expectNear(rotation.rotate({1, 2, 3}), turn.rotate({1, 2, 3}));
    }
    Vec3 scale;
    Quaternion rotation;
    // A factor of zero wipes out one axis, so no turn can be read from the matrix. Dividing by
    // that factor would give NaN; the identity is expected instead. The null pointer skips the
    // offset.
    Mat4::scale({1, 0, 1}).decompose(&scale, &rotation, nullptr);
    EXPECT_EQ(scale, Vec3(1, 0, 1));
    EXPECT_EQ(rotation, Quaternion());
}
