/*
 * Guides the choice of an enemy party from three cards to the final tap. Callbacks of the cards
 * and the ends of the layout's animations drive it: a started selection brings up `_buttonScreen`,
 * its end calls `showChosen`, the end of "outIn" lets the tap count, and the end of "outOut"
 * passes the card to `_decidedCallback`. `_state` makes sure that taps at other times do nothing.
 */
#include "app/parts/novel/BattleDifficultyBase.h"

#include "app/gui/GuiUtil.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/cc/LabelUtil.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::DifficultyType;
using parameter::master::Rank;

namespace {

constexpr float SOUND_DELAY = 0.5f;

}  // namespace

bool BattleDifficultyBase::init() {
    if (!BuilderPart::init("ccbi/parts/novel/animation/BattleDifficultyBase.ccbi")) return false;
    layout()->_animationCompletedCallback = [this](const std::string& name) { handleAnimCallback(name); };
    for (size_t i = 0; i < _thumbnails.size(); ++i) {
        Card* const card = _thumbnails[i] =
            layout()->getVariableAs<Card*>(format("_partsBattleDifficultyThumbnail%zu", i).c_str());
        // A layout without one of the three cards fails here, so the other methods use
        // `_thumbnails` without looking for null.
        if (!ASSERTED(card)) return false;
        card->_selectStartCallback = [this] { beginChoice(); };
        card->_outFinishedCallback = [this](Card* chosen) { showChosen(chosen); };
    }
    // Stays hidden until a card is chosen, as the taps belong to the cards before that.
    showMembers(layout(), false, {"_buttonScreen"});
    setHandler("_buttonScreen", [this] { tapScreen(); });
    return true;
}

// --- What there is to choose from

BattleDifficultyBase::Card* BattleDifficultyBase::cardOf(DifficultyType type) const {
    // Difficulties count from 1, so type 1 is card 0. Type 0 wraps round to a huge index and fails
    // the check below, just as type 4 does.
    const size_t index = size_t(type) - 1;
    return ASSERTED(index < _thumbnails.size()) ? _thumbnails[index] : nullptr;
}

void BattleDifficultyBase::setBattleDifficulty(const Card::Leader* leader, const std::vector<int>& enemyCharacterIds,
                                               Rank averageRank) {
    // Without a leader the difficulty is unknown, and no card is changed.
    Card* const card = ASSERTED(leader) ? cardOf(leader->enemyDifficultyType) : nullptr;
    if (!card) return;
    card->setProduceEnemyLeaderCharacter(leader);
    card->setProduceEnemyCharacterIdList(enemyCharacterIds);
    card->setAverageRank(averageRank);
}

void BattleDifficultyBase::setUserAverageRank(Rank rank) {
    auto* const label = layout()->getVariableAs<Label*>("_labelInfo");
    if (!ASSERTED(label)) return;
    const std::string line =
        format("<red:아군의 평균의 강함 정도는><yellow:%s><red:입니다.>", gui::util::getRankStringByRank(rank));
    LabelUtil::setColoringStringDirect(label, line, Color3B::BLACK);
}

void BattleDifficultyBase::setSeed(DifficultyType type) {
    if (Card* const card = cardOf(type)) card->setSeed();
}

void BattleDifficultyBase::setRecommend(DifficultyType type) {
    if (Card* const card = cardOf(type)) card->setIsRecommend();
}

void BattleDifficultyBase::setProduceEnemyDifficultyBadge(const parameter::master::ProduceEnemyDifficultyBadge* badge) {
    if (!ASSERTED(badge)) return;
    if (!badge->descriptionImagePath.empty())
        layout()->getVariable("_bannerNode")->addChild(Sprite::create(badge->descriptionImagePath));
    // In the order of the cards: the image for difficulty 1 goes to card 0. An empty path leaves
    // its card without a badge.
    const std::string images[] = {badge->difficulty1BadgeImagePath, badge->difficulty2BadgeImagePath,
                                  badge->difficulty3BadgeImagePath};
    for (size_t i = 0; i < _thumbnails.size(); ++i)
        if (!images[i].empty()) _thumbnails[i]->setBadge(images[i]);
}

// --- The choice

void BattleDifficultyBase::beginChoice() {
    // The sound waits half a second, but the screen's button appears at once. Taps in that time
    // are dropped, because the state is still `Choosing`.
    runAction(Sequence::create({Delay::create(SOUND_DELAY), Call::create([] { Audio::getInstance()->playSE("se_3038"); })}));
    showMembers(layout(), true, {"_buttonScreen"});
}

void BattleDifficultyBase::showChosen(Card* card) {
    // Remembered until "outOut" has ended, when the owner is told.
    _selectedThumbnail = card;
    // The plate repeats the values of the chosen card. If it cannot be made, the sequence still
    // goes on.
    if (auto* const plate = BattleDifficultyThumbnailCell::createFromCCB()) {
        layout()->getVariable("_nodeSelected")->addChild(plate);
        plate->setRank(card->getAverageRank());
        plate->setDifficultyType(card->getDifficultyType());
        plate->setEnemyCount(int(card->getEnemyCharacterIds().size()));
    }
    _state = State::Showing;
    layout()->runAnimation("outIn");
}

void BattleDifficultyBase::handleAnimCallback(const std::string& name) {
    // Other names are ignored. "outLoop" runs while the player is awaited, and only from here on
    // does `tapScreen` react.
    if (name == "outIn") {
        _state = State::AwaitingTap;
        layout()->runAnimation("outLoop");
    } else if (name == "outOut") {
        // The owner may remove this object within the callback; the reference keeps it alive until
        // the call has returned.
        const RefPtr<BattleDifficultyBase> kept(this);
        call(_decidedCallback, _selectedThumbnail);
    }
}

void BattleDifficultyBase::tapScreen() {
    if (_state != State::AwaitingTap) return;
    // Set before the animation starts, so a second tap during "outOut" neither restarts it nor
    // leads to a second decision.
    _state = State::Closing;
    layout()->runAnimation("outOut");
}

}  // namespace talvek::parts
