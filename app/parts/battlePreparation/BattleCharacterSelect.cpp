/*
 * Lets the player fill a deck from a grid of own characters, of supporters or, in produce mode, of
 * a list handed in. setup() creates the slots; updateView() then splits the candidates into those
 * in a slot and the others, and creates or reloads the grid, which reads both lists through
 * getCharacterData(). What a thumbnail holds is traced back to its record by
 * getOriginalBattleCharacterParam(). Taps end in setSlot(), which redraws the grid because its
 * masks depend on the slots, and onTapDecide() hands out the finished deck.
 */
#include "app/parts/battlePreparation/BattleCharacterSelect.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/cell/TapListener.h"
#include "app/parts/character/PopupBattleCharacterInfo.h"
#include "app/parts/common/CommonPopupTab.h"
#include "app/parts/common/EmptyText.h"
#include "app/parts/thumbnail/ThumbnailBase.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "engine/base/Text.h"
#include "engine/event/Listeners.h"
#include "engine/layout/NodeLoader.h"
#include "engine/scene/Engine.h"
#include "engine/widget/Control.h"
#include "lib/Assert.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace master = parameter::master;
namespace user = parameter::user;

namespace {

using SortOrder = user::BattleCharacterSortOrder;
using TapCase = ThumbnailBase::TapCase;

constexpr auto KEY_RECAST = "recast";
constexpr auto LEADER_STAYS = "주인공은 제외시킬 수 없습니다.";

constexpr int MAX_SLOTS = 5;
constexpr float SHIFT_PER_MISSING_SLOT = 21;
constexpr float ROW_HEIGHT = 116, PRODUCE_ROW_HEIGHT = 120;
constexpr float TABLE_HEIGHT = 370, TABLE_HEIGHT_BELOW_TABS = 314;
constexpr float RECAST_SECONDS = 5;

std::string caption(const std::string& name) { return "2d/common/09_text/btn/" + name + ".png"; }

// The user counts too, because supporters belong to other users and their ids are not the
// player's.
bool isSame(const user::BattleCharacter& one, const user::BattleCharacter& other) {
    return one.userBattleCharacterId == other.userBattleCharacterId && one.userId == other.userId;
}

}  // namespace

// Null if the file's root is of another class.
BattleCharacterSelect* BattleCharacterSelect::createFromCCB() {
    return dynamic_cast<BattleCharacterSelect*>(createFromFile(CCB_FILE_NAME));
}

void BattleCharacterSelect::onNodeLoaded(SceneNode*, NodeLoader*) {
    showSortOrder();

    auto* const tabs = getVariableAs<CommonPopupTab*>("_partsCommonPopupTab");
    tabs->setSprite(true, caption("common_text_tab_btn_mychara_p"), caption("common_text_tab_btn_mychara_n"));
    tabs->setSprite(false, caption("common_text_tab_btn_friend_p"), caption("common_text_tab_btn_friend_n"));
    // A tap on a tab is only passed on. The list changes once the receiver calls switchTab() and
    // updateView().
    tabs->_tabChangedCallback = [this](bool isLeft) { call(_tabCallback, isLeft); };
    switchTab(true);

    setHandler("_switchDisplayButton", [this] { switchDisplay(FighterGrid::getNext(_displayType)); });
    setHandler("_reloadButton", [this] { requestSupporterReload(); });
    setHandler("_decideButton", [this] { onTapDecide(); });
    setHandler("_sortButton", [this] { onTapSortButton(); });
    getVariableAs<ButtonReturn*>("_returnButton")->returnCallback = [this] { call(_returnCallback); };
    setReloadBtnEnabled(true);

    // Touches are claimed only while this is visible, so that it doesn't block the screen when
    // hidden.
    addModalListener(this, [this](Touch*) { return isVisible(); });

    _alert = AlertMessage::create();
    addChild(_alert);
}

void BattleCharacterSelect::setup(int slotNumber, bool useSupporter) {
    // A second call does nothing, or the thumbnails would be added and the row moved again. Other
    // arguments have no effect by then.
    if (!_slots.empty()) return;
    setEnabledSupport(useSupporter);
    // Visits all five places of the layout, as those beyond slotNumber have to be hidden.
    for (int slot = 0; slot < MAX_SLOTS; ++slot) {
        getVariable(format("_nodeSlotBack%d", slot + 1).c_str())->setVisible(slot < slotNumber);
        if (slot >= slotNumber) continue;
        auto* const thumbnail = _slots.emplace_back(ThumbnailBattleCharacter::create());
        thumbnail->setPosition(0, 0);
        thumbnail->setThumbnailTapEventCallback([this, slot](auto*, TapCase tapCase) {
            if (tapCase == TapCase::TAP) onClickSlot(slot);
        });
        getVariable(format("_nodeSlot%d", slot + 1).c_str())->addChild(thumbnail);
    }
    SceneNode* const row = getVariable("_nodeDeckParent");
    // Keeps the row centered: with three slots, two are missing and it moves by 42.
    row->setPositionX(row->getPositionX() + SHIFT_PER_MISSING_SLOT * (MAX_SLOTS - slotNumber));
}

void BattleCharacterSelect::setEnabledSupport(bool useSupporter) {
    // Produce mode has its own tabs, so this has an effect only before setProduceMode().
    if (_isProduceMode) return;
    showMembers(this, useSupporter, {"_partsCommonPopupTab"});
    SceneNode* const container = getVariable("_nodeContainer");
    container->setContentSize({container->getContentSize().width, useSupporter ? TABLE_HEIGHT_BELOW_TABS : TABLE_HEIGHT});
}

void BattleCharacterSelect::setBattleCharacterRestricitionConditionList(const RestrictionConditions& conditions,
                                                                        const std::string& maskLayout) {
    // Only stored. Slots that are filled already aren't tested again, and thumbnails show the new
    // conditions when they are next drawn.
    _restrictionConditions = conditions;
    _restrictionMaskLayout = maskLayout;
}

void BattleCharacterSelect::setProduceMode() {
    getVariableAs<CommonPopupTab*>("_partsCommonPopupTab")->setButtonCount(1);
    _isProduceMode = true;
    // Changes the order and its label but sorts nothing; that takes a call of sort().
    _order.key = SortOrder::Rank;
    showSortOrder();
}

void BattleCharacterSelect::setProduceMyCharacterList(const std::vector<BattleCharacter>& characters) {
    // _slotCharacters and _otherCharacters point into this vector. Assigning to it can leave those
    // pointers dangling, so updateView() has to rebuild both lists at once.
    _produceCharacters = characters;
    updateView();
}

// --- Supporters.

void BattleCharacterSelect::setSupportCharacterList(const std::vector<std::shared_ptr<BattleCharacter>>& supporters) {
    _supporters = supporters;
    // Set before updateView(), which tells by it an empty answer from one that hasn't come yet.
    _areSupportersLoaded = true;
    updateView();
}

// Own characters keep their slots.
void BattleCharacterSelect::clearSupport() {
    for (size_t slot = 0; slot < _slots.size(); ++slot) {
        const BattleCharacter* const character = _slots[slot]->getThumnailCharacterInfo();
        if (character && character->isOtherUserCharacter()) setSlot(int(slot), nullptr);
    }
}

void BattleCharacterSelect::requestSupporterReload() {
    // Taps during the wait are ignored, so the callback runs at most once in five seconds.
    if (_recastTime > 0) return;
    _recastTime = RECAST_SECONDS;
    // Shows 00:05 at once instead of after the first frame. The time is still above zero, so
    // nothing is released yet.
    updateRecastTime(0);
    setReloadBtnEnabled(false);
    schedule([this](float seconds) { updateRecastTime(seconds); }, KEY_RECAST);
    call(_reloadCallback);
}

void BattleCharacterSelect::updateRecastTime(float seconds) {
    _recastTime -= seconds;
    // Fractions are cut off: 4.9 shows as 00:04, and during the last second the label says 00:00
    // while the button is still locked. The lower bound hides the small negative rest of the last
    // step.
    setLabelText("_recastTimeLabel", "00:%02d", std::max(0, int(_recastTime)));
    if (_recastTime > 0) return;
    setReloadBtnEnabled(true);
    unschedule(KEY_RECAST);
}

void BattleCharacterSelect::setReloadBtnEnabled(bool enabled) {
    getVariableAs<Control*>("_reloadButton")->setEnabled(enabled);
    showMembers(this, !enabled, {"_reloadBtnMask"});
}

// --- The lists.

void BattleCharacterSelect::switchTab(bool ownCharacters) {
    // Changes the flag and the look of the tab, not the lists; updateView() has to follow.
    _isSupporterTab = !ownCharacters;
    getVariableAs<CommonPopupTab*>("_partsCommonPopupTab")->switchTab(ownCharacters);
    showMembers(this, _isSupporterTab, {"_reloadNode"});
}

void BattleCharacterSelect::switchDisplay(DisplayType type) {
    _displayType = type;
    redrawThumbnails();
}

// Produce mode goes before the tab. The pointers own nothing and hold only as long as the lists
// behind them stay unchanged.
BattleDeck BattleCharacterSelect::getCandidates() {
    BattleDeck candidates;
    if (_isProduceMode) {
        for (BattleCharacter& character : _produceCharacters) candidates.push_back(&character);
    } else if (_isSupporterTab) {
        for (const auto& supporter : _supporters) candidates.push_back(supporter.get());
    } else {
        for (const auto& own : player().battleCharacters) candidates.push_back(own.get());
    }
    return candidates;
}

// Finds the record behind what a thumbnail holds. Null if it is gone, as with a supporter who
// isn't in the reloaded list.
user::BattleCharacter* BattleCharacterSelect::getOriginalBattleCharacterParam(const BattleCharacter& copy) {
    if (_isProduceMode) {
        // The leader is tested first, since it need not be among _produceCharacters.
        if (_leader && isSame(*_leader, copy)) return _leader;
        for (BattleCharacter& character : _produceCharacters)
            if (isSame(character, copy)) return &character;
        return nullptr;
    }
    if (!copy.isOtherUserCharacter()) return player().findBattleCharacterById(copy.userBattleCharacterId);
    for (const auto& supporter : _supporters)
        if (isSame(*supporter, copy)) return supporter.get();
    return nullptr;
}

// Puts the characters in slots first and the rest behind them in the order of the candidates: with
// A, B, C, D and C in a slot, the grid shows C, A, B, D. The rest is unsorted again after this, so
// sort() has to follow where the order matters.
void BattleCharacterSelect::updateView() {
    _slotCharacters.clear();
    if (_isProduceMode && _leader) _slotCharacters.push_back(_leader);
    for (const ThumbnailBattleCharacter* const slot : _slots) {
        const BattleCharacter* const copy = slot->getThumnailCharacterInfo();
        // Outside produce mode, a tab leads only with slots of its own kind: a supporter in the
        // deck doesn't appear among the player's characters.
        if (!copy || (!_isProduceMode && copy->isOtherUserCharacter() != _isSupporterTab)) continue;
        BattleCharacter* const original = getOriginalBattleCharacterParam(*copy);
        // The leader is in the list already and must not appear twice.
        if (original && original != _leader) _slotCharacters.push_back(original);
    }
    _otherCharacters.clear();
    // Comparing pointers is enough, because both sides lead to the same records.
    for (BattleCharacter* const candidate : getCandidates())
        if (std::find(_slotCharacters.begin(), _slotCharacters.end(), candidate) == _slotCharacters.end())
            _otherCharacters.push_back(candidate);
    _table ? reloadData() : createTable();
    setEmptyText(_table, _isSupporterTab && _areSupportersLoaded ? "함께할 조력자가 없습니다." : "");
}

void BattleCharacterSelect::sort(bool toTop) {
    showSortOrder();
    // A tutorial points to thumbnails, which must stay as they are.
    if (_guideCallback) return;
    // Only the rest is sorted; characters in slots stay in front.
    user::SortAlgorithm::sortBattleCharacter(_otherCharacters, user::SortAlgorithm::getBattleCharacterSortVector(_order.key),
                                             _order.direction);
    if (!_table) return;
    // A scroll still under way would carry the grid off its new position.
    _table->stopScrolling();
    toTop ? _table->reloadData() : reloadData();
    // Comes after the reload, which can change the number of rows and with it the smallest offset.
    if (toTop) _table->setContentOffset(_table->minContainerOffset());
}

void BattleCharacterSelect::findFightersAgain() {
    // Nobody has opened it yet.
    if (!_table) return;
    // Own characters in slots are looked up again, and a slot whose record is gone is emptied.
    // This has to happen before updateView(), which builds its list from the slots. Supporters
    // aren't touched.
    for (size_t slot = 0; slot < _slots.size(); ++slot) {
        const BattleCharacter* const held = _slots[slot]->getThumnailCharacterInfo();
        if (held && !held->isOtherUserCharacter()) setSlot(int(slot), getOriginalBattleCharacterParam(*held));
    }
    updateView();
    sort(true);
}

void BattleCharacterSelect::showSortOrder() { setLabelText("_sortLabel", _order.getCaption()); }

void BattleCharacterSelect::reloadData() {
    if (_table) _table->reloadInPlace();
}

user::BattleCharacter* BattleCharacterSelect::getCharacterData(int index) const {
    // A negative index turns into a huge number here and so ends in null, like one that is too
    // large. With two characters in slots, index 3 means _otherCharacters[1].
    const size_t place = index;
    if (place < _slotCharacters.size()) return _slotCharacters[place];
    return place - _slotCharacters.size() < _otherCharacters.size() ? _otherCharacters[place - _slotCharacters.size()] : nullptr;
}

ThumbnailBattleCharacter* BattleCharacterSelect::findThumbnailBattleCharacter(int characterId) const {
    return _table ? _table->findThumbnail(characterId) : nullptr;
}

// --- The table.

void BattleCharacterSelect::createTable() {
    // The grid asks for count and characters through these functions and keeps no list of its own
    // here, so a change to the two lists needs a reload.
    FighterGrid::Source source;
    source.count = [this] { return _slotCharacters.size() + _otherCharacters.size(); };
    source.fighterAt = [this](int index) { return getCharacterData(index); };
    source.draw = [this](auto* thumbnail, const BattleCharacter& character) { updateThumbnail(thumbnail, character); };
    source.onTouched = [this](auto* thumbnail, TapCase tapCase) {
        if (tapCase == TapCase::LONG_TAP) onLongClickThumbnail(thumbnail);
        if (tapCase != TapCase::TAP) return;
        onClickThumbnail(thumbnail);
        // Comes last, so that a tutorial finds the deck as the tap left it. It is called even if
        // the tap was refused, but not after a long one.
        call(_guideCallback);
    };
    // The row height is fixed when the grid is created, so setProduceMode() has to come before the
    // first updateView().
    _table = FighterGrid::createIn(getVariable("_nodeContainer"), _isProduceMode ? PRODUCE_ROW_HEIGHT : ROW_HEIGHT, source);
}

void BattleCharacterSelect::updateThumbnail(ThumbnailBattleCharacter* thumbnail, const BattleCharacter& character) {
    // The same thumbnail can be drawn for another character later, whose view must not keep old
    // masks.
    thumbnail->reset();
    thumbnail->setBattleCharacter(&character);
    if (_isSupporterTab) thumbnail->setUserName(character.userName);
    showMembers(thumbnail, _isSupporterTab, {"_nameNode"});
    showMembers(thumbnail, !_isSupporterTab, {"_name"});
    thumbnail->setVisibleRank(!(_isProduceMode && _leader && isSame(*_leader, character)));
    thumbnail->setVisibleExpNode(!_isProduceMode);

    // Asked in any case, not just when the last branch needs it, because onClickThumbnail() relies
    // on the flag.
    const bool isRestricted = thumbnail->setRestrictionFlag(_restrictionConditions);
    // The first match decides the mask. The slot has to come first: with unique characters, one
    // that is in the deck would also match itself in cannotInsertSameCharacter().
    if (const int slot = getTargetSlot(character); slot >= 0)
        thumbnail->setVisibleMaskWithSlotNo(true, slot + 1, 0);
    else if (cannotInsertSameCharacter(character))
        thumbnail->setVisibleMaskWithMessage(true);
    else if (isRestricted)
        thumbnail->setVisibleMaskWithCcb(true, _restrictionMaskLayout);

    FighterGrid::showMarks(thumbnail, _displayType, _order.key);
    showEventBonus(thumbnail, _themeEvent);
}

void BattleCharacterSelect::redrawThumbnails() {
    if (_table) _table->redraw();
}

// --- The slots.

void BattleCharacterSelect::setSlot(int slot, const BattleCharacter* character) {
    // The cast makes a negative slot fail the test too.
    if (!ASSERTED(size_t(slot) < _slots.size())) return;
    ThumbnailBattleCharacter* const thumbnail = _slots[slot];
    thumbnail->reset();
    thumbnail->setBattleCharacter(character);
    // The thumbnail can judge the restriction only once it has the character. A restricted one is
    // taken out again, so the slot ends up empty, just as with null.
    const bool isFilled = character && !thumbnail->setRestrictionFlag(_restrictionConditions);
    if (!isFilled) thumbnail->reset();
    thumbnail->setVisible(isFilled);
    thumbnail->setVisibleSupporterMark(isFilled);
    redrawThumbnails();
}

// Gives the lowest slot that passes, or -1. Empty slots are skipped, so the test can rely on a
// character.
int BattleCharacterSelect::findSlot(const std::function<bool(const BattleCharacter&)>& test) const {
    for (size_t slot = 0; slot < _slots.size(); ++slot)
        if (const BattleCharacter* const held = _slots[slot]->getThumnailCharacterInfo(); held && test(*held)) return int(slot);
    return -1;
}

int BattleCharacterSelect::getTargetSlot(const BattleCharacter& character) const {
    return findSlot([&](const BattleCharacter& held) { return isSame(held, character); });
}

int BattleCharacterSelect::getEmptySlot() const {
    for (size_t slot = 0; slot < _slots.size(); ++slot)
        if (!_slots[slot]->getThumnailCharacterInfo()) return int(slot);
    return -1;
}

// Compares the master data, not the ids: two records of one character exclude each other, even if
// one is a supporter's.
bool BattleCharacterSelect::cannotInsertSameCharacter(const BattleCharacter& character) const {
    return _battleRestrictionType == master::BattleRestrictionType::UNIQUE_CHARACTER &&
           findSlot([&](const BattleCharacter& held) { return held.master == character.master; }) >= 0;
}

bool BattleCharacterSelect::checkSupportCharacterAleardySet() const {
    return findSlot([](const BattleCharacter& held) { return held.isOtherUserCharacter(); }) >= 0;
}

// --- What the player does.

void BattleCharacterSelect::onClickThumbnail(ThumbnailBattleCharacter* thumbnail) {
    const BattleCharacter* const character = thumbnail->getThumnailCharacterInfo();
    if (!character) return;
    if (isLeader(*character)) return alert(LEADER_STAYS);
    // Taking a character out comes before the checks below, or a full deck would refuse the very
    // tap that makes room.
    if (const int slot = getTargetSlot(*character); slot >= 0) return setSlot(slot, nullptr);
    // No message here, since the mask shows the reason.
    if (thumbnail->isRestricted()) return;
    const int slot = getEmptySlot();
    if (slot < 0) return alert("덱이 비어있지 않습니다.");
    // One supporter per deck; removing the present one makes room for another.
    if (character->isOtherUserCharacter() && checkSupportCharacterAleardySet())
        return alert("퀘스트에 데려갈 수 있는 조력자는 1명입니다.");
    if (cannotInsertSameCharacter(*character)) return alert("동일 캐릭터는 데려갈 수 없습니다.");
    setSlot(slot, character);
}

void BattleCharacterSelect::onLongClickThumbnail(ThumbnailBattleCharacter* thumbnail) {
    const BattleCharacter* const character = thumbnail->getThumnailCharacterInfo();
    // A tutorial in progress must not be interrupted by a popup.
    if (!character || _guideCallback) return;
    auto* const popup = PopupBattleCharacterInfo::createFromCCB();
    popup->setParameter(character, _isProduceMode ? PopupBattleCharacterInfo::OTHER : PopupBattleCharacterInfo::OWN);
    if (_leader && isSame(*_leader, *character)) popup->setRankVisible(false);
    popup->open();
}

void BattleCharacterSelect::onClickSlot(int slot) {
    const BattleCharacter* const character = _slots[slot]->getThumnailCharacterInfo();
    // The leader can't be removed here either, just as in the grid.
    if (character) isLeader(*character) ? alert(LEADER_STAYS) : setSlot(slot, nullptr);
}

void BattleCharacterSelect::onTapDecide() {
    if (!_decideCallback) return;
    const char* const fighter = localized(Localized::BATTLE_CHARACTER);
    // An empty deck and one made up of supporters alone are refused, each with its own message.
    if (findSlot([](const BattleCharacter&) { return true; }) < 0) return alert(sentence("덱에 %s을 설정해 주세요.", fighter));
    if (findSlot([](const BattleCharacter& held) { return !held.isOtherUserCharacter(); }) < 0)
        return alert(sentence("조력자 이외의 %s을\n덱에 설정해 주세요.", fighter));

    // One entry per slot, null for an empty one, so that places are kept: with the second of three
    // slots empty, the deck is first, null, third. The entries are the original records, not what
    // the thumbnails hold.
    BattleDeck deck;
    for (const ThumbnailBattleCharacter* const slot : _slots) {
        const BattleCharacter* const copy = slot->getThumnailCharacterInfo();
        deck.push_back(copy ? getOriginalBattleCharacterParam(*copy) : nullptr);
    }
    call(_decideCallback, deck);
}

void BattleCharacterSelect::onTapSortButton() {
    const auto resort = [this] {
        // Brings characters just put into a slot to the front before the rest is sorted. The grid
        // then stays where it was scrolled to.
        updateView();
        sort(false);
    };
    // Produce mode offers just these four keys to choose from.
    if (_isProduceMode)
        return _order.ask(this, resort, {SortOrder::Rank, SortOrder::Attribute, SortOrder::Type, SortOrder::Name});
    _order.ask(this, resort);
}

void BattleCharacterSelect::alert(const std::string& text) {
    _alert->alert(Vec2(Engine::getInstance()->visibleSize()) / 2, text);
}

}  // namespace talvek::parts
