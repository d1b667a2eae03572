/*
 * Turns chat items into rows for the open list and into one-line texts for the ticker. A row goes
 * through measure first, which lays its text out in a cell and keeps the sizes in the Content, and
 * then through fill, which puts a cell into the holder and writes the item into it. Both take
 * their cells from one cache per type, where a cell counts as free while it has no parent. Cells
 * are used again for other items, so each fill has to set whatever an earlier item may have left
 * behind. The ticker texts need no cells.
 */
#include "app/parts/chat/ChatCells.h"

#include <algorithm>

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/character/PopupBattleCharacterInfo.h"
#include "app/parts/common/PlayerText.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/rune/PopupCheckRune.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "app/parts/thumbnail/ThumbnailRune.h"
#include "app/parts/thumbnail/ThumbnailUserAvatar.h"
#include "app/scene/character/BattleCharacterDetail.h"
#include "app/scene/character/ProduceCharacterDetail.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "engine/widget/Control.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/TimeText.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using namespace parameter;

namespace {

using TapCase = ThumbnailBase::TapCase;

// By type.
constexpr const char* LAYOUTS[] = {nullptr,           "UserPost",    "ProduceReachZankyo", "Rune",
                                   "BattleCharacter", "Information", "ProduceCharacter",   "ProduceCharacterEvolution",
                                   "BattleCharacter", "Date"};
// The equal values don't clash: one tag is looked up among the children of a row's holder, the
// other among those of a text node inside the cell.
constexpr int CELL_TAG = 255, STAR_TAG = 255;
constexpr int MAX_STARS = 6, RARE_STARS = 5, MAX_SUB_OPTIONS = 4;
constexpr float STAR_GAP = 6;
constexpr int MESSAGE_LINES = 8, NEWS_LINES = 4;
constexpr Color3B GUILD_NAME_COLOR{181, 245, 150}, WORLD_NAME_COLOR{255, 247, 152};

// Rows of these types get their height from their text; the others keep the size of their layout.
// A type added here also needs a message that messageOf can return, and "text" and "bg" in its
// layout.
bool grows(int type) { return type == ChatData::USER_POST || type == ChatData::INFORMATION; }

// Nothing checks the cast at run time, so the caller must know the type from item.type.
template <class Kind>
const Kind& as(const ChatData& item) {
    return static_cast<const Kind&>(item);
}

// Only for types that pass grows: whatever is not a user post is read as a ChatInformation.
const std::string& messageOf(const ChatData& item) {
    return item.type == ChatData::USER_POST ? as<ChatDataUserPost>(item).message : as<ChatInformation>(item).message;
}

const char* firstTime(bool isFirst) { return isFirst ? "처음으로" : ""; }

const char* difficultyOf(const ChatDataTower& item) { return gui::util::getDifficultyText(DifficultyType(item.difficultyType)); }

int announcedRuneLevel() { return master::configInt(master::Config::Type::CHAT); }

// A rank that the rules don't know gives an empty text, so the sentence merely lacks its letter.
std::string rankLetter(const user::BattleCharacter& fighter) {
    const auto* const rank = rules().findProduceTotalRank(fighter.rank);
    return rank ? user::BattleCharacter::getRankCharUpper(rank->rankInitialId) : "";
}

// Thumbnails point into the item, so their callbacks hold it.

void fillTower(BuilderNode* cell, const std::shared_ptr<ChatDataTower>& item, const char* name) {
    setPlayerText(cell, "_textLabel",
                  format("%s 님이\n%s 난이도 %s의 %d층을\n클리어했습니다.", name, localized(Localized::ECHO_TEMPLE),
                         difficultyOf(*item), item->challengeQuestStageId),
                  NEWS_LINES);
    // The floor picks the picture: floor 30 loads icon_reach30f.png.
    cell->setSpriteTexture("_towerIcon", "2d/common/chat/icon_reach%df.png", item->challengeQuestStageId);
}

void fillRune(BuilderNode* cell, const std::shared_ptr<ChatDataRune>& item, const char* name) {
    const char* const rune = item->rune->master->name.c_str();
    setPlayerText(cell, "text", sentence("%s 님이\n%s을(를) +%d에\n강화했습니다.", name, rune, announcedRuneLevel()), NEWS_LINES);
    auto* const thumbnail = cell->getVariableAs<ThumbnailRune*>("_rune");
    thumbnail->setUserRune(item->rune.get());
    // A rune without sub-options counts as incomplete. The thumbnail is then given the full count
    // of four, and a long tap opens the popup by the ids of user and rune instead of with the
    // item's own rune. The flag is copied into the callback, so it stays as it was when the row
    // was filled.
    const bool isComplete = item->rune->getSubOptionCount() > 0;
    if (!isComplete) thumbnail->setSubOptionCount(MAX_SUB_OPTIONS);
    thumbnail->_tapEventCallback = [item, isComplete](ThumbnailRune*, TapCase tapCase) {
        if (tapCase != TapCase::LONG_TAP) return;
        if (isComplete)
            PopupCheckRune::show(item->rune.get());
        else
            PopupCheckRune::showWithId(item->userId, item->rune->userRuneId);
    };
}

// The plain name is written into the item's own fighter, so whatever reads that fighter later gets
// it too. The thumbnail receives a pointer to the fighter; onLongTap must therefore hold the item,
// as the lambdas of both callers do.
void showFighter(BuilderNode* cell, user::BattleCharacter& fighter, std::function<void()> onLongTap) {
    fighter.name = toPlainName(fighter.name);
    auto* const thumbnail = cell->getVariableAs<ThumbnailBattleCharacter*>("_thumbnail");
    thumbnail->setBattleCharacter(&fighter);
    thumbnail->setThumbnailTapEventCallback([onLongTap = std::move(onLongTap)](ThumbnailBattleCharacter*, TapCase tapCase) {
        if (tapCase == TapCase::LONG_TAP) onLongTap();
    });
}

void fillSRank(BuilderNode* cell, const std::shared_ptr<ChatDataProduceSRank>& item, const char* name) {
    setPlayerText(cell, "text",
                  format("%s 님이\n%s %s랭크\n수행에 성공했습니다", name, firstTime(item->firstTimeFlag),
                         rankLetter(*item->battleCharacter).c_str()),
                  NEWS_LINES);
    showFighter(cell, *item->battleCharacter, [item] {
        const int64_t fighterId = item->battleCharacter->userBattleCharacterId;
        // With a positive id the popup is opened by ids; without one it gets the fighter that came
        // with the item.
        if (fighterId > 0) return PopupBattleCharacterInfo::show(item->userId, fighterId);
        PopupBattleCharacterInfo::show(item->battleCharacter.get(), PopupBattleCharacterInfo::OWN,
                                       Chat::getInstance()->getLocalZOrder());
    });
}

void fillShared(BuilderNode* cell, const std::shared_ptr<ChatDataShareBattleCharacter>& item, const char* name) {
    setPlayerText(cell, "text", format("%s 님이\n배틀 캐릭터의 정보를 공유했습니다.", name), NEWS_LINES);
    showFighter(cell, *item->battleCharacter,
                [item] { scene::BattleCharacterDetail::pushScene(item->battleCharacter->userBattleCharacterId, item->userId); });
}

void fillRare5(BuilderNode* cell, const std::shared_ptr<ChatDataGetRare5>& item, const char* name) {
    setPlayerText(cell, "_userName", format("%s 님이", name));
    cell->setLabelText("_characterName", "%s을(를)", item->master->name.c_str());
    auto* const thumbnail = cell->getVariableAs<ThumbnailEventCharacter*>("_thumbnail");
    thumbnail->setCharacter(item->master);
    thumbnail->_tapCallback = [item](auto&&...) { scene::ProduceCharacterDetail::pushScene(item->master); };
    applyRareStar(RareStar::Type::Small, RARE_STARS, cell->getVariable("text"), cell->getVariable("_characterName"));
}

void fillEvolution(BuilderNode* cell, const std::shared_ptr<ChatDataEvolution>& item, const char* name) {
    user::ProduceCharacter& character = *item->produceCharacter;
    // The bounds keep the star count within what applyRareStar sets up: 0 becomes 1, and 8 becomes
    // 6. The result is stored in the item itself, before the thumbnail and the stars read it.
    character.rarityType = std::clamp(character.rarityType, 1, MAX_STARS);
    setPlayerText(cell, "_userName", format("%s 님이 %s", name, firstTime(item->firstTimeFlag)));
    cell->setLabelText("_characterName", "%s을(를)", character.master->name.c_str());
    auto* const thumbnail = cell->getVariableAs<ThumbnailEventCharacter*>("_thumbnail");
    thumbnail->setUserCharacter(&character);
    // A tap and a long tap do the same here. Without a positive character id neither opens
    // anything.
    thumbnail->_tapCallback = thumbnail->_longTapCallback = [item](auto&&...) {
        if (item->characterId > 0) scene::ProduceCharacterDetail::pushScene(item->characterId, item->userId);
    };
    applyRareStar(RareStar::Type::Small, character.rarityType, cell->getVariable("text"), cell->getVariable("message"));
}

// The item's type decides the cast, and the cast pointers share ownership with the list, so
// callbacks can keep an item that the list has dropped. A user post has no case and passes through
// unchanged, since fillGrowing writes its text.
void fillNews(BuilderNode* cell, const Chat::Item& item, const char* name) {
    using std::static_pointer_cast;
    switch (item->type) {
        case ChatData::TOWER: return fillTower(cell, static_pointer_cast<ChatDataTower>(item), name);
        case ChatData::RUNE: return fillRune(cell, static_pointer_cast<ChatDataRune>(item), name);
        case ChatData::PRODUCE_S_RANK: return fillSRank(cell, static_pointer_cast<ChatDataProduceSRank>(item), name);
        case ChatData::GET_RARE_5: return fillRare5(cell, static_pointer_cast<ChatDataGetRare5>(item), name);
        case ChatData::EVOLUTION: return fillEvolution(cell, static_pointer_cast<ChatDataEvolution>(item), name);
        case ChatData::SHARE_BATTLE_CHARACTER:
            return fillShared(cell, static_pointer_cast<ChatDataShareBattleCharacter>(item), name);
    }
}

}  // namespace

ChatCells::ChatCells(float width) : _width(width) {}

ChatCells::~ChatCells() = default;

// The cell is not reserved: until the caller gives it a parent, the next call for this type
// returns the same one. That lets measure borrow a cell without handing it back. The cache's
// references keep cells alive while they are outside a row, and a new one is built only when all
// of the type are in use.
BuilderNode* ChatCells::getCcbCache(int type) {
    // As size_t a negative type becomes a huge number, so one comparison covers both ends of the
    // table. It has to come before the table is read.
    if (!ASSERTED(size_t(type) < std::size(LAYOUTS)) || !LAYOUTS[type]) return nullptr;
    std::vector<RefPtr<BuilderNode>>& cache = _caches[type];
    for (const RefPtr<BuilderNode>& cell : cache)
        if (!cell->getParent()) return cell;

    BuilderNode* const cell = BuilderNode::createFromFile(format("ccbi/parts/chat/PartsChatCell%s.ccbi", LAYOUTS[type]).c_str());
    if (!ASSERTED(cell)) return nullptr;
    // The base sizes must be taken from a fresh cell, before any message is written into it. Cells
    // stay in the cache, so it is empty only for the first cell of a type.
    if (grows(type) && cache.empty()) {
        const SceneNode* const offset = cell->getVariable("offset");
        _baseSizes[type] = {cell->getContentSize(), cell->getVariable("text")->getContentSize(),
                            cell->getVariable("bg")->getContentSize(), offset ? offset->getPosition().y : 0};
    }
    cache.emplace_back(cell);
    return cell;
}

Size ChatCells::measure(Chat::Content& content) {
    // A height above zero marks a row as measured. Whoever changes the text of an item afterwards
    // has to reset cellSize, or the old height stays.
    if (content.cellSize.height > 0) return content.cellSize;
    const int type = content.item->type;
    BuilderNode* const cell = getCcbCache(type);
    // The row keeps its zero size, so the next call tries again.
    if (!cell) return {};
    if (!grows(type)) return content.cellSize = cell->getContentSize();

    const BaseSizes& base = _baseSizes[type];
    // Text and line limit must be the same as in fillGrowing, or the row would be given a height
    // that doesn't fit what it shows.
    setPlayerText(cell, "text", messageOf(*content.item), MESSAGE_LINES);
    // Only growth counts. If the layout's text is 24 high and the message takes 72, extraHeight is
    // 48 and a cell of 80 becomes 128; a message lower than 24 leaves the cell at 80.
    content.extraHeight = std::max(0.f, cell->getVariable("text")->getContentSize().height - base.text.height);
    content.backgroundSize = {base.background.width, base.background.height + content.extraHeight};
    return content.cellSize = {base.cell.width, base.cell.height + content.extraHeight};
}

// A growing row must have been measured, since its sizes are taken from the content as they are.
SceneNode* ChatCells::fill(const Chat::Content& content, SceneNode* holder) {
    if (!holder) holder = SceneNode::create();
    // The old cell leaves before a new one is sought. It is then free, and a row of the same type
    // can take it again at once instead of having another one built.
    holder->removeChildByTag(CELL_TAG);
    const ChatData& item = *content.item;
    BuilderNode* const cell = getCcbCache(item.type);
    // Without a layout the holder stays empty, but the caller still gets a node.
    if (!cell) return holder;
    holder->addChild(cell, 0, CELL_TAG);

    if (grows(item.type)) fillGrowing(cell, content);
    if (item.type == ChatData::DATE) cell->setLabelText("time", dateAndTime("%Y/%-m/%-d", item.time));
    // Items that nobody posted, such as dates, have no profile to show and are placed at half the
    // width.
    if (const auto* const poster = dynamic_cast<const ChatDataPoster*>(&item)) {
        fillNews(cell, content.item, toPlainName(poster->userName).c_str());
        activateProfileButton(*poster, cell, item.time);
    } else {
        cell->setPositionX(_width / 2);
    }
    return holder;
}

void ChatCells::fillGrowing(BuilderNode* cell, const Chat::Content& content) {
    const ChatData& item = *content.item;
    // Sizes and positions are set from the base values, not added to the present ones; otherwise a
    // cell would grow further with each use.
    cell->setContentSize(content.cellSize);
    setPlayerText(cell, "text", messageOf(item), MESSAGE_LINES);
    cell->getVariable("bg")->setContentSize(content.backgroundSize);
    if (item.type != ChatData::USER_POST) return;
    setPlayerText(cell, "name", as<ChatDataUserPost>(item).userName);
    cell->getVariable("name")->setColor(item.boardType == ChatData::GUILD ? GUILD_NAME_COLOR : WORLD_NAME_COLOR);
    // The name rises by the whole growth, starting from 0, while "offset" starts from its place in
    // the layout: with an offsetY of 30 and a growth of 48 it goes to 78.
    cell->getVariable("offsetName")->setPositionY(content.extraHeight);
    cell->getVariable("offset")->setPositionY(_baseSizes[item.type].offsetY + content.extraHeight);
}

// Avatar and plain button exclude each other, and both are switched every time because the cell
// may come from a user of the other kind. The player's own rows go to the right edge with
// animation "R", the others to the left with "L".
void ChatCells::activateProfileButton(const ChatUser& user, BuilderNode* cell, int64_t time) const {
    const bool isOwn = user.userId == player().auth.userId;
    const bool hasIcon = user.iconType != 0;
    showMembers(cell, hasIcon, {"avator"});
    showMembers(cell, !hasIcon, {"btnProfile"});
    if (hasIcon) {
        auto* const avatar = cell->getVariableAs<ThumbnailUserAvatar*>("avator");
        avatar->setUserId(user.userId);
        avatar->setBattleCharacterId(user.iconId);
    } else {
        cell->getVariableAs<Control*>("btnProfile")->setEnabled(!isOwn);
        // The handler copies the id and so doesn't depend on the item's lifetime.
        cell->setHandler("btnProfile", [userId = user.userId] { PopupUtil::showProfile(userId); });
    }
    cell->runAnimation(isOwn ? "R" : "L");
    cell->setPositionX(isOwn ? _width : 0);

    // A time of 0 or less means that there is none to show; the label is still written, but
    // hidden.
    showMembers(cell, time > 0, {"time"});
    cell->setLabelText("time", dateAndTime("%H:%M", time));
}

std::string ChatCells::getTickerText(const ChatData& item) {
    const auto* const poster = dynamic_cast<const ChatDataPoster*>(&item);
    const std::string plainName = poster ? toPlainName(poster->userName) : "";
    // Points into plainName, which has to live until the text is built.
    const char* const name = plainName.c_str();
    switch (item.type) {
        case ChatData::USER_POST: return "[" + plainName + "]" + messageOf(item);
        // Quiet information yields an empty text, which ChatTicker::push drops, so it appears in
        // the list only.
        case ChatData::INFORMATION: return as<parameter::ChatInformation>(item).isQuiet ? "" : messageOf(item);
        case ChatData::TOWER: {
            const auto& tower = as<ChatDataTower>(item);
            return format("%s 님이 %s의 난이도 %s%d층을 클리어했습니다.", name, localized(Localized::ECHO_TEMPLE),
                          difficultyOf(tower), tower.challengeQuestStageId);
        }
        case ChatData::RUNE:
            return sentence("%s 님이 %s을 +%d에 강화했습니다.", name, as<ChatDataRune>(item).rune->master->name.c_str(),
                            announcedRuneLevel());
        case ChatData::PRODUCE_S_RANK: {
            const auto& run = as<ChatDataProduceSRank>(item);
            return format("%s 님이 %s %s랭크 수행에 성공했습니다.", name, firstTime(run.firstTimeFlag),
                          rankLetter(*run.battleCharacter).c_str());
        }
        case ChatData::GET_RARE_5: {
            const master::Character& character = *as<ChatDataGetRare5>(item).master;
            return sentence("%s 님이 %s의 ★%d를 획득했습니다.", name, character.name.c_str(), int(character.rarityType));
        }
        case ChatData::EVOLUTION: {
            const auto& evolution = as<ChatDataEvolution>(item);
            return format("%s 님이 %s %s의 ★%d 상한 해방을 완료했습니다.", name, firstTime(evolution.firstTimeFlag),
                          evolution.produceCharacter->master->name.c_str(), evolution.produceCharacter->rarityType);
        }
        case ChatData::SHARE_BATTLE_CHARACTER: return format("%s 님이 배틀 캐릭터의 정보를 공유했습니다.", name);
    }
    return "";
}

void applyRareStar(RareStar::Type type, int count, SceneNode* textNode, SceneNode* nameNode) {
    auto* stars = static_cast<RareStar*>(textNode->getChildByTag(STAR_TAG));
    // The stars stay on the text node and are found by their tag, so a reused cell gets a new
    // count and not a second row of stars.
    if (!stars) {
        stars = RareStar::create(type);
        textNode->addChild(stars, 0, STAR_TAG);
    }
    stars->setup(count, MAX_STARS);
    // The stars lie in a row of their own, around the node's origin.
    const float width = (*stars->getChildren().begin())->getContentSize().width;
    // Half the width moves the left end of the row to the origin. Stars 60 wide are put at 30 and
    // reach from 0 to 60, and the name starts at 66, after the gap.
    stars->setPositionX(width / 2);
    nameNode->setPositionX(width + STAR_GAP);
}

}  // namespace talvek::parts
