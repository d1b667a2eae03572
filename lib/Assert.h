#pragma once

namespace talvek {

// Every failed assertion of the game reports here. The log tells each one once, and the game goes on: whoever asserts
// handles the failed condition too. Any thread.
void assertFailed(const char* expression, const char* file, int line);

}  // namespace talvek

// Whether the condition holds, reported if it does not: `if (!ASSERTED(node)) return;`
#define ASSERTED(condition) ((condition) ? true : (::talvek::assertFailed(#condition, __FILE__, __LINE__), false))
