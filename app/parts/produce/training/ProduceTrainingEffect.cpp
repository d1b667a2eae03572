/*
 * Fills the panel for the training in focus: its name, level and injury risk, the experience it
 * would give, the characters who would join and, where a run has them, its monsters and weather
 * markers. ProduceTrainingEffect looks up its child parts in onNodeLoaded, and update then hands
 * one Menu on to them. The menu's pointer is kept because monster counts and weather contributions
 * are looked up by it, so it must be the same object those tables were filled with. The parts
 * showing an injury level or a monster grade remember the last one and swap their pictures only on
 * a change.
 */
#include "app/parts/produce/training/ProduceTrainingEffect.h"

#include <numeric>

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/produce/gauge/ProduceCharacterEvaluation.h"
#include "app/parts/produce/gauge/ProduceExpInfo.h"
#include "app/parts/produce/training/ProduceTrainingMenuContainer.h"
#include "app/scene/tutorial/TutorialControllers.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

using parameter::user::Menu;

// Injury percentages from which the second and the third level hold.
constexpr int RISKY_FROM = 10, DANGEROUS_FROM = 30;
constexpr Color4B SAFE_COLOR(0, 249, 0), RISKY_COLOR(255, 240, 0);
constexpr int TUTORIAL_INJURY_PERCENTAGE = 5;

// Both the removal before a redraw and the lighting up find the marker by this tag, so nothing
// else under "attachment" may carry it.
constexpr int MARKER_TAG = 0;
constexpr float MARKER_FADE_SECONDS = 0.3f;
// By the weather of an element.
constexpr const char* MARKERS[] = {"None", "Fine", "Rain", "Wind", "Thunder", "None"};
// Settings: above these contributions a marker has its second and its third size.
constexpr int MEDIUM_CONTRIBUTION = 318, LARGE_CONTRIBUTION = 319;

// The lesson about injuries needs a risk to point at.
bool isInjuryLesson() {
    // The controller is asked for its state only after the manager has confirmed PRODUCE, so the
    // order of the two tests matters.
    const auto* const tutorial = scene::TutorialManager::getInstance();
    return tutorial->isEqual(scene::TutorialManager::PRODUCE) &&
           tutorial->getProduceTutorialController()->_produceTutorialState == scene::TutorialProduceController::SECOND_TRAINING;
}

// The element's weather picks the layout, the contribution picks the size. Both limits are strict:
// with settings of 100 and 200, a contribution of 100 still gives Lv1, 101 to 200 give Lv2, and
// 201 gives Lv3.
void addMarker(SceneNode* place, const parameter::master::Element* element, int contribution) {
    // The weather serves as an index into MARKERS, so it has to lie between 0 and 5; a new kind of
    // weather needs its own entry there.
    const auto weather = parameter::TrainingRainbow::getWeatherFromElement(element->elementType);
    BuilderNode* const marker =
        addLayout(place, format("ccbi/parts/produce/specified/03/ThumbnailElement%s.ccbi", MARKERS[weather]));
    marker->setTag(MARKER_TAG);
    // The glow stays hidden until setTapEnableCharacterEvaluation fades it in. That method takes a
    // visible "bg" as already lit, so showing it here would skip the fade.
    showMembers(marker, false, {"bg"});
    const auto exceeds = [contribution](int setting) { return contribution > rules().getProduceConfigValueById(setting); };
    marker->runAnimation(exceeds(LARGE_CONTRIBUTION) ? "Lv3" : exceeds(MEDIUM_CONTRIBUTION) ? "Lv2" : "Lv1");
}

}  // namespace

// --- The training's name.

void ProduceTrainingMainInfo::onNodeLoaded(SceneNode*, NodeLoader*) { _home = getVariable("_baseBg")->getPosition(); }

void ProduceTrainingMainInfo::setTrainingData(const Menu* menu) {
    setSpriteTexture("_trainingIcon", menu->training->getTrainingIcon());
    setSpriteTexture("_trainingName", gui::util::getProduceTrainingNamePath(menu->getTrainingId()));
    setLabelText("_trainingLevelLabel", "Lv.%d", menu->training->trainingLevel);
    const int percentage = menu->injuryPercentage;
    setLabelText("_injuryLabel", "%d%%", isInjuryLesson() ? TUTORIAL_INJURY_PERCENTAGE : percentage);
    // The limits belong to the higher level: 9 gives level 1, 10 and 29 give level 2, 30 gives
    // level 3.
    const int level = percentage >= DANGEROUS_FROM ? 3 : percentage >= RISKY_FROM ? 2 : 1;
    // Stores the new level and compares the former one in a single step. The field starts at 0,
    // which no percentage yields, so the first call goes on to set the pictures.
    if (std::exchange(_injuryLevel, level) == level) return;
    setSpriteTexture("_baseBg", "2d/produce/training/produce_training_base_menu_%02d.png", level);
    setSpriteTexture("_injuryBg", "2d/produce/training/produce_training_base_injury_%02d.png", level);
    // Levels 2 and 3 share a text colour and differ only in their pictures.
    getVariableAs<Label*>("_injuryLabel")->setTextColor(level == 1 ? SAFE_COLOR : RISKY_COLOR);
}

// The timeline's name comes from the stored level, so setTrainingData has to run first; before it
// the name would be "loop0".
void ProduceTrainingMainInfo::runInjuryLoopAnimation() { runAnimation(format("loop%d", _injuryLevel).c_str()); }

// Slides the old plate out and the new one in within three beats, 0.09 seconds in all. The plate
// jumps to 20 left of home, fades out on the way to 40 left, jumps back to 20 left, fades in on
// the way to 10 right and settles at home.
void ProduceTrainingMainInfo::changeTrainingAniamtion() {
    constexpr float BEAT = 0.03f;
    SceneNode* const plate = getVariable("_baseBg");
    // Targets are counted from _home and not from where the plate is now, so a run that is cut
    // short leaves no lasting shift.
    const auto moveTo = [this](float x) { return MoveTo::create(BEAT, _home + Vec2(x, 0)); };
    const auto stepAside = [this, plate] {
        plate->setOpacity(123);
        plate->setPositionX(_home.x - 20);
    };
    // Focus can change again before the sequence ends; without this, two sequences would pull at
    // the same plate.
    plate->stopActions();
    stepAside();
    // The loop starts only once the plate is home, and it reads _injuryLevel at that moment, not
    // when the sequence is built.
    plate->runAction(Sequence::create({Together::create({moveTo(-40), FadeOut::create(BEAT)}), Call::create(stepAside),
                                       Together::create({moveTo(10), FadeIn::create(BEAT)}), moveTo(0),
                                       Call::create([this] { runInjuryLoopAnimation(); })}));
}

// --- Its monsters.

bool ProduceTrainingMenuMonsterBigInfo::init() {
    return BuilderPart::init("ccbi/parts/produce/training/ProduceTrainingMenuMonsterBigInfo.ccbi");
}

// The number is written on each call, but effect and picture change only with the grade. Going
// from 3 to 4 monsters touches just the label, as both have grade 3. Since _grade starts at 0 and
// monsterGrade gives 1, 3 or 5, the first call builds both.
void ProduceTrainingMenuMonsterBigInfo::setApperMonsterCount(int count) {
    layout()->setLabelText("_countLabel", "%d", count);
    if (std::exchange(_grade, monsterGrade(count)) == monsterGrade(count)) return;
    SceneNode* const effects = layout()->getVariable("_effectNode");
    // The former grade's effect has to go first, or the two would lie over each other.
    effects->removeAllChildren();
    addLayout(effects, format("ccbi/parts/produce/animation/TrainingKegareEfX%d.ccbi", _grade));
    layout()->setSpriteTexture("_baseBg", "2d/produce/training/produce_training_base_kegare_x%d.png", _grade);
}

// --- The whole.

void ProduceTrainingEffect::onNodeLoaded(SceneNode*, NodeLoader*) {
    _expInfo = getVariableAs<ProduceExpInfo*>("_expInfo");
    _mainInfo = getVariableAs<ProduceTrainingMainInfo*>("_mainInfo");
    // Both stay hidden until runInAnimation shows them again.
    showMembers(this, false, {"_expInfo", "_mainInfo"});
    // The layout numbers its frames from 1, while _frames counts from 0. The order matters, as
    // update puts the trainee at an index into the frame at the same index.
    for (size_t number = 1; number <= Menu::MAX_TRAINEES; ++number) {
        _frames.push_back(getVariableAs<ProduceCharacterEvaluation*>(format("_characterEvaluation%zu", number).c_str()));
        if (number % 2 == 0) _frames.back()->flipFrameY();
    }
}

// Without animate only the contents change; runExpAndCharacterAnimation can then play the entry of
// the frames and the experience later.
void ProduceTrainingEffect::update(const Menu* menu, bool animate) {
    // Has to be set before the calls at the end, since showMonsters and showWeatherMarkers read
    // the field.
    _menu = menu;
    // Runs over all frames, not just over the trainees, so that nobody from the previous menu
    // stays. With two trainees, the third frame and those after it get null.
    for (size_t index = 0; index < _frames.size(); ++index) {
        _frames[index]->setVisible(false);
        _frames[index]->setAcquaintanceCharacter(index < menu->trainees.size() ? menu->trainees[index] : nullptr);
        if (animate) _frames[index]->runInAnimation();
    }
    _expInfo->setUpExp(menu->experience);
    if (menu->limitBonusExperience) _expInfo->setUpBonusExp(menu->limitBonusExperience.get());
    _mainInfo->setTrainingData(menu);
    if (animate) {
        _expInfo->runInUpExpAnimation();
        _mainInfo->changeTrainingAniamtion();
    }
    if (_monsterInfo) showMonsters();
    // Comes after the frames have their new characters, because each marker is looked up by the
    // character its frame holds.
    showWeatherMarkers();
}

// Call it once: each call adds another counter to the node. The info is kept as a pointer and read
// at each update, so it must outlive the panel.
void ProduceTrainingEffect::setTrainingMonsterInfo(const parameter::TrainingMonsterInfo* info) {
    _monsterInfo = info;
    getVariable("_monsterInfoNode")->addChild(_monsterCounter = make<ProduceTrainingMenuMonsterBigInfo>());
    showMonsters();
}

void ProduceTrainingEffect::showMonsters() {
    const int count = monsterCountOf(*_monsterInfo, _menu);
    showMembers(this, count > 0, {"_monsterInfoNode"});
    // The counter is left alone at zero, because monsterGrade would give grade 1 even for no
    // monsters.
    if (count > 0) _monsterCounter->setApperMonsterCount(count);
}

void ProduceTrainingEffect::showWeatherMarkers() {
    const auto& weather = thisRun::training().rainbow;
    if (!weather || weather->finished != 0) return;
    const auto& contributions = weather->addValueList[_menu].contributions;
    for (ProduceCharacterEvaluation* const frame : _frames) {
        SceneNode* const place = frame->getVariable("attachment");
        // The old marker goes before the lookup, so a frame whose character contributes nothing
        // ends up without one.
        place->removeChildByTag(MARKER_TAG);
        const auto found = contributions.find(frame->getAcquaintanceCharacter());
        if (found == contributions.end()) continue;
        // A character can have several contributions to one training; only their sum counts. Parts
        // of 5 and 7 are weighed as 12, and a sum of zero or less gets no marker.
        const int sum = std::accumulate(found->second.begin(), found->second.end(), 0);
        if (sum > 0) addMarker(place, found->first->getCharacterParam()->element, sum);
    }
}

void ProduceTrainingEffect::setEventIconVisible(bool visible) {
    for (auto* const frame : _frames) frame->setEventIconVisible(visible);
}

void ProduceTrainingEffect::runInAnimation(std::function<void()> done) {
    playTimeline(this, "in", std::move(done));
    showMembers(this, true, {"_expInfo", "_mainInfo"});
}

void ProduceTrainingEffect::runExpAndCharacterAnimation() {
    for (auto* const frame : _frames) frame->runInAnimation();
    _expInfo->runInUpExpAnimation();
    _mainInfo->runInjuryLoopAnimation();
}

void ProduceTrainingEffect::setTapEnableCharacterEvaluation(bool enabled) {
    for (auto* const frame : _frames) {
        frame->_tappable = enabled;
        // Without a marker the lookup gives null, the cast passes it on, and the frame is skipped
        // below.
        const auto* const marker = dynamic_cast<BuilderNode*>(frame->getVariable("attachment")->getChildByTag(MARKER_TAG));
        SceneNode* const glow = marker ? marker->getVariable("bg") : nullptr;
        // A glow that already shows is left alone, so further calls don't restart its fade.
        if (!glow || glow->isVisible()) continue;
        glow->setVisible(true);
        // The opacity set in the layout is noted before it is cleared, so the fade ends there and
        // not at full opacity.
        const uint8_t opacity = glow->getOpacity();
        glow->setOpacity(0);
        glow->runAction(FadeTo::create(MARKER_FADE_SECONDS, opacity));
    }
}

}  // namespace talvek::parts
