#include "app/parts/talk/CharacterTalk.h"

#include <algorithm>
#include <tuple>

#include "app/parameter/CharacterTalkData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/ControlButton.h"
#include "app/parts/common/CharacterInfo.h"
#include "app/parts/common/EmptyText.h"
#include "app/parts/common/PlayerText.h"
#include "app/parts/common/RowTable.h"
#include "app/parts/popup/base/OnTop.h"
#include "app/parts/talk/BattleCharacterSelectContainer.h"
#include "app/parts/talk/CellTalk.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "app/scene/character/BattleCharacterDetail.h"
#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/StringUtil.h"

namespace talvek::parts {

using parameter::localsave::likedComments;

namespace {

constexpr int COMMENT_LENGTH = 36;
constexpr float ROW_HEIGHT = 60;

const char* getSortText(CharacterTalk::SortType sort) { return sort == CharacterTalk::SortType::NEWEST ? "등록순" : "인기순"; }

Vec2 windowCenter() { return Vec2(Engine::getInstance()->visibleSize()) / 2; }

}  // namespace

CharacterTalk::~CharacterTalk() { CharacterTalk::onBackKeyListenerDestroy(); }

void CharacterTalk::onBackKeyListenerDestroy() { scene::Manager::getInstance()->removeBackKeyHandler(this); }

bool CharacterTalk::onBackKeyEventRecieved() {
    if (!isOnStage()) return false;
    removeFromParent();
    return true;
}

bool CharacterTalk::init(int characterId) {
    if (!BuilderPart::init("ccbi/parts/characterTalk/CharacterTalk.ccbi")) return false;
    scene::Manager::getInstance()->addBackKeyHandler(this, false);
    setLocalZOrder(layer::POPUP);
    blockTouchEvent();
    _keyboard.maxLength = COMMENT_LENGTH;
    _keyboard.returnType = 1;
    _keyboard.onDone = [this](const std::string& text) { onEnterText(text); };
    setHandler("enter", [this] { _keyboard.open(); });
    setHandler("sendBtn", [this] { pressSend(); });
    setCloseHandler("_closeButton");
    setHandler("sortBtn", [this] { changeSortType(_sort == SortType::NEWEST ? SortType::BEST_LIKED : SortType::NEWEST); });
    setHandler("sBtn", [this] { switchTab(TabType::PRODUCE); });
    setHandler("bBtn", [this] { pressBattleTab(); });
    if (!ASSERTED(rules().findCharacterById(characterId))) return false;
    setCharacterId(characterId);

    SceneNode* const area = layout()->getVariable("scrollLayer");
    _table = addRowTable<CellTalk>(
        area, {area->getContentSize().width, ROW_HEIGHT}, [this] { return int(shownList().size()); },
        [this](CellTalk& cell, int index) { updateCell(cell, index); });
    switchTab(TabType::PRODUCE);
    return true;
}

void CharacterTalk::setCharacterId(int characterId) {
    _characterId = characterId;
    const auto* const character = rules().findCharacterById(characterId);
    layout()->getVariableAs<ThumbnailEventCharacter*>("te")->setCharacter(character);
    layout()->getVariableAs<ThumbnailBattleCharacter*>("tb")->setCharacter(character);
    auto* const info = layout()->getVariableAs<CharacterInfo*>("charaInfo");
    info->setCharacter(character);
    info->setVisibleLevelNode(false);
    info->setVisiblePlus(false);

    _hasBattleSide = character->characterGroup->roleType == parameter::master::CharacterGroup::RoleType::PLAYABLE;
    if (_hasBattleSide) return;
    auto* const tab = layout()->getVariableAs<ControlButton*>("bBtn");
    tab->setBackground("2d/common/01_btn/common_btn_sub_s_g_w226.png");
    tab->soundKind = ControlButton::SILENT;
    tab->setZoomOnTouchDown(false);
}

// --- The lists.

void CharacterTalk::pressBattleTab() {
    if (_hasBattleSide) return switchTab(TabType::BATTLE);
    AlertMessage::show({windowCenter().x, layout()->getVariable("bBtn")->getWorldPosition().y},
                       sentence("스승은 %s가 존재하지 않습니다.", localized(Localized::BATTLE_CHARACTER)));
}

void CharacterTalk::switchTab(TabType tab) {
    _tab = tab;
    layout()->getVariableAs<Control*>("sBtn")->setEnabled(tab == TabType::BATTLE);
    layout()->getVariableAs<Control*>("bBtn")->setEnabled(tab == TabType::PRODUCE);
    layout()->setLabelText("_sortText", std::string(getSortText(_sort)));
    _table->reloadData();
    setEmptyText(_table, "");
    if (shownList().empty()) get();
}

void CharacterTalk::changeSortType(SortType sort) {
    _sort = sort;
    switchTab(_tab);
}

void CharacterTalk::get() {
    const auto show = whileAlive(this, [this, tab = _tab, sort = _sort](std::vector<PostData> posts) {
        getDataList(tab, sort) = std::move(posts);
        if (tab != _tab || sort != _sort) return;
        _table->reloadData();
        setEmptyText(_table, "아직 평가가 없습니다.");
    });
    auto* const request = api::Evaluation::create(_characterId, _tab);
    request->_onGivenUp = whileAlive(this, [this] { removeFromParent(); });
    request->list(_sort, show);
}

std::function<void()> CharacterTalk::reloader() {
    return whileAlive(this, [this] {
        for (auto& lists : _lists)
            for (std::vector<PostData>& list : lists) list.clear();
        switchTab(_tab);
    });
}

void CharacterTalk::updateCell(CellTalk& cell, int index) {
    const PostData post = shownList()[index];
    cell.setCharacterId(_characterId);
    if (post.produceLevel >= 1) cell.setProduceCharacterInfo(post.produceLevel, post.produceRarity, post.produceAwakenCount);
    cell.setTexts(format("Lv.%d %s", post.userLevel, toPlainName(post.userName).c_str()), post.comment);
    cell.setThumbnailType(_tab == TabType::PRODUCE ? CellTalk::ThumbnailType::EventCharacter
                                                   : CellTalk::ThumbnailType::BattleCharacter);
    cell.setIineCount(post.likeCount);
    cell.setOtherPost(post.userId != player().auth.userId);
    _sort == SortType::BEST_LIKED ? cell.setRank(index + 1) : cell.resetRank();
    cell.setEnabledLike(!likedComments().exist(post.id, _characterId));
    if (post.userBattleCharacterId != 0)
        cell.setBattleCharacterInfo(post.battleCharacterName, post.battleCharacterRank);
    else
        cell.setPrivate();

    cell._deleteCallback = [this, id = post.id] {
        showPlainQuestion("평가를 삭제합니까?", PopupFrame::closing(whileAlive(this, [this, id] { remove(id); })));
    };
    cell._likeCallback = [this, id = post.id] { like(id); };
    cell._eventCharacterCallback = [this, post] { openProduceCharacter(post); };
    cell._battleCharacterCallback = [post] {
        if (post.userBattleCharacterId != 0) scene::BattleCharacterDetail::pushScene(post.userBattleCharacterId, post.userId);
    };
}

void CharacterTalk::openProduceCharacter(const PostData& post) const {
    auto* const argument = scene::createArgument<scene::ProduceCharacterDetailArgument>();
    const bool isOwn = post.userId == player().auth.userId;
    argument->isTalkButtonVisible = isOwn;
    if (isOwn) {
        argument->produceCharacter = player().findProduceCharacter(_characterId);
        if (!argument->produceCharacter)
            return AlertMessage::showInMiddle(format("%s 데이터가 없습니다.", localized(Localized::PRODUCE_CHARACTER)));
    } else {
        const std::shared_ptr character = parameter::user::ProduceCharacter::create(_characterId);
        if (post.produceLevel >= 1) {
            character->level = post.produceLevel;
            character->rarityType = post.produceRarity;
            character->awakenCount = post.produceAwakenCount;
        }
        argument->sharedProduceCharacter = character;
        argument->produceCharacter = character.get();
    }
    scene::Manager::getInstance()->pushScene("ProduceCharacterDetail", argument);
}

// Counted at once, and taken back if the server hasn't.
void CharacterTalk::like(int64_t commentId) {
    if (!likedComments().add(commentId, _characterId)) return;
    countLike(commentId, 1);
    auto* const request = api::Evaluation::create(_characterId, _tab);
    request->_onSuccess = [](auto&&...) { likedComments().save(); };
    const auto show = whileAlive(this, [this, commentId] {
        countLike(commentId, -1);
        reloadInPlace(_table);
    });
    request->_onGivenUp = [commentId, characterId = _characterId, show] {
        likedComments().remove(commentId, characterId);
        show();
    };
    request->like(commentId);
}

void CharacterTalk::countLike(int64_t commentId, int change) {
    for (std::vector<PostData>& list : _lists[_tab - 1])
        for (PostData& post : list)
            if (post.id == commentId) post.likeCount += change;
}

void CharacterTalk::remove(int64_t commentId) {
    const auto erase = whileAlive(this, [this, commentId] {
        const auto isIt = [commentId](const PostData& post) { return post.id == commentId; };
        for (std::vector<PostData>& list : _lists[_tab - 1])
            list.erase(std::remove_if(list.begin(), list.end(), isIt), list.end());
        switchTab(_tab);
    });
    auto* const request = api::Evaluation::create(_characterId, _tab);
    request->_onGivenUp = reloader();
    request->remove(commentId, erase);
}

// --- Writing.

void CharacterTalk::onEnterText(const std::string& text) {
    if (text.empty()) return;
    _enteredText = text;
    for (const auto& row : rules().getNgWords())
        if (!row.word.empty()) StringUtil::replace(_enteredText, row.word, "*");
    setPlayerText(layout(), "_enterText", _enteredText, 2);
}

void CharacterTalk::pressSend() {
    if (!player().findProduceCharacter(_characterId))
        showPlainMessage(sentence("이 %s를 가지고 있지 않으면\n평가할 수 없어!", localized(Localized::PRODUCE_CHARACTER)));
    else if (_tab == TabType::PRODUCE)
        send(0);
    else if (player().findBattleCharacterByCharacterId(_characterId).empty())
        AlertMessage::showInMiddle(sentence("이 %s을 수행하지 않으면 평가할 수 없어!", localized(Localized::BATTLE_CHARACTER)));
    else
        chooseBattleCharacter();
}

void CharacterTalk::chooseBattleCharacter() {
    const RefPtr<BattleCharacterSelectContainer> fighters = BattleCharacterSelectContainer::create();
    fighters->setCharacterId(_characterId);
    PopupFrame* const popup = PopupFrame::create(PopupFrame::PopupType::Medium, PopupFrame::ButtonNum::Two);
    popup->setTitle(sentence("평가할 %s을 선택", localized(Localized::BATTLE_CHARACTER)));
    popup->setButton(PopupFrame::ButtonType::Left, PopupFrame::ButtonSprite::Close);
    popup->setButton(PopupFrame::ButtonType::Right, PopupFrame::ButtonSprite::Ok);
    popup->setOpenCallback([popup, fighters] { popup->setContent(fighters); });
    const auto sendChosen = whileAlive(this, [this, fighters] { send(fighters->getSelectedUserBattleCharacterId()); });
    popup->setButtonCallback(PopupFrame::ButtonType::Right, PopupFrame::closing(sendChosen));
    openOnTop(popup);
}

void CharacterTalk::send(int64_t userBattleCharacterId) {
    if (_enteredText.empty()) {
        showPlainMessage("메시지가 기재되어 있지 않습니다.");
        return;
    }
    const auto show = whileAlive(this, [this, text = _enteredText, userBattleCharacterId](int64_t id) {
        _enteredText.clear();
        layout()->setLabelText("_enterText", std::string());
        addPost(generatePostData(id, text, userBattleCharacterId));
    });
    auto* const request = api::Evaluation::create(_characterId, _tab);
    request->_onGivenUp = reloader();
    request->write(_enteredText, userBattleCharacterId, show);
}

CharacterTalk::PostData CharacterTalk::generatePostData(int64_t id, const std::string& text,
                                                        int64_t userBattleCharacterId) const {
    PostData post;
    post.id = id;
    post.userId = player().auth.userId;
    post.userName = player().name;
    post.userLevel = player().state.level;
    post.comment = text;
    if (const auto* const fighter = player().findBattleCharacterById(userBattleCharacterId)) {
        post.userBattleCharacterId = userBattleCharacterId;
        post.battleCharacterName = fighter->name;
        post.battleCharacterRank = fighter->rank;
    }
    return post;
}

// A list that is empty will come from the server, with the post in it.
void CharacterTalk::addPost(const PostData& post) {
    for (const SortType sort : {SortType::NEWEST, SortType::BEST_LIKED})
        if (std::vector<PostData>& list = getDataList(_tab, sort); !list.empty()) list.insert(list.begin(), post);
    std::vector<PostData>& liked = getDataList(_tab, SortType::BEST_LIKED);
    std::sort(liked.begin(), liked.end(),
              [](const PostData& a, const PostData& b) { return std::tie(a.likeCount, a.id) > std::tie(b.likeCount, b.id); });
    changeSortType(SortType::NEWEST);
}

}  // namespace talvek::parts
