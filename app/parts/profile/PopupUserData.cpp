/*
 * Shows a profile in a popup, the player's own or somebody else's, with name, standing, leaders
 * and tabs of records. init decides which of the two it is and builds the table and tabs before
 * asking the server. Both answers go through setupTabData, which stores _records and reloads the
 * table; rowCount, rowSize and fillRow then draw the current tab from them. Another player's data
 * is kept in _user, which has to be set before the rows are filled.
 */
#include "app/parts/profile/PopupUserData.h"

#include "app/AppData.h"
#include "app/api/user/ApiUser.h"
#include "app/api/user/ApiUserData.h"
#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/TipsLoading.h"
#include "app/parts/common/PlayerText.h"
#include "app/parts/common/RowTable.h"
#include "app/parts/common/TabFriend.h"
#include "app/parts/popup/base/OnTop.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/profile/CellUserDataGuild.h"
#include "app/parts/profile/CellUserDataProduce.h"
#include "app/parts/profile/CellUserDataPvp.h"
#include "app/parts/profile/CellUserDataTrainerSkill.h"
#include "app/parts/profile/LeaderBattleCharacterSelectContainer.h"
#include "app/parts/profile/LeaderProduceCharacterSelectContainer.h"
#include "app/parts/pvp/PvpEmblem.h"
#include "app/parts/shop/PopupShop.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacterSmall.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneBase.h"
#include "app/scene/SceneManager.h"
#include "app/scene/character/BattleCharacterListArgument.h"
#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "engine/scene/Engine.h"
#include "lib/Localized.h"
#include "lib/cc/Members.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

using parameter::EventManager;
using parameter::user::BattleCharacter;
using parameter::user::ProduceCharacter;
using parameter::user::UserState;

namespace {

constexpr auto KEY_IS_ICON_TAPPED = "PopupUserData::KEY_IS_ICON_TAPPED";
constexpr auto NO_TITLE_FILE = "ccbi/parts/eventBase/championship/thumbPlayerTitle/playerTitle00.ccbi";
// By tab.
constexpr const char* TAB_CAPTIONS[] = {"guild", "pvp", "trainerSkill", "produce"};
constexpr Size TAB_SPACER{90, 16};
constexpr float TAB_SPACING = -4;
constexpr float ROW_WIDTH = 255, RECORD_HEIGHT = 230, PRODUCE_HEIGHT = 250;
constexpr float SKILL_HEIGHT = 57, OWN_SKILL_HEAD_HEIGHT = 75, SKILL_HEAD_HEIGHT = 40;
constexpr int MAX_FOLLOWERS = 1000;
constexpr float CHAMPIONSHIP_EMBLEM_SCALE = 0.5f;
// The choosers are higher than their frame's room.
constexpr float CHOOSER_SCALE = 0.92f;

// 0 outside a championship's period.
int championshipId() {
    // Even within the period there may be no active championship, so both are tested. Callers take
    // 0 as a sign to show the usual standing.
    EventManager* const events = EventManager::getInstance();
    const auto* const championship = events->isChampionshipPeriod() ? events->getActiveChampionship() : nullptr;
    return championship ? championship->event->eventId : 0;
}

// Carries the standing from the server's answer into the player's own data. The championship's
// figures are taken only while one is active.
void bookStanding(const api::ProfileRecords& records) {
    player().state.pvpRank = records.pvpRank;
    player().state.pvpRate = records.pvpRate;
    if (championshipId() == 0) return;
    EventManager::getInstance()->setChampionshipRank(records.championshipRank);
    EventManager::getInstance()->setChampionshipBattlePoint(records.championshipPoints);
}

// The holder's row, which is made anew if it is of another kind.
template <class Row>
Row* rowIn(SceneNode* holder) {
    // The cast also fails for an empty holder, as a null pointer stays null. A new row is scaled
    // to ROW_WIDTH: one that is 510 wide gets 255 / 510 = 0.5.
    if (auto* const row = dynamic_cast<Row*>(holder->getChildByTag(0))) return row;
    holder->removeAllChildren();
    Row* const row = Row::create();
    row->setScale(ROW_WIDTH / row->getContentSize().width);
    holder->addChild(row, 0, 0);
    return row;
}

// A null child just empties the holder, so a standing without an emblem does not keep the former
// one.
void replaceChildren(SceneNode* holder, SceneNode* child) {
    holder->removeAllChildren();
    if (child) holder->addChild(child);
}

}  // namespace

void PopupUtil::showProfile(int64_t userId, Callback onClosed) {
    auto* const popup = PopupUserData::create(userId);
    if (!popup) return;
    popup->setCloseCallback(std::move(onClosed));
    popup->open();
}

bool PopupUserData::init(int64_t userId) {
    if (!PopupFrame::init(PopupType::Wide, ButtonNum::Close, "ccbi/parts/userdata/PopupUserData.ccbi")) return false;
    // The marker for the own profile is replaced by the real id at once, because _userId is later
    // shown, copied and sent. The own id given outright leads to the own profile too.
    _userId = userId == PopupUtil::OWN_PROFILE ? player().auth.userId : userId;
    const bool isOwn = _userId == player().auth.userId;
    _state = isOwn ? State::MY_DATA : State::USER_DATA;
    // Others are also met in the chat, which lies above the usual popups.
    if (!isOwn) setLocalZOrder(layer::POPUP_TOP);
    setTitle(isOwn ? "내 데이터" : "트레이너 데이터");
    showMembers(content(), isOwn, {"_myDataNode"});
    showMembers(content(), !isOwn, {"_userDataNode"});
    // The hint is shown until toggleCharaView has set this key in the stored settings; later
    // popups then start without it.
    showMembers(content(), !AppData::getUserKVS()->getBoolForKey(KEY_IS_ICON_TAPPED, false), {"_tapChangeSprite"});
    _blockIconPosition = content()->getVariable("_blockIcon")->getPosition();
    setHandler("_copyButton", [this] { copyToClipboard(std::to_string(_userId)); });
    setHandler("_charaToggleButton", [this] { toggleCharaView(); });
    // The table must exist before the data is requested, since setupTabData reloads it without a
    // check.
    setupTableView();
    setupTabButtons();
    isOwn ? initMyData() : requestUserData();
    return true;
}

void PopupUserData::open(SceneNode* parent) {
    PopupFrame::open(parent);
    // Somebody else's popup stays hidden until requestUserData has stored _user and shows it. If
    // the answer came before open, it is visible right away.
    layout()->setVisible(_state == State::MY_DATA || _user);
}

// --- The head.

void PopupUserData::initMyData() {
    // Leaders, name and level come from local data and appear without waiting for the request
    // below.
    showMyLeaders();
    showNameAndLevel(player().name, player().state.level);
    _keyboard.onDone = [this](const std::string& text) { askToRename(text); };
    setHandler("_nameChangeButton", [this] { _keyboard.open(); });

    const auto show = whileAlive(this, [this](const api::ProfileRecords& records) { showMyRecords(records); });
    auto* const request = api::UserMyDataGet::create();
    request->_onGivenUp = closer();
    request->_onSuccess = [show](const std::string&, VariantValue& answer) {
        const api::ProfileRecords records(answer.asMap());
        // Stands outside the guarded show, so the player's data is updated even if the popup has
        // closed in the meantime.
        bookStanding(records);
        show(records);
    };
    request->request();
}

void PopupUserData::showMyRecords(const api::ProfileRecords& records) {
    setupTabData(records);
    // An active championship takes the place of the usual arena standing. initUserData makes the
    // same choice.
    if (const int eventId = championshipId())
        setupPvpEventData(eventId, records.championshipRank, records.championshipPoints);
    else
        setupPvpData(records.pvpRank, records.pvpRate);
    // The number of followed players comes from the local list, the number of followers from the
    // answer.
    content()->setLabelText("_followeeLabel", "%d/%d", int(player().followUsers.size()), player().state.maxFollowCount);
    content()->setLabelText("_followerLabel", "%d/%d", records.followerCount, MAX_FOLLOWERS);
}

void PopupUserData::requestUserData() {
    auto* const request = api::UserSearch::create();
    request->_onGivenUp = closer();
    request->request(_userId,
                     whileAlive(this, [this](std::shared_ptr<parameter::user::FollowUser> user, const VariantMap& answer) {
                         // An answer without a user closes the popup, which was never made
                         // visible.
                         if (!user) return close();
                         // Comes before setupTabData, whose reload leads to fillRow: with _user
                         // still null, the produce row would show the player's own total.
                         _user = std::move(user);
                         setupTabData(api::ProfileRecords(answer));
                         initUserData();
                         layout()->setVisible(true);
                     }));
}

void PopupUserData::initUserData() {
    setRelationState();
    showNameAndLevel(_user->name, _user->level);
    if (const int eventId = championshipId())
        setupPvpEventData(eventId, _user->per, _user->pep);
    else
        setupPvpData(_user->pRank, _user->pRate);
    setupBattleLeader(_user->leaderBattleCharacter.get());
    setupStoryLeader(_user->leaderProduceCharacter.get());
    setHandler("_followButton", [this] { pressFollow(); });
    setHandler("_blockButton", [this] { pressBlock(); });
}

void PopupUserData::showNameAndLevel(const std::string& name, int level) {
    setPlayerText(content(), "_nameLabel", name);
    content()->setLabelText("_idLabel", std::to_string(_userId));
    content()->setLabelText("_levelLabel", "Lv.%d", level);
}

void PopupUserData::setupTabData(api::ProfileRecords records) {
    // The parameter is a copy of its own, so it can be moved into the member that the rows read
    // from.
    _records = std::move(records);
    if (_records.guild) {
        // Converted once here, because the guild row puts both texts into its labels unchanged.
        _records.guild->gn = toPlainName(_records.guild->gn);
        _records.guild->n = toPlainName(_records.guild->n);
    }
    setupChanpionShipBadge(_records.championshipTitle);
    setupInviteButton();
    _tableView->reloadData();
}

void PopupUserData::setupPvpData(int rank, int rate) {
    const auto* const title = rules().findPvpTitleCurrent(rate, rank);
    auto* const emblem = title ? PvpEmblemSmall::createFromFile(title->pvpTitleCcbiPathS.c_str()) : nullptr;
    // The emblem is null if no title fits or its layout cannot be loaded; showStanding then leaves
    // the place empty.
    if (emblem) emblem->setRarity(title->starCount);
    showStanding(rank, rate, emblem);
}

void PopupUserData::setupPvpEventData(int championshipId, int rank, int points) {
    const auto* const grade = rules().findPvpEventRank(championshipId, points);
    const std::string file = grade ? grade->getRankIcon(true) : "";
    // The file is looked up first, so a grade whose icon is absent leads to an empty place and not
    // to a failed load.
    auto* const emblem = grade && FileUtils::fileExists(file) ? PvpEmblemSmall::createFromFile(file.c_str()) : nullptr;
    if (emblem) emblem->setScale(CHAMPIONSHIP_EMBLEM_SCALE);
    showStanding(rank, points, emblem);
    // Only the championship swaps the icon; the usual standing keeps the one from the layout.
    content()->setSpriteTexture("_pvpIcon", std::string("2d/eventBase/championship/championship_icon_championshipPoint.png"));
}

void PopupUserData::showStanding(int rank, int points, SceneNode* emblem) {
    content()->setLabelText("_pvpRankLabel", UserState::getPvpRankString(rank));
    content()->setLabelText("_pvpPointLabel", UserState::getPvpRateString(points));
    replaceChildren(content()->getVariable("_pvpTitleNode"), emblem);
}

void PopupUserData::setupChanpionShipBadge(const std::string& layoutPath) {
    // An empty path stands for no title and shows the layout of NO_TITLE_FILE instead of leaving
    // the badge out.
    replaceChildren(content()->getVariable("_chanpionshipBadge"),
                    BuilderNode::createFromFile(layoutPath.empty() ? NO_TITLE_FILE : layoutPath.c_str()));
}

// --- Leaders.

void PopupUserData::showMyLeaders() {
    setupBattleLeader(player().getBattleLeader());
    setupStoryLeader(player().getProduceLeader());
}

void PopupUserData::setupStoryLeader(const ProduceCharacter* character) {
    // Without a leader or its master data the thumbnail stays untouched and gets no callbacks.
    if (!character || !character->master) return;
    auto* const thumbnail = content()->getVariableAs<ThumbnailEventCharacter*>("_storyLeader");
    thumbnail->setUserCharacter(character);
    thumbnail->_longTapCallback = [this, character](auto&&...) {
        auto* const argument = scene::createArgument<scene::ProduceCharacterDetailArgument>();
        argument->produceCharacter = character;
        // The raw pointer above points into _user for another player. Handing over the leader
        // itself as well lets the detail scene hold it after this popup is gone.
        if (_user) argument->sharedProduceCharacter = _user->leaderProduceCharacter;
        argument->isTalkButtonVisible = argument->isChatAllowed = false;
        scene::Manager::getInstance()->pushScene("ProduceCharacterDetail", argument);
    };
    // Another player's leader can be looked at with a long tap but not changed, so the tap
    // callback is set for the own profile only.
    if (_state != State::MY_DATA) return;
    thumbnail->_tapCallback = [this](auto&&...) {
        chooseLeader(localized(Localized::PRODUCE_CHARACTER), LeaderProduceCharacterSelectContainer::create);
    };
}

void PopupUserData::setupBattleLeader(const BattleCharacter* character) {
    if (!character || !character->master) return;
    auto* const thumbnail = content()->getVariableAs<ThumbnailBattleCharacterSmallDecoration*>("_battleLeader");
    thumbnail->setCharacter(character);
    showMembers(thumbnail, false, {"_underLabelNode"});
    thumbnail->_longTapCallback = [this](const BattleCharacter* shown) { openBattleLeader(*shown); };
    if (_state != State::MY_DATA) return;
    thumbnail->_tapCallback = [this](const BattleCharacter*) {
        chooseLeader(localized(Localized::BATTLE_CHARACTER), LeaderBattleCharacterSelectContainer::create);
    };
}

void PopupUserData::chooseLeader(const char* kind, std::function<LeaderCharacterSelectContainer*()> createContainer) {
    PopupFrame* const popup = PopupFrame::create(PopupType::Wide, ButtonNum::Close);
    popup->setTitle(format("%s 리더 변경", kind));
    // The container is made when the popup opens, not before. The lambda holds the popup's bare
    // pointer, which works because the popup itself keeps the lambda.
    popup->setOpenCallback([popup, createContainer = std::move(createContainer)] {
        SceneNode* const container = createContainer();
        container->setScale(CHOOSER_SCALE);
        popup->setContent(container);
    });
    // Reads the leaders again whether or not one was changed, provided this profile still exists.
    popup->setCloseCallback(whileAlive(this, [this] { showMyLeaders(); }));
    popup->open();
}

void PopupUserData::openBattleLeader(const BattleCharacter& character) const {
    // Exactly one of own and other is given: own points into the player's data, other is shared
    // with the argument.
    const auto push = [](const BattleCharacter* own, std::shared_ptr<BattleCharacter> other, bool isViewOnly) {
        auto* const argument = scene::createArgument<scene::BattleCharacterDetailArgument>();
        argument->battleCharacter = own;
        argument->sharedBattleCharacter = std::move(other);
        argument->isViewOnly = isViewOnly;
        scene::Manager::getInstance()->pushScene("BattleCharacterDetail", argument);
    };
    if (_state == State::MY_DATA) {
        // Looked up anew by id so that the scene gets the player's own fighter and not the
        // thumbnail's. If it no longer exists, nothing opens.
        if (const auto* const own = player().findBattleCharacterById(character.userBattleCharacterId)) push(own, nullptr, false);
        return;
    }
    // Without the time of its making it is only a summary.
    if (character.createDatetime > 0) return push(nullptr, std::make_shared<BattleCharacter>(character), true);
    api::User::create()->getBattleCharacterDetail(_userId, character.userBattleCharacterId,
                                                  [push](std::shared_ptr<BattleCharacter> whole) { push(nullptr, whole, true); });
}

void PopupUserData::toggleCharaView() {
    // Reads the present state from the node itself and shows the other one: a visible story part
    // gives way to the battle part, and the reverse.
    const bool showsStory = content()->getVariable("_storyContentNode")->isVisible();
    showMembers(content(), showsStory, {"_battleContentNode"});
    showMembers(content(), !showsStory, {"_storyContentNode"});
    showMembers(content(), false, {"_tapChangeSprite"});
    AppData::getUserKVS()->setBoolForKey(KEY_IS_ICON_TAPPED, true);
}

// --- Tabs.

void PopupUserData::setupTableView() {
    const auto row = [this](int index, SceneNode* used) {
        // The table reuses plain holders. What lies in them depends on the tab, and fillRow
        // exchanges it when needed.
        SceneNode* const holder = used ? used : SceneNode::create();
        fillRow(holder, index);
        return holder;
    };
    _tableView = addRowTable(
        content()->getVariable("_nodeTableViewContainer"), [this] { return rowCount(); },
        [this](int index) { return rowSize(index); }, row);
}

void PopupUserData::setupTabButtons() {
    std::vector<SceneNode*> column = {SceneNode::create()};
    // The empty first node keeps 16 free above the top tab.
    column[0]->setContentSize(TAB_SPACER);
    for (const Tab tab : {PRODUCE, TRAINER_SKILL, PVP, GUILD}) {
        auto* const button =
            dynamic_cast<TabFriend*>(BuilderNode::createFromFile("ccbi/parts/common/tab/TabSkillRankingFloor.ccbi"));
        if (!ASSERTED(button)) return;
        // The tag is what changeTab later compares to find the active button. The tab is also the
        // index into TAB_CAPTIONS, so that list must keep the order of the enum.
        button->setTag(tab);
        // Touches are passed on, so that a scroll view around the tabs can still be dragged when
        // the finger starts on a button.
        button->setTabBtnSwallowTouches(false);
        button->setCallback([this, tab](auto&&...) { changeTab(tab); });
        button->setTextSpriteFileName(format("2d/common/09_text/btn/userdata_text_btn_tab_%s.png", TAB_CAPTIONS[tab]).c_str());
        button->setActive(tab == _currentTab);
        _tabButtons.push_back(button);
        column.push_back(button);
    }
    SceneNode* const stack = NodeUtil::createVerticalLayer(column, TAB_SPACER.width, TAB_SPACING, NodeUtil::ALIGN_CENTER);
    SceneNode* const parent = content()->getVariable("_nodeTabParent");
    parent->setPositionX(parent->getPosition().x + getMultiResolutionOffsetX());
    // Tabs that are too high for their place go into a scroll view of the place's size; otherwise
    // they are added as they are.
    const bool fits = stack->getContentSize().height <= parent->getContentSize().height;
    parent->addChild(fits ? stack : ScrollView::create(parent->getContentSize(), stack));
}

void PopupUserData::changeTab(Tab tab) {
    // A tap on the active tab does not reload the table.
    if (tab == _currentTab) return;
    _currentTab = tab;
    for (TabFriend* const button : _tabButtons) button->setActive(button->getTag() == tab);
    _tableView->reloadData();
}

int PopupUserData::rowCount() const {
    // The PVP tab has a row per result and may be empty. The skill tab adds a head, so 5 skills
    // give 6 rows and none still give 1. The guild and produce tabs have one row each.
    if (_currentTab == PVP) return int(_records.pvpResults.size());
    return _currentTab == TRAINER_SKILL ? int(_records.trainerSkills.size()) + 1 : 1;
}

Size PopupUserData::rowSize(int index) const {
    // Has to agree with fillRow about what an index means: on the skill tab 0 is the head, which
    // is higher in the own profile because it also shows the points.
    if (_currentTab != TRAINER_SKILL) return {ROW_WIDTH, _currentTab == PRODUCE ? PRODUCE_HEIGHT : RECORD_HEIGHT};
    if (index > 0) return {ROW_WIDTH, SKILL_HEIGHT};
    return {ROW_WIDTH, _state == State::MY_DATA ? OWN_SKILL_HEAD_HEIGHT : SKILL_HEAD_HEIGHT};
}

void PopupUserData::fillRow(SceneNode* holder, int index) {
    if (_currentTab == GUILD) {
        auto* const row = rowIn<CellUserDataGuild>(holder);
        // The row keeps this pointer into _records for its button. Whenever setupTabData replaces
        // the records, it also reloads the table, and the row gets its info anew.
        row->setGuildBasicInfo(_records.guild ? &*_records.guild : nullptr);
        // The player's own guild gets no button for a visit.
        if (_records.guild) row->setVisitButtonVisible(_mayVisitGuild && _records.guild->gi != player().getGuildId());
    } else if (_currentTab == PVP) {
        rowIn<CellUserDataPvp>(holder)->setData(_records.pvpResults[index]);
    } else if (_currentTab == PRODUCE) {
        auto* const row = rowIn<CellUserDataProduce>(holder);
        // The button to the fighters appears for other players only; the own row leaves it hidden,
        // as init of the row set it.
        if (_user) row->setBattleCharaButton([this] { showBattleCharacters(_userId); });
        row->setData(_user ? _user->totalProduceCompleteCount : player().state.totalProduceCompleteCount, _records.distributions);
    } else if (index > 0) {
        // The head takes row 0, so row 1 shows skill 0.
        rowIn<CellUserDataTrainerSkill>(holder)->setData(_records.trainerSkills[index - 1]);
    } else {
        fillTrainerSkillHead(holder);
    }
    // Rows hang from the top of their room.
    SceneNode* const row = holder->getChildByTag(0);
    // Uses the scaled height; the X scale serves for Y, as rowIn scales both alike. A row 300 high
    // at scale 0.5 takes 150, so in a room of 230 it is placed at 80.
    row->setPositionY(rowSize(index).height - row->getContentSize().height * row->getScaleX());
}

void PopupUserData::fillTrainerSkillHead(SceneNode* holder) {
    auto* const row = rowIn<CellUserDataTrainerSkillInfo>(holder);
    // For others setData is not called, and the points stay hidden as the row's init left them.
    if (_state == State::MY_DATA) row->setData(int(player().trainerPoint));
    row->_buttonCallback = [this] {
        auto* const shop = PopupShop::create(parameter::master::ShopType::TRAINER_SKILL, nullptr);
        openOnTop(shop);
        close();
    };
}

void PopupUserData::showBattleCharacters(int64_t userId) {
    Scene* const running = Engine::getInstance()->runningScene();
    const auto* const base = dynamic_cast<scene::Base*>(running);
    std::function<void()> removeTips;
    // The loading screen is added if the running scene is no scene::Base or allows a transition;
    // otherwise removeTips stays empty. It is needed in both outcomes, hence a shared function.
    if (!base || base->isTransitionAllowed()) {
        auto* const tips = TipsLoading::create();
        tips->setVisibleProgress(false);
        running->addChild(tips, layer::POPUP_TOP);
        removeTips = whileAlive(tips, [tips] { tips->removeFromParent(); });
    }
    auto* const request = api::GetUserBattleCharacterList::create();
    request->_onFailure = [removeTips](auto&&...) { call(removeTips); };
    // Captures the id and not the popup, so the list can open even if the profile has closed
    // during the request.
    request->request(userId, [removeTips, userId](std::vector<BattleCharacter> characters) {
        auto* const argument = scene::createArgument<scene::BattleCharacterListStrangerArgument>();
        argument->ownerUserId = userId;
        argument->characters = std::move(characters);
        // The loading screen is taken away before the new scene is pushed, while the scene it was
        // added to is still the running one.
        call(removeTips);
        scene::Manager::getInstance()->pushScene("BattleCharacterListStranger", argument);
    });
}

}  // namespace talvek::parts
