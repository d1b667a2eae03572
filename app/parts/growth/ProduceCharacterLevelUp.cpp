/*
 * Raises a character to a level that the player picks. The choice is kept as the list of price
 * rows in _levelRows: its length gives the target level and its sums give the costs, so the three
 * can't drift apart. setProduceCharacterThumbnail() has to follow init() and begins with the row
 * of the next level; plus and minus then add or drop rows at the end. Deciding checks the
 * holdings, asks, sends the request, books the answer and reads the character again for the
 * result. Normally the character's details follow, while in the tutorial the callback takes over.
 */
#include "app/parts/growth/ProduceCharacterLevelUp.h"

#include <algorithm>

#include "app/api/character/ApiCharacter.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/growth/GrowthAnimations.h"
#include "app/parts/mission/MissionHelper.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/SceneManager.h"
#include "app/scene/character/ProduceCharacterDetail.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/base/Text.h"
#include "lib/Audio.h"
#include "lib/Korean.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;

// Each button repeats under a key of its own, so an alert can stop just that repeat. The wait
// before a repeat, KEY_HOLD, is shared.
constexpr auto KEY_PLUS = "ProduceCharacterLevelUp::onTappedPlusButton";
constexpr auto KEY_MINUS = "ProduceCharacterLevelUp::onTappedMinusButton";
constexpr auto KEY_HOLD = "ProduceCharacterLevelUp::hold";
constexpr float HOLD_DELAY = 0.2f, REPEAT_INTERVAL = 0.1f;
constexpr int BONUS_ROWS = 10;
constexpr float BONUS_ROW_HEIGHT = 19;
// At each multiple of this, runs begin with a higher status.
constexpr int LEVELS_PER_STATUS = 5;
constexpr int MATERIAL = master::Item::STRENGTH_BALL_ID;

// Needs only values and the player's data, not the popup. The level is the new one from the
// answer, while the costs are amounts and so go in negated.
void bookLevelUp(int characterId, int level, int coin, int materials) {
    if (auto* const character = player().findProduceCharacter(characterId)) character->level = level;
    player().addItem(MATERIAL, -materials);
    player().updatePrice(master::PriceType::COIN, -coin);
}

// Leaves room for so many bonuses.
void fitHeight(const BuilderNode* layout, size_t bonuses) {
    // The layout is drawn for 10 rows. With 4 bonuses it loses 6 rows, or 114; with none it still
    // keeps one row and loses 171; with 10 or more it loses nothing.
    const float spare = float(BONUS_ROWS - std::clamp(int(bonuses), 1, BONUS_ROWS)) * BONUS_ROW_HEIGHT;
    for (const char* const ground : {"_panel", "_bonusGround"}) {
        SceneNode* const node = layout->getVariable(ground);
        // Subtracts from the present size, so a second call would shrink the popup again. The
        // caller runs this once for each popup.
        node->setContentSize(node->getContentSize() - Size(0, spare));
    }
    layout->getVariable("_foot")->setPositionY(spare);
    SceneNode* const box = layout->getVariable("_box");
    // The foot moves by all of the saved height and the box back by half, 57 of 114, so that the
    // shorter popup stays centred.
    box->setPositionY(box->getPositionY() - spare / 2);
}

}  // namespace

bool ProduceCharacterLevelUp::init() {
    if (!initWithLayout("ccbi/parts/produceCharacter/ProduceCharacterLevelUp.ccbi")) return false;
    bindHeldButton("plus",
                   [this](Control::EventType event) { onStepButton(event, KEY_PLUS, &ProduceCharacterLevelUp::upLevel); });
    bindHeldButton("minus",
                   [this](Control::EventType event) { onStepButton(event, KEY_MINUS, &ProduceCharacterLevelUp::downLevel); });
    setHandler("decide", [this] { onTappedDecideButton(); });
    _bonusRows.bind(layout(), BONUS_ROWS, GrowthBonusTable::Match::Logic);
    // Read once; it turns off repeating and decides how the popup ends.
    _isTutorial = !scene::TutorialManager::getInstance()->isEndedProduceLevelUpTutorial();
    return true;
}

void ProduceCharacterLevelUp::setProduceCharacterThumbnail(ProduceCharacter* character) {
    _produceCharacter = character;
    // On the first call only: the copy has to show the character before any rise, and fitHeight()
    // must not run twice.
    if (!_beforeCharacter) {
        _beforeCharacter = std::make_shared<ProduceCharacter>(*character);
        // Measured at the maximum level, so the height doesn't change while the player moves the
        // target.
        fitHeight(layout(), character->getActiveCharacterBonusListByLevel(character->getMaxLevel()).size());
    }
    _currentLevel = character->level;
    layout()->setLabelText("currentLevel", "%d", _currentLevel);
    // After a rise the rows just paid for are still here; kept, they would be added to the new
    // level.
    _levelRows.clear();
    _bonusRows.showCurrent(character->getActiveCharacterBonusList());
    // At level 12 this adds the row for 13. At the maximum nothing is added, the target stays at
    // the current level and deciding only gives an alert.
    if (addCost(_currentLevel + 1)) changedBonus(targetLevel());
    updateContents();
}

// --- Choosing the level.

void ProduceCharacterLevelUp::onStepButton(Control::EventType event, const char* key, Step step) {
    if (event == Control::TouchDown) {
        const auto repeat = [this, key, step](float) {
            schedule([this, step](float) { (this->*step)(); }, key, REPEAT_INTERVAL);
        };
        // The repeat starts only after the wait, so a short tap doesn't set it off. In the
        // tutorial holding does nothing, and each step takes a tap.
        if (!_isTutorial) scheduleOnce(repeat, KEY_HOLD, HOLD_DELAY);
        return;
    }
    // Any event but a touch down ends both the wait and the repeat, whichever of them is running.
    unschedule(KEY_HOLD);
    cancelTapEvent(key);
    if (event == Control::TouchUpInside) (this->*step)();
}

void ProduceCharacterLevelUp::upLevel() {
    if (!addCost(targetLevel() + 1)) {
        // Ends the repeat, or a held button would raise the alert again every 0.1 seconds.
        cancelTapEvent(KEY_PLUS);
        return alert("Lv.MAX입니다.");
    }
    Audio::getInstance()->playSE("se_1001");
    changedBonus(targetLevel());
    updateContents();
    call(_levelChangedCallback, targetLevel());
}

void ProduceCharacterLevelUp::downLevel() {
    // One row always stays, so the target can't fall back to the current level. At the maximum the
    // list is empty and ends up here too.
    if (_levelRows.size() <= 1) {
        cancelTapEvent(KEY_MINUS);
        return alert("더 이상 낮출 수 없습니다.");
    }
    _levelRows.pop_back();
    Audio::getInstance()->playSE("se_1001");
    changedBonus(targetLevel());
    updateContents();
}

// Tests and adds in one go, so upLevel() needs no check of its own. Callers must pass the level
// just above the target, since targetLevel() counts the rows and doesn't read their levels.
bool ProduceCharacterLevelUp::addCost(int level) {
    const auto* const row = rules().findProduceCharacterLevelByLevel(level);
    // A level can be in the tables and still be above what this character may reach; either case
    // refuses it.
    if (!row || level > _produceCharacter->getMaxLevel()) return false;
    _levelRows.push_back(row);
    return true;
}

// Each row holds the price of one level alone: two rows of 100 and 120 coins make 220.
int ProduceCharacterLevelUp::coinCost() const {
    int sum = 0;
    for (const auto* const row : _levelRows) sum += row->coin;
    return sum;
}

int ProduceCharacterLevelUp::itemCost() const {
    int sum = 0;
    for (const auto* const row : _levelRows) sum += row->itemCount;
    return sum;
}

void ProduceCharacterLevelUp::changedBonus(int level) {
    _bonusRows.showChanged(_produceCharacter->getActiveCharacterBonusListByLevel(level));
}

void ProduceCharacterLevelUp::updateContents() {
    layout()->setLabelText("changedLevel", "%d", targetLevel());
    showPrice("moneyNode", player().coin, coinCost(), Color4B::WHITE);
    showPrice("itemNode", player().getItemCount(MATERIAL), itemCost(), Color4B::WHITE);
    // The same limits as in addCost() and downLevel().
    showStepButtons(targetLevel() < _produceCharacter->getMaxLevel(), _levelRows.size() > 1);
}

// --- Deciding.

void ProduceCharacterLevelUp::onTappedDecideButton() {
    // Must come before handleError(), which reads the last row and needs the list not to be empty.
    if (_levelRows.empty()) return alert("변경되지 않았습니다.");
    if (handleError()) return;
    // Fixed when the question is asked and passed by value, so the request and the booking use the
    // same numbers.
    const Choice choice{int(_levelRows.size()), coinCost(), itemCost()};
    PopupFrame* const question = ask("Lv. UP을 하시겠습니까?", [this, choice] { request(choice); });
    call(_decideCallback);
    if (!_isTutorial) return;
    // The mask has to wait until the question is open, because it points at that popup's button.
    question->setOpenCallback([this, question] {
        addTutorialMask();
        pointAt(question->getButton(PopupFrame::ButtonType::Right));
    });
}

bool ProduceCharacterLevelUp::handleError() {
    const bool lacksCoins = player().coin < coinCost();
    const bool lacksItems = player().getItemCount(MATERIAL) < itemCost();
    const int itemId = _levelRows.back()->itemId;
    if (lacksCoins && lacksItems) {
        showItemAndCoinShortage(itemId);
    } else if (lacksItems) {
        showShortage(sentence("%s(이)가 부족합니다.", itemName(itemId).c_str()),
                     "2d/common/09_text/btn/common_text_btn_quest_p.png",
                     [] { scene::Manager::getInstance()->changeScene("QuestTop"); });
    } else if (lacksCoins) {
        // Only the prices are redrawn, so the chosen levels stay.
        offerCoins([this] { updateContents(); });
    }
    return lacksCoins || lacksItems;
}

void ProduceCharacterLevelUp::request(const Choice& choice) {
    pointAt(nullptr);
    lock();
    auto* const request = api::CharacterLevelUp::create();
    request->_onGivenUp = giveUp();
    request->_onFailure = whileAlive(this, [this](auto&&...) {
        if (_tutorialMask) _tutorialMask->letAll();
        if (_isTutorial) call(_errorCallback);
    });
    // The old level is kept now, because showResult() overwrites _currentLevel before it compares
    // the two.
    const auto celebrate = whileAlive(this, [this, before = _currentLevel] {
        // Shows the reduced holdings. The chosen rows are still in place, so the costs and the
        // target keep showing what was bought until the cut-in is over.
        updateContents();
        playCutIn(ProduceCharacterAnimLevelUp::LEVEL_UP, [this, before] { showResult(before); });
    });
    const int id = _produceCharacter->master->characterId;
    // Captures values only and books before celebrating, so the booking doesn't depend on the
    // popup and the new level is there to be read.
    request->request(id, choice.levels, choice.coin, choice.materials, [=](int level) {
        bookLevelUp(id, level, choice.coin, choice.materials);
        celebrate();
    });
}

void ProduceCharacterLevelUp::showResult(int levelBefore) {
    // Comes first, since it sets _currentLevel to the booked level that both checks below use.
    setProduceCharacterThumbnail(_produceCharacter);
    std::string text = "Lv. UP을 했습니다.";
    // The old level itself is left out: a rise from 12 to 15 looks at 13, 14 and 15.
    if (!_produceCharacter->master->getActiveCharacterBonusListByLevelRange(levelBefore + 1, _currentLevel).empty())
        text += "\n\n새로운 동료 보너스가\n해방되었습니다.";
    // Whole-number division tells whether a multiple of 5 was reached: 12 to 14 gives 2 and 2, so
    // nothing is said, while 14 to 15 gives 2 and 3.
    if (levelBefore / LEVELS_PER_STATUS != _currentLevel / LEVELS_PER_STATUS && !_produceCharacter->master->isMaster())
        text += "\n수행 개시 시 스테이터스가\n 증가했습니다.";
    tell(text, [this] { finish(); });
}

void ProduceCharacterLevelUp::finish() {
    // Outside the tutorial the cleared missions come first and the details after them. In the
    // tutorial this popup isn't closed here.
    if (!_isTutorial) return MissionHelper::openClearedStoryMissionPopup(whileAlive(this, [this] { showDetail(); }));
    removeTutorialMask();
    call(_finishCallback);
}

void ProduceCharacterLevelUp::showDetail() {
    call(_finishCallback);
    setVisible(false);
    close();
    // The copy from before the first rise goes along for the comparison, and this popup no longer
    // has it.
    scene::ProduceCharacterDetail::pushOwn(_produceCharacter, std::move(_beforeCharacter));
}

}  // namespace talvek::parts
