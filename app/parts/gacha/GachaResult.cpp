/*
 * Shows what a draw gave, as one large character or as a grid of thumbnails, with buttons to
 * return and to draw again. init() has to come first, as it creates the button that the other
 * methods change. setResult() then picks the view by the number of results, using awaken counts
 * that the player data already holds. During the tutorial, entering the scene turns the draw
 * button into its "OK" button.
 */
#include "app/parts/gacha/GachaResult.h"

#include <algorithm>
#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/gacha/GachaButton.h"
#include "app/parts/gacha/GachaResultSingle.h"
#include "app/parts/gacha/GachaResultThumbnail.h"
#include "app/parts/tutorial/TutorialMask.h"
#include "app/scene/SceneBase.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/scene/Engine.h"
#include "lib/cc/Members.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
using parameter::user::GachaDraw;
using scene::TutorialManager;

constexpr size_t COLUMNS = 2;
constexpr float COLUMN_GAP = 10, ROW_GAP = 5;

// A character that the player doesn't own counts as 0, the same as one without copies.
int awakenCountOf(int characterId) {
    const auto* const owned = player().findProduceCharacter(characterId);
    return owned ? owned->awakenCount : 0;
}

// The player's count is that after all copies, so each cell works out what its own copy did.
SceneNode* createCell(const GachaResult::Results& results, size_t index) {
    const int id = results[index]->characterId;
    const auto isCopy = [id](const auto& result) { return result->characterId == id; };
    const auto copies = std::count_if(results.begin(), results.end(), isCopy);
    const auto earlier = std::count_if(results.begin(), results.begin() + index, isCopy);
    const int count = awakenCountOf(id), most = parameter::user::ProduceCharacter::MAX_AWAKEN_COUNT;

    auto* const cell = GachaResultThumbnail::create();
    cell->setResultInfo(results[index].get());
    // With two copies in this draw and a final count of 5, the first copy made it 4 and the second
    // 5. For a new character with two copies the final count is 1, which gives 0 and 1.
    const auto countByNow = count - copies + earlier + 1;
    // A final count below the number of copies means that the character wasn't owned before; only
    // its first copy is marked as new.
    if (count < copies && earlier == 0) cell->showNewBadge();
    // This copy went past the limit and raised nothing.
    if (countByNow > most) cell->hideUpBadge();
    const master::ThemeEvent* const event = parameter::EventManager::getInstance()->getActiveThemeEvent();
    // The count may still lie above the limit at this point, so it is limited for the lookup.
    if (const auto* const bonus = event ? event->findThemeEventCharacterEventBonus(id, std::min(count, most)) : nullptr)
        cell->setThemeEventBonusIcon(bonus);
    return cell;
}

}  // namespace

bool GachaResult::init() {
    if (!BuilderPart::init("ccbi/parts/gacha/GachaResult.ccbi")) return false;
    layout()->getVariableAs<ButtonReturn*>("_partsButtonReturn")->returnCallback = [this] { call(_returnCallback); };
    _oneMoreButton = GachaButton::createWithType(false);
    // Looked up at each tap, which lets changeToTutorialState() replace the callback later.
    _oneMoreButton->_drawCallback = [this] { call(_oneMoreCallback); };
    layout()->getVariable("gachaButtonNode")->addChild(_oneMoreButton);
    return true;
}

void GachaResult::setResult(master::GachaType gachaType, master::DrawLimitType drawLimitType, const Results& results) {
    // The grid has to be built before capAwakenCounts(), because createCell() recognizes surplus
    // copies by a count above the limit. Were the limit 4, a count of 5 with two copies would give
    // 4 and 5, and the second would lose its badge; capped to 4 they would give 3 and 4, and both
    // would keep it. The single view reads the count afterwards. Empty results show neither view.
    if (results.size() > 1) showGrid(results);
    GachaDraw::capAwakenCounts(results);
    if (results.size() == 1) showSingle(*results.front());
    setVisibleOneMoreButton(drawLimitType != master::DrawLimitType::LIMITED && !isPaidWithItem(gachaType));
}

void GachaResult::showSingle(const master::GachaResultInfo& result) {
    const int awakenCount = awakenCountOf(result.characterId);
    auto* const single = GachaResultSingle::create();
    layout()->getVariable("_resultNode")->addChild(single);
    single->setThemeEvent(parameter::EventManager::getInstance()->getActiveThemeEvent());
    single->setCharacter(rules().findCharacterById(result.characterId), awakenCount);
    // A count above 0 means that the character was already owned, and only then is the gift shown.
    if (awakenCount > 0) single->setItem(result.giftId);
    // A running scene of another type keeps its graphics settings.
    if (auto* const running = dynamic_cast<scene::Base*>(Engine::getInstance()->runningScene())) {
        running->loadSceneGraphicsParameter("3d/sceneconfig/GachaResultSingle.bin");
        running->reloadGraphicsParameter();
    }
}

// The results must not be empty, since the sizes are taken from the first cell and the first row.
// setResult() calls this for two or more.
void GachaResult::showGrid(const Results& results) {
    // The lowest first.
    std::vector<SceneNode*> rows;
    for (size_t first = 0; first < results.size(); first += COLUMNS) {
        std::vector<SceneNode*> cells;
        // The last row may be shorter: eleven results make five rows of two and one of a single
        // cell.
        for (size_t index = first; index < std::min(first + COLUMNS, results.size()); ++index)
            cells.push_back(createCell(results, index));
        // Each new row goes to the front, so the row with the first results ends up last in the
        // list.
        rows.insert(rows.begin(), NodeUtil::createHorizontalLayer(cells, cells.front()->getContentSize().height, COLUMN_GAP,
                                                                  NodeUtil::ALIGN_BOTTOM));
    }
    SceneNode* const grid =
        NodeUtil::createVerticalLayer(rows, rows.front()->getContentSize().width, ROW_GAP, NodeUtil::ALIGN_CENTER);
    SceneNode* const holder = layout()->getVariable("_resultNode");
    grid->setAnchor({0.5f, 0.5f});
    grid->setPosition(Vec2(holder->getContentSize()) / 2);
    // The grid is only ever made smaller, and only by its height: 800 in a holder of 600 gives
    // 0.75, while 400 stays at 1.
    grid->setScale(std::min(1.f, holder->getContentSize().height / grid->getContentSize().height));
    holder->addChild(grid);
}

void GachaResult::setButtonText(const std::string& price) { _oneMoreButton->setupOneMore(price); }

void GachaResult::setVisibleOneMoreButton(bool visible) { _oneMoreButton->setVisible(visible); }

void GachaResult::onEnter() {
    BuilderPart::onEnter();
    if (!TutorialManager::getInstance()->isTutorialFinished()) changeToTutorialState();
}

// Replaces _oneMoreCallback, so an owner that sets its own after the node has entered would undo
// this.
void GachaResult::changeToTutorialState() {
    showMembers(layout(), false, {"_partsButtonReturn"});
    _oneMoreButton->changeTutorialView();
    _oneMoreCallback = [] { TutorialManager::getInstance()->finish(); };
    // The mask is only for the gacha lesson; at other unfinished stages the changed button is
    // enough.
    if (!TutorialManager::getInstance()->isEqual(TutorialManager::GACHA)) return;
    TutorialMask* const mask = TutorialMask::create();
    addChild(mask);
    mask->letOnly(_oneMoreButton);
    mask->showAlert(_oneMoreButton, {});
}

}  // namespace talvek::parts
