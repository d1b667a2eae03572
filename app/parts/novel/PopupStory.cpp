/*
 * Leads the player from events to chapters to stories and starts the chosen story. Tabs, taps and
 * the back button all end in setState, which loads the rows, makes or refreshes that list's table
 * and shows it alone. _type, _event and _chapter hold the choices made so far, and the rows of the
 * next list depend on them, so they are set before setState. A locked story goes through a ticket
 * question and a request before it is played.
 */
#include "app/parts/novel/PopupStory.h"

#include <algorithm>

#include "app/api/event/ApiThemeEvent.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/button/ButtonSwitch.h"
#include "app/parts/common/EmptyText.h"
#include "app/parts/gacha/PopupGachaConfirm.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "engine/base/Text.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;

// By state.
constexpr const char* TITLES[] = {"이벤트 일람", "장 일람", "스토리 일람"};
// Each path makes one row of the quest prologue: loadRows takes the number of rows from here, and
// fillStoryRow picks the path by row.
constexpr const char* PROLOGUES[] = {"script/tutorial/tutorial_01.lua", "script/tutorial/tutorial_03.lua"};
constexpr auto TICKET = master::Item::PurposeType::STORY_RELEASE_TICKET;
constexpr float TOP_MARGIN = 4;

// The kind names both the button and its picture: "quest" finds "_questButton" and, when selected,
// loads "story_quest_text_btn_p.png".
void selectTab(const BuilderNode* layout, const std::string& kind, bool isSelected) {
    auto* const button = layout->getVariableAs<ButtonMissionSwitch*>(("_" + kind + "Button").c_str());
    button->setButtonIsSelected(isSelected);
    button->setTextImage(format("2d/common/09_text/btn/story_%s_text_btn_%s.png", kind.c_str(), isSelected ? "p" : "g").c_str());
}

void playStory(const std::string& scriptPath, const std::string& title) {
    auto* const argument = scene::createArgument<scene::NovelArgument>();
    argument->scriptPath = scriptPath;
    argument->title = title;
    // The story's scene is pushed on top of the present one, so its end has to return there.
    argument->finishCallback = [] { scene::Manager::getInstance()->returnScene(); };
    scene::Manager::getInstance()->pushScene("Novel", argument);
}

void offerTicket() {
    // Taken from the rules, since the player may own no ticket at all.
    const auto tickets = rules().findItemPtrListByPurposeType(TICKET, false);
    if (!tickets.empty()) PopupUtil::showGoToShopPopup({tickets.front()}, master::ShopType::PVP);
}

void requestRelease(const CellStoryRecord::Story& story, int eventId, int ticketId, std::function<void()> onReleased,
                    std::function<void()> onGivenUp) {
    // Captures copies, as the answer may come after this function has returned. The ticket is
    // taken off and the story marked as read before onReleased, so whatever runs there sees the
    // new state.
    const auto book = [=] {
        player().subItem(ticketId, 1);
        story ? player().readStory(story->first, story->second) : player().readPrologueStory(eventId);
        onReleased();
    };
    auto* const request = api::EventThemeStoryRelease::create();
    request->_onGivenUp = std::move(onGivenUp);
    story ? request->request(story->first, story->second, eventId, ticketId, book)
          : request->requestPrologue(eventId, ticketId, book);
}

}  // namespace

bool PopupStory::init() {
    if (!PopupFrame::init(PopupType::Wide, ButtonNum::Close, "ccbi/parts/popup/PopupStory.ccbi")) return false;
    // The same button serves as Back in the deeper lists, so goBack decides whether to close.
    setButtonCallback(ButtonType::Close, [this](PopupFrame*) { goBack(); });
    content()->getVariableAs<ButtonMissionSwitch*>("_questButton")->_callback = [this](auto...) { changeType(Type::Quest); };
    content()->getVariableAs<ButtonMissionSwitch*>("_eventButton")->_callback = [this](auto...) { changeType(Type::Event); };
    // Holds until didOpen, where changeType sets both tabs by _type.
    selectTab(content(), "quest", true);
    selectTab(content(), "event", false);
    return true;
}

void PopupStory::open(Type type) {
    _type = type;
    PopupFrame::open();
}

void PopupStory::open(const master::Event* event) {
    _event = event;
    open(Type::Event);
}

void PopupStory::didOpen() {
    changeType(_type);
    // changeType has just shown the events, so their table exists when the player goes back from
    // these chapters.
    if (_event) setState(State::Chapters);
}

void PopupStory::onEnter() {
    PopupFrame::onEnter();
    // Applied on each entry, so that hidden tables are paused again even if entering has resumed
    // them.
    controlTableVisibility();
}

// --- From list to list.

void PopupStory::changeType(Type type) {
    _type = type;
    selectTab(content(), "quest", type == Type::Quest);
    selectTab(content(), "event", type == Type::Event);
    setState(type == Type::Quest ? State::Chapters : State::Events);
}

void PopupStory::setState(State state) {
    _listState = state;
    setTitle(TITLES[int(state)]);
    // The chapters are the first list for quests and show Close; for events they are the second
    // and show Back.
    const bool isFirstList = state == (_type == Type::Quest ? State::Chapters : State::Events);
    setButton(ButtonType::Close, isFirstList ? ButtonSprite::Close : ButtonSprite::Back);
    // The rows come first, because the table asks for their number and content when it is made or
    // reloaded.
    loadRows();
    setupTable();
    controlTableVisibility();
}

void PopupStory::goBack() {
    if (_listState == State::Stories) return setState(State::Chapters);
    if (_listState == State::Chapters && _type == Type::Event) return setState(State::Events);
    close();
}

void PopupStory::loadRows() {
    if (_listState == State::Events) {
        _events = rules().findStoryReadableEvents();
        // The event that ends last comes first; those with equal ends keep the order in which the
        // rules gave them.
        std::stable_sort(_events.begin(), _events.end(),
                         [](const auto* a, const auto* b) { return a->eventEndDatetime > b->eventEndDatetime; });
    } else if (_listState == State::Chapters) {
        const bool isQuest = _type == Type::Quest;
        _chapters =
            isQuest ? player().findStoryReleasedNormalQuestAreas() : player().findStoryReleasedEventQuestAreas(_event->eventId);
        // The prologue of a finished event is listed even if unread, since a ticket can open it.
        // While the event runs, it has to have been read.
        if (isQuest || _event->isFinished() || player().isReadThemeEventPrologue(_event->eventId))
            _chapters.insert(_chapters.begin(), nullptr);
    } else if (_chapter) {
        _stories = player().findReleasedStories(_chapter);
    } else {
        // No chapter means the prologue: two empty stories for quests and one for an event, which
        // fillStoryRow tells apart by type and row.
        _stories.assign(_type == Type::Quest ? std::size(PROLOGUES) : 1, nullptr);
    }
}

int PopupStory::countRows(State list) const {
    return int(list == State::Events ? _events.size() : list == State::Chapters ? _chapters.size() : _stories.size());
}

void PopupStory::setupTable() {
    const State list = _listState;
    // A reference to the array's slot, so the assignment below also stores the new table for later
    // visits.
    TableViewEasyLambda*& table = _tables[int(list)];
    // The events stay where the player has scrolled them.
    if (table && list != State::Events) table->reloadData();
    if (table) return;
    const Size cell = list == State::Events ? CellStoryEventBanner::CELL_SIZE : CellStoryRecord::CELL_SIZE;
    const auto fill = list == State::Events     ? &PopupStory::fillEventRow
                      : list == State::Chapters ? &PopupStory::fillChapterRow
                                                : &PopupStory::fillStoryRow;
    SceneNode* const container = content()->getVariable("_container");
    // The callbacks keep their own list instead of reading _listState, so a table asks for its own
    // rows even when another is shown. The first row is 4 taller than the others.
    table = TableViewEasyLambda::create(
        container->getContentSize(), [this, list] { return countRows(list); },
        [cell](int row) { return Size(cell.width, cell.height + (row == 0 ? TOP_MARGIN : 0)); },
        [this, fill](int row, SceneNode* used) { return (this->*fill)(size_t(row), used); });
    table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    container->addChild(table);
    if (list == State::Events) setEmptyText(table, "읽을 수 있는 이벤트 스토리가 없습니다.");
}

void PopupStory::controlTableVisibility() {
    for (TableViewEasyLambda* const table : _tables) {
        if (!table) continue;
        // The tables lie in the same container, so the hidden ones must neither take touches nor
        // keep running.
        const bool isShown = table == _tables[int(_listState)];
        table->setVisible(isShown);
        table->setTouchEnabled(isShown);
        isShown ? table->resume() : table->pause();
    }
}

// --- Rows.

SceneNode* PopupStory::fillEventRow(size_t row, SceneNode* used) {
    // The cast holds because each table has one fill function, and thus one class of cell.
    auto* const cell = used ? static_cast<CellStoryEventBanner*>(used) : make<CellStoryEventBanner>();
    cell->setParameter(_events[row]);
    // Set anew at each filling, or a reused cell would still open its former event.
    cell->_tapCallback = [this, event = _events[row]] {
        _event = event;
        setState(State::Chapters);
    };
    return cell;
}

SceneNode* PopupStory::fillChapterRow(size_t row, SceneNode* used) {
    auto* const cell = used ? static_cast<CellStoryRecord*>(used) : CellStoryRecord::create();
    const master::QuestArea* const chapter = _chapters[row];
    chapter ? cell->setParameter(chapter) : cell->setPrologueAreaState();
    cell->_tapCallback = [this, chapter] {
        _chapter = chapter;
        setState(State::Stories);
    };
    return cell;
}

SceneNode* PopupStory::fillStoryRow(size_t row, SceneNode* used) {
    auto* const cell = used ? static_cast<CellStoryRecord*>(used) : CellStoryRecord::create();
    const Story story = _stories[row];
    if (story) {
        cell->setParameter(story);
    } else if (_type == Type::Quest) {
        cell->setPrologueStageState(PROLOGUES[row], format("프롤로그%d", int(row) + 1));
    } else {
        const master::ThemeEvent* const theme = rules().findThemeEventByEventId(_event->eventId);
        // An empty path makes onStoryTapped ignore the row.
        cell->setPrologueStageState(theme ? theme->novelPath : "", _event->eventTitle);
    }
    cell->setLocked(isLocked(story));
    cell->_tapCallback = [this, cell, story] { onStoryTapped(cell, story); };
    return cell;
}

// --- Reading.

bool PopupStory::isLocked(const Story& story) const {
    // The type is tested first because _event may be null among quests. Nothing is locked there,
    // nor while an event is still running.
    if (_type == Type::Quest || !_event->isFinished()) return false;
    return story ? !player().isReadableThemeEventNovel(story->first, story->second)
                 : !player().isReadThemeEventPrologue(_event->eventId);
}

void PopupStory::onStoryTapped(CellStoryRecord* cell, const Story& story) {
    if (cell->getScriptPath().empty()) return;
    if (!isLocked(story)) return playStory(cell->getScriptPath(), cell->getTitle());
    askForRelease(story, whileAlive(cell, [cell, script = cell->getScriptPath(), title = cell->getTitle()] {
                      // The cell may have been reused for another row while the question was open.
                      // It is unlocked only if it still shows this story, but the story is played
                      // either way.
                      if (cell->getScriptPath() == script) cell->setLocked(false);
                      playStory(script, title);
                  }));
}

// Reached for locked stories, which exist only for events, so _event is set here. Without a ticket
// in hand, the player is led to the shop instead.
void PopupStory::askForRelease(const Story& story, const Callback& onReleased) {
    const auto tickets = player().findItemTypePtrList(TICKET);
    if (tickets.empty() || tickets.front()->count <= 0) return offerTicket();
    auto* const question = PopupGachaConfirm::create();
    if (!question) return;
    question->setStoryRelaseState(tickets.front(), 1);
    // Both buttons are off while the request runs, or another tap would send a second one; they
    // come back if it is given up.
    const auto allowAnswers = whileAlive(question, [question](bool isAllowed) {
        for (const ButtonType type : {ButtonType::Left, ButtonType::Right}) question->setButtonEnabled(type, isAllowed);
    });
    // The story begins when the question has gone.
    const auto closeAndRead = whileAlive(question, [question, onReleased] {
        // Attached only after the release, so closing the question without an answer starts no
        // story.
        question->setCloseCallback(onReleased);
        question->close();
    });
    question->setButtonCallback(
        ButtonType::Right, [=, eventId = _event->eventId, ticketId = tickets.front()->master->itemId](PopupFrame*) {
            allowAnswers(false);
            requestRelease(story, eventId, ticketId, closeAndRead, [allowAnswers] { allowAnswers(true); });
        });
    question->open();
}

}  // namespace talvek::parts
