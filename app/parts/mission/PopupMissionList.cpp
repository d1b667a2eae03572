/*
 * Asks the server for the basic missions, joins the answer with the tables and shows it beside the
 * story missions under one column of tabs. init() builds the frame and sends the request;
 * showList() receives the answer, sets up both views and opens one of them. The two views share
 * the tab buttons and the banner, so switching fills these anew, and _isStoryView decides what a
 * tap means. _basicGroups, _basicMissionNodes and the tabs of the basic view go by the same index.
 */
#include "app/parts/mission/PopupMissionList.h"

#include <algorithm>
#include <unordered_map>

#include "app/AppData.h"
#include "app/api/mission/ApiMission.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/button/BannerButton.h"
#include "app/parts/button/ButtonSwitch.h"
#include "app/parts/common/Badge.h"
#include "app/parts/mission/BasicMissionNode.h"
#include "app/parts/mission/BasicMissionTabButton.h"
#include "app/parts/mission/PopupStoryMissionList.h"
#include "app/parts/popup/base/OnTop.h"
#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/widget/ScrollView.h"
#include "lib/Events.h"
#include "lib/TimeText.h"
#include "lib/UnixTime.h"
#include "lib/cc/Listen.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
using Mission = parameter::BasicMissionGroup::Mission;
// By the mission's id.
using Progress = std::unordered_map<int, const Mission*>;

constexpr auto STORY_SWITCH = "_partsButtonMissionSwitchStory", BASIC_SWITCH = "_partsButtonMissionSwitchBasic";
// Groups of these types show their end times, and their lists take the size of another node.
constexpr int LIMITED_TYPES[] = {3, 5, 6};
constexpr float TAB_SPACING = 3, TAB_TOP_MARGIN = 8;

bool isLimited(const parameter::BasicMissionGroup& group) {
    return std::count(std::begin(LIMITED_TYPES), std::end(LIMITED_TYPES), int(group.master->basicMissionGroupType)) > 0;
}

std::string untilText(int64_t time) { return dateAndTime("%Y년 %m월 %d일 %H시 %M분까지", time); }

// With all missions that the tables give the group; those of which the server says nothing are not begun.
BasicMissionNode* createList(const parameter::BasicMissionGroup& group, const Progress& progress, const Size& size) {
    auto rows = rules().getBasicMissionPtrList(group.master->basicMissionGroupId);
    // Missions with the same displayId are ordered by their own id, so the order does not change
    // from one opening to the next. As displayId/id, the rows 2/5, 1/9, 2/3 become 1/9, 2/3, 2/5.
    std::sort(rows.begin(), rows.end(), [](const master::BasicMission* a, const master::BasicMission* b) {
        return a->displayId != b->displayId ? a->displayId < b->displayId : a->basicMissionId < b->basicMissionId;
    });
    auto* const list = make<BasicMissionNode>();
    for (const master::BasicMission* const rule : rows) {
        const auto known = progress.find(rule->basicMissionId);
        // Copies what the server reported, so the lookup map can go once the lists are built. A
        // mission it did not report gets just its table row.
        list->addData(known == progress.end() ? Mission{rule} : *known->second);
    }
    list->setEndPublicTime(group.endDatetime < UnixTime::getInstance()->getUnixTime());
    list->setup(size);
    return list;
}

void selectSwitch(ButtonMissionSwitch* button, const char* kind, bool isSelected) {
    button->setButtonIsSelected(isSelected);
    button->setTextImage(
        format("2d/common/09_text/btn/mission_text_btn_%s_%s_misshon.png", isSelected ? "p" : "g", kind).c_str());
}

const master::StoryMission* currentMission(const master::StoryMissionGroup* group) {
    // Null when the group has no current mission; setupStoryTab() passes over such a group when it
    // looks for the tab to open.
    return player().getStoryMission(group->storyMissionGroupId)->getCurrentStoryMission();
}

}  // namespace

void PopupMissionList::show(int basicMissionGroupId, Callback onClosed) {
    auto* const popup = make<PopupMissionList>();
    // The callback still runs if the popup cannot be made, so a caller that waits for the closing
    // is not left hanging.
    if (!popup) return call(onClosed);
    // make() has already sent the request, so the wished group must be stored before the answer
    // reaches showList(), which takes 0 as no wish.
    popup->reserveOpenBasicMissionGroupId(basicMissionGroupId);
    popup->setCloseCallback(std::move(onClosed));
    openOnTop(popup);
}

void PopupMissionList::showRuneMissions() {
    auto* const popup = make<PopupMissionList>();
    if (!popup) return;
    // Read when the answer arrives, in setupStoryTab(). It picks the story tab but does not force
    // the story view: with all story missions cleared the basic one opens.
    popup->_beginsWithRunes = true;
    openOnTop(popup);
}

bool PopupMissionList::init() {
    if (!PopupFrame::init(PopupType::Wide, ButtonNum::Close, "ccbi/parts/mission/PopupMissionList.ccbi")) return false;
    _banner = content()->getVariableAs<BannerButton*>("_partsBannerButton");
    _banner->setPlaceTitle("미션 상세설명");
    _alertMessage = AlertMessage::create();
    _alertMessage->setPosition(Vec2(_banner->getContentSize()) / 2);
    _banner->addChild(_alertMessage);
    bindSwitch(STORY_SWITCH, [this] { openStoryTab(); });
    bindSwitch(BASIC_SWITCH, [this] { openBasicTab(); });
    listen(this, event::MISSIONS_CHANGED, [this](Event* event) {
        // The event carries a difference, not a total: a count of 4 and data of -1 give 3. An
        // event without data changes nothing here.
        if (event->data) updateMissionBadge(_missionBadgeCount + *static_cast<const int*>(event->data));
    });
    // Hidden until the answer is there, as the tabs and lists do not exist before that.
    showMembers(content(), false, {"_nodeContainer"});
    auto* const request = api::MissionListGet::create();
    // If the request is given up the popup closes, since it would have nothing to show.
    request->_onGivenUp = closer();
    // The player may close the popup while the request runs; the answer is then dropped.
    request->request(whileAlive(this, [this](Groups groups) { showList(std::move(groups)); }));
    return true;
}

void PopupMissionList::bindSwitch(const char* member, Callback onTap) {
    content()->getVariableAs<ButtonMissionSwitch*>(member)->_callback = [onTap = std::move(onTap)](Control*, Control::EventType) {
        onTap();
    };
}

// --- The answer.

void PopupMissionList::showList(Groups groups) {
    showMembers(content(), true, {"_nodeContainer"});
    // Both views are prepared before one is opened, as opening reads the groups, the lists and the
    // selected tab.
    setupStoryTab();
    setupBasicTab(groups);
    // A wished group comes first. Without one the basic view opens when there are no story groups
    // or all story missions are cleared, and the story view otherwise. The wish is used up here.
    if (_reservedBasicMissionGroupId != 0)
        openBasicTabByGroupId(std::exchange(_reservedBasicMissionGroupId, 0));
    else if (_storyGroups.empty() || player().isAllStoryMissionCleared())
        openBasicTab();
    else
        openStoryTab();

    int receivable = 0;
    for (const BasicMissionNode* const list : _basicMissionNodes) receivable += list->countReceivable();
    // Others count from what the home was told last, and some may have been cleared since.
    int change = receivable - appData()._missionBadgeCount;
    // With 5 known from before and 3 to receive now, listeners are told -2. They get a pointer to
    // a local variable, so they must read it during the dispatch. This popup listens as well and
    // changes its own count, which is why the true number is set afterwards.
    if (change != 0) Engine::getInstance()->dispatcher()->dispatchAlways(event::MISSIONS_CHANGED, &change);
    updateMissionBadge(receivable);
}

void PopupMissionList::setupStoryTab() {
    _storyGroups = player().getSortedActiveMasterStoryMissionGroups();
    const auto isNext = [this](const master::StoryMissionGroup* group) {
        const bool isRune = group->storyMissionGroupType == master::StoryMissionGroup::GroupType::RUNE;
        return currentMission(group) && (isRune || !_beginsWithRunes);
    };
    // Takes the first group that still has a current mission, and among runes alone if the popup
    // was opened for them. Say the first group is done, the second is open and the third is an
    // open rune group: the index is 1, or 2 when beginning with runes. If none fits, the first tab
    // is taken.
    const auto open = std::find_if(_storyGroups.begin(), _storyGroups.end(), isNext);
    _selectedStoryTab = open == _storyGroups.end() ? 0 : size_t(open - _storyGroups.begin());
}

void PopupMissionList::setupBasicTab(Groups& groups) {
    // The groups move into the member first, because the map below keeps pointers to their
    // missions.
    _basicGroups = std::move(groups);
    Progress progress;
    // Collected over all groups before a list is built, so a mission is found by its id whichever
    // group reported it. If an id occurs twice, the later one counts.
    for (const auto& group : _basicGroups)
        for (const Mission& mission : group->missions)
            if (mission.mission) progress[mission.mission->basicMissionId] = &mission;

    SceneNode* const holder = content()->getVariable("_nodeBasicMissionList");
    for (size_t index = 0; index < _basicGroups.size(); ++index) {
        const parameter::BasicMissionGroup& group = *_basicGroups[index];
        // The node for limited missions lends only its size; the list itself is added to the
        // common holder like the others.
        const SceneNode* const room = isLimited(group) ? content()->getVariable("_nodeLimitedMissionList") : holder;
        BasicMissionNode* const list = createList(group, progress, room->getContentSize());
        list->_onReceive = [this, list, index] {
            _alertMessage->alert({}, "선물로 보내집니다");
            // In the story view the button at this index stands for a story group, so its badge is
            // left alone. openBasicTab() counts again when the player comes back.
            if (!_isStoryView) getTabButton(index)->setBadgeCount(list->countReceivable());
        };
        list->_onLost = closer();
        holder->addChild(list);
        _basicMissionNodes.push_back(list);
        // Makes the default group the tab that opens first; of several, the last. A wished group
        // overrides this later in openBasicTabByGroupId().
        if (group.master->basicMissionGroupType == master::BasicMissionGroup::GroupType::DEFAULT) _selectedBasicTab = index;
    }
}

void PopupMissionList::updateMissionBadge(int count) {
    // Kept at zero or above, so a difference that is too large, such as 1 - 2, gives 0. The count
    // goes to the app data too, where the next showList() compares with it.
    _missionBadgeCount = appData()._missionBadgeCount = std::max(count, 0);
    content()->getVariableAs<Badge*>("_missionBadge")->setString(_missionBadgeCount);
}

// --- The views and their tabs.

void PopupMissionList::selectView(bool isStory, size_t tabCount) {
    // Set before the tabs are filled, as a tap on a shared button is led to the story or the basic
    // view by this flag.
    _isStoryView = isStory;
    setTitle(isStory ? "스토리 미션" : "기본 미션");
    showMembers(content(), isStory, {"_nodeStoryMission"});
    showMembers(content(), !isStory, {"_nodeBasicMission"});
    selectSwitch(content()->getVariableAs<ButtonMissionSwitch*>(STORY_SWITCH), "story", isStory);
    selectSwitch(content()->getVariableAs<ButtonMissionSwitch*>(BASIC_SWITCH), "basic", !isStory);
    // Without tabs the banner has nothing to describe, and the label for an empty view takes its
    // place.
    _banner->setVisible(tabCount > 0);
    showMembers(content(), tabCount == 0, {"_emptyLabel"});
    resizeTabScrollNode(tabCount);
}

BasicMissionTabButton* PopupMissionList::getTabButton(size_t index) {
    // Creates the buttons up to the index when they are first needed and then keeps them for both
    // views. The size before the push is the new button's own index, which its callback remembers.
    while (_tabButtons.size() <= index) {
        BasicMissionTabButton* const button = BasicMissionTabButton::create();
        button->_tapCallback = [this, own = _tabButtons.size()] { _isStoryView ? onStoryTabTapped(own) : onBasicTabTapped(own); };
        content()->getVariableAs<ScrollView*>("_nodeBasicMissionTabListScroll")->getContainer()->addChild(button);
        _tabButtons.push_back(button);
    }
    return _tabButtons[index];
}

void PopupMissionList::resizeTabScrollNode(size_t tabCount) {
    auto* const scroll = content()->getVariableAs<ScrollView*>("_nodeBasicMissionTabListScroll");
    const Size view = content()->getVariable("_nodeBasicMissionTabList")->getContentSize();
    // Asks for the last button needed, which creates those before it as well. Without tabs one
    // button is still made to measure the step; 0 - 1 would wrap round to a huge index.
    const float step = getTabButton(std::max<size_t>(tabCount, 1) - 1)->getContentSize().height + TAB_SPACING;
    // At least as high as the view, so a few tabs hang from its top. Three buttons of height 60
    // make steps of 63 and need 63 * 3 + 8 = 197.
    const float height = std::max(view.height, step * float(tabCount) + TAB_TOP_MARGIN);
    for (size_t index = 0; index < _tabButtons.size(); ++index) {
        // Buttons left over from the view with more tabs are hidden, not removed.
        _tabButtons[index]->setVisible(index < tabCount);
        // Counts down from the top, as y grows upwards. With a height of 197 and a step of 63 the
        // three tabs lie at 129, 66 and 3.
        _tabButtons[index]->setPosition({0, height - TAB_TOP_MARGIN + TAB_SPACING - step * float(index + 1)});
    }
    scroll->getContainer()->setContentSize({view.width, height});
    scroll->setTouchEnabled(height > view.height);
    // Scrolls to the first tab. A view of 150 with a content of 197 gives -47; if the content is
    // no higher than the view, this is 0 and dragging is off.
    scroll->setContentOffset({0, view.height - height});
}

void PopupMissionList::activateTab(size_t index) {
    for (size_t each = 0; each < _tabButtons.size(); ++each) _tabButtons[each]->setActive(each == index);
}

// --- Story missions.

void PopupMissionList::openStoryTab() {
    selectView(true, _storyGroups.size());
    _banner->setCustomEventListener([this] { openStoryMissionList(); });
    for (size_t index = 0; index < _storyGroups.size(); ++index) {
        getTabButton(index)->setParameter(_storyGroups[index]);
        // Clears the counts that the basic view may have left on the shared buttons.
        getTabButton(index)->setBadgeCount(0);
    }
    // The selection outlives a change of view, so the player returns to the tab last looked at.
    // Without groups there is no valid index to open.
    if (!_storyGroups.empty()) onStoryTabTapped(_selectedStoryTab);
}

void PopupMissionList::onStoryTabTapped(size_t index) {
    _selectedStoryTab = index;
    activateTab(index);
    StoryMissionInfo* const panel = _storyPanels.show(*_storyGroups[index], content()->getVariable("_nodeStoryMission"));
    panel->setMission(currentMission(_storyGroups[index]));
    // A panel without a banner leaves the one shown before.
    if (panel->getBanner()) _banner->setBannerInfo(panel->getBanner());
}

void PopupMissionList::openStoryMissionList() {
    auto* const popup = make<PopupStoryMissionList>();
    if (!popup) return;
    // Goes by the selected tab at the time of the tap, so the listener need not be set again for
    // each tab.
    popup->setParameter(_storyGroups[_selectedStoryTab]);
    popup->open(this);
}

// --- Basic missions.

void PopupMissionList::openBasicTab() {
    selectView(false, _basicGroups.size());
    // Takes off the listener of the story view, which would otherwise open the story mission list
    // from here.
    _banner->setCustomEventListener(nullptr);
    for (size_t index = 0; index < _basicGroups.size(); ++index) {
        getTabButton(index)->setParameter(_basicGroups[index]->master);
        // Counted afresh on each opening, because rewards may have been received since the buttons
        // last showed these groups.
        getTabButton(index)->setBadgeCount(_basicMissionNodes[index]->countReceivable());
    }
    if (!_basicGroups.empty()) onBasicTabTapped(_selectedBasicTab);
}

void PopupMissionList::openBasicTabByGroupId(int basicMissionGroupId) {
    const auto found = std::find_if(_basicGroups.begin(), _basicGroups.end(),
                                    [=](const auto& group) { return group->master->basicMissionGroupId == basicMissionGroupId; });
    // An id that the answer does not contain leaves the default selection, and the view opens all
    // the same.
    if (found != _basicGroups.end()) _selectedBasicTab = size_t(found - _basicGroups.begin());
    openBasicTab();
}

void PopupMissionList::onBasicTabTapped(size_t index) {
    _selectedBasicTab = index;
    activateTab(index);
    // The lists lie on top of each other in one holder, so exactly the one at the tapped index may
    // be visible.
    for (size_t each = 0; each < _basicMissionNodes.size(); ++each) _basicMissionNodes[each]->setVisible(each == index);
    _banner->setBannerInfo(rules().findBanner(_basicGroups[index]->master->bannerId));
    showTerm(*_basicGroups[index]);
}

void PopupMissionList::showTerm(const parameter::BasicMissionGroup& group) {
    showMembers(content(), isLimited(group), {"_nodeEndtime", "_nodeReceiveEndtime", "_scaleSpriteBorder"});
    // The nodes were just hidden for such a group, so texts left from a limited one do not show.
    if (!isLimited(group)) return;
    // Two separate times: when the missions end and until when their rewards can be received.
    content()->setLabelText("_labelEndtime", untilText(group.endDatetime));
    content()->setLabelText("_labelReceiveEndtime", untilText(group.rewardReceiveEndDatetime));
}

}  // namespace talvek::parts
