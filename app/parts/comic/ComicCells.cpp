/*
 * Fills the cells that stand for comics. Each cell listens for touches itself and notes whether
 * the last one ended on it, which the list asks later through isSelected. A refresh puts the
 * player's record and the master data into the named members of the layout, and a comic that can
 * be read ends in showReward. The comic or parameter has to be set before refresh, which otherwise
 * stops at its assertion.
 */
#include "app/parts/comic/ComicCells.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "engine/event/EventDispatcher.h"
#include "engine/event/Touch.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/TimeText.h"
#include "lib/UnixTime.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace master = parameter::master;
namespace user = parameter::user;

namespace {

// Null without gems.
const master::Reward* findGems(int64_t rewardGroupId) {
    // The first gem reward of the group wins; rewards of other types are passed over.
    for (const master::Reward* const reward : rules().findRewards(rewardGroupId))
        if (reward->giftType == master::GiftType::FREE_GEM) return reward;
    return nullptr;
}

}  // namespace

std::string comicReleaseNotice(int64_t startDatetime) { return dateAndTime("%-m월%-d일\n서비스 예정!", startDatetime); }

bool CellComic::init() {
    if (!BuilderNode::init()) return false;
    TouchListener* const listener = TouchListener::create();
    listener->onTouchBegan = [this](Touch* touch, Event*) {
        // Cleared before the test, so a touch that begins elsewhere wipes the mark of an earlier
        // tap. Otherwise two cells of a row could both count as selected.
        _isSelected = false;
        return _canBeSelected && worldBox().contains(touch->location());
    };
    // A finger that slides off the cell before it lifts leaves the cell unselected.
    listener->onTouchEnded = [this](Touch* touch, Event*) { _isSelected = worldBox().contains(touch->location()); };
    Engine::getInstance()->dispatcher()->add(listener, this);
    return true;
}

void CellComic::showReward(const user::Comic& comic) {
    // A reward already received counts the same as none at all.
    const master::Reward* const gems = comic.rewardReceivedFlag ? nullptr : findGems(comic.master->rewardGroupId);
    showMembers(this, gems, {"_rewardNode"});
    // Both callers set "_newBadge" before they come here, so the badge still shows this time and
    // goes at the next refresh.
    if (!gems) return player().readComic(&comic);
    setSpriteTexture("_rewardIcon", gems->getImagePath());
    setLabelText("_rewardCountLabel", "x%d", gems->count);
}

// --- Episodes

CellComicCover* CellComicCover::create() {
    return dynamic_cast<CellComicCover*>(createFromFile("ccbi/parts/comic/CellComicCover.ccbi"));
}

void CellComicCover::refresh() {
    _isSelected = false;
    if (!ASSERTED(_comic)) return;
    const master::Comic& episode = *_comic->master;
    // Zero or less means that the start has come, so an episode is out from that very second.
    const bool isReleased = UnixTime::getInstance()->getRemainingSecondsFrom(episode.startDatetime) <= 0;
    // The cover of a coming episode turns touches away in onTouchBegan and so can't be opened.
    _canBeSelected = isReleased;
    showMembers(this, isReleased, {"_normalNode"});
    showMembers(this, !isReleased, {"_commingSoonNode"});
    showMembers(this, isReleased && !_comic->readFlag, {"_newBadge"});
    setLabelText("_numberingLabel", "제%d화", episode.storyNo);
    // Leaves before showReward, which could otherwise mark an episode as read that isn't out yet.
    if (!isReleased) return setLabelText("_noticeLabel", comicReleaseNotice(episode.startDatetime));
    setSpriteTexture("_coverSprite", episode.titleImagePath);
    showReward(*_comic);
}

// --- Characters

CellCharacterComicParameter::CellCharacterComicParameter(const master::CharacterGroup* group, bool unlocked)
    : group(group), unlocked(unlocked) {
    // A comic without a record goes in as null, so the places match those in comicIds.
    for (const int id : group->comicIds) comics.push_back(player().findComic(id));
}

CellCharacterComic* CellCharacterComic::create() {
    return dynamic_cast<CellCharacterComic*>(createFromFile("ccbi/parts/comic/CellCharacterComic.ccbi"));
}

void CellCharacterComic::refresh() {
    const user::Comic* const comic = getComic();
    if (!ASSERTED(comic)) return;
    setSpriteTexture("_thumbnailSprite", _parameter->group->comicThumbnailImagePath);
    setLabelText("_nameLabel", _parameter->group->nickname);
    showMembers(this, !_parameter->unlocked, {"_lockNode"});
    // A locked character gets no badge, even if its comic is unread.
    showMembers(this, _parameter->unlocked && !comic->readFlag, {"_newBadge"});
    showReward(*comic);
}

}  // namespace talvek::parts
