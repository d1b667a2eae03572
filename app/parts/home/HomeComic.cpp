/*
 * Runs the comic page: two buttons that open lists, a banner and four badges, each fetched by name
 * from one ccbi layout. The badges are worked out from the player's data and redone on entering
 * and whenever a list closes, while the banner waits for an answer that is requested at each page
 * show. That answer also settles whether the theme event counts as open, so the header button does
 * nothing before it has arrived. Callbacks that can come late are wrapped in `whileAlive`, tied to
 * this page.
 */
#include "app/parts/home/HomeComic.h"

#include "app/AppData.h"
#include "app/api/comic/ApiComic.h"
#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/EventTables.h"
#include "app/parameter/user/Data.h"
#include "app/parts/ControlButton.h"
#include "app/parts/comic/PopupCharacterComicList.h"
#include "app/parts/comic/PopupComicList.h"
#include "app/parts/home/HomeFooter.h"
#include "app/scene/home/Home.h"
#include "app/scene/quest/QuestThemeEventTop.h"
#include "engine/file/FileUtils.h"
#include "lib/TimeText.h"
#include "lib/UnixTime.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace master = parameter::master;

bool HomeComic::init() {
    if (!BuilderPart::init("ccbi/parts/home/PartsHomeComic.ccbi")) return false;
    // A touch that starts on one of these buttons is also passed on to the listeners behind it.
    for (const char* const button : {"mainBtn", "charBtn"})
        layout()->getVariableAs<ControlButton*>(button)->disableSwallowTouches();
    setHandler("mainBtn", [this] { openMainComics(); });
    setHandler("charBtn", [this] { openList(make<PopupCharacterComicList>()); });
    setHandler("_headerButton", [this] { openThemeEvent(); });
    return true;
}

void HomeComic::onEnter() {
    BuilderPart::onEnter();
    reload();
}

void HomeComic::reload() {
    const bool hasMainReward = !player().isAllMainComicRewardReceived();
    showMembers(layout(), player().isReleasedNewComic(master::Comic::TYPE_STORY), {"_mainNewBadge"});
    showMembers(layout(), hasMainReward, {"_mainRewardBadge"});
    showMembers(layout(), player().isReleasedNewComic(master::Comic::TYPE_CHARACTER), {"_characterNewBadge"});
    showMembers(layout(), !player().isAllCharacterComicRewardReceived(), {"_characterRewardBadge"});
    // In a scene other than `Home` the cast gives null, and just the page's own badges are
    // updated.
    if (const auto* const home = dynamic_cast<scene::Home*>(getOwnerScene())) home->getFooter()->updateComicInfo(hasMainReward);
}

void HomeComic::onPageShow() {
    api::ComicTop::create()->request(
        whileAlive(this, [this](const api::ComicTop::ComicTopResponse& response) { showHeader(response.headerImagePath); }));
}

void HomeComic::showHeader(const std::string& imagePath) {
    // Without a usable file the banner keeps the picture that it has.
    if (!imagePath.empty() && FileUtils::fileExists(imagePath)) layout()->setSpriteTexture("banner", imagePath);
    const master::ThemeEvent* const theme = parameter::EventManager::getInstance()->getActiveThemeEvent();
    _themeEventOpen = theme && theme->event->isActive() && theme->themeEventType == master::ThemeEvent::TYPE_COMIC;
    if (!_themeEventOpen) return;
    layout()->setLabelText("_spanLabel", dateAndTime("개최기간：%Y/%m/%d", theme->event->eventStartDatetime) +
                                             dateAndTime(" 〜 %Y/%m/%d", theme->event->eventEndDatetime));
}

void HomeComic::openMainComics() {
    // Written before the list is made, so the time is kept even when no popup comes of it.
    AppData::getUserKVS()->setDoubleForKey(parameter::user::Comic::KEY_LAST_READ_TIME_MAIN_COMIC,
                                           double(UnixTime::getInstance()->getUnixTime()));
    openList(PopupComicList::create(master::Comic::TYPE_STORY));
}

// Takes either kind of list. A null one, from a failed creation, is ignored.
void HomeComic::openList(PopupBase* list) {
    if (!list) return;
    list->closeCallback = whileAlive(this, [this](PopupBase*) { reload(); });
    list->open(getScene(), true);
}

// The event is fetched afresh instead of keeping a pointer from `showHeader`, since none may be
// active by the time of the tap.
void HomeComic::openThemeEvent() const {
    const master::ThemeEvent* const theme = parameter::EventManager::getInstance()->getActiveThemeEvent();
    if (_themeEventOpen && theme) scene::QuestThemeEventTop::changeScene(theme);
}

}  // namespace talvek::parts
