/*
 * Stores the run under way and the player's decks in two separate files. The run goes through a
 * `localsave::Produce` record and a writer thread, so checking for its file or deleting it first
 * waits for that thread. The deck file is a plain map, read and written directly, and the members
 * hold both of its halves so that saving one can write the other too.
 */
#include "app/parameter/produce/ProduceLocalSave.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ProduceRecord.h"
#include "engine/file/FileUtils.h"

namespace talvek::parameter {

namespace {

constexpr auto KEY_FILE_NAME = "UwZq7MT0UbFV7wXiFBSjOOtg::";
constexpr auto DECK_FILE_NAME = "f3kaywf2jpz1";

// A missing file reads as an empty map, so callers test for each key instead of for the file.
VariantMap readDeckFile() {
    const std::string path = ProduceLocalSave::getLocalSaveDeckFilaPath();
    return FileUtils::fileExists(path) ? FileUtils::readMap(path) : VariantMap();
}

}  // namespace

ProduceLocalSave::ProduceLocalSave() { _obfuscatedPath.init(localsave::getPassword(), KEY_FILE_NAME); }

// --- The run.

bool ProduceLocalSave::hasSaveDataFile() {
    // A run saved a moment ago may not have reached the disk yet.
    localsave::waitForWriter();
    return _obfuscatedPath.isExist();
}

void ProduceLocalSave::save(user::SavePhase phase) {
    // Must come before the record is written, because `Produce::serialize` reads the phase from
    // here.
    _savePhase = phase;
    const localsave::Produce record;
    localsave::save(&record, getSaveDataFilePath());
}

bool ProduceLocalSave::load() {
    localsave::Produce record;
    if (localsave::load(record, getSaveDataFilePath()) == localsave::Loaded) return true;
    // Without the tables no record is acceptable.
    if (!rules().getCharacters().empty()) deleteSaveDataFile();
    return false;
}

void ProduceLocalSave::deleteSaveDataFile() {
    // A save that is still on its way would bring the file back, under a name that nobody knows.
    localsave::waitForWriter();
    _obfuscatedPath.clear();
}

// --- The decks.

std::string ProduceLocalSave::getLocalSaveDeckFilaPath() { return FileUtils::writablePath() + DECK_FILE_NAME; }

void ProduceLocalSave::clearLocalSaveDeckFile() { FileUtils::removeFile(getLocalSaveDeckFilaPath()); }

void ProduceLocalSave::writeDeckFile() const {
    VariantVector decks;
    for (const std::vector<int32_t>& deck : _deckList) decks.push_back(localsave::convertVector(deck));
    FileUtils::writeMap({{"deckNo", _deckNo}, {"deckList", std::move(decks)}}, getLocalSaveDeckFilaPath());
}

void ProduceLocalSave::saveDeckNo(int32_t deckNo) {
    _deckNo = deckNo;
    writeDeckFile();
}

void ProduceLocalSave::saveDeck(const Decks* decks) {
    if (!decks) return;
    _deckList = *decks;
    writeDeckFile();
}

int32_t ProduceLocalSave::loadDeckNo() {
    const VariantMap file = readDeckFile();
    if (!file.has("deckNo")) saveDeckNo(1);
    const int32_t deckNo = file.at("deckNo").asInt();
    // A number outside 1 to 6 is answered with 1, so a stored 7 gives 1; the file keeps its 7.
    return deckNo >= 1 && deckNo <= DECK_COUNT ? deckNo : 1;
}

bool ProduceLocalSave::loadDeck(Decks* decks) {
    if (!decks) return false;
    const VariantMap file = readDeckFile();
    // Leaves the caller's list and the members as they were.
    if (!file.has("deckList")) return false;
    for (const VariantValue& deck : file.at("deckList").asVector()) decks->push_back(localsave::convertVector(deck));
    _deckList = *decks;
    // Without this, a later `saveDeck` would write the number held before over the one in the
    // file.
    if (file.has("deckNo")) _deckNo = file.at("deckNo").asInt();
    return true;
}

}  // namespace talvek::parameter
