/*
 * Opens the scene of a theme event and builds its page on the first entry. The event travels as a
 * bare pointer in the argument, so it must outlive the change of scene.
 */
#include "app/scene/quest/QuestThemeEventTop.h"

#include <utility>

#include "app/parts/event/ThemeEventTop.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "lib/Assert.h"

namespace talvek::scene {

void QuestThemeEventTop::changeScene(const parameter::master::ThemeEvent* themeEvent) {
    auto* const argument = createArgument<Argument>();
    argument->param = themeEvent;
    Manager::getInstance()->changeScene("QuestThemeEventTop", argument, Manager::FADE_BLACK);
}

void QuestThemeEventTop::onEnter() {
    Base::onEnter();
    const Argument* const arg = getArgument<Argument>();
    // A later entry must not add a second page; without an event the flag stays unset.
    if (!ASSERTED(arg && arg->param) || std::exchange(_isCreated, true)) return;
    auto* const page = make<parts::ThemeEventTop>();
    if (!page) return;
    page->setThemeEvent(arg->param);
    addChild(page);
}

}  // namespace talvek::scene
