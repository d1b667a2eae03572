/*
 * Shows how a run stands at the end of a section: a row for each section, the main character, and
 * a total. The rows are filled first, because filling them gathers the sum of the earlier sections
 * and the score of the current one, which the two counters then run up together. While they count,
 * a tap or the decide button just brings them to their end. The next press of that button leaves,
 * either to complete the run or to start the following section.
 */
#include "app/parts/produce/reward/ProduceSectionClear.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/ButtonDecide.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/cell/TapListener.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/produce/hub/ProduceHomeCharacterDetail.h"
#include "app/parts/produce/menu/ProduceMenuContainer.h"
#include "app/scene/produce/ProduceSceneManager.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "lib/StringUtil.h"

namespace talvek::parts {

namespace {

// A section of 1250 points counts for 2.5 seconds.
constexpr float POINTS_A_SECOND = 500;

// A win on an important battle turn lets the run go on, unless the last turn has been reached.
// Without a win, that turn ends it.
bool isRunOver() {
    const parameter::ProduceProgress& progress = thisRun::progress();
    const bool hasWon = thisRun::tournament().lastBattleResult.resultType == BattleResultType::WIN;
    return progress.turn >= parameter::ProduceProgress::LAST_TURN || (!hasWon && progress.isImportantBattleTurn());
}

}  // namespace

bool ProduceSectionClear::init() {
    if (!BuilderPart::init("ccbi/parts/produce/ProduceSectionClear.ccbi")) return false;
    for (int section = 1; section <= parameter::ProduceCondition::SECTION_COUNT; ++section) showSection(section);
    layout()->setLabelText("_scoreLabel", "%d", _scoreBefore);
    showCharacter();

    auto* const next = layout()->getVariableAs<ButtonDecide*>("_decideBtn");
    next->setTextSprite("2d/common/09_text/btn/common_text_btn_next_l.png");
    next->decideCallback = [this] { decide(); };
    auto* const home = layout()->getVariableAs<ButtonReturn*>("_returnBtn");
    home->setTextSprite("2d/home/manga_text_btn_home.png");
    home->returnCallback = ProduceMenuContainer::askToSuspend;

    addScreenTapListener(this, [this] { finishCounting(); });

    startAnimation();
    Chat::getInstance()->setVisible(true);
    return true;
}

// Works by the section's place beside the current one. With scores of 300 and 200 and section 2
// current, section 1 adds 300 to _scoreBefore, section 2 puts 200 in _sectionScore, and later ones
// stay masked.
void ProduceSectionClear::showSection(int section) {
    const parameter::ProduceProgress& progress = thisRun::progress();
    const auto member = [section](const char* part) { return format("_section%d%s", section, part); };
    layout()->setSpriteTexture(member("Bg").c_str(),
                               "2d/animation/produce/sectionAnim/produce_section_anim_text_headline_base%02d.png",
                               progress.produceId);
    auto* const scoreLabel = layout()->getVariableAs<Label*>(member("Exp").c_str());
    if (section > progress.getSectionId()) {
        layout()->setLabelText(member("Title").c_str(), "????????");
        return scoreLabel->setString("-");
    }
    const auto* const row = rules().findProduceSection(progress.produceId, section, progress.routeId);
    layout()->setLabelText(member("Title").c_str(), row ? row->sectionTitle : "");
    const int score = thisRun::condition().getSectionScore(section);
    if (section < progress.getSectionId()) {
        _scoreBefore += score;
        return scoreLabel->setString(StringUtil::toStringWithComma(score));
    }
    // Reached for the current section alone. startAnimation uses _sectionCounter without a check,
    // so the current section must be among those that init goes through.
    _sectionScore = score;
    scoreLabel->setString("0");
    _sectionCounter = std::make_unique<AnimationTurnNumber>(scoreLabel);
}

void ProduceSectionClear::showCharacter() {
    const auto& fighter = thisRun::characters().mainBattleCharacter;
    layout()->setLabelText("_name", fighter.master->name);
    layout()->setSpriteTexture("_icon", gui::util::getElementIconPath(fighter.master));
    layout()->getVariableAs<ProduceHomeCharacterDetail*>("_characterDetail")->setup(&fighter);
}

void ProduceSectionClear::startAnimation() {
    // Both counters get the same time, so they end together. The absolute value keeps that time
    // positive for a negative score: -250 takes half a second.
    const float seconds = std::abs(float(_sectionScore) / POINTS_A_SECOND);
    _totalCounter = std::make_unique<AnimationTurnNumber>(layout()->getVariableAs<Label*>("_scoreLabel"));
    // The total's callback is what clears _isCounting, for the section's counter too.
    _totalCounter->_finishCallback = [this] { _isCounting = false; };
    _sectionCounter->start(0, _sectionScore, seconds);
    _totalCounter->start(_scoreBefore, _scoreBefore + _sectionScore, seconds);
    _isCounting = true;
}

void ProduceSectionClear::finishCounting() {
    if (!_isCounting) return;
    _totalCounter->finish();
    _sectionCounter->finish();
}

void ProduceSectionClear::decide() {
    if (_isCounting) return finishCounting();
    // The flag's old value is tested, so repeated presses ask the scene manager just once.
    if (std::exchange(_isDecided, true)) return;
    isRunOver() ? scene::ProduceSceneManager::getInstance()->completeProduce()
                : scene::ProduceSceneManager::getInstance()->startSection();
}

}  // namespace talvek::parts
