// Answers, requests and saves turned into values and back, each beside what other libraries need for the same.

#include <benchmark/benchmark.h>
#include <openssl/evp.h>
#include <rapidjson/document.h>
#include <rapidjson/prettywriter.h>

#define MSGPACK_NO_BOOST
#include <msgpack.hpp>

#include "lib/Cipher.h"
#include "lib/cc/json/Json.h"
#include "lib/msgpack/MsgPack.h"

using namespace talvek;

namespace {

constexpr int ROWS = 2000;

// A table of the bulk download: rows of ids, numbers, names and a few nested values.
const VariantValue& table() {
    static const VariantValue instance = [] {
        VariantVector rows;
        for (int i = 0; i < ROWS; ++i) {
            VariantMap row;
            // Beyond the 2147483647 of a signed 32-bit number, so the ids need the wider integers.
            row["id"] = 4000000000 + i;
            row["characterId"] = i % 300;
            row["name"] = "투지의 파수꾼 " + std::to_string(i);
            row["description"] = "전투가 시작되면 모든 아군의 공격력이 잠시 동안 크게 오른다.";
            row["startDatetime"] = 1700000000 + i * 60;
            // Steps of an eighth are exact in binary: row 3 has 0.375.
            row["rate"] = i * 0.125;
            row["isLimited"] = i % 2 == 0;
            row["iconPath"] = "2d/icon/rune_" + std::to_string(i);
            // An empty value, so that nil and null are covered too.
            row["parentId"] = VariantValue();
            row["effects"] = VariantVector{i, i * 3, -i, 100000 + i};
            rows.push_back(row);
        }
        return VariantValue(VariantMap{{"status", 200}, {"rows", rows}});
    }();
    return instance;
}

// Input for the unpacking, and its size is the measure of bytes for all MessagePack benchmarks, so
// their rates can be compared.
const ByteBuffer& packedTable() {
    static const ByteBuffer data = Json::buildMsgPackData(table());
    return data;
}

// The same for JSON. It is written with the same flag as in writeJson, so its length is also that
// of the text written there.
const std::string& tableText() {
    static const std::string text = Json::strFromValue(table(), true).get();
    return text;
}

// --- The same conversions, by the other library's documents.

VariantValue toValue(const msgpack::object& object) {
    switch (object.type) {
        case msgpack::type::BOOLEAN: return object.via.boolean;
        case msgpack::type::POSITIVE_INTEGER: return object.via.u64;
        case msgpack::type::NEGATIVE_INTEGER: return object.via.i64;
        case msgpack::type::FLOAT32:
        // The library widens a 32-bit float when it unpacks, so both kinds are read from the same
        // member.
        case msgpack::type::FLOAT64: return object.via.f64;
        case msgpack::type::STR: return std::string(object.via.str.ptr, object.via.str.size);
        case msgpack::type::ARRAY: {
            VariantVector values;
            values.reserve(object.via.array.size);
            for (const msgpack::object& entry : object.via.array) values.push_back(toValue(entry));
            return values;
        }
        case msgpack::type::MAP: {
            VariantMap values;
            for (const msgpack::object_kv& pair : object.via.map)
                values.try_emplace(values.end(), std::string(pair.key.via.str.ptr, pair.key.via.str.size), toValue(pair.val));
            return values;
        }
        default: return {};
    }
}

VariantValue toValue(const rapidjson::Value& json) {
    switch (json.GetType()) {
        case rapidjson::kFalseType:
        case rapidjson::kTrueType: return json.GetBool();
        // Whole numbers that fit 64 bits stay integers, as 4000000000 does; fractions such as
        // 0.375 and larger numbers become doubles.
        case rapidjson::kNumberType: return json.IsInt64() ? VariantValue(json.GetInt64()) : json.GetDouble();
        // The length is passed on, so a zero character inside the text doesn't cut it short.
        case rapidjson::kStringType: return std::string(json.GetString(), json.GetStringLength());
        case rapidjson::kArrayType: {
            VariantVector values;
            values.reserve(json.Size());
            for (const rapidjson::Value& entry : json.GetArray()) values.push_back(toValue(entry));
            return values;
        }
        case rapidjson::kObjectType: {
            VariantMap values;
            for (const auto& [name, value] : json.GetObject())
                values.try_emplace(values.end(), std::string(name.GetString(), name.GetStringLength()), toValue(value));
            return values;
        }
        default: return {};
    }
}

// A string goes out in two steps, first the header with its length and then the bytes. Both must
// be given the same size, or the reader loses its place in all that follows.
void pack(msgpack::packer<msgpack::sbuffer>& packer, const std::string& text) {
    packer.pack_str(uint32_t(text.size())).pack_str_body(text.data(), uint32_t(text.size()));
}

// Writes a value and, by recursion, all that it contains. Arrays and maps begin with their count,
// and exactly that many members, or pairs of key and member, have to follow.
void pack(msgpack::packer<msgpack::sbuffer>& packer, const VariantValue& value) {
    switch (value.kind()) {
        case VariantValue::Integer: packer.pack_int64(value.asLong()); return;
        case VariantValue::Double: packer.pack_double(value.asDouble()); return;
        case VariantValue::Bool: value.asBool() ? packer.pack_true() : packer.pack_false(); return;
        case VariantValue::Text: pack(packer, value.textRef()); return;
        case VariantValue::Vector:
            packer.pack_array(uint32_t(value.asVector().size()));
            for (const VariantValue& member : value.asVector()) pack(packer, member);
            return;
        case VariantValue::Map:
            packer.pack_map(uint32_t(value.asMap().size()));
            for (const auto& [key, member] : value.asMap()) {
                // Picks the overload for strings, so a key isn't first turned into a VariantValue.
                pack(packer, key);
                pack(packer, member);
            }
            return;
        // An empty value is written as nil, the counterpart of the default in toValue().
        default: packer.pack_nil(); return;
    }
}

void unpackMsgPack(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Json::valueFromMsgPack(packedTable()));
    // Bytes are those of one message times the iterations, which gives a rate that doesn't depend
    // on how many iterations were run.
    state.SetBytesProcessed(int64_t(state.iterations() * packedTable().size()));
}
void unpackMsgPackPeer(benchmark::State& state) {
    const auto* const bytes = reinterpret_cast<const char*>(packedTable().bytes());
    // The handle that owns the unpacked objects is a temporary. It lasts to the end of this
    // expression, which is long enough, because toValue() keeps no pointer into it.
    for (auto _ : state) benchmark::DoNotOptimize(toValue(msgpack::unpack(bytes, packedTable().size()).get()));
    state.SetBytesProcessed(int64_t(state.iterations() * packedTable().size()));
}
// The same result by way of a tree of elements, which is built first and then turned into values.
// Set beside unpackMsgPack, it shows what the detour costs.
void unpackMsgPackThroughTree(benchmark::State& state) {
    for (auto _ : state)
        benchmark::DoNotOptimize(
            Json::valueFromMsgPack(Json::buildMsgPackElement(packedTable().bytes(), packedTable().size()).get()));
    state.SetBytesProcessed(int64_t(state.iterations() * packedTable().size()));
}
void packMsgPack(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Json::buildMsgPackData(table()));
    state.SetBytesProcessed(int64_t(state.iterations() * packedTable().size()));
}
void packMsgPackPeer(benchmark::State& state) {
    for (auto _ : state) {
        // A new buffer in each round, so that its growth is timed too, as it is for
        // buildMsgPackData(), which returns its data anew.
        msgpack::sbuffer buffer;
        msgpack::packer<msgpack::sbuffer> packer(buffer);
        pack(packer, table());
        benchmark::DoNotOptimize(buffer.data());
    }
    state.SetBytesProcessed(int64_t(state.iterations() * packedTable().size()));
}
BENCHMARK(unpackMsgPack)->Unit(benchmark::kMicrosecond);
BENCHMARK(unpackMsgPackPeer)->Unit(benchmark::kMicrosecond);
BENCHMARK(unpackMsgPackThroughTree)->Unit(benchmark::kMicrosecond);
BENCHMARK(packMsgPack)->Unit(benchmark::kMicrosecond);
BENCHMARK(packMsgPackPeer)->Unit(benchmark::kMicrosecond);

void readJson(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Json::valueFromStr(tableText().c_str()));
    state.SetBytesProcessed(int64_t(state.iterations() * tableText().size()));
}
// The document alone, whose values lie in one pool, and what it takes to make the game's values of it.
void readJsonDocument(benchmark::State& state) {
    for (auto _ : state) {
        // A new document each time, so that making and freeing its pool is part of the figure.
        rapidjson::Document document;
        benchmark::DoNotOptimize(document.Parse(tableText().c_str()));
    }
    state.SetBytesProcessed(int64_t(state.iterations() * tableText().size()));
}
void readJsonPeer(benchmark::State& state) {
    for (auto _ : state) {
        rapidjson::Document document;
        // Parse() returns the document itself, which is also its root value. The time above that
        // of readJsonDocument is what toValue() takes.
        benchmark::DoNotOptimize(toValue(document.Parse(tableText().c_str())));
    }
    state.SetBytesProcessed(int64_t(state.iterations() * tableText().size()));
}
void writeJson(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Json::strFromValue(table(), true));
    state.SetBytesProcessed(int64_t(state.iterations() * tableText().size()));
}
void writeJsonPeer(benchmark::State& state) {
    rapidjson::Document document;
    // Parsed once before the loop, so only the writing is timed. The peer starts from its own
    // document and not from a VariantValue.
    document.Parse(tableText().c_str());
    for (auto _ : state) {
        rapidjson::StringBuffer buffer;
        rapidjson::PrettyWriter<rapidjson::StringBuffer> writer(buffer);
        document.Accept(writer);
        benchmark::DoNotOptimize(buffer.GetString());
    }
    // Counts the length of tableText() and not of the peer's buffer, so that both writers are
    // rated by the same number of bytes.
    state.SetBytesProcessed(int64_t(state.iterations() * tableText().size()));
}
BENCHMARK(readJson)->Unit(benchmark::kMicrosecond);
BENCHMARK(readJsonDocument)->Unit(benchmark::kMicrosecond);
BENCHMARK(readJsonPeer)->Unit(benchmark::kMicrosecond);
BENCHMARK(writeJson)->Unit(benchmark::kMicrosecond);
BENCHMARK(writeJsonPeer)->Unit(benchmark::kMicrosecond);

// The bytes not listed are zero. Both sides use the same key and vector.
constexpr uint8_t KEY[16] = {1, 2, 3}, IV[16] = {4, 5, 6};

void encipher(benchmark::State& state) {
    const std::string plain(size_t(state.range()), 'x');
    // The parameters only point into the text, so it has to outlive the loop.
    const Cipher::Param param{Cipher::AES_128_CBC, true, "", KEY, IV, reinterpret_cast<const uint8_t*>(plain.data()),
                              plain.size()};
    for (auto _ : state) benchmark::DoNotOptimize(Cipher::encipher(param));
    state.SetBytesProcessed(int64_t(state.iterations() * plain.size()));
}
void encipherPeer(benchmark::State& state) {
    const std::string plain(size_t(state.range()), 'x');
    for (auto _ : state) {
        // Padding adds 1 to 16 bytes: 1000 become 1008, and 1000000, already a multiple of 16,
        // become 1000016. The 32 spare bytes cover both.
        auto* const out = static_cast<uint8_t*>(std::malloc(plain.size() + 32));
        int size = 0, rest = 0;
        // The context is made and freed in each round, so the figure is that of a whole call and
        // not of the cipher alone.
        EVP_CIPHER_CTX* const context = EVP_CIPHER_CTX_new();
        EVP_EncryptInit_ex(context, EVP_aes_128_cbc(), nullptr, KEY, IV);
        EVP_EncryptUpdate(context, out, &size, reinterpret_cast<const uint8_t*>(plain.data()), int(plain.size()));
        // Writes the last, padded block behind what the update wrote. For 1000 bytes the update
        // gives 62 blocks, 992 bytes, and this adds 16 at that place.
        EVP_EncryptFinal_ex(context, out + size, &rest);
        EVP_CIPHER_CTX_free(context);
        benchmark::DoNotOptimize(out);
        std::free(out);
    }
    state.SetBytesProcessed(int64_t(state.iterations() * plain.size()));
}
BENCHMARK(encipher)->Arg(1000)->Arg(1000000)->Unit(benchmark::kMicrosecond);
BENCHMARK(encipherPeer)->Arg(1000)->Arg(1000000)->Unit(benchmark::kMicrosecond);

}  // namespace

BENCHMARK_MAIN();
