#pragma once

#include "engine/base/Variant.h"
#include "lib/Names.h"

// Whoever keeps something of the player gets a line in each of these that concerns it. Upper rooms do too, so they stand in
// `app/Forgetting.cpp`.
namespace talvek::parameter::user {

// The account leaves this device: nothing of it stays, neither in memory nor in a store.
void forgetAccount();

// He is in no guild any more.
void forgetGuildBoard();

// The player's fighters or the rules' tables are about to be freed: whoever points to them lets go.
void releaseRecords();

// The player's data have come anew. What the device keeps beside them is held against what they say: what they no longer name
// goes, and what they name and the device lacks is taken up. `answer` has what came beside the tables; a key that is missing
// there tells nothing.
void compareWithServer(const VariantMap& answer);

}  // namespace talvek::parameter::user
