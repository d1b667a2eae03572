/*
 * Shows a character's statuses as a graph and raises them on one page each. init makes the pages,
 * then setBattleCharacter and setPossessionExp fill them. A step in a cell goes through
 * onStatusChanged, which writes the value into the character, redraws the graph and its button,
 * checks again what is affordable and then tells the owner. Each Page entry ties a status record
 * to its cell, graph button and rank sprite, and is found by the address of that record.
 */
#include "app/parts/produce/powerup/ProduceMainCharacterStatusUp.h"

#include "app/parameter/CharacterBonusCalculator.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/character/BattleCharacterParameterGraph.h"
#include "app/parts/produce/PopupProducePolicy.h"
#include "app/parts/produce/menu/ProduceStatusUpCell.h"
#include "app/parts/produce/menu/ProduceStatusUpGraphButton.h"
#include "engine/draw/Sprite.h"
#include "lib/Assert.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
using master::BattleStatusType;
using parameter::user::BattleCharacter;

// In the order round the graph, with the beginning of their members' names.
constexpr std::pair<BattleStatusType, const char*> STATUSES[] = {
    {BattleStatusType::HP, "_hp"},
    {BattleStatusType::ATTACK, "_attack"},
    {BattleStatusType::DEFENSE, "_defense"},
    {BattleStatusType::SPEED, "_speed"},
    {BattleStatusType::EFFECT_RESISTANCE, "_effectResistance"},
    {BattleStatusType::EFFECT_HIT_RATE, "_effectRate"},
    {BattleStatusType::CRITICAL_DAMAGE, "_criticalDamage"},
    {BattleStatusType::CRITICAL_RATE, "_criticalRate"},
};

// Dark enough for the white line of the targets.
constexpr Color3B GRAPH_GROUND(110, 150, 185);

// Gives 0 when the run has no main character, or when that has no produceMainCharacter, so that
// neither is dereferenced.
int mainGrowthId() {
    const auto* const character = thisRun::characters().mainProduceCharacter;
    return ASSERTED(character && character->produceMainCharacter) ? character->produceMainCharacter->growthId : 0;
}

}  // namespace

bool ProduceMainCharacterStatusUp::init() {
    if (!BuilderPart::init("ccbi/parts/produce/ProduceMainCharacterStatusUp.ccbi")) return false;
    _pageView.bind(layout());
    for (const auto& [type, member] : STATUSES) {
        // A status that the rules don't know gets no page, and the later ones move up. A page
        // number is therefore an index into _pages and not into STATUSES.
        const BattleStatus* const status = rules().findBattleStatusByType(type);
        if (ASSERTED(status)) addPage(status, member);
    }
    _pageView.onPageChanged = [this](int page) { onPageChanged(page); };
    _pageView.onDragStarted = [this] {
        for (const Page& page : _pages) page.cell->_pressCancelled = true;
    };
    _graph = layout()->getVariableAs<BattleCharacterParameterGraph*>("_graph");
    showMembers(_graph, false, {"_statusNameNode", "_rankNode"});
    _graph->getVariable("_ground")->setColor(GRAPH_GROUND);
    setHandler("_producePolicyBtn", [this] { onTappedProducePolicyBtn(); });
    // Comes after the pages and the handlers are in place, because onPageChanged indexes _pages.
    _pageView.show(0);
    return true;
}

void ProduceMainCharacterStatusUp::addPage(const BattleStatus* status, const std::string& member) {
    auto* const cell = ProduceStatusUpCell::create();
    cell->setBattleStatus(status, mainGrowthId());
    cell->_statusChangedCallback = [this](const ProduceStatusUpCell* changed) { onStatusChanged(changed); };
    // Here only the letter is drawn anew. The value itself takes the other callback, through
    // onStatusChanged.
    cell->_rankChangedCallback = [this](const ProduceStatusUpCell* changed) {
        setGraphRankSprite(changed->getBattleStatus(), int(changed->getChangedStatus()));
        call(_rankChangedCallback);
    };
    cell->_repeatStartCallback = [this] { _pageView.setSwipeEnabled(false); };
    cell->_repeatEndCallback = [this] { _pageView.setSwipeEnabled(true); };
    _pageView.add(cell);

    // The layout's names are put together from the beginning in STATUSES: "_hp" gives "_hpBtn" for
    // the button and "_hpRank" for the sprite.
    auto* const button = layout()->getVariableAs<ProduceStatusUpGraphButton*>((member + "Btn").c_str());
    button->setBattleStatus(status);
    // The size is taken before this page is pushed, so it is the page's own index: 0 for the
    // first. It is captured by value, since _pages grows afterwards.
    button->_tapCallback = [this, page = int(_pages.size())](auto&&...) { _pageView.scrollTo(page); };
    _pages.push_back({status, cell, button, layout()->getVariableAs<Sprite*>((member + "Rank").c_str())});
}

void ProduceMainCharacterStatusUp::initData() {
    for (const Page& page : _pages) page.cell->initData();
}

// Keeps the pointer, and later steps write into the character, so it must not be null and has to
// outlive its use here. Calling this again starts the cells, letters and graph from the new
// character's values.
void ProduceMainCharacterStatusUp::setBattleCharacter(BattleCharacter* character) {
    _battleCharacter = character;
    for (const Page& page : _pages) {
        const float value = character->getStatus(page.status->type);
        page.cell->setCurrentStatus(value);
        setGraphRankSprite(page.status, int(value));
        page.button->setOrigenalStatus(int(value));
    }
    // The graph gets the character before the three calls below, as they are passed no values of
    // their own.
    _graph->_battleCharacter = character;
    _graph->setBaseStatus();
    _graph->setTargetStatus();
    _graph->setChangedStatus();
    updateButton();
}

void ProduceMainCharacterStatusUp::setPossessionExp(const std::shared_ptr<master::ExperimentPoint>& points) {
    for (const Page& page : _pages) page.cell->setPossessionExp(points);
    updateButton();
}

void ProduceMainCharacterStatusUp::updateButton() {
    for (const Page& page : _pages) {
        // The button looks switched off for either reason: too few points, or a status that is at
        // its top already. The cell and its graph button are given the same answer.
        const bool isAffordable = page.cell->hasEnoughExp() && !page.cell->isAtTop();
        page.cell->setPlusButtonSprite(isAffordable);
        page.button->setBtnSprite(isAffordable);
    }
}

void ProduceMainCharacterStatusUp::changedBattleCharacterStatus(const BattleStatus* status, int value) {
    // Without a character there is nothing to write to, so the value is dropped and the graph
    // stays as it is.
    if (!ASSERTED(_battleCharacter)) return;
    _battleCharacter->setStatus(status->type, float(value));
    _graph->updateChangedStatus();
}

void ProduceMainCharacterStatusUp::setGraphRankSprite(const BattleStatus* status, int value) {
    const Page* const page = findPage(status);
    if (!ASSERTED(page)) return;
    master::ProduceBattleStatusRank rank;
    // G is set beforehand, so that a letter is there even if the lookup leaves the rank untouched.
    rank.rankInitialId = master::Rank::G;
    parameter::CharacterBonusCalculator::getProduceBattleStatusRank(status->type, float(value), &rank);
    page->rankSprite->setTexture(BattleCharacter::getRankLargeSprite(rank.rankInitialId));
}

ProduceStatusUpGraphButton* ProduceMainCharacterStatusUp::getProduceStatusUpBtn(BattleStatusType type) const {
    return getProduceStatusUpBtn(rules().findBattleStatusByType(type));
}

// Null for a status that has no page.
ProduceStatusUpGraphButton* ProduceMainCharacterStatusUp::getProduceStatusUpBtn(const BattleStatus* status) const {
    const Page* const page = findPage(status);
    return page ? page->button : nullptr;
}

// Indexes _pages directly, so at least one page must exist.
SceneNode* ProduceMainCharacterStatusUp::getAttackPlusBtn() const {
    return _pages[size_t(_pageView.getCurrentPage())].cell->getPlusButton();
}

// Compares addresses. The pages hold the records that rules() returned, so a copy of a status with
// the same type isn't found.
const ProduceMainCharacterStatusUp::Page* ProduceMainCharacterStatusUp::findPage(const BattleStatus* status) const {
    return master::findFirst(_pages, [status](const Page& page) { return page.status == status; });
}

// The fraction is cut off, so 120.9 counts as 120 in the character and on the button. The owner is
// told last, when character, graph and buttons agree.
void ProduceMainCharacterStatusUp::onStatusChanged(const ProduceStatusUpCell* cell) {
    const int value = int(cell->getChangedStatus());
    changedBattleCharacterStatus(cell->getBattleStatus(), value);
    getProduceStatusUpBtn(cell->getBattleStatus())->setChangedStatus(value);
    updateButton();
    call(_changedCallback);
}

void ProduceMainCharacterStatusUp::onPageChanged(int page) {
    const Page& current = _pages[size_t(page)];
    // Both sides refer to elements of _pages, so comparing addresses leaves just the current
    // page's marker visible.
    for (const Page& each : _pages) each.button->getMarker()->setVisible(&each == &current);
    layout()->setLabelText("_statusDescription", current.status->description);
    call(_pageChangedCallback);
}

void ProduceMainCharacterStatusUp::onTappedProducePolicyBtn() {
    auto* const popup = make<PopupProducePolicy>();
    // Read again at each tap, while the cells keep the id that they were given in init.
    popup->setGrowthId(mainGrowthId());
    popup->open();
}

}  // namespace talvek::parts
