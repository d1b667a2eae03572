#pragma once

#include <functional>
#include <string>
#include <vector>

namespace engine::kit {

// Moves the time of sounds and movies. The host calls it once a turn, before input and updates, with the frame's unscaled
// time; tests call it by hand.
void advance(float seconds);
// For the kits: what `advance` calls from now on. Works from a file-scope initialiser.
void onAdvance(std::function<void(float seconds)> step);

// One journal of all that was asked of the kits, the Java side and the host, in order; the last 10,000 lines. Paths lose
// the writable path in front; of receipts, tokens and the like only the lengths are kept. Any thread.
void log(const std::string& line);
// How many lines contain the text. Secrets can be asked for as they were: they are compared by their lengths.
int asked(const std::string& text);
std::vector<std::string> journal();
void clearLog();

}  // namespace engine::kit
