/*
 * Offers two ways out of the game, a video playlist and a guide. Both taps go through leave, which
 * first requests the transition for its destination and then opens the address. The addresses are
 * read from the current settings at the tap, not when the popup is built.
 */
#include "app/parts/menu/Popupwiki.h"

#include "app/Settings.h"
#include "app/api/ApiSession.h"
#include "app/parts/menu/CellWiki.h"
#include "engine/host/Application.h"

namespace talvek::parts {

namespace {

void leave(api::TransitionExecute::DestinationType destination, const std::string& url) {
    api::TransitionExecute::create()->request(destination);
    if (auto* const application = Application::getInstance()) application->openUrl(url);
}

}  // namespace

bool Popupwiki::init() {
    if (!PopupFrame::init(PopupType::Large, ButtonNum::One, "ccbi/parts/popup/PopupWiki.ccbi")) return false;
    setTitle("공략wiki 및영상");
    setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);
    setHandler("_officialMovieButton", [] { leave(api::TransitionExecute::PLAYLIST, Settings::current().playlistUrl); });
    setupCells();
    return true;
}

void Popupwiki::setupCells() {
    auto* const cell = content()->getVariableAs<CellWiki*>("_guideCell");
    // Without the cell only the guide is lost: init still returns true and the movie button keeps
    // its handler.
    if (!ASSERTED(cell)) return;
    cell->setLogo("2d/menu/wiki/guide.png");
    cell->_buttonCallback = [] { leave(api::TransitionExecute::WIKI, Settings::current().guideUrl); };
}

}  // namespace talvek::parts
