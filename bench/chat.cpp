// The open chat, undrawn, after 200 posts and after 10,000: the time of a frame that places a post, and the memory in use.
// Run from the project's root.
#include <malloc.h>
#include <unistd.h>

#include <cstdio>
#include <ctime>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/chat/Chat.h"
#include "bench/GrownTables.h"
#include "bench/Screens.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"

using namespace talvek;

// Only in a sanitized build, whose heap the usual figures don't see.
extern "C" __attribute__((weak)) size_t __sanitizer_get_current_allocated_bytes();

namespace {

// Long enough for the list to come to rest, so that each frame places a post.
constexpr float FRAME = 0.5f;
constexpr int FEW = 200, MANY = 10000, TIMED = 100;

void receive(int count) {
    for (int number = 0; number < count; ++number) {
        const auto post = std::make_shared<parameter::ChatDataUserPost>();
        post->userId = 1 + number % 5;
        post->userName = "미나";
        post->message = "오늘 수행은 잘 풀리네요. " + std::to_string(number % TIMED);
        parts::Chat::getInstance()->push(post);
        Engine::getInstance()->frame(FRAME);
        RefCounted::drain();
    }
}

void measure(int total) {
    const std::clock_t start = std::clock();
    receive(TIMED);
    const double microseconds = 1e6 * double(std::clock() - start) / CLOCKS_PER_SEC / TIMED;
    const size_t bytes =
        __sanitizer_get_current_allocated_bytes ? __sanitizer_get_current_allocated_bytes() : mallinfo2().uordblks;
    std::printf("after %5d posts: %8.1f us a frame, %zu KB\n", total, microseconds, bytes / 1024);
    std::fflush(nullptr);
}

}  // namespace

int main() {
    if (!prepareScreens("chat")) return 1;
    rulesToBuild().build(parameter::master::sampleTables());
    Engine::getInstance()->replace(Scene::create());
    Engine::getInstance()->frame(FRAME);
    parts::Chat::getInstance()->show();
    parts::Chat::getInstance()->open();

    receive(FEW - TIMED);
    measure(FEW);
    // Most of them pass the folded chat, which is quicker.
    parts::Chat::getInstance()->close();
    receive(MANY - 2 * FEW);
    parts::Chat::getInstance()->open();
    receive(FEW - TIMED);
    measure(MANY);
    _exit(0);
}
