#pragma once

// As on a new device before the launch: nothing on stage, no hook, no singleton, nothing stored. It runs after each test
// under tests/app and tests/play. State that lies in a `Singleton` or in the writable folder needs no line of its own.
void resetGame();
