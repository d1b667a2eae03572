#pragma once

#include <functional>
#include <string>

#include "engine/base/Variant.h"
#include "lib/Names.h"

// Keeps one object in one file on the device: packed, with a tag against changes, and enciphered. The namespace is that of
// the game's own saves, which `app/parameter` adds to it.
namespace talvek::parameter::localsave {

// An object that can be kept.
class Serializable {
public:
    // Its whole state; null when there is nothing to save.
    virtual VariantValue serialize() const = 0;
    // Takes over such a state; false for one that is not acceptable.
    virtual bool deserialize(VariantValue&& value) = 0;

protected:
    ~Serializable() = default;
};

enum LoadResult {
    Loaded = 0,
    // Missing, unreadable, or not accepted by the object.
    NoData = 1,
    // Changed since it was written.
    WrongTag = 2,
};

// Protects every file; set once, at launch.
void setPassword(const std::string& password);
std::string getPassword();

// Saves the present state. The file is written by another thread, whole or not at all, in the order of the calls. Who
// must know gives a callback: it is told in a later turn, once the file would outlive a power cut, or has failed.
void save(const Serializable* object, const std::string& path, std::function<void(bool saved)> onSaved = nullptr);
// Reads what was saved last.
int load(Serializable& object, const std::string& path);
// Returns when all files are written: before the process may end.
void waitForWriter();
// Whether the file that was written last has found no room.
bool hasFailed();

}  // namespace talvek::parameter::localsave
