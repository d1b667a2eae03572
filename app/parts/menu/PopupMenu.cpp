/*
 * Shows the game's menu and opens what its buttons stand for. ENTRIES ties each button of the
 * layout to a type and a function, and init walks the table once to set them up. Notices and
 * account settings get their frames built here, while the other entries open popups of their own
 * classes, change the scene or open an address. The gift badge doesn't depend on what was opened:
 * it is read again on entering and with each GIFTS_CHANGED event.
 */
#include "app/parts/menu/PopupMenu.h"

#include "app/AppData.h"
#include "app/parameter/Help.h"
#include "app/parameter/user/GiftManager.h"
#include "app/parts/button/ButtonMenu.h"
#include "app/parts/common/Badge.h"
#include "app/parts/friend/PopupFriendList.h"
#include "app/parts/gift/PopupGift.h"
#include "app/parts/menu/AccountShiftContainer.h"
#include "app/parts/menu/PopupHelp.h"
#include "app/parts/menu/PopupHomeOption.h"
#include "app/parts/novel/PopupStory.h"
#include "app/parts/popup/base/OnTop.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/scene/SceneManager.h"
#include "engine/event/EventDispatcher.h"
#include "engine/host/Application.h"
#include "engine/scene/Engine.h"
#include "lib/Events.h"
#include "lib/cc/Listen.h"
#include "lib/cc/WebView.h"

namespace talvek::parts {

namespace {

// Lets a table entry pass the result of a create call straight on. If that is null, the tap opens
// nothing.
template <class Popup>
void open(Popup* popup) {
    if (popup) popup->open();
}

// Gives a frame with a title and a Close button only. Callers add the content and open it
// themselves.
PopupFrame* createFrame(const char* title, PopupFrame::PopupType type) {
    auto* const popup = PopupFrame::create(type, PopupFrame::ButtonNum::One);
    popup->setTitle(title);
    popup->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Close);
    popup->setButtonColor(PopupFrame::ButtonType::Center, PopupFrame::ButtonColor::Negative);
    return popup;
}

// The page needs the newest list of notices.
void openNotices() {
    auto* const popup = createFrame("공지", PopupFrame::PopupType::WideIconTitle);
    // The frame opens before the list is requested, so it stays empty until showPage adds the web
    // page.
    openOnTop(popup);
    // showPage holds a raw pointer and is called back by the update, possibly after the player has
    // closed the popup. Tying it to the popup's life keeps it from using a dead one.
    const auto showPage = whileAlive(popup, [popup] {
        SceneNode* const clip = popup->layout()->getVariable("_clip");
        if (!clip) return;
        auto* const page = WebView::create();
        page->fitTo(clip);
        clip->addChild(page);
        page->loadURL(WebView::BASE_URL + "assets/html/announce.html");
    });
    appData().updateInformations(showPage, popup->closer());
}

void openAccountSetting() {
    auto* const popup = createFrame("데이터 연동설정", PopupFrame::PopupType::Large);
    // The content is made by the open callback, not beforehand. If the container can't be created,
    // the frame opens without content.
    popup->setOpenCallback([popup] {
        if (auto* const container = AccountShiftContainer::create()) popup->setContent(container);
    });
    popup->open();
}

// open is a plain function pointer, so the lambdas in the table can't capture anything. They fetch
// what they need at the moment of the tap.
struct Entry {
    const char* member;
    ButtonMenu::eButtonType type;
    void (*open)();
};
const Entry ENTRIES[] = {
    {"_partsButtonMenuInfo", ButtonMenu::INFO, openNotices},
    {"_partsButtonMenuPresent", ButtonMenu::PRESENT, [] { open(PopupGift::create()); }},
    {"_partsButtonMenuFriend", ButtonMenu::FRIEND, [] { open(PopupFriendList::create()); }},
    {"_partsButtonMenuHelp", ButtonMenu::HELP,
     [] { open(PopupHelp::create(parameter::Help::findHelp(parameter::Help::ROOT_ID))); }},
    {"_partsButtonMenuOption", ButtonMenu::OPTION, [] { open(PopupHomeOption::create(PopupHomeOption::HOME)); }},
    {"_partsButtonMenuMyData", ButtonMenu::MY_DATA, [] { PopupUtil::showProfile(PopupUtil::OWN_PROFILE); }},
    {"_partsButtonMenuAccountSetting", ButtonMenu::ACCOUNT_EDIT, openAccountSetting},
    {"_partsButtonMenuTwitter", ButtonMenu::TWITTER, [] { Application::getInstance()->openUrl(PopupUtil::s_communityUrl); }},
    {"_partsButtonMenuGotoTitle", ButtonMenu::TITLE,
     [] { scene::Manager::getInstance()->changeScene("Title", nullptr, scene::Manager::FADE_WHITE); }},
    {"_wikiButton", ButtonMenu::WIKI, [] { PopupUtil::showContact(); }},
    {"_storyButton", ButtonMenu::STORY, [] { PopupStory::create()->open(PopupStory::Type::Quest); }},
};

}  // namespace

bool PopupMenu::init() {
    if (!PopupFrame::init(PopupType::LargeWide, ButtonNum::One, "ccbi/parts/popup/PopupMenu.ccbi")) return false;
    setTitle("메뉴");
    setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);
    for (const Entry& entry : ENTRIES) {
        auto* const button = content()->getVariableAs<ButtonMenu*>(entry.member);
        // Each entry has to exist in the layout as a ButtonMenu. One missing button makes init
        // fail as a whole, so the table and the layout must be changed together.
        if (!ASSERTED(button)) return false;
        button->setButtonType(entry.type);
        button->setTapCallback(entry.open);
    }
    // Also while another popup covers the menu.
    listen(this, event::GIFTS_CHANGED, [this] { updateGiftCount(); });
    return true;
}

// The listener hears only of changes after init, so the count that already stands is read here.
void PopupMenu::onEnter() {
    PopupFrame::onEnter();
    updateGiftCount();
}

void PopupMenu::updateGiftCount() {
    // Unlike the buttons, the badge may be absent; the count is then shown nowhere.
    if (auto* const badge = content()->getVariableAs<Badge*>("_badge"))
        badge->setString(parameter::user::GiftManager::getInstance()->giftCount);
}

}  // namespace talvek::parts
