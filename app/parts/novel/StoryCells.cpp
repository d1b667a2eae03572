/*
 * Builds the rows of the story lists: one for an event with its banner, and one that shows either
 * a chapter or a single story. Each init loads the layout and hooks up the tap, and a setter then
 * fills in the row. Every setter of a record passes through show, which puts the row back to a
 * known state before anything special is added. A story's title and script path stay in the row,
 * so whoever handles the tap can read them from there.
 */
#include "app/parts/novel/StoryCells.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/cell/TapListener.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "lib/Audio.h"
#include "lib/TimeText.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
using parameter::user::NovelPartType;

constexpr Size BANNER_SIZE{294, 68};
constexpr float TITLE_WIDTH = 200;

// The lambda holds a reference, not a copy. The callback must therefore be a member of the cell
// itself, which also lets the owner assign it after init. An empty callback makes the tap silent
// as well.
void bindTap(SceneNode* cell, const std::function<void()>& callback) {
    addTapListener(cell, [&callback](Touch*) {
        if (!callback) return;
        Audio::getInstance()->playSE("se_1001");
        call(callback);
    });
}

// Title and script.
std::pair<std::string, std::string> describe(const master::QuestStage& stage, NovelPartType part) {
    // The suffixes tell two stories of one stage apart, so they appear only when both titles
    // exist. With the titles "A" and "B" the rows read "A(전)" and "B(후)"; with "B" empty the first
    // is plain "A".
    switch (part) {
        case NovelPartType::PROLOGUE: return {"프롤로그", stage.getPrologueNovelScriptPath()};
        case NovelPartType::BEFORE_BATTLE:
            return {stage.beforeNovelTitle + (stage.afterNovelTitle.empty() ? "" : "(전)"), stage.getPreNovelScriptPath()};
        case NovelPartType::AFTER_BATTLE:
            return {stage.afterNovelTitle + (stage.beforeNovelTitle.empty() ? "" : "(후)"), stage.getPostNovelScriptPath()};
        case NovelPartType::EPILOGUE: return {"에필로그", stage.getEpilogueNovelScriptPath()};
    }
    // Reached only by a value outside the four cases; title and path are then both empty.
    return {};
}

}  // namespace

// --- Events.

bool CellStoryEventBanner::init() {
    if (!BuilderPart::init("ccbi/parts/cell/CellStoryEventBanner.ccbi")) return false;
    bindTap(this, _tapCallback);
    return true;
}

void CellStoryEventBanner::setParameter(const master::Event* event) {
    layout()->setLabelText("_termsLabel", dateAndTime("%Y년%-m월%-d일", event->eventStartDatetime) +
                                              dateAndTime("〜%Y년%-m월%-d일", event->eventEndDatetime));
    SceneNode* const locator = layout()->getVariable("_bannerLocator");
    // Clears the earlier picture first, so a cell that is filled again shows no old banner when
    // the new event has none.
    locator->removeAllChildren();
    const auto rows = rules().findEventBannersByEventId(event->eventId);
    // Of several banner rows for one event the last one counts.
    const master::Banner* const banner = rows.empty() ? nullptr : rules().findBanner(rows.back()->bannerId);
    Sprite* const picture = banner ? Sprite::create(banner->bannerImagePath) : nullptr;
    if (!picture) return;
    // Each axis is scaled on its own, so the picture fills 294 by 68 whatever its proportions. One
    // of 588 by 68 gets 0.5 across and 1 down.
    picture->setScaleX(BANNER_SIZE.width / picture->getContentSize().width);
    picture->setScaleY(BANNER_SIZE.height / picture->getContentSize().height);
    locator->addChild(picture);
}

// --- Chapters and stories.

bool CellStoryRecord::init() {
    if (!BuilderPart::init("ccbi/parts/cell/CellStoryRecord.ccbi")) return false;
    bindTap(this, _tapCallback);
    return true;
}

void CellStoryRecord::show(const std::string& text, bool isStory) {
    gui::util::setFittingText(layout(), "_titleLabel", text, TITLE_WIDTH);
    // The play mark belongs to stories only. The icon is hidden and the lock opened each time, so
    // callers must show an icon or set a lock after this call.
    showMembers(layout(), isStory, {"_playNode"});
    showMembers(layout(), false, {"_areaIcon"});
    setLocked(false);
}

void CellStoryRecord::setParameter(const master::QuestArea* chapter) {
    const bool isNumbered = chapter->areaType == master::QuestArea::Type::NORMAL;
    show((isNumbered ? format("제%d장  ", gui::util::getAreaId(chapter->questAreaId)) : "") + chapter->areaName, false);
    // Event chapters keep the icon hidden, as show left it.
    if (chapter->areaType == master::QuestArea::Type::EVENT) return;
    layout()->setSpriteTexture("_areaIcon", chapter->getStoryViewerIconPath());
    showMembers(layout(), true, {"_areaIcon"});
}

void CellStoryRecord::setPrologueAreaState() { show("프롤로그", false); }

void CellStoryRecord::setParameter(const Story& story) {
    const master::QuestStage& stage = *story->first;
    // The stored title carries no episode number; that is added to the label alone.
    std::tie(_title, _scriptPath) = describe(stage, story->second);
    const master::QuestArea* const area = rules().findQuestArea(stage.questAreaId);
    // The area may be missing, in which case the title stands without a number. In a normal area,
    // stage 3 with the title "A" reads "제3화  A".
    const bool isNumbered = area && area->areaType == master::QuestArea::Type::NORMAL;
    show(isNumbered ? format("제%d화  %s", stage.stageId, _title.c_str()) : _title, true);
}

void CellStoryRecord::setPrologueStageState(const std::string& scriptPath, const std::string& title) {
    _scriptPath = scriptPath;
    _title = title;
    show(title, true);
}

void CellStoryRecord::setLocked(bool isLocked) {
    // Lock and arrow share one condition, so exactly one of them is switched on.
    showMembers(layout(), isLocked, {"_lockNode"});
    showMembers(layout(), !isLocked, {"_arrowSprite"});
}

}  // namespace talvek::parts
