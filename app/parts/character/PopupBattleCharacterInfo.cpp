/*
 * Presents one fighter over a dark background and opens its skills in detail popups. The static
 * `show` functions get hold of the fighter, then create, fill and open the popup. Loading the
 * layout collects the skill cells and wires the button, which is why `setParameter` can count on
 * both. The back key acts through that same button; its handler is added in `init` and taken off
 * in the destructor.
 */
#include "app/parts/character/PopupBattleCharacterInfo.h"

#include "app/api/user/ApiUser.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/ControlButton.h"
#include "app/parts/cell/TapListener.h"
#include "app/parts/character/BattleCharacterParameterGraph.h"
#include "app/parts/popup/base/OnTop.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "app/parts/skill/SkillCell.h"
#include "app/parts/skill/SkillRankingSkillDetailContainer.h"
#include "app/scene/SceneManager.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/action/Actions.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "lib/Audio.h"
#include "lib/cc/LayoutNodes.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

// This table and TIMELINES are indexed by PopupType, so their order must follow OWN, ENEMY, OTHER:
// ENEMY is 1 and takes the second entry of each.
constexpr const char* BACKGROUNDS[] = {
    "2d/common/05_popup/common_popup_license_1.png",
    "2d/common/05_popup/common_popup_license_3.png",
    "2d/common/05_popup/common_popup_license_2.png",
};
constexpr const char* TIMELINES[] = {"battleCharacter", "enemy", "other"};

// Leader skills, and what only counts during a run, have no cell.
bool hasCell(const parameter::master::Skill* skill) {
    // Both ends count: types 2 and 6 have a cell, 1 and 7 don't. A negative turn count rules a
    // skill out whatever its type.
    constexpr int FIRST_TYPE = 2, LAST_TYPE = 6;
    return skill && skill->turnCount >= 0 && skill->skillType >= FIRST_TYPE && skill->skillType <= LAST_TYPE;
}

// Local and fetched fighters both end here, so another player's fighter gets the OWN look as well.
void showFighterPopup(const parameter::user::BattleCharacter* character) {
    PopupBattleCharacterInfo::show(character, PopupBattleCharacterInfo::OWN, PopupFrame::Z_ORDER_TOP);
}

}  // namespace

void PopupBattleCharacterInfo::show(int64_t userId, int64_t battleCharacterId) {
    if (userId == player().auth.userId) {
        // The player's own fighter needs no request, and an id that isn't found opens nothing.
        if (const auto* const own = player().findBattleCharacterById(battleCharacterId)) showFighterPopup(own);
        return;
    }
    api::User::create()->getBattleCharacterDetail(userId, battleCharacterId,
                                                  [](const std::shared_ptr<BattleCharacter>& character) {
                                                      if (character) showFighterPopup(character.get());
                                                  });
}

void PopupBattleCharacterInfo::show(const BattleCharacter* character, PopupType type, int zOrder) {
    // Creation can give null too, and nothing opens then either.
    auto* const popup = character ? createFromCCB() : nullptr;
    if (!popup) return;
    popup->setParameter(character, type);
    // Replaces the order that `init` gave.
    popup->setLocalZOrder(zOrder);
    popup->open();
}

PopupBattleCharacterInfo* PopupBattleCharacterInfo::createFromCCB() {
    // The cast gives null if the layout's root isn't of this class.
    return dynamic_cast<PopupBattleCharacterInfo*>(createFromFile("ccbi/parts/popup/PopupBattleCharaInfo.ccbi"));
}

// The manager has held this object as a handler since `init`, so it must let go before the object
// is gone.
PopupBattleCharacterInfo::~PopupBattleCharacterInfo() { PopupBattleCharacterInfo::onBackKeyListenerDestroy(); }

bool PopupBattleCharacterInfo::init() {
    if (!BuilderNode::init()) return false;
    setLocalZOrder(PopupFrame::Z_ORDER);
    scene::Manager::getInstance()->addBackKeyHandler(this, false);
    return true;
}

void PopupBattleCharacterInfo::onNodeLoaded(SceneNode*, NodeLoader*) {
    // The names count from "_skill1" until one is missing: after two cells the next is "_skill3".
    // A gap in the numbering ends the search, and the order found here is the order in which
    // skills are filled in.
    while (auto* const cell = getVariableAs<SkillCell*>(("_skill" + std::to_string(_skillCells.size() + 1)).c_str())) {
        cell->reset();
        cell->_tapCallback = cell->_longTapCallback = [this](SkillCell* tapped) { openSkill(*tapped); };
        _skillCells.push_back(cell);
    }
    setHandler("_checkButton", [this] {
        // Read at each press, so an owner may still set the callback after the popup was created.
        // It replaces the removal, which is then up to the owner.
        if (_checkButtonCallback)
            return call(_checkButtonCallback, getVariableAs<Control*>("_checkButton"), Control::TouchUpInside);
        removeFromParent();
    });
    createBackGround();
    createModalLayer();
}

void PopupBattleCharacterInfo::createBackGround() {
    auto* const background = make<SpriteScaleFit>();
    background->setMode(SpriteScaleFit::Cover);
    background->setTexture("2d/common/fullColorBG/common_fullBlack.png");
    background->runAction(FadeIn::create(0.05f));
    // Without a size of its own, so that the window is covered.
    SceneNode* const middle = SceneNode::create();
    middle->setPosition(Vec2(getContentSize()) / 2);
    middle->addChild(background);
    // The negative order puts the background behind the siblings of order 0.
    addChild(middle, -1);
}

void PopupBattleCharacterInfo::createModalLayer() {
    // True under the same condition that the back key handler tests.
    addModalListener(this, [this](Touch*) { return isVisible(); });
}

void PopupBattleCharacterInfo::open(SceneNode* parent) {
    if (!parent) parent = Engine::getInstance()->runningScene();
    Audio::getInstance()->playSE("se_1007");
    addOnTop(parent, this);
    // A world position depends on the parent, so the popup has to be added first.
    setWorldPosition(Vec2(Engine::getInstance()->visibleSize()) / 2);
}

bool PopupBattleCharacterInfo::onBackKeyEventRecieved() {
    if (!isVisible()) return false;
    // Sending the button's own event runs the handler from `onNodeLoaded`, so
    // `_checkButtonCallback` holds for the back key too. The key counts as handled even if the
    // layout has no such button.
    if (auto* const button = getVariableAs<Control*>("_checkButton")) button->sendEvent(Control::TouchUpInside);
    return true;
}

void PopupBattleCharacterInfo::onBackKeyListenerDestroy() { scene::Manager::getInstance()->removeBackKeyHandler(this); }

// --- What it shows.

void PopupBattleCharacterInfo::setParameter(const BattleCharacter* character, PopupType type) {
    if (!ASSERTED(character)) return;
    _type = type;
    // Made by the first call and reused by later ones, so changing `_isLargeThumbnail` after that
    // has no effect.
    if (!_thumbnail) {
        _thumbnail = _isLargeThumbnail ? ThumbnailBattleCharacter::createLarge() : ThumbnailBattleCharacter::create();
        SceneNode* const holder = getVariable(_isLargeThumbnail ? "_thumbnailL" : "_thumbnail");
        if (ASSERTED(holder) && ASSERTED(_thumbnail)) holder->addChild(_thumbnail);
    }
    // OTHER goes through `showFighter` like OWN and differs from it just in timeline and
    // background.
    type == ENEMY ? showEnemy() : showFighter(*character);
    runAnimation(TIMELINES[type]);
    setSpriteTexture("_contentBg", std::string(BACKGROUNDS[type]));

    _thumbnail->setThumbnail(character, false);
    setLabelText("_name", character->name);
    setLabelText("_totalExpPoint", "%d", character->experiencePoint);
    const auto* const style = character->master ? character->master->style : nullptr;
    setLabelText("_type", style ? style->name : "");
    if (auto* const graph = getVariableAs<BattleCharacterParameterGraph*>("_graph")) {
        // The graph borrows the fighter for this one update and is cleared afterwards, so it keeps
        // no pointer to one that may be gone later.
        graph->_battleCharacter = character;
        graph->setBaseStatus();
        graph->_battleCharacter = nullptr;
    }
    showSkills(*character);
}

void PopupBattleCharacterInfo::showEnemy() {
    if (auto* const button = getVariableAs<ControlButton*>("_checkButton"))
        button->setBackground("2d/common/01_btn/common_btn_sub_m_n_w374.png");
    setLabelText("_nameTitle", std::string("명칭"));
    setSpriteTexture("_btnText", std::string("2d/common/09_text/btn/common_text_btn_n_close.png"));
    showMembers(this, false, {"_leaderSkillNode", "_rank"});
}

void PopupBattleCharacterInfo::showFighter(const BattleCharacter& character) {
    if (auto* const button = getVariableAs<ControlButton*>("_checkButton"))
        button->setBackground("2d/common/01_btn/common_btn_sub_m_p_w374.png");
    setLabelText("_nameTitle", std::string("이름"));
    setSpriteTexture("_btnText", std::string("2d/common/09_text/btn/common_text_btn_p_ok.png"));
    // Without a master row for the rank the badge is hidden; otherwise its image is named after
    // the rank's initial.
    const auto* const rank = rules().findProduceTotalRank(character.rank);
    showMembers(this, rank, {"_rank"});
    if (rank)
        setSpriteTexture(
            "_rank", "2d/common/icon/produce_finalresult_stamp_" + BattleCharacter::getRankChar(rank->rankInitialId) + ".png");
    showLeaderSkill(character.getLeaderSkill());
}

// Null is a valid input: it stands for a fighter without a leader skill and swaps the coloured
// background for the grey one.
void PopupBattleCharacterInfo::showLeaderSkill(const parameter::master::Skill* skill) {
    showMembers(this, skill, {"_leaderSkillNodeBg"});
    showMembers(this, !skill, {"_leaderSkillNodeBgGray"});
    setLabelText("_leaderSkillName", skill ? skill->name : "리더 스킬 없음");
    setLabelText("_leaderSkillDetail", skill ? skill->description : "");
    if (!skill) setSpriteTexture("_leaderSkillNameBg", std::string("2d/common/02_headline/common_headline_square_m_w200_g.png"));
}

void PopupBattleCharacterInfo::showSkills(const BattleCharacter& character) {
    // `next` moves on only for skills that have a cell, so the others leave no gap: types 1, 3 and
    // 5 put 3 and 5 into the first two cells. Skills beyond the last cell are dropped, and the
    // cells left over are reset because they may still show an earlier fighter's skill.
    size_t next = 0;
    for (const auto& skill : character.skills)
        if (next < _skillCells.size() && hasCell(skill.skill)) _skillCells[next++]->setSkillInfo(&skill);
    while (next < _skillCells.size()) _skillCells[next++]->reset();
}

// Call it after `setParameter`, which decides on the badge anew and makes the thumbnail; before
// that there is just the badge to change.
void PopupBattleCharacterInfo::setRankVisible(bool visible) {
    showMembers(this, visible, {"_rank"});
    if (_thumbnail) _thumbnail->setVisibleRank(visible);
}

void PopupBattleCharacterInfo::openSkill(const SkillCell& cell) const {
    // A tap does nothing until the tutorial is finished, nor on a cell without a skill.
    if (!scene::TutorialManager::getInstance()->isTutorialFinished() || !cell.getSkill()) return;
    auto* const popup = PopupFrame::create(PopupFrame::PopupType::Large, PopupFrame::ButtonNum::One);
    popup->setTitle("스킬 상세설명");
    popup->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Close);
    popup->setButtonColor(PopupFrame::ButtonType::Center, PopupFrame::ButtonColor::Negative);
    auto* const detail = SkillRankingSkillDetailContainer::create();
    // Both ways of filling the detail take the clip area, so it is fetched before the detail is
    // placed there.
    const SceneNode* const clip = popup->layout()->getVariable("_clip");
    // An enemy's skill is shown without a level.
    if (_type == ENEMY)
        detail->setSkillInfoForEnemyMonster(clip, cell.getSkill());
    else
        detail->setSkillInfo(clip, cell.getSkill(), cell.getLevel());
    popup->setContent(detail, "_clip");
    popup->open();
}

}  // namespace talvek::parts
