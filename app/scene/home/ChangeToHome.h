#pragma once

#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"

namespace talvek::scene {

// The home, opened at one of `HomeArgument::Page`.
inline void changeToHome(int page = HomeType::PRODUCE, int transition = Manager::FADE_BLACK) {
    auto* const argument = createArgument<HomeArgument>();
    argument->page = page;
    Manager::getInstance()->changeScene("Home", argument, transition);
}

}  // namespace talvek::scene
