/*
 * Runs the home from its building to its reopening. `init` builds the empty places for the pages,
 * the header and the footer, and once the tutorial is finished it also starts asking the server
 * for news. The first `onEnter` chooses the page; `update` then waits for the greeting to end,
 * turns idle once and watches for a due refresh. The page changes only through `focusPage`, which
 * sets `_currentPage`, the value that the back key, the refresh and the tutorial's hints go by.
 * The server's answer and a page may come in either order, so both the answer's arrival and the
 * making of a page fill in the news.
 */
#include "app/scene/home/Home.h"

#include <algorithm>

#include "app/AppData.h"
#include "app/api/DataDownload.h"
#include "app/api/chat/ApiChat.h"
#include "app/api/guild/ApiGuild.h"
#include "app/api/home/ApiHome.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/Layers.h"
#include "app/parts/Loading.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/common/CommonEnergyHeader.h"
#include "app/parts/common/ListRows.h"
#include "app/parts/gacha/GachaBase.h"
#include "app/parts/guild/GuildSearch.h"
#include "app/parts/guild/GuildTop.h"
#include "app/parts/home/HomeBattle.h"
#include "app/parts/home/HomeComic.h"
#include "app/parts/home/HomeFooter.h"
#include "app/parts/home/HomeHeader.h"
#include "app/parts/home/HomeProduce.h"
#include "app/parts/popup/base/OnTop.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/SceneManager.h"
#include "app/scene/home/ChangeToHome.h"
#include "app/scene/home/HomeBadges.h"
#include "app/scene/home/HomeStartup.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/base/Text.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Layer.h"
#include "lib/Audio.h"
#include "lib/Events.h"
#include "lib/Localized.h"
#include "lib/StringUtil.h"
#include "lib/cc/Listen.h"
#include "lib/cc/ScrollPageView.h"
#include "lib/cc/graphics/EffectSprite3D.h"
#include "lib/cc/graphics/MultiCamera.h"

namespace talvek::scene {

namespace {

using parts::HomeHeader;
using parts::TutorialMask;

// The page view is indexed by `HomeType`, so GUILD must stay its last value, and a new page needs
// a place here as well as a case in `focusPage`.
constexpr int PAGE_COUNT = HomeType::GUILD + 1;
// Wider than any screen, so that no page looks in from the side.
constexpr float PAGE_WIDTH = 520;
constexpr float DESIGN_WIDTH = 320;
constexpr float FIELD_OF_VIEW = 45, FAR_PLANE = 500;
// The guild's page is added to the scene itself, after the footer and at the default depth; this
// lifts the footer above it.
constexpr int FOOTER_Z = 1;
constexpr float ENERGY_HEADER_MARGIN = 3;

constexpr auto BGM = "sound/bgm/bgm_mypage_01";
constexpr auto SYSTEM_SOUNDS = "sound/se/system-se.acb";
constexpr auto GACHA_STAGE = "3d/models/bg/bg_gacha/bg_gacha.c3b";
constexpr auto IDLE_CAMERA = "3d/camera/camera_idle_test.c3b";
constexpr auto ZOOM_CAMERA = "3d/camera/camera_zoom_test.c3b";
constexpr auto CAMERA_TRACK = "camera";
constexpr int DARKENING_PER_FRAME = 25, OPAQUE = 255;

constexpr auto KEY_ZOOM_CAMERA = "ZoomCamera";
constexpr auto KEY_WAIT = "wait";
constexpr auto KEY_NEW_DAY = "newDay";
// Long enough that not all devices ask in the same second.
constexpr float NEW_DAY_CHECK = 60;
constexpr auto KEY_VIEWED_RARE_GACHA_IDS = "VIEWED_RARE_GACHA_IDS";
// One entry for each kind of button: QUEST, with the value 4, gets the name ending in `_4`. Ids
// already saved are found by this exact text, so its spelling has to stay.
constexpr auto KEY_HOME_BADGE_READ_ID = "AppData::KEY_HOME_BADGE_READED_ID_%d";
constexpr int NO_BADGE = -1;

constexpr int TUTORIAL_DONE = 3;
constexpr auto GUILD_TUTORIAL_SCRIPT = "script/tutorial/guild_tutorial.lua";

bool isInGuild() { return player().getGuildId() != 0; }

// The number may come from the server.
HomeType firstPage(int wanted) {
    // A wish for the guild's page without a guild becomes PRODUCE, just as -1 does.
    // `applyArgument` therefore looks at the raw number again to offer the guilds.
    const bool isPage = wanted >= 0 && wanted < PAGE_COUNT;
    return isPage && (wanted != HomeType::GUILD || isInGuild()) ? HomeType(wanted) : HomeType::PRODUCE;
}

std::vector<int> loadViewedGachaIds() {
    return StringUtil::splitToInt(AppData::getUserKVS()->getStringForKey(KEY_VIEWED_RARE_GACHA_IDS, ""), ',');
}

void saveViewedGachaIds(const std::vector<int>& ids) {
    AppData::getUserKVS()->setStringForKey(KEY_VIEWED_RARE_GACHA_IDS, StringUtil::toString(ids, ','));
}

void openGuildSearch(SceneNode* parent) {
    if (auto* const popup = parts::GuildSearch::create(parts::PopupFrame::PopupType::Wide)) popup->open(parent);
}

void joinWorldChat() {
    api::ApiChat* const client = parts::Chat::getInstance()->getClient();
    if (client->isConnecting()) return;
    client->_channelGroups = appData().getChatChannelList();
    client->changeChannel(appData().getChatChannel());
}

}  // namespace

bool Home::_informationShowed = false;

// Both are defined here, where `HomeStartup` is a complete type. The header only declares it, and
// the `RefPtr` member has to release one when the home is destroyed.
Home::Home() = default;
Home::~Home() = default;

// --- Building.

bool Home::init() {
    if (!Base::init()) return false;
    // During the tutorial `_startup` and `_info` stay null, and the first `update` goes straight
    // to `stateIdle`, where the hints begin.
    if (TutorialManager::getInstance()->isTutorialFinished()) preload();
    activate3dLayer(FIELD_OF_VIEW, FAR_PLANE);
    setContentSize(Engine::getInstance()->visibleSize());
    addPageView();
    addHeader();
    addFooter();
    return true;
}

void Home::addPageView() {
    const Size size(PAGE_WIDTH, getContentSize().height);
    _pageView = ScrollPageView::create();
    _pageView->setContentSize(size);
    // Turning a page by touch would pass by `focusPage`, and `_currentPage`, the header and the
    // footer's tab would no longer match what is seen.
    _pageView->setTouchEnabled(false);
    addChild(_pageView);
    for (int page = 0; page < PAGE_COUNT; ++page) {
        _pageView->addPage(parts::createHolder(size));
    }
}

void Home::addHeader() {
    _header = HomeHeader::create();
    _header->_missionListClosedCallback = whileAlive(this, [this] {
        if (_producePage) _producePage->checkProduceProgress();
    });
    _header->_popupShownCallback = whileAlive(this, [this](bool isShown) {
        if (_battlePage && _battlePage->isVisible()) _battlePage->setVisibleCharacters(!isShown);
    });
    addChild(_header);

    auto* const energy = parts::CommonEnergyHeader::createFromCCB();
    const Size& size = getContentSize();
    energy->setPosition((size.width - DESIGN_WIDTH) / 2, size.height - energy->getContentSize().height - ENERGY_HEADER_MARGIN);
    energy->setVisible(false);
    addChild(energy);
}

void Home::addFooter() {
    _footer = parts::HomeFooter::create();
    _footer->_tabCallback = [this](HomeType type) { focusPage(type); };
    _footer->setPositionX((getContentSize().width - _footer->getContentSize().width) / 2);
    _footer->setGuildLocked(!player().isReleasedGuild());
    addChild(_footer, FOOTER_Z);
    listen(this, event::FOOTER_SWITCHED, [this](Event* event) {
        // The sender must pass the address of a bool, since the cast cannot check it; the value is
        // read at once. An event without data changes nothing.
        if (event->data) setFooterVisible(*static_cast<const bool*>(event->data));
    });
}

// --- Coming and going.

void Home::onEnter() {
    Base::onEnter();
    startUpdate();
    if (std::exchange(appData()._systemSePackageDirty, false)) Audio::getInstance()->loadSEPackage(SYSTEM_SOUNDS);
    Audio::getInstance()->playBGM(BGM, 0);

    // From the second entry on, such as after a scene pushed above, the argument and the greeting
    // are over. Only these two pages are focused again, which runs their `onPageShow`; the others
    // stay as they were left.
    if (std::exchange(_hasEntered, true)) {
        if (_currentPage == HomeType::PRODUCE || _currentPage == HomeType::BATTLE) focusPage(_currentPage);
        return;
    }
    // This sets the page and the wanted gacha, both of which `updateHomeInfo` reads, so it has to
    // come first.
    applyArgument();
    // The answer may have overtaken the fade.
    if (_info) updateHomeInfo();
    if (_startup) addChild(_startup);
    // Building the page may have taken long; without this the next step would count that time and
    // animations would jump ahead.
    Engine::getInstance()->setNextDeltaTimeZero(true);
}

void Home::applyArgument() {
    // Holds a reference of its own, so the argument can still be read after the scene has let go
    // of it.
    const RefPtr<Argument> argument(getArgument<Argument>());
    setArgument(nullptr);
    if (!argument) return focusPage(_currentPage);

    _focusRareGachaId = argument->rareGachaId;
    focusPage(firstPage(argument->page));
    if (argument->page == HomeType::GUILD && !isInGuild()) offerGuilds();
    // The gacha page exists only if `focusPage` has just made it, so the target is set after that,
    // and is dropped when another page was chosen.
    if (_gachaPage && argument->firstViewPriceType != 0)
        _gachaPage->setFirstViewTarget(parameter::master::PriceType(argument->firstViewPriceType), argument->firstViewValue);
}

void Home::onExit() {
    Base::onExit();
    stopUpdate();
}

void Home::update(float seconds) {
    Base::update(seconds);
    // The stages follow each other in separate frames: while the greeting runs nothing else
    // happens, the frame after its end turns idle, and later frames look for a due refresh. With
    // no greeting the first frame turns idle.
    if (_startup) {
        if (!_startup->isOver()) return;
        _startup->removeFromParent();
        _startup = nullptr;
        _header->setBannerAutoScroll(true);
    } else if (!std::exchange(_isIdle, true)) {
        stateIdle();
    } else if (api::DataDownload::s_isDue) {
        refresh();
    }
}

bool Home::onBackKeyEventRecieved() {
    // Such as for the store.
    const bool isWaiting = parts::Loading::isShown();
    if (_startup || isWaiting) return true;
    if (_currentPage == HomeType::PRODUCE)
        finishApplication();
    else
        focusPage(HomeType::PRODUCE);
    return true;
}

// Above the places of the courses, once the player has been greeted.
bool Home::hasRoomForNews() const { return _isIdle && _currentPage == HomeType::PRODUCE && !_producePage->hasSavedRun(); }

// --- Pages.

void Home::focusPage(HomeType type) {
    // The guild's case leaves before the page has changed, so without a guild the old page stays,
    // and `_currentPage` with it. Otherwise the new page is prepared first, while `_currentPage`
    // still names the old one.
    switch (type) {
        case HomeType::COMICS: focusComicPage(); break;
        case HomeType::PRODUCE: focusProducePage(); break;
        case HomeType::BATTLE: focusBattlePage(); break;
        case HomeType::GACHA: focusGachaPage(); break;
        case HomeType::GUILD:
            if (!isInGuild()) return offerGuilds();
            focusGuildPage();
            break;
        default: return focusPage(HomeType::PRODUCE);
    }
    hideOtherPages(type);
    _currentPage = type;
    _pageView->setPage(type);
    _footer->setFooter(type);
    _header->setBoostVisible(type != HomeType::COMICS && type != HomeType::GACHA);
}

template <class Page>
Page* Home::addPage(HomeType type) {
    auto* const page = make<Page>();
    page->_ownerScene = this;
    _pageView->getPage(type)->addChild(page);
    return page;
}

// These reach beyond their place in the page view.
void Home::hideOtherPages(HomeType type) {
    if (_producePage && type != HomeType::PRODUCE) _producePage->setVisible(false);
    if (_battlePage && type != HomeType::BATTLE) _battlePage->setVisible(false);
    if (_guildPage && type != HomeType::GUILD) _guildPage->setVisible(false);
    if (type != HomeType::GACHA) focusOtherPage("");
}

void Home::focusComicPage() {
    if (!_comicPage) _comicPage = addPage<parts::HomeComic>(HomeType::COMICS);
    _comicPage->onPageShow();
    setHeaderVisible(false);
}

void Home::focusProducePage() {
    if (!_producePage) {
        _producePage = addPage<parts::HomeProduce>(HomeType::PRODUCE);
        _producePage->setup();
        // If the answer came first, `updateHomeInfo` found no page to fill, so it is filled here.
        // If the answer is still to come, only the beginner event is set, to null.
        updateProducePage();
    }
    _producePage->setVisible(true);
    _producePage->onPageShow();
    setHeaderVisible(true);
    _header->setGroupVisible(HomeHeader::Group::SHOWN);
}

void Home::focusBattlePage() {
    if (!_battlePage) {
        _battlePage = addPage<parts::HomeBattle>(HomeType::BATTLE);
        updateButtonBadge(PVP);
        updateButtonBadge(QUEST);
    }
    _battlePage->setVisible(true);
    _battlePage->setVisibleCharacters(true);
    _battlePage->onPageShow();
    setHeaderVisible(true);
    _header->setGroupVisible(HomeHeader::Group::SHOWN);
}

void Home::focusGachaPage() {
    focusOtherPage(GACHA_STAGE);
    if (!_gachaPage) _gachaPage = addPage<parts::GachaBase>(HomeType::GACHA);
    _gachaPage->onPageShow();
    setHeaderVisible(true);
    _header->setGroupVisible(HomeHeader::Group::HIDDEN);

    MultiCamera::Animation* const motion = getCamera()->getAnimation();
    motion->load(IDLE_CAMERA, true);
    motion->play(CAMERA_TRACK, true);
    reserveFocusGacha();
    _footer->setGachaBadge("");
    _gachaPage->setup();
}

// A gacha is pushed on the player only once.
void Home::reserveFocusGacha() {
    // Taking the id also clears it, so the next visit does not ask for the same gacha by itself.
    // With 3 and 7 viewed, a wanted 7 becomes 0 and a wanted 9 is kept.
    int id = std::exchange(_focusRareGachaId, 0);
    const std::vector<int> viewed = loadViewedGachaIds();
    if (std::find(viewed.begin(), viewed.end(), id) != viewed.end()) id = 0;
    _gachaPage->_introducedCallback = [](int introduced) {
        std::vector<int> ids = loadViewedGachaIds();
        ids.push_back(introduced);
        saveViewedGachaIds(ids);
    };
    _gachaPage->reserveRareGachaId(id);
}

void Home::focusGuildPage() {
    if (_guildPage) {
        _guildPage->updateView();
    } else {
        // Placed in the scene and not through `addPage`, so its place in the page view stays empty
        // and `hideOtherPages` has to hide it. Giving up the guild leads to the produce page here,
        // as there is no scene to leave.
        _guildPage = make<parts::GuildTop>();
        _guildPage->setReturnButtonVisible(false);
        _guildPage->_givenUpCallback = [this] { focusPage(HomeType::PRODUCE); };
        _guildPage->setGuildId(player().getGuildId(), true);
        addChild(_guildPage);
    }
    _guildPage->setVisible(true);
    setHeaderVisible(false);
}

void Home::offerGuilds() {
    // No page change follows, so `setFooter` is not called for the tab that was touched; it is
    // released by hand.
    _footer->releaseTab(HomeType::GUILD);
    if (!player().isReleasedGuild()) {
        parts::PopupUtil::showGuildLocked(this);
        return;
    }
    parameter::user::UserTutorial* const tutorial = player().getUserTutorial(player().auth.userId);
    if (!tutorial || tutorial->guildTutorialStatusType == TUTORIAL_DONE) return openGuildSearch(this);

    // Marked here as well as at the server, before the story starts: another tap then opens the
    // search at once, and a story broken off does not begin again.
    tutorial->guildTutorialStatusType = TUTORIAL_DONE;
    api::Guild::create()->tutorialFinish();
    auto* const story = createArgument<NovelArgument>();
    story->title = "길드";
    story->scriptPath = GUILD_TUTORIAL_SCRIPT;
    story->finishCallback = whileAlive(this, [this] {
        // Opened on the home while the story still covers it, so the popup is there when the
        // player comes back.
        openGuildSearch(this);
        Manager::getInstance()->returnScene();
    });
    Manager::getInstance()->pushScene("Novel", story);
}

void Home::setHeaderVisible(bool visible) { _header->setVisible(visible); }

void Home::setFooterVisible(bool visible) { _footer->setVisible(visible); }

void Home::focusOtherPage(const std::string& modelPath) {
    if (!modelPath.empty()) return setBackgroundModel(modelPath);
    if (EffectSprite3D* const model = getBackgroundModel()) model->setVisible(false);
}

// --- Before a draw.

void Home::moveOutContent(const std::function<void()>& done) {
    setHeaderVisible(false);
    setFooterVisible(false);
    _pageView->setVisible(false);
    call(done);
}

void Home::zoomCamera(const std::function<void()>& done) {
    if (!ASSERTED(!isScheduled(KEY_ZOOM_CAMERA))) return;
    MultiCamera::Animation* const motion = getCamera()->getAnimation();
    motion->load(ZOOM_CAMERA, true);
    motion->play(CAMERA_TRACK, false);
    motion->setOnFinishedCallback(whileAlive(this, [this, done] {
        call(done);
        unschedule(KEY_ZOOM_CAMERA);
    }));
    // `update` could otherwise reopen the home through `refresh` in the middle of the dive.
    stopUpdate();

    ColorLayer* const dark = ColorLayer::create(Color4B::BLACK, getContentSize().width, getContentSize().height);
    dark->setOpacity(0);
    addChild(dark);
    const auto darken = [motion, dark](float) {
        // Nothing darkens in the first half of the motion; after it, eleven frames lead from 0 to
        // 255. The sum is an int and is capped before the cast: 250 + 25 = 275 would become 19 as
        // a `uint8_t`, and the dark would turn clear again.
        if (motion->getElapsed() >= motion->getDuration() / 2)
            dark->setOpacity(uint8_t(std::min(dark->getOpacity() + DARKENING_PER_FRAME, OPAQUE)));
    };
    schedule(darken, KEY_ZOOM_CAMERA);
}

// --- What the server tells.

void Home::preload() {
    _startup = make<HomeStartup>(this, whileAlive(this, [this](std::shared_ptr<const api::HomeInfo> info) {
                                     _info = std::move(info);
                                     // Before the first entry no page is chosen yet, so the answer
                                     // is only kept, and `onEnter` applies it.
                                     if (_hasEntered) updateHomeInfo();
                                 }));
}

void Home::updateHomeInfo() {
    _header->setGoodsAppealVisible(_currentPage == HomeType::PRODUCE || _currentPage == HomeType::BATTLE);
    updateGachaAppeal();
    _footer->updateComicInfo();
    if (_info->missionRewardCount) _header->setMissionBadgeCount(*_info->missionRewardCount);
    if (_info->banners) _header->setBannerData(*_info->banners);
    // The answer may have ended a story mission, and brings the boosters.
    _header->updateInfo();
    for (const ButtonBadgeType type : {SHOP, EVENT, MISSION, QUEST, PVP}) updateButtonBadge(type);
    if (_producePage) updateProducePage();
}

void Home::updateGachaAppeal() {
    if (!_info->gachaFooterInfos) return;
    const home::GachaAppeal appeal = home::chooseGachaAppeal(*_info->gachaFooterInfos, loadViewedGachaIds(), _focusRareGachaId);
    _focusRareGachaId = appeal.focusId;
    saveViewedGachaIds(appeal.viewedIds);
    _footer->setGachaBadge(appeal.imagePath);
}

void Home::updateProducePage() {
    // The pointer leads into `_info` and holds only while that answer is kept; a new answer comes
    // through here again.
    _producePage->setProduceBeginnerEvent(_info ? &_info->produceBeginnerEvent : nullptr);
    if (!_info) return;
    _producePage->setProduceIconBadge(_info->produceBadges);
    _producePage->showPushedCourse();
}

void Home::updateButtonBadge(ButtonBadgeType type) {
    const bool isOnBattlePage = type == QUEST || type == PVP;
    // This has to come before `_shownBadges` is touched. If a badge were noted there without a
    // battle page to carry it, the later call from `focusBattlePage` would find it already shown
    // and set nothing.
    if (!_info || (isOnBattlePage && !_battlePage)) return;
    const std::string key = format(KEY_HOME_BADGE_READ_ID, int(type));
    const int readId = AppData::getUserKVS()->getIntegerForKey(key.c_str(), 0);
    const auto* const badge = home::chooseButtonBadge(_info->buttonBadges, type, readId);
    const int id = badge ? badge->homeButtonBadgeId : NO_BADGE;
    // `emplace` leaves an existing entry alone and starts a new one at -1. Going from -1 to 12
    // sets the badge, 12 again returns early, and going back to -1 passes on an empty path.
    int& shownId = _shownBadges.emplace(type, NO_BADGE).first->second;
    if (std::exchange(shownId, id) == id) return;

    std::function<void()> onTap;
    if (badge && badge->readManageFlag) {
        // Saving 12 as read also covers managed badges of this button with lower ids. The call to
        // itself then chooses the next badge, or none.
        onTap = whileAlive(this, [this, type, key, id] {
            AppData::getUserKVS()->setIntegerForKey(key.c_str(), id);
            updateButtonBadge(type);
        });
    }
    const std::string path = badge ? badge->resourcePath : "";
    switch (type) {
        case SHOP: return _header->setShopBadgeNode(path, onTap);
        case EVENT: return _header->setEventBadgeNode(path, onTap);
        case MISSION: return _header->setMissionBadgeNode(path, onTap);
        case QUEST: return _battlePage->setQuestBadgeNode(path, onTap);
        case PVP: return _battlePage->setPvpBadgeNode(path, onTap);
    }
}

// --- At rest, and the tutorial's hints.

void Home::stateIdle() {
    joinWorldChat();
    // Over midnight no answer may come, and the events of yesterday would just be gone.
    schedule([](float) { appData().checkLastHomeDate(); }, KEY_NEW_DAY, NEW_DAY_CHECK);
    const TutorialManager& tutorial = *TutorialManager::getInstance();
    if (tutorial.isEqual(TutorialManager::GACHA)) moveGachaPage();
    if (tutorial.isEqual(TutorialManager::GO_TO_PRODUCE)) moveProducePage();
}

// An answer was lost here, or in a scene above. The home opens anew, but takes nothing out of the player's hands.
void Home::refresh() {
    // The store may have the word.
    const bool isWaiting = parts::Loading::isShown() || HttpClient::getInstance()->isBusy();
    // While something stands in the way, `update` tries again on each frame for as long as
    // `s_isDue` is set, so the refresh is only put off.
    if (!isWaiting && !parts::isCovered(*this) && !TutorialMask::isGuiding()) changeToHome(_currentPage);
}

void Home::moveGachaPage() {
    guideToPage({{localized(Localized::GUIDE_RAISE_VELMORA), "", 5}, {localized(Localized::GUIDE_FIND_IN_GACHA), "", 1}},
                HomeType::GACHA);
}

void Home::moveProducePage() {
    guideToPage({{localized(Localized::GUIDE_WELL_DONE), "", 6}, {localized(Localized::GUIDE_GO_PRODUCE), "", 1}},
                HomeType::PRODUCE);
}

void Home::guideToPage(std::vector<TutorialMask::Text> texts, HomeType type) {
    TutorialMask* const mask = TutorialMask::create();
    addChild(mask, layer::POPUP);
    mask->showTextBox(
        std::move(texts), [this, mask, type] { waitTutorialUserAction(mask, type); }, 0);
}

void Home::waitTutorialUserAction(TutorialMask* mask, HomeType type) {
    mask->hideTextBox(nullptr);
    // Two gates are narrowed: the footer takes touches on this tab alone, and the mask lets
    // touches through to the footer alone.
    _footer->allowTouchOnlyArea(type);
    mask->letOnly(_footer);
    mask->showAlert(_footer->getTouchArea(type), {});
    // Watches `_currentPage` and not the tap, since `focusPage` sets it only once the page is
    // prepared. The mask therefore stays until the page has really changed.
    const auto endWhenThere = [this, mask, type](float) {
        if (_currentPage != type) return;
        mask->removeFromParent();
        unschedule(KEY_WAIT);
    };
    schedule(endWhenThere, KEY_WAIT);
}

}  // namespace talvek::scene
