#pragma once

#include <memory>
#include <vector>

#include "engine/base/Variant.h"
#include "lib/Names.h"

namespace talvek::parameter::user {
class ProduceCharacter;
}

namespace talvek::parameter {

// Who sets out on a run.
struct ProduceParty {
    int32_t produceId = 0;
    user::ProduceCharacter* mainCharacter = nullptr;
    // By slot; null for an empty one.
    std::vector<user::ProduceCharacter*> deck;
    // Keeps the one of the deck that another player lends.
    std::shared_ptr<user::ProduceCharacter> supporter;
};

// Makes a new run of the party, with the statuses that the server has answered, and books what it has cost.
void bookProduceStart(const ProduceParty& party, const VariantMap& answer);

}  // namespace talvek::parameter
