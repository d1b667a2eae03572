/*
 * Builds MessagePack elements, writes them to streams and reads them back, whole or byte by byte.
 * Serializer and deserializer keep their place between calls, so a message can be spread over many
 * of them, and the element changes hands only when it is complete. Results are compared as hex for
 * the exact bytes or as printed text for the structure.
 */
#include "lib/msgpack/MsgPack.h"

#include <gtest/gtest.h>

#include <sstream>

#include "lib/StringUtil.h"

using namespace talvek;

namespace {

using Elements = MsgPack::Element::Entries;

std::string hex(std::unique_ptr<MsgPack::Element> element) {
    std::stringbuf stream;
    // A limit of 0 writes the whole element in this one call.
    MsgPack::Serializer(&stream).serialize(element, 0);
    return StringUtil::encodeHexString(stream.str());
}

// Turns plain values into elements in the order given. A map takes the same flat list, read as
// key, value, key, value.
template <class... Values>
Elements list(Values... values) {
    Elements elements;
    (elements.push_back(MsgPack::Factory(values)), ...);
    return elements;
}

// A table row with everything in it.
std::unique_ptr<MsgPack::Element> sample() {
    Elements inner = list(1.5f, true, "글");
    inner.push_back(std::make_unique<MsgPack::Binary>(2, "\x01\xFF"));
    // The type is stored as the byte 254 and printed as the signed -2. The null pointer added
    // after it stands for nil.
    inner.push_back(std::make_unique<MsgPack::Extended>(uint8_t(-2), 3, "abc"));
    inner.push_back(nullptr);
    // An ordered map, so the rows come out as id, list, none and not as they are filled in below.
    // The expected text relies on this.
    std::map<std::string, std::unique_ptr<MsgPack::Element>> row;
    row["list"] = std::make_unique<MsgPack::Array>(std::move(inner));
    row["id"] = MsgPack::Factory(5000000000LL);
    row["none"] = std::make_unique<MsgPack::Map>();
    return std::make_unique<MsgPack::Map>(std::move(row));
}

constexpr auto SAMPLE_TEXT =
    "{\"id\": 5000000000, \"list\": [1.5, true, \"글\", < Buffer length=2 data: 1 255 >, "
    "< Extended type=-2 length=3 data: 97 98 99 >, null], \"none\": {}}";

std::string text(const MsgPack::Element& element) {
    std::ostringstream out;
    out << element;
    return out.str();
}

}  // namespace

TEST(MsgPack, ChoosesForms) {
    EXPECT_EQ(hex(MsgPack::Factory(127ULL)), "7f");
    EXPECT_EQ(hex(MsgPack::Factory(128ULL)), "cc80");
    EXPECT_EQ(hex(MsgPack::Factory(256ULL)), "cd0100");
    EXPECT_EQ(hex(MsgPack::Factory(1ULL << 32)), "cf0000000100000000");
    // The signed 128 no longer fits one signed byte and takes two, where the unsigned 128 above
    // needs only one.
    EXPECT_EQ(hex(MsgPack::Factory(128LL)), "d10080");
    EXPECT_EQ(hex(std::make_unique<MsgPack::Extended>(7, 4, "abcd")), "d60761626364");
    EXPECT_EQ(hex(std::make_unique<MsgPack::Map>(list("a", 1LL, "b"))), "81a16101") << "an odd last one is dropped";
}

TEST(MsgPack, GoesOnWhereASliceEnded) {
    std::stringbuf stream;
    MsgPack::Serializer serializer(&stream);
    auto element = sample();
    const uint64_t size = element->getSizeInBytes();
    // Each call writes a single byte. The serializer holds the element meanwhile, so the pointer
    // is empty after every call but the last, which gives it back.
    for (uint64_t i = 1; i <= size; ++i) {
        EXPECT_EQ(serializer.serialize(element, 1), 1);
        EXPECT_EQ(bool(element), i == size);
    }
    EXPECT_EQ(text(*element->copy()), SAMPLE_TEXT);

    // A byte arrives now and then.
    const std::string bytes = stream.str();
    std::stringbuf arriving;
    MsgPack::Deserializer deserializer(&arriving);
    std::unique_ptr<MsgPack::Element> read;
    for (const char byte : bytes) {
        ASSERT_FALSE(read);
        // With nothing to read the call returns 0 and must not lose its place, as the next byte
        // continues the same message.
        EXPECT_EQ(deserializer.deserialize(read, true, 0), 0);
        arriving.sputc(byte);
        EXPECT_EQ(deserializer.deserialize(read, true, 0), 1);
    }
    ASSERT_TRUE(read);
    EXPECT_EQ(text(*read), SAMPLE_TEXT);

    std::stringbuf whole(bytes);
    std::string headers;
    // The comma returns false after noting the part, which lets the reading go on. Arrays and maps
    // arrive as bare headers before their content, since this call does not ask for whole
    // elements.
    const auto note = [&](std::unique_ptr<MsgPack::Element> part) { return headers += text(*part) + " ", false; };
    EXPECT_EQ(MsgPack::Deserializer(&whole).deserialize(note, false, 0), int64_t(size));
    EXPECT_EQ(headers.substr(0, 52), "< Map length=3 > \"id\" 5000000000 \"list\" < Array leng");
}

TEST(MsgPack, FindsMembers) {
    // The pair with the key 5 has no text as its key and is left out, and of the two entries for
    // "a" the first counts. 3000000000 is too large for a signed 32-bit number.
    Elements entries = list("a", 3000000000ULL, 5LL, 6LL, "a", 7LL);
    const MsgPack::Map map(std::move(entries));
    const auto members = map.getElementsMap();
    ASSERT_EQ(members.size(), 1u);
    const auto& number = static_cast<const MsgPack::Number&>(*members.at("a"));
    EXPECT_EQ(number.getValue<int64_t>(), 3000000000);
    EXPECT_EQ(number.getValue<double>(), 3e9);
    // A value out of range is cut to the nearest limit, because converting it directly would be
    // undefined.
    EXPECT_EQ(MsgPack::Number(1e300).getValue<int>(), INT32_MAX);
    // The pair at index 1 has a number as its key and yields no value. Index 3 is just behind the
    // last of the three pairs and yields no key.
    EXPECT_FALSE(map.getEntry(1).second);
    EXPECT_FALSE(map.getEntry(3).first);
}

TEST(MsgPack, TrustsNoLengthAndNoDepth) {
    std::unique_ptr<MsgPack::Element> read;
    // Tells whether an element has ever been read, as it does not empty the pointer first. The
    // input that succeeds must therefore come last.
    const auto readFrom = [&read](const std::string& bytes) {
        std::stringbuf stream(bytes);
        MsgPack::Deserializer(&stream).deserialize(read, true, 0);
        return bool(read);
    };
    // Each claims 4294967295 entries or bytes and brings one. The message stays unfinished, and
    // the length must not be reserved in advance.
    for (const char* claim : {"\xDD\xFF\xFF\xFF\xFF\xC0", "\xDF\xFF\xFF\xFF\xFF\xC0", "\xDB\xFF\xFF\xFF\xFF\xC0"})
        EXPECT_FALSE(readFrom(claim));
    // Each 0x91 opens an array of one element, so this nests a million deep around the number 1.
    // The next check shows that the deepest allowed level itself is still accepted.
    EXPECT_FALSE(readFrom(std::string(1000000, '\x91') + '\x01'));
    EXPECT_TRUE(readFrom(std::string(MsgPack::DEEPEST_NESTING, '\x91') + '\x01'));
}
