/*
 * Dresses the quest and arena buttons when their layouts load. bind() ties the badge place and the
 * press handler for both; then the quest button shows the furthest area, and the arena button
 * shows its open or masked look with the player's title emblem. setChampionsipButton() works on
 * top of that result: it reads the mask's visibility to tell whether the arena is open, so it must
 * come after loading.
 */
#include "app/parts/home/HomeBattleButtons.h"

#include <algorithm>

#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/Pvp.h"
#include "app/parts/pvp/PvpEmblem.h"
#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace master = parameter::master;

namespace {

constexpr int FIRST_AREA = 101;
constexpr float RANK_EMBLEM_Y = 40;

// Takes the highest id among the normal areas of the player's stages. Other area types are passed
// over, and a player without stages gets FIRST_AREA.
int furthestArea() {
    int furthest = FIRST_AREA;
    for (const auto& stage : player().questStages) {
        const master::QuestArea* const area = rules().findQuestArea(stage->questAreaId);
        if (area && area->areaType == master::QuestArea::Type::NORMAL) furthest = std::max(furthest, area->questAreaId);
    }
    return furthest;
}

// Layouts that the tables name may not have reached the device yet.
BuilderNode* loadIfThere(const std::string& path) {
    return FileUtils::fileExists(path) ? BuilderNode::createFromFile(path.c_str()) : nullptr;
}

}  // namespace

void HomeBattleButton::bind(const char* button) {
    _badge.attach(getVariable("_badgeNode"));
    // The button's own action runs first, then the badge's callback is told.
    setHandler(button, [this] {
        call(_buttonCallback);
        _badge.tellPressed();
    });
}

void HomeQuestBtn::onNodeLoaded(SceneNode*, NodeLoader*) {
    bind("_buttonQuest");
    BuilderNode* const area = loadIfThere(format("ccbi/parts/quest/animation/AnimationArea%03d.ccbi", furthestArea()));
    // Without the file the icon that the layout came with stays, as the holder is cleared only
    // after this check.
    if (!area) return;
    SceneNode* const holder = getVariable("_ccbNodeIcon");
    holder->removeAllChildren();
    holder->addChild(area);
    area->runAnimation("anim");
}

void HomePvpBtn::onNodeLoaded(SceneNode*, NodeLoader*) {
    bind("_buttonPvp");
    const bool isReleased = player().isReleasedPvp();
    showMembers(this, isReleased, {"_buttonPvp"});
    showMembers(this, !isReleased, {"_nodePvpMask", "_spritePvpBtn"});
    showMembers(this, isReleased && parameter::user::Pvp::canBattleRival(), {"_nodePvpRewardBadge"});
    setSpriteTexture("_spritePvpText", "2d/home/battle/home_text_btn_arena%s.png", isReleased ? "" : "_inactive");

    const parameter::user::UserState& state = player().state;
    const auto* const record = player().getUserPvpRate();
    // The arena tells them when he visits it, unless it counts the week.
    const bool isTold = state.pvpRate > 0 || state.pvpRank > 0;
    // The state counts as soon as its rate or rank is above 0. With both at 0, a record with a
    // rate of 1200 gives 1200; without a record the rate stays 0.
    const int32_t rate = isTold || !record ? state.pvpRate : record->pvpRate;
    const master::PvpTitle* const title = rules().findPvpTitleCurrent(rate, state.pvpRank);
    PvpEmblem* const emblem = title ? PvpEmblem::createFromFile(title->pvpTitleCcbiPathL.c_str()) : nullptr;
    if (!emblem) return;
    emblem->setRarity(title->starCount);
    getVariable("_nodeIcon")->addChild(emblem);
}

void HomePvpBtn::setChampionsipButton() {
    // onNodeLoaded() shows the mask only while the arena is closed to the player. Then just the
    // inactive picture changes, with no effect and no rank emblem.
    if (getVariable("_nodePvpMask")->isVisible())
        return setSpriteTexture("_spritePvpBtn", "2d/eventBase/championship/home_btn_championship_inactive.png");
    setSpriteTexture("_spritePvpText", "2d/eventBase/championship/home_text_btn_championship.png");
    // The place is a child of the button, so the effect bounces with it.
    getVariable("_eventNode")->addChild(createFromFile("ccbi/parts/eventBase/championship/animation/homeBtnEff.ccbi"));

    const parameter::ChampionshipInfo* const info = parameter::EventManager::getInstance()->getActiveChampionship();
    const master::PvpEventRank* const rank = info ? rules().findPvpEventRank(info->event->eventId, info->battlePoint) : nullptr;
    BuilderNode* const emblem = rank ? loadIfThere(rank->getRankIcon(true)) : nullptr;
    if (!emblem) return;
    SceneNode* const holder = getVariable("_nodeIcon");
    // Cleared only once the new emblem exists, so a missing rank or layout leaves the arena's
    // title emblem in place.
    holder->removeAllChildren();
    holder->addChild(emblem);
    emblem->setPositionY(RANK_EMBLEM_Y);
}

}  // namespace talvek::parts
