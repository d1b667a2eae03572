#pragma once

#include <functional>
#include <string>

namespace talvek::parts::pvp {

// Asks whether a defence is to be saved, with a warning if its smallest deck isn't full. An empty deck is refused with
// `plea` as the last line.
void confirmDefense(size_t fewestFighters, const std::string& plea, std::function<void()> onConfirmed);

}  // namespace talvek::parts::pvp
