/*
 * Runs a battle with a fixed party and wave in which the story steers the player's choices.
 * Entering builds the argument before the base class starts; the set-up then adds the speech box
 * and the marker and hangs filters and handlers on the UI. The story writes the forced skill and
 * target through `setUserValue`, and those handlers read them afresh at every call, so a change
 * holds from the next tap on. While a skill is being selected, each frame types more of the
 * teacher's text and keeps its box on the screen.
 */
#include "app/scene/battle/BattleTutorial.h"

#include <cstdlib>

#include "app/3d/CharacterModel.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "app/parts/battle/BattleUI.h"
#include "app/parts/tutorial/TutorialAlert.h"
#include "app/scene/Arguments.h"
#include "engine/action/Actions.h"
#include "engine/scene/Engine.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"

namespace talvek::scene {

namespace master = parameter::master;

namespace {

// A skill's id is its character's and its slot.
struct Cast {
    int characterId;
    int skillCount;
    bool isBoss = false;
};
constexpr Cast PARTY[] = {{103902, 4}, {201001, 4}, {103802, 4}, {104002, 4}};
constexpr Cast ENEMIES[] = {{300101, 1}, {302801, 3, true}, {300101, 1}};
// A slot has to stay below 10, or its skill's id would run into those of the next character.
constexpr int LEVEL = 20, SKILL_LEVEL = 1, SLOTS_PER_CHARACTER = 10;
constexpr int BOSS_RANK = 81;
// An index into the party as it was created, so a character that is missing from the data would
// move the role to another one.
constexpr size_t TEACHER = 1;

constexpr auto SPEECH_BOX = "ccbi/parts/battle/BattleTutorialText.ccbi";
constexpr float SPEECH_BOX_HEIGHT_SHARE = 0.214f, SPEECH_LINE_HEIGHT = 32;
constexpr float LETTERS_PER_SECOND = 30;
constexpr float ALERT_DELAY = 0.5f;
constexpr Vec2 ALERT_OFFSET(0, 4);

// A character that the data lacks is left out, so the list can be shorter than the table, or
// empty.
template <size_t count>
BattleRecords::Entries createEntries(const Cast (&casts)[count]) {
    BattleRecords::Entries entries;
    for (const Cast& cast : casts) {
        const master::Character* const character = rules().findCharacterById(cast.characterId);
        if (!ASSERTED(character)) continue;
        auto entry = std::make_shared<BattleRecords::EntryCharacter>(parameter::user::BattleCharacter(character, LEVEL));
        // Drops what the constructor may have given, so that the fighter has just the skills of
        // the table.
        entry->skills.clear();
        // Slots count from 1: character 103902 with slot 3 gives skill 1039023. An id without a
        // skill is passed over.
        for (int slot = 1; slot <= cast.skillCount; ++slot)
            if (const master::Skill* const skill = rules().findSkill(cast.characterId * SLOTS_PER_CHARACTER + slot))
                entry->skills.push_back({skill, SKILL_LEVEL, slot});
        entry->isBoss = cast.isBoss;
        if (cast.isBoss) entry->rank = BOSS_RANK;
        entries.push_back(std::move(entry));
    }
    return entries;
}

}  // namespace

BattleTutorial::BattleTutorial() { _touchEnabled = false; }

BattleTutorial::~BattleTutorial() = default;

// --- The given battle

void BattleTutorial::onEnter() {
    // The scene can be entered again during the battle; the fight exists by then, and its argument
    // must stay.
    if (!getFight()) setupArgument();
    player().setBattleSpeed(0);
    player().enabledAutoBattle(false, BattleType::QUEST);
    Battle::onEnter();
}

// Carries over the callback for the end from whichever argument the scene was opened with, then
// puts its own in that one's place. Both kinds are read before `setArgument`, which replaces them.
void BattleTutorial::setupArgument() {
    auto* const argument = createArgument<Argument>();
    if (const Argument* const given = getBattleArgument()) argument->onBattleFinished = given->onBattleFinished;
    if (const auto* const given = getArgument<BattleTutorialArgument>())
        argument->onBattleFinished = [finish = given->finishCallback](Battle*) { call(finish); };
    argument->downloadAssets = false;
    argument->party.members = createEntries(PARTY);

    Wave& wave = argument->waveList.emplace_back();
    wave.background = "3d/models/bg/bg_qst01/bg_qst01_wave04_01.c3b";
    wave.script = "script/tutorial/tutorial_02.lua";
    wave.enemies = createEntries(ENEMIES);
    setArgument(argument);

    // The run's main character becomes a copy of the first member. The check is needed because
    // `front` of an empty list is undefined.
    if (!argument->party.members.empty()) thisRun::mainCharacter() = *argument->party.members.front();
}

void BattleTutorial::stateSetup(float seconds) {
    Battle::stateSetup(seconds);
    parts::BattleUI* const ui = getUI();
    // The base class may need several frames before there is a UI. What follows must run once: a
    // second pass would add another box and wrap the handlers again.
    if (!ui) return;
    ui->setHeaderVisible(false);
    _speechBox = BuilderNode::createFromFile(SPEECH_BOX);
    _speechBox->setPosition(ui->getContentSize().width / 2, ui->getContentSize().height * SPEECH_BOX_HEIGHT_SHARE);
    _speechBox->setVisible(false);
    _speechBox->getVariableAs<Label*>("text")->setLineHeight(SPEECH_LINE_HEIGHT);
    // Below what tells of the skill.
    ui->addChild(_speechBox, -1);
    // The handlers look at `_alert` when they are called, so it can be made after them, as long as
    // that is before the first choice.
    guideSkills();
    guideTargets();
    getBattleArgument()->cameraAnimationMode = Argument::CLOSE_UPS_BY_CHANCE;
    _alert = parts::TutorialAlert::create();
    addChild(_alert);
}

// --- What may be chosen

void BattleTutorial::setUserValue(const char* key, const char* value) {
    // "ForceTargetSkillIndex" with "2" leaves skill 2 as the only choice, and "-1", which is
    // `ANY`, frees it again. Text that is no number counts as 0 and so forces index 0. Other keys
    // are ignored.
    for (const auto& [name, guidance] :
         {std::pair("ForceTargetSkill", &_forcedSkill), {"ForceTargetCharacter", &_forcedTarget}}) {
        const std::string prefix = name;
        if (key == prefix + "Index") guidance->index = std::atoi(value);
        if (key == prefix + "Text") guidance->text = value;
        if (key == prefix + "TextExpression") guidance->expression = std::atoi(value);
    }
}

void BattleTutorial::guideSkills() {
    parts::BattleUI* const ui = getUI();
    // The filter that was there before keeps its say: a skill must pass both.
    ui->_skillFocusFilter = [this, before = ui->_skillFocusFilter](battle::Skill* skill) {
        return (!before || before(skill)) && (_forcedSkill.index == ANY || _forcedSkill.index == skill->index);
    };
    ui->_onSkillFocused = [this, ui, before = ui->_onSkillFocused](battle::Skill* skill) {
        if (_forcedSkill.index != ANY) {
            showText(_forcedSkill.text, _forcedSkill.expression);
            // Takes back a marker that an earlier focus has still to place, so that quick changes
            // of focus don't pile up. The icon is looked up when the delay is over, not now.
            pointAt(nullptr);
            const auto point = [this, ui] { _alert->attachTo(ui->getSkillIcon(_forcedSkill.index), ALERT_OFFSET); };
            _alert->runAction(Sequence::create({Delay::create(ALERT_DELAY), Call::create(point)}));
        }
        call(before, skill);
    };
}

void BattleTutorial::guideTargets() {
    parts::BattleUI* const ui = getUI();
    ui->_onSkillDecided = [this, ui, before = ui->_onSkillDecided](battle::Skill* skill) {
        call(before, skill);
        if (_forcedTarget.index == ANY) return;
        pointAt(ui->getTargetIcon(_forcedTarget.index));
        showText(_forcedTarget.text, _forcedTarget.expression);
    };
    // Also tidies up: an accepted target, null included, removes the marker and the box. A refused
    // one leaves both as they are.
    ui->_targetDecideFilter = [this, ui](parts::BattleCharacter* target) {
        if (target && _forcedTarget.index != ANY && target != ui->getTargetFighter(_forcedTarget.index)) return false;
        pointAt(nullptr);
        _speechBox->setVisible(false);
        return true;
    };
}

void BattleTutorial::pointAt(SceneNode* icon) {
    _alert->detach();
    // Without this, a skill decided within half a second of its focus would have its delayed call
    // pull the marker from the target back to the skill.
    _alert->stopActions();
    if (icon) _alert->attachTo(icon, {});
}

// --- What the teacher says

void BattleTutorial::showText(const std::string& text, int expression) {
    // Focusing the same skill again must not start the typing anew; once the box was hidden, the
    // same text does start again.
    if (text == _speech && _speechBox->isVisible()) return;
    _speech = text;
    const Fighters party = getMembers(battle::PLAYER_SIDE);
    if (text.empty() || !ASSERTED(party.size() > TEACHER)) return _speechBox->setVisible(false);

    parts::CharacterModel* const teacher = party[TEACHER]->getModel();
    teacher->attach2dNode(_speechBox, {0, teacher->getHeight(), 0});
    _typedText.type(text, LETTERS_PER_SECOND);
    // Blank until `stateSelectSkill` advances the typing; at 30 letters per second, 60 letters
    // take two seconds.
    _speechBox->setLabelText("text", std::string());
    const master::CharacterGroup* const group = party[TEACHER]->_data->master->characterGroup;
    // Without a matching expression the box keeps the pictures it had.
    if (const auto* const look = rules().findCharacterExpression(group->characterGroupId, expression)) {
        _speechBox->setSpriteTexture("chara", look->poseImagePath);
        _speechBox->setSpriteTexture("charaFace", look->faceImagePath);
    }
    _speechBox->setVisible(true);
    _speechBox->runAnimation(BuilderNode::DEFAULT_ANIMATION_NAME);
}

void BattleTutorial::stateSelectSkill(float seconds) {
    Battle::stateSelectSkill(seconds);
    // The box is null until the set-up has made it.
    if (!_speechBox || !_speechBox->isVisible()) return;
    keepTextOnScreen();
    _typedText.advance(seconds);
    _speechBox->setLabelText("text", _typedText.getText());
}

void BattleTutorial::keepTextOnScreen() {
    SceneNode* const box = _speechBox->getVariable("textbox");
    // Undoes the last frame's shift before measuring; otherwise the corrected place would pass for
    // the true one, and the box would jump back every other frame.
    box->setPositionX(0);
    const float middle = box->getWorldPosition().x, half = box->getContentSize().width / 2;
    // In a window 640 wide, a box 400 wide may have its middle from 200 to 440: at 100 it moves by
    // 100, at 600 by -160. If the box is wider than the window, `max` wins and the left edge stays
    // in view.
    box->setPositionX(std::max(half, std::min(middle, Engine::getInstance()->windowSize().width - half)) - middle);
}

}  // namespace talvek::scene
