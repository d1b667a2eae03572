/*
 * Raises a character's rarity by one star and, while a tutorial mask is up, speaks the closing
 * pages of the lesson. setProduceCharacter() stores the price row for the present rarity in
 * _evolution, which the holdings, the shortage check and the request all read; it therefore runs
 * after init() and again after each success, purchase or visit to the generating popup. A
 * confirmed question leads to the request, the booking, a cut-in and the result, and then to login
 * bonuses or cleared missions. Without a price row the deciding button is off and a tap does
 * nothing.
 */
#include "app/parts/growth/ProduceCharacterEvolution.h"

#include "app/api/character/ApiCharacter.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/common/RareStar.h"
#include "app/parts/growth/GrowthAnimations.h"
#include "app/parts/growth/PopupGenerateEvolutionItem.h"
#include "app/parts/mission/MissionHelper.h"
#include "app/parts/mission/PopupShortLoginBonus.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/thumbnail/ThumbnailItem.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
using scene::TutorialManager;

// No price row is looked up at this rarity, and both rows of stars are drawn out of this number.
constexpr int MAX_RARITY = 6;
// The guard's mask is kept in no member; this tag is how it is found again for removal.
constexpr int DECIDE_GUARD_TAG = 1238;
// States of the tutorial.
constexpr int AWAITS_QUESTION = 3, QUESTION_SHOWN = 4;
constexpr float ARROW_LIFT = 20, TEXT_BOX_Y = -150;

// What the guide says, and the member at which she points meanwhile.
struct Page {
    std::string text;
    // Null for a page without an arrow.
    const char* member;
};

// talk() goes by the length of this list, so a page can be added or dropped here alone.
std::vector<Page> lastLesson() {
    const char* const character = localized(Localized::PRODUCE_CHARACTER);
    return {{format("해냈구나! 레어도가\n하나 올랐어. 이걸로 %s Lv.의\n최대치가 올라갔어!", character), "_rareStarBefore"},
            {sentence("참고로 ★2의 %s를\n해방하려면 일정 수의\n「해방석★2」가 필요해!", character), nullptr},
            {"그리고, 생성기능을 사용하면\n해방석★2를 ★3으로\n만들 수도 있다고.", "_needKakera"},
            {"꼭 해보도록 해! 또 만나자!", nullptr}};
}

void bookEvolution(int characterId, const master::ProduceCharacterEvolution& cost) {
    // The rarity is counted up here instead of being taken from the answer, so this must run once
    // for each success.
    if (auto* const character = player().findProduceCharacter(characterId)) ++character->rarityType;
    player().addItem(cost.itemId, -cost.itemCount);
    player().updatePrice(master::PriceType::COIN, -cost.coin);
}

}  // namespace

bool ProduceCharacterEvolution::init() {
    if (!initWithLayout("ccbi/parts/home/character/ProduceCharacterEvolution.ccbi")) return false;
    // The stars are made once and hung into the layout; setProduceCharacter() only refills them,
    // so it can't run before init().
    _starsBefore = RareStar::create(RareStar::Type::Small);
    _starsAfter = RareStar::create(RareStar::Type::Small);
    layout()->getVariable("_rareStarBefore")->addChild(_starsBefore);
    layout()->getVariable("_rareStarAfter")->addChild(_starsAfter);
    setHandler("_generateBtn", [this] { showGenerateView(); });
    setHandler("decide", [this] { onTappedAwakenBtn(); });
    _isTutorial = !TutorialManager::getInstance()->isEndedProduceLevelUpTutorial();
    return true;
}

void ProduceCharacterEvolution::setProduceCharacter(ProduceCharacter* character) {
    _produceCharacter = character;
    const int rarity = character->rarityType;
    // Null at the top rarity and also when the tables have no row. Everything that reads the price
    // depends on this check.
    _evolution = rarity < MAX_RARITY ? rules().findProduceCharacterEvolution(rarity) : nullptr;
    layout()->getVariableAs<Control*>("decide")->setEnabled(_evolution);
    // The stars and labels keep what they last showed, since all of them need a price row.
    if (!_evolution) return;
    _starsBefore->setup(rarity, MAX_RARITY);
    // A character of rarity 3 shows 3 stars before and 4 after, each out of 6.
    _starsAfter->setup(rarity + 1, MAX_RARITY);
    auto* const thumbnail = layout()->getVariableAs<ThumbnailItem*>("_thumbnailItem");
    thumbnail->setThumbnailItem(rules().findItemById(_evolution->itemId), 0);
    // The thumbnail was given a count of 0, so its number is hidden; the held and needed amounts
    // have labels of their own.
    showMembers(thumbnail, false, {"_num"});
    layout()->setLabelText("_description", "「%s」을(를) %d개 사용, 상한 해방을 합니까?\n최대 Lv.의 상한이 5 증가합니다.",
                           itemName(_evolution->itemId).c_str(), _evolution->itemCount);
    showHoldings();
}

// Needs _evolution to be set. It is apart from setProduceCharacter() so that the amounts can be
// refreshed without moving on to the next rarity.
void ProduceCharacterEvolution::showHoldings() {
    const int stones = player().getItemCount(_evolution->itemId);
    layout()->setLabelText("_possessionKakera", "%d", stones);
    layout()->setLabelText("_needKakera", "%d", _evolution->itemCount);
    // Exactly enough counts as enough, as in handleError(): with 10 needed, 10 held is green and 9
    // is red.
    label("_needKakera")->setTextColor(stones < _evolution->itemCount ? Color4B::RED : Color4B::GREEN);
    showPrice("moneyNode", player().coin, _evolution->coin, Color4B::GREEN);
}

void ProduceCharacterEvolution::showGenerateView() {
    auto* const popup = PopupGenerateEvolutionItem::create();
    if (!popup) return;
    // Setting the same character again makes newly generated stones count at once.
    popup->closeCallback = whileAlive(this, [this](PopupBase*) { setProduceCharacter(_produceCharacter); });
    popup->open(Engine::getInstance()->runningScene(), true);
}

// --- Deciding.

bool ProduceCharacterEvolution::handleError() {
    const bool lacksCoins = player().coin < _evolution->coin;
    const bool lacksStones = player().getItemCount(_evolution->itemId) < _evolution->itemCount;
    if (lacksCoins && lacksStones) {
        showItemAndCoinShortage(_evolution->itemId);
    } else if (lacksStones) {
        // Lacking only stones, the player gets a button that leads straight to generating them.
        showShortage(sentence("%s이(가) 부족합니다", itemName(_evolution->itemId).c_str()),
                     "2d/common/09_text/btn/common_text_btn_p_generation_m.png",
                     whileAlive(this, [this] { showGenerateView(); }));
    } else if (lacksCoins) {
        offerCoins([this] { setProduceCharacter(_produceCharacter); });
    }
    return lacksCoins || lacksStones;
}

void ProduceCharacterEvolution::onTappedAwakenBtn() {
    // The order matters: handleError() reads _evolution without a check of its own.
    if (!_evolution || handleError()) return;
    PopupFrame* const question = ask("상한 해방을 합니까?", [this] { request(); });
    call(_decideCallback);
    question->setOpenCallback(whileAlive(this, [this, question] {
        // A reference, so the assignment below changes the manager's own state. It is read when
        // the question opens, after _decideCallback has run. Moving from 3 to 4 keeps later
        // questions from adding the mask again.
        int& state = TutorialManager::getInstance()->_produceLevelUpTutorialState;
        if (state != AWAITS_QUESTION) return;
        state = QUESTION_SHOWN;
        addTutorialMask();
        pointAt(question->getButton(PopupFrame::ButtonType::Right));
    }));
}

void ProduceCharacterEvolution::request() {
    pointAt(nullptr);
    lock();
    auto* const request = api::CharacterEvolution::create();
    request->_onGivenUp = giveUp();
    // Outside the tutorial there is no mask and nothing to do here. Within it, the mask must stop
    // holding back touches before the callback takes over.
    request->_onFailure = whileAlive(this, [this](auto&&...) {
        if (!_tutorialMask) return;
        _tutorialMask->letAll();
        call(_errorCallback);
    });
    const auto celebrate = whileAlive(this, [this](const LoginBonuses& bonuses) {
        // The amounts are already booked, but _evolution is still the row just paid for. The old
        // stars thus stay under the cut-in until showResult() moves on.
        showHoldings();
        playCutIn(ProduceCharacterAnimLevelUp::RARITY_UP, [this, bonuses] { showResult(bonuses); });
    });
    const int id = _produceCharacter->master->characterId;
    // Copied by value, because _evolution may point to another row, or to none, when the answer
    // comes.
    const master::ProduceCharacterEvolution cost = *_evolution;
    request->request(id, cost.coin, cost.itemId, cost.itemCount, [=](const LoginBonuses& bonuses) {
        bookEvolution(id, cost);
        celebrate(bonuses);
    });
}

// --- Afterwards.

void ProduceCharacterEvolution::showResult(const LoginBonuses& bonuses) {
    // Moves the popup on to the booked rarity: after a rise from 3 to 4 it offers 4 to 5, and
    // after one to 6 the button is off.
    setProduceCharacter(_produceCharacter);
    std::string text = "상한 해방했습니다.\n최대 Lv.의 상한이 5 증가합니다.";
    if (_produceCharacter->hasGotNewSpecialSkill()) text += "\n\n오의 스킬을 획득할 수 있는 스토리가 해방되었습니다.";
    tell(text, [this, bonuses] {
        // With bonuses to show, the missions wait until the last bonus has been confirmed.
        bonuses.empty() ? openClearedStoryMissionPopup() : showLoginBonuses(bonuses);
        if (_tutorialMask) talk(0);
    });
}

void ProduceCharacterEvolution::showLoginBonuses(const LoginBonuses& bonuses) {
    auto* const popup = PopupShortLoginBonus::create(bonuses);
    // The guide still has to speak in this popup.
    const auto closeThis = whileAlive(this, [this] {
        if (!_tutorialMask) close();
    });
    // onComplete is copied because this popup may be closed by the first press, while the bonus
    // popup still needs the callback at the last one.
    popup->_decideCallback = [popup, closeThis, onComplete = _completeCallback] {
        closeThis();
        // As long as another bonus is left, a press shows and stamps it and the popup stays.
        if (popup->hasNext()) {
            popup->update();
            return popup->stamp();
        }
        MissionHelper::openClearedStoryMissionPopup(onComplete);
        // Comes last, since the function now running belongs to the popup being removed.
        popup->removeFromParent();
    };
    popup->open(Engine::getInstance()->runningScene(), true);
}

void ProduceCharacterEvolution::openClearedStoryMissionPopup() {
    MissionHelper::openClearedStoryMissionPopup(whileAlive(this, [this] { call(_completeCallback); }));
}

// --- The tutorial.

void ProduceCharacterEvolution::talk(size_t page) {
    // Each tap on the text box calls this with the next page, so the mask is checked every time.
    // The call after the last page ends the tutorial.
    if (!_tutorialMask) return;
    const std::vector<Page> pages = lastLesson();
    pointAt(nullptr);
    // Clears what the page before pointed at; a page without a member would otherwise keep the old
    // arrow.
    _tutorialMask->hideArrow();
    if (page < pages.size()) {
        if (const char* const member = pages[page].member)
            _tutorialMask->showArrow(layout()->getVariable(member)->getWorldPosition() + Vec2(0, ARROW_LIFT), TutorialMask::DOWN,
                                     "");
        return _tutorialMask->showTextBox(
            pages[page].text, [this, page] { talk(page + 1); }, TEXT_BOX_Y);
    }
    TutorialManager::getInstance()->_produceLevelUpTutorialState = TutorialManager::LEVEL_UP_ENDED;
    _isTutorial = false;
    removeTutorialMask();
    openClearedStoryMissionPopup();
}

void ProduceCharacterEvolution::setDecideNodeTabGuard() {
    SceneNode* const decide = layout()->getVariable("_nodeDecide");
    auto* const mask = TutorialMask::create();
    layout()->addChild(mask, 0, DECIDE_GUARD_TAG);
    // Takes the first child of _nodeDecide, so that node must have one.
    mask->showAlert(*decide->getChildren().begin(), {});
    mask->letOnly(decide);
}

void ProduceCharacterEvolution::removeDecideNodeTabGuard() { layout()->removeChildByTag(DECIDE_GUARD_TAG); }

}  // namespace talvek::parts
