/*
 * Walks the player through a first level up and then an evolution, one permitted tap at a time. A
 * single mask lives from startTutorial until the player decides on the evolution, and each step
 * hands over to the next through a callback of a text box or of the popup. The teach methods take
 * the popup that the tap asked for just before has to open, so they rely on the mask already being
 * there.
 */
#include "app/api/tutorial/ApiTutorial.h"
#include "app/parameter/user/Data.h"
#include "app/parts/Layers.h"
#include "app/parts/growth/ProduceCharacterEvolution.h"
#include "app/parts/growth/ProduceCharacterLevelUp.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/SceneManager.h"
#include "app/scene/character/ProduceCharacterList.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/base/Text.h"
#include "lib/Korean.h"
#include "lib/Localized.h"

namespace talvek::scene {

using parts::TutorialMask;
using Texts = std::vector<std::string>;

namespace {

constexpr int STATE_BEGUN = 1, STATE_LEVEL_CHOSEN = 3;
constexpr int LESSON_LEVEL = 5;
constexpr float ARROW_GAP = 26, BONUS_ARROW_GAP = 10, ABOVE_ITEMS = 68, ABOVE_BONUS = 172, ABOVE_STONES = 100;

// An arrow that points up stands below the node.
void pointAt(TutorialMask* mask, const SceneNode* node, TutorialMask::DirectionArrowType direction, float gap = ARROW_GAP) {
    // With a gap of 26, an UP arrow stands 26 below the node's position and a DOWN arrow 26 above
    // it.
    mask->showArrow(node->getWorldPosition() + Vec2(0, direction == TutorialMask::UP ? -gap : gap), direction, "");
}

}  // namespace

void ProduceCharacterList::requestTutorial() {
    api::TutorialProduce::create()->request(whileAlive(this, [this] { startTutorial(); }));
}

void ProduceCharacterList::startTutorial() {
    TutorialManager::getInstance()->_produceLevelUpTutorialState = STATE_BEGUN;
    _mask = TutorialMask::create();
    addChild(_mask, layer::POPUP_TOP);
    _mask->showTextBox(
        sentence("획득한 %s를\nLv. UP 하자!", localized(Localized::PRODUCE_CHARACTER)),
        [this] {
            _mask->hideTextBox(nullptr);
            _mask->askForTap(_layout->getVariable("_nodeLevelUp"));
        },
        0);
}

// Called at the start of each explanation, so that the player can't tap ahead while a text is up.
void ProduceCharacterList::guardAll() {
    _mask->letNothing();
    _mask->hideAlert();
}

void ProduceCharacterList::teachLevelUp(parts::ProduceCharacterLevelUp* popup) {
    guardAll();
    const auto explainBonus = [this, popup] {
        pointAt(_mask, popup->layout()->getVariable("bonusValue1"), TutorialMask::DOWN, BONUS_ARROW_GAP);
        _mask->showTextBox(
            "Lv. UP을 하면 수행에서 이용하는\n동료 보너스가 강화된다!", [this, popup] { askForLevels(popup); }, ABOVE_BONUS);
    };
    auto* const items = popup->layout()->getVariableAs<BuilderNode*>("itemNode");
    pointAt(_mask, items->getVariable("possession"), TutorialMask::UP);
    // The text box takes its height from the middle of the layout, where 0 stands. With a height
    // of 1000 and the items at 400 this gives -100, and the box goes to -100 + 68 = -32.
    const float fromMiddle = items->getWorldPosition().y - _layout->getContentSize().height / 2;
    _mask->showTextBox("Lv. UP에는「강화옥」과\n「제니」를 사용한다!", explainBonus, fromMiddle + ABOVE_ITEMS);
}

void ProduceCharacterList::askForLevels(parts::ProduceCharacterLevelUp* popup) {
    _mask->hide();
    _mask->askForTap(popup->layout()->getVariable("plus"));
    popup->_levelChangedCallback = [this, popup](int level) {
        // Levels 1 to 4 leave the arrow on the plus button; from 5 on the player is sent to the
        // decide button.
        if (level < LESSON_LEVEL) return;
        _mask->askForTap(popup->layout()->getVariable("_nodeDecide"));
        TutorialManager::getInstance()->_produceLevelUpTutorialState = STATE_LEVEL_CHOSEN;
    };
    // The popup may open with a target of 5 or more already, and then no change would come to move
    // the lesson on.
    call(popup->_levelChangedCallback, popup->targetLevel());
    popup->_decideCallback = [this] { guardAll(); };
    // After an error the lesson can't lead any further, so the player gets all the buttons back.
    popup->_errorCallback = [this] { _mask->letAll(); };
    popup->_finishCallback = [this, popup] {
        // Goes before close(), so that the mask already guards the list when the popup leaves it.
        leadToEvolution();
        popup->close();
    };
}

void ProduceCharacterList::leadToEvolution() {
    const Texts texts{
        sentence("이걸로 설명은 끝이다.\n계속 Lv. UP을 해서\n강한 %s를 수행하자고!", localized(Localized::BATTLE_CHARACTER)),
        "그렇지, 「상한 해방」이라는 것도\n함께 가르쳐주지!", "「상한 해방」을 눌러봐!"};
    guardAll();
    _mask->showTextBox(
        texts,
        [this] {
            _mask->hideTextBox(nullptr);
            _mask->askForTap(_layout->getVariable("_nodeEvolution"));
        },
        0);
}

void ProduceCharacterList::teachEvolution(parts::ProduceCharacterEvolution* popup) {
    guardAll();
    const auto handOver = [this, popup] {
        // The mask gives up its own guard first; the popup's guard around its decide button then
        // takes over.
        _mask->hide();
        _mask->letAll();
        popup->setDecideNodeTabGuard();
    };
    const auto explainCost = [this, popup, handOver] {
        pointAt(_mask, popup->layout()->getVariable("_possessionKakera"), TutorialMask::DOWN);
        _mask->showTextBox(Texts{"「상한 해방」에는「해방석」과\n「제니」가 필요하다!", "이번에는 내가 보내줬으니까\n사용해 봐!"},
                           handOver, ABOVE_STONES);
    };
    const Texts texts{
        format("「상한 해방」이란 것은\n%sLv.의 최대치가\n올라가는 기능이다.", localized(Localized::PRODUCE_CHARACTER)),
        "즉, 해방할 때마다\n더 많은 동료 보너스를\n기억할 수 있게 될 거다!", "빨리 해보자!"};
    _mask->showTextBox(texts, explainCost, 0);
    // From here on the popup leads.
    popup->_decideCallback = [this, popup] {
        popup->removeDecideNodeTabGuard();
        // The member is null before the mask is removed, so a second decision finds nothing to
        // remove.
        if (_mask) std::exchange(_mask, nullptr)->removeFromParent();
    };
}

}  // namespace talvek::scene
