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
    // The item that pays for a run which plays itself, or 0.
    int32_t ticketId = 0;
};

// Makes a new run of the party, with the statuses that the server has answered, and books what it has cost. The save is
// there at once: left now, the run goes on with its first turn. One that plays itself has come to its end already.
void bookProduceStart(const ProduceParty& party, const VariantMap& answer);

}  // namespace talvek::parameter
