/*
 * Shows a guild's page as a scene of its own, which is left by the page's return button or after
 * the guild is given up; `init` builds the page, and `onEnter` then hands it the guild's id from
 * the argument.
 */
#include "app/scene/guild/GuildTop.h"

#include "app/parts/guild/GuildTop.h"
#include "app/scene/SceneManager.h"

namespace talvek::scene {

bool GuildTop::init() {
    if (!Base::init()) return false;
    _page = make<parts::GuildTop>();
    if (!_page) return false;
    _page->setReturnButtonVisible(true);
    const auto leave = [] { Manager::getInstance()->returnScene(); };
    _page->setReturnButtonCallback(leave);
    _page->_givenUpCallback = leave;
    addChild(_page);
    return true;
}

void GuildTop::onEnter() {
    Base::onEnter();
    if (const auto* const argument = getArgument<Argument>()) _guildId = argument->guildId;
    _page->setGuildId(_guildId, false);
}

}  // namespace talvek::scene
