/*
 * Lists a player's fighters in a chosen order above a slowly circling 3D background, with a header
 * for the selected one, and leads to rune editing or to dismissing several at once. Every entry
 * drops stale ids, then refills the count, the table and the mode, because the fighters may have
 * changed while another scene was open. Marks for dismissal are kept as ids in the table's
 * sellList, which the total, the checks, the questions and the request all read. A variant for
 * another player takes the fighters from its argument and has its own setup and way back.
 */
#include "app/scene/character/BattleCharacterList.h"

#include <algorithm>
#include <cmath>

#include "app/AppData.h"
#include "app/api/character/ApiCharacter.h"
#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/button/ButtonYellow.h"
#include "app/parts/character/BattleCharacterListHeader.h"
#include "app/parts/character/BattleCharacterListTable.h"
#include "app/parts/character/PopupSellBattleCharacter.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/rune/RuneTutorial.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacterSmall.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/SceneManager.h"
#include "app/scene/character/CharacterViews.h"
#include "app/scene/rune/RuneTop.h"
#include "app/scene/tutorial/TutorialControllers.h"
#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/cc/Members.h"
#include "lib/cc/NodeUtil.h"
#include "lib/cc/graphics/MultiCamera.h"

namespace talvek::scene {

using parameter::user::BattleCharacter;
using parameter::user::SortAlgorithm;
using SaleStep = parts::PopupSellBattleCharacter::Step;

namespace {

constexpr auto BACKGROUND = "3d/models/bg/bg_arn01/bg_arn01_01.c3b";
// Shown beside the count of another player's fighters, where the own list shows the configured
// maximum.
constexpr int STRANGERS_LIMIT = 200;
constexpr float TUTORIAL_TEXT_Y = -150, TUTORIAL_ARROW_BELOW = 50;
// The camera circles, and sways outwards and upwards as slowly.
constexpr float ORBIT_SPEED = 0.02f, ORBIT_RADIUS = 5000, ORBIT_HEIGHT = 1500, TARGET_HEIGHT = 100, SWAY_OUT = 1000,
                SWAY_UP = 300;

const char* fighterWord() { return localized(Localized::BATTLE_CHARACTER); }

// Why the fighter must stay; empty if it may go.
std::string findRefusal(const BattleCharacter* fighter) {
    // Compares pointers, so the fighter must be the player's own object and not a copy of it.
    const auto isIn = [fighter](const std::vector<BattleCharacter*>& deck) {
        return std::count(deck.begin(), deck.end(), fighter) > 0;
    };
    // The first reason that applies is the one told: leader, then PvP defence deck, then
    // championship defence decks.
    if (fighter == player().getBattleLeader()) return format("%s 리더는 탈퇴시킬 수 없습니다.", fighterWord());
    if (isIn(appData().getPvpDefenseDeck()))
        return sentence("방어 덱에 편성되어 있는\n%s는 탈퇴시킬 수 없습니다.", fighterWord());
    auto& events = *parameter::EventManager::getInstance();
    // Outside the championship period this is null and its decks are not looked at. Within it, a
    // place in any one of them is enough to refuse.
    const auto* const championship = events.isChampionshipPeriod() ? events.getActiveChampionship() : nullptr;
    if (championship && std::any_of(championship->defenseDecks.begin(), championship->defenseDecks.end(), isIn))
        return sentence("천도잔 방어 덱에 편성되어 있는\n%s는 탈퇴시킬 수 없습니다.", fighterWord());
    return "";
}

// Enters a dismissal into the player's data once the request has succeeded. An id that is no
// longer in the list is skipped.
void bookSale(const std::vector<int64_t>& ids, int price) {
    player().updatePrice(parameter::master::PriceType::COIN, price);
    for (const int64_t id : ids) {
        BattleCharacter* const fighter = player().findBattleCharacterById(id);
        if (!fighter) continue;
        // Positions count from 1 and include the last. The runes are released before the fighter
        // is removed, while the object holding them can still be found.
        for (int position = 1; position <= parameter::user::Rune::POSITION_COUNT; ++position) fighter->releaseRune(position);
        player().removeBattleCharacterById(id);
    }
    appData().setDirtyBattleCharacterList(true);
}

}  // namespace

// Builds the frame with an empty table; the fighters are filled in by sortTableView at each entry.
bool BattleCharacterList::init() {
    if (!Base::init()) return false;
    activate3dLayer(CHARACTER_FIELD_OF_VIEW, 1);
    setBackgroundModel(BACKGROUND);
    setCamera();

    _layout = BuilderNode::createFromFile("ccbi/scene/battleCharacter/SceneBattleCharacterList.ccbi");
    if (!ASSERTED(_layout)) return false;
    NodeUtil::createTouchGuard(this);
    addChild(_layout);
    _header = _layout->getVariableAs<parts::BattleCharacterListHeader*>("_partsBattleCharacterListHeader");
    _runeEditButton = _layout->getVariableAs<parts::ButtonYellow*>("_partsButtonRuneEdit");
    if (!ASSERTED(_header && _runeEditButton)) return false;
    // Remembers which page the player chose, so that setBattleCharacterListHeader can set the same
    // one for the next fighter. The callback's flag means runes and _isSkillPage the opposite,
    // hence the negation here and there.
    _header->modeChangedCallback = [this](bool rune) { _isSkillPage = !rune; };
    bindButtons();

    SceneNode* const area = _layout->getVariable("_nodeTableView");
    _table = parts::BattleCharacterListTable::create();
    _table->createTableView({}, area->getContentSize(), 0);
    _table->selectionCallback = [this](int index, int64_t id) { tableViewChange(index, id); };
    area->addChild(_table);
    _header->themeEvent = _table->themeEvent = parameter::EventManager::getInstance()->getActiveThemeEvent();
    return true;
}

void BattleCharacterList::bindButtons() {
    _layout->getVariableAs<parts::ButtonReturn*>("_returnButton")->returnCallback = [this] { onTappedReturnButton(); };
    auto* const stop = _layout->getVariableAs<parts::ButtonReturn*>("_returnButtonStop");
    stop->setTextSprite("2d/common/09_text/btn/common_text_btn_n_quit.png");
    // Leaves the sale mode and not the scene, which also drops the marks.
    stop->returnCallback = [this] { changeViewMode(eViewMode::Normal); };
    _layout->setHandler("_buttonSellMode", [this] { changeViewMode(eViewMode::Sell); });
    _runeEditButton->setTapCallback([this] { onTappedRuneEdit(); });

    auto* const sell = _layout->getVariableAs<parts::ButtonYellow*>("_partsButtonSell");
    sell->setTextImage("2d/common/09_text/btn/battlechara_text_btn_p_secession_l.png");
    sell->setTapCallback([this] { checkSellData(); });
    auto* const sort = _layout->getVariableAs<parts::ButtonYellow*>("_partsButtonSort");
    _sortInfo = parts::BattleCharacterSortInfo::create();
    sort->setTextNode(_sortInfo);
    // The choice is kept in _order, from which sortTableView reads the key and the direction.
    sort->setTapCallback([this] { _order.ask(this, [this] { sortTableView(); }); });
}

void BattleCharacterList::onEnter() {
    // Has to be first: the sorting below passes on the remembered id, and changeViewMode adds up
    // the marked ones.
    forgetWhoLeft();
    initView();
    sortTableView();
    // Passing the current mode keeps the marks and only brings the buttons and the total up to
    // date.
    changeViewMode(_viewMode);
    Base::onEnter();
    startUpdate();
    if (!getArgument<Argument>() && TutorialRuneController::isRuneTutorial()) startRuneTutorial();
}

// Drops ids that no longer hold: the remembered one if its fighter is gone, and marks whose
// fighter is gone or must now stay. With 5, 8 and 9 marked, 8 gone and 9 made leader, only 5 stays
// marked.
void BattleCharacterList::forgetWhoLeft() {
    const List fighters = getCharacters();
    const auto find = [&fighters](int64_t id) {
        const auto isIt = [id](const BattleCharacter* each) { return each->userBattleCharacterId == id; };
        const auto found = std::find_if(fighters.begin(), fighters.end(), isIt);
        return found == fighters.end() ? nullptr : *found;
    };
    if (!find(_rememberedId)) _rememberedId = 0;
    const auto staysUnmarked = [&find](int64_t id) { return !find(id) || !findRefusal(find(id)).empty(); };
    std::vector<int64_t>& marked = _table->sellList;
    marked.erase(std::remove_if(marked.begin(), marked.end(), staysUnmarked), marked.end());
}

void BattleCharacterList::onExit() {
    Base::onExit();
    stopUpdate();
    // Kept for the next entry, whose sorting hands it to the table. With nobody selected the
    // earlier id remains.
    if (const BattleCharacter* const current = _table->getSelectedBattleCharacter())
        _rememberedId = current->userBattleCharacterId;
}

void BattleCharacterList::update(float seconds) {
    _elapsed += seconds;
    setCamera();
}

// At angle 0 the camera stands at (5000, 1500, 0) and the target at height 100. A quarter circle
// later, after about 79 seconds, the sway is 1, which gives (0, 1800, 6000) and 400. Both heights
// sway by the same amount, so the camera stays 1400 above its target.
void BattleCharacterList::setCamera() {
    const float angle = ORBIT_SPEED * _elapsed, sway = std::sin(angle);
    const float radius = ORBIT_RADIUS + SWAY_OUT * sway;
    placeCamera(getCamera(), {radius * std::cos(angle), ORBIT_HEIGHT + SWAY_UP * sway, radius * std::sin(angle)},
                {0, TARGET_HEIGHT + SWAY_UP * sway, 0});
}

// An argument names the scene to change to; without one the scene below is returned to.
void BattleCharacterList::onTappedReturnButton() {
    if (const auto* const argument = getArgument<Argument>())
        Manager::getInstance()->changeScene(argument->returnSceneName, argument->returnArgument.get());
    else
        Manager::getInstance()->returnScene();
}

// --- The list.

BattleCharacterList::List BattleCharacterList::getCharacters() const {
    // Holds borrowed pointers, which a dismissal can leave dangling. That is why the list is
    // fetched anew for each use and the table is reloaded after a sale.
    List list;
    for (const auto& fighter : player().battleCharacters) list.push_back(fighter.get());
    return list;
}

void BattleCharacterList::initView() {
    showCount(parameter::master::configInt(parameter::master::Config::Type::MAX_BATTLE_CHARACTERS));
    lockUnlessRunesAreOpen(_runeEditButton);
}

void BattleCharacterList::showCount(int limit) {
    _layout->setLabelText("_labelCharacterCount", "보유：%d/%d", int(getCharacters().size()), limit);
}

void BattleCharacterList::changeViewMode(eViewMode mode) {
    const bool isSale = mode == eViewMode::Sell;
    // Stores the new mode and compares it with the old one in one go. Only a real change clears
    // the marks and sorts again; what follows runs in either case, since the total may have
    // changed without the mode.
    if (mode != std::exchange(_viewMode, mode)) {
        _table->sellList.clear();
        sortTableView();
    }
    showMembers(_layout, !isSale, {"_nodeSell", "_returnButton"});
    showMembers(_layout, isSale, {"_nodeSellMode"});
    _table->setSellMode(isSale);
    showSaleTotal();
}

void BattleCharacterList::sortTableView() {
    List list = getCharacters();
    SortAlgorithm::sortBattleCharacter(list, SortAlgorithm::getBattleCharacterSortVector(_order.key), _order.direction);
    _table->reloadTableView(list, _order.key, _rememberedId);
    _sortInfo->setSortType(_order.key);
    // Comes after the reload, because the header asks the table who is selected now.
    setBattleCharacterListHeader();
}

void BattleCharacterList::setBattleCharacterListHeader() {
    _header->setBattleCharacterData(_table->getSelectedBattleCharacter());
    _header->changeMode(!_isSkillPage);
}

// In the sale mode a tap marks or unmarks a fighter; otherwise it selects one and the header
// follows.
void BattleCharacterList::tableViewChange(int index, int64_t userBattleCharacterId) {
    if (_viewMode == eViewMode::Sell) return toggleSale(index, userBattleCharacterId);
    _table->updateTableView(index, true, false);
    setBattleCharacterListHeader();
}

// --- Runes. Coming back from them is an entry, which shows everything anew.

void BattleCharacterList::startRuneTutorial() {
    // The callbacks stand in reverse order of their use: texts 0 and 1 come first, then
    // pointAtFighter with text 2, and then this one, which asks for a tap on the rune button.
    const auto askForButton = [this] {
        _mask->hide();
        _mask->askForTap(_layout->getVariable("_nodeRuneEditParent"));
    };
    const auto pointAtFighter = [this, askForButton] {
        // An empty list has no first thumbnail; the arrow is then left out and the text still
        // follows.
        if (const SceneNode* const first = _table->getThumbnail(0))
            _mask->showArrow(first->getWorldPosition() - Vec2(0, TUTORIAL_ARROW_BELOW), parts::TutorialMask::UP, "");
        _mask->showTextBox(TutorialRuneController::getTutorialText(2), askForButton, TUTORIAL_TEXT_Y);
    };
    _mask = parts::RuneTopTutorialState::beginOn(this);
    const std::vector<std::string> texts{TutorialRuneController::getTutorialText(0), TutorialRuneController::getTutorialText(1)};
    _mask->showTextBox(texts, pointAtFighter, TUTORIAL_TEXT_Y);
}

void BattleCharacterList::onTappedRuneEdit() {
    // Taken away before the check for a selected fighter, so that the tutorial does not hold the
    // player when there is none. The local copy still tells whether it was running.
    parts::TutorialMask* const mask = std::exchange(_mask, nullptr);
    if (mask) mask->removeFromParent();
    const BattleCharacter* const current = _table->getSelectedBattleCharacter();
    if (!current) return;
    const int64_t id = current->userBattleCharacterId;
    if (!mask) return RuneTop::pushScene(id);
    // Captures the id and not the fighter, whose pointer may be stale when the runes arrive.
    TutorialRuneController::getTutorialRune(whileAlive(this, [id](const std::vector<int64_t>& runeIds) {
        RuneTop::pushScene(id, std::make_unique<parts::RuneTopTutorialState>(runeIds));
    }));
}

// --- Dismissing.

void BattleCharacterList::toggleSale(int index, int64_t userBattleCharacterId) {
    // The index must refer to the table's present list; the refusal is looked up by it, while the
    // mark is kept by id.
    if (const std::string refusal = findRefusal(_table->getList()[index]); !refusal.empty())
        return parts::AlertMessage::showInMiddle(refusal);
    std::vector<int64_t>& marked = _table->sellList;
    const auto found = std::find(marked.begin(), marked.end(), userBattleCharacterId);
    // Settled before the list changes, since push_back may invalidate the iterator.
    const bool isNew = found == marked.end();
    if (isNew)
        marked.push_back(userBattleCharacterId);
    else
        marked.erase(found);
    _table->updateTableView(index, isNew, true);
    showSaleTotal();
}

// Adds up the prices by rank. A fighter that is gone, or whose rank has no price row, counts as 0:
// prices of 100 and 250 and one without a row give 350. This is only the preview; what is booked
// is the price in the answer.
int BattleCharacterList::getSaleTotal() const {
    int total = 0;
    for (const int64_t id : _table->sellList) {
        const BattleCharacter* const fighter = player().findBattleCharacterById(id);
        const auto* const row = fighter ? rules().findBattleCharacterSalePrice(fighter->rank) : nullptr;
        if (row) total += row->price;
    }
    return total;
}

void BattleCharacterList::showSaleTotal() { _layout->setLabelText("_labelSellPrice", "%d", getSaleTotal()); }

// Starts a chain of questions: no marks end it with a message, a high rank adds a question of its
// own, and confirmSale then asks the final one. Whether runes are worn is found in the same pass
// and handed on to choose its wording.
void BattleCharacterList::checkSellData() {
    if (_table->sellList.empty()) {
        parts::PopupUtil::showTextPopup("에러", sentence("탈퇴시킬 %s가 선택되어 있지 않습니다.", fighterWord()));
        return;
    }
    bool hasRune = false, isHighRank = false;
    for (const int64_t id : _table->sellList) {
        const BattleCharacter* const fighter = player().findBattleCharacterById(id);
        if (!fighter) continue;
        const auto* const rank = rules().findProduceTotalRank(fighter->rank);
        // Relies on better ranks having larger ids. A rank that is not found does not count as
        // high.
        isHighRank |= rank && rank->rankInitialId >= parameter::master::Rank::B;
        for (const auto& rune : fighter->runeSlots) hasRune |= rune != nullptr;
    }
    if (!isHighRank) return confirmSale(hasRune);
    parts::PopupUtil::showYesNoPopup(localized(Localized::CONFIRM),
                                     sentence("랭크B 이상의 %s가\n포함되어 있습니다만\n탈퇴시켜도 되겠습니까?", fighterWord()),
                                     parts::PopupFrame::closing(whileAlive(this, [this, hasRune] { confirmSale(hasRune); })));
}

void BattleCharacterList::confirmSale(bool hasRune) {
    auto* const popup = parts::PopupSellBattleCharacter::create();
    popup->setup(int(_table->sellList.size()), getSaleTotal(), hasRune ? SaleStep::Warning : SaleStep::Question);
    popup->sellCallback = whileAlive(this, [this](parts::PopupFrame*) { sellRequest(); });
    popup->open();
}

void BattleCharacterList::sellRequest() {
    // The remembered fighter may be among those dismissed, so its id is cleared too. The mode is
    // passed on unchanged, which keeps the player in it and sets the total back.
    const auto showRest = whileAlive(this, [this] {
        _table->sellList.clear();
        _rememberedId = 0;
        initView();
        sortTableView();
        changeViewMode(_viewMode);
    });
    // While the question was open, who was marked may have become the leader.
    forgetWhoLeft();
    // If no mark is left after the renewed check, nothing is sent and the list is just drawn
    // again.
    if (_table->sellList.empty()) return showRest();
    // The ids are copied because showRest empties the marks, and because bookSale has to run even
    // when the scene has gone. The booking comes before showRest, which reads the player's list
    // again.
    api::SellBattleCharacter::create()->request(_table->sellList, [ids = _table->sellList, showRest](int price) {
        auto* const result = parts::PopupSellBattleCharacter::create();
        result->setup(int(ids.size()), price, SaleStep::Result);
        result->open();
        bookSale(ids, price);
        showRest();
    });
}

// --- Another player's.

BattleCharacterList::List BattleCharacterListStranger::getCharacters() const {
    // Points into the fighters held by the argument, so the list is good only as long as the
    // argument. Without one it is empty.
    List list;
    if (auto* const argument = getArgument<Argument>()) {
        for (BattleCharacter& fighter : argument->characters) list.push_back(&fighter);
    }
    return list;
}

void BattleCharacterListStranger::initView() {
    showCount(STRANGERS_LIMIT);
    showMembers(_layout, false, {"_nodeSell"});
    const auto* const argument = getArgument<Argument>();
    // The count above can do without an argument, but the chat setting and the owner's id come
    // from it.
    if (!ASSERTED(argument)) return;
    setChatAllowed(argument->showChat);
    _table->ownerUserId = argument->ownerUserId;
}

// An argument with an empty scene name would make the base change to a scene without a name, so
// that case returns to the scene below. The other two, a given name and no argument, are left to
// the base.
void BattleCharacterListStranger::onTappedReturnButton() {
    const auto* const argument = getArgument<Argument>();
    if (argument && argument->returnSceneName.empty())
        Manager::getInstance()->returnScene();
    else
        BattleCharacterList::onTappedReturnButton();
}

}  // namespace talvek::scene
