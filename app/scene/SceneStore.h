#pragma once

#include <functional>
#include <map>
#include <string>
#include <utility>

#include "engine/scene/Scene.h"
#include "lib/Names.h"

namespace talvek::scene {

// Every scene that the game can change to, by name. Each look-up's result makes a new one.
class Store {
public:
    using Generator = std::function<Scene*()>;

    static Store* getInstance();
    // Empty for an unknown name.
    Generator findGeneratorByName(const std::string& name) const;
    // Another scene under this name, for tests. Gives the one before.
    Generator exchange(const std::string& name, Generator generator) { return std::exchange(_generators[name], generator); }

private:
    Store();
    template <class T>
    void add(const char* name);

    std::map<std::string, Generator> _generators;
};

}  // namespace talvek::scene
