#include "app/parts/event/ThemeEventTop.h"

#include "app/parameter/EventManager.h"
#include "app/parts/ButtonReturn.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"

namespace talvek::parts {

void ThemeEventTop::setThemeEvent(const parameter::master::ThemeEvent* event) {
    parameter::EventManager::getInstance()->setAlreadyReadThemeEventNovelFlag(true);
    layout()->getVariableAs<ButtonReturn*>("_returnButton")->returnCallback = [] {
        scene::Manager::getInstance()->changeScene("Home");
    };
    setHandler("_questButton", [event] {
        auto* const argument = scene::createArgument<scene::QuestTopArgument>();
        argument->mapType = scene::QuestTopArgument::THEME_EVENT_MAP;
        argument->themeEvent = event;
        scene::Manager::getInstance()->changeScene("QuestTop", argument);
    });
}

}  // namespace talvek::parts
