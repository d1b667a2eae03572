/*
 * Puts one opposing party on a card that can be chosen, and plays the choice. The setters write to
 * the card or to the nested plate in _cell, and the leader, member, rank and difficulty values are
 * also kept for the getters. As _cell is fetched when the layout has loaded, the setters for those
 * values must come after that. A tap goes through confirm(), which may ask first, to
 * runOutAnimation(), and that reports the start and later the end through the two callbacks.
 */
#include "app/parts/novel/BattleDifficultyThumbnail.h"

#include <iterator>
#include <utility>

#include "app/AppData.h"
#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "engine/widget/Control.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

using parameter::DifficultyType;
using parameter::master::Rank;

namespace {

// The flag counts as true when nothing is stored, so the question appears until it has been set to
// false.
constexpr auto KEY_CONFIRM_ENEMY = "KEY_PRODUCE_CONFIRM_ENEMY_POPUP_FLAG";
// From rank 1.
constexpr const char* RANK_NAMES[] = {"g", "f", "e", "d", "c", "b", "a", "s", "ss"};
// The index is the number of the DifficultyType, and 0 has no name.
constexpr const char* DIFFICULTY_NAMES[] = {"", "Normal", "Hard", "Super Hard"};
// Each of them gets the points.
constexpr int KINDS_OF_EXPERIENCE = 4;

}  // namespace

// --- The plate

BattleDifficultyThumbnailCell* BattleDifficultyThumbnailCell::createFromCCB() {
    return dynamic_cast<BattleDifficultyThumbnailCell*>(
        createFromFile("ccbi/parts/novel/animation/BattleDifficultyThumbnailCell.ccbi"));
}

void BattleDifficultyThumbnailCell::onNodeLoaded(SceneNode*, NodeLoader*) {
    // Its timeline's one call, "actionCallback:".
    _callFuncCallback = [](SceneNode*) { Audio::getInstance()->playSE("se_3037"); };
}

void BattleDifficultyThumbnailCell::setRank(Rank rank) {
    setRankBg(rank);
    setRankSprite(rank);
}

// S and SS get the rainbow, A the red one, and all other ranks the blue one.
void BattleDifficultyThumbnailCell::setRankBg(Rank rank) {
    const char* const color = rank == Rank::S || rank == Rank::SS ? "rainbow" : rank == Rank::A ? "red" : "blue";
    setSpriteTexture("_spriteRankBg", "2d/novel/battleDiffuculty/common_thumbnail_battlecharacter_reverse_%s.png", color);
}

void BattleDifficultyThumbnailCell::setRankSprite(Rank rank) {
    // Rank 1 gives index 0, "g", and rank 9 gives 8, "ss". Rank 0 wraps round to a huge number, so
    // the one check below catches both ends. The rank's picture then stays as it was.
    const size_t index = size_t(rank) - 1;
    if (!ASSERTED(index < std::size(RANK_NAMES))) return;
    setSpriteTexture("_spriteRank", "2d/novel/battleDiffuculty/produce_select_battleDiffuculty_rank_%s.png", RANK_NAMES[index]);
}

void BattleDifficultyThumbnailCell::setDifficultyType(DifficultyType type) {
    // A number beyond the table clears the label instead of reading past the end.
    setLabelText("_labelRank", std::string(size_t(type) < std::size(DIFFICULTY_NAMES) ? DIFFICULTY_NAMES[size_t(type)] : ""));
}

void BattleDifficultyThumbnailCell::setEnemyCount(int count) { setLabelText("_labelEnemyCount", "대전 인원 : %d명", count); }

// --- The card

void BattleDifficultyThumbnail::onNodeLoaded(SceneNode*, NodeLoader*) {
    _cell = getVariableAs<BattleDifficultyThumbnailCell*>("_partsBattleDifficultyThumbnailCell");
    (void)ASSERTED(_cell);
    // Both marks start hidden. setSeed(), setIsRecommend() and setBadge() bring them out.
    showMembers(this, false, {"_seedNode", "_nodeRecommend"});
    setHandler("_buttonThumbnail", [this] { confirm(); });
}

void BattleDifficultyThumbnail::setProduceEnemyLeaderCharacter(const Leader* leader) {
    if (!ASSERTED(leader)) return;
    // There may be no config for this combination. The empty path then keeps the font the label
    // already has.
    const auto* const config =
        rules().findProduceEnemyConfigByKey(leader->produceId, leader->battleType, leader->routeId, leader->enemyDifficultyType);
    const int lowest = thisRun::whole().getLowestNextMatchExperiencePoint(leader);
    // The lowest gain is that of one kind, so 30 points show as "120~".
    setPoint(KINDS_OF_EXPERIENCE * lowest, config ? config->experienceFontPath : "");
    // Only the pointer is kept, so the leader's record must outlive the card.
    _enemyLeader = leader;
    _difficultyType = leader->enemyDifficultyType;
    _cell->setDifficultyType(_difficultyType);
}

void BattleDifficultyThumbnail::setProduceEnemyCharacterIdList(const std::vector<int>& ids) {
    _enemyCharacterIds = ids;
    _cell->setEnemyCount(int(ids.size()));
}

void BattleDifficultyThumbnail::setAverageRank(Rank rank) {
    _cell->setRank(rank);
    _averageRank = rank;
}

void BattleDifficultyThumbnail::setPoint(int points, const std::string& fontPath) {
    // Despite its name this member is a label, which is why a bitmap font can be set on it.
    auto* const label = getVariableAs<Label*>("_spritePoint");
    if (label && !fontPath.empty()) label->setBitmapFont(fontPath);
    setLabelText("_spritePoint", "%d~", points);
}

void BattleDifficultyThumbnail::setIsRecommend() { showMembers(this, true, {"_nodeRecommend"}); }

void BattleDifficultyThumbnail::setBadge(const std::string& imagePath) {
    setSpriteTexture("_recommendIcon", imagePath);
    setIsRecommend();
}

void BattleDifficultyThumbnail::setSeed() { showMembers(this, true, {"_seedNode"}); }

// The mark's visibility is itself the state. No flag is kept beside it, so hiding the node also
// makes this false.
bool BattleDifficultyThumbnail::isSeed() const {
    const SceneNode* const mark = getVariable("_seedNode");
    return mark && mark->isVisible();
}

void BattleDifficultyThumbnail::buttonEnable(bool enabled) {
    if (auto* const button = getVariableAs<Control*>("_buttonThumbnail")) button->setEnabled(enabled);
}

void BattleDifficultyThumbnail::confirm() {
    if (!AppData::getUserKVS()->getBoolForKey(KEY_CONFIRM_ENEMY, true)) return runOutAnimation();
    // The question names the rank from setAverageRank(), which therefore has to be set before the
    // card can be tapped.
    const std::string question =
        format("적군의 평균의 강함 정도는 %s입니다.\n괜찮습니까?", gui::util::getRankStringByRank(_averageRank));
    // The answer comes after this function has returned, so the card's part is tied to the card's
    // life. Closing the popup stands outside that guard.
    PopupUtil::showYesNoPopup("확인", question, [choose = whileAlive(this, [this] { runOutAnimation(); })](PopupFrame* popup) {
        choose();
        popup->close();
    });
}

void BattleDifficultyThumbnail::runOutAnimation() {
    // The owner hears of the choice before the animation begins.
    call(_selectStartCallback);
    _cell->runAnimation("outIn");
    // The callback is taken out of its member before it is called, so it fires once for each time
    // it is set, and it may set a new one itself.
    _cell->_animationCompletedCallback = [this](const std::string&) { call(std::exchange(_outFinishedCallback, nullptr), this); };
}

}  // namespace talvek::parts
