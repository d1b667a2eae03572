/*
 * Builds a popup that switches between two views of the characters in the current run. The deck
 * view is made with the popup, the other one at the first call of `changeDeck`, and from then on
 * only their visibility changes. Both views read the run's characters once, in their own `init`,
 * so later changes to the run do not reach an open popup. The second view stacks its rows from the
 * bottom up, handing the height reached so far from one step to the next.
 */
#include "app/parts/produce/menu/PopupProduceCheckDeck.h"

#include "app/parameter/EventManager.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/produce/ProduceDeckOtherButton.h"
#include "app/parts/produce/gauge/GaugeAcquaintanceEvaluation.h"
#include "app/parts/produce/menu/ProduceDeckCells.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "engine/base/Text.h"
#include "engine/widget/ScrollView.h"

namespace talvek::parts {

namespace {

constexpr float CONTENT_WIDTH = 290, ROW_HEIGHT = 124;
// Centres of the cells in a row, which works because the cells set their anchor to the middle.
constexpr Vec2 PLACES_IN_ROW[] = {{60, 60}, {145, 60}, {230, 60}};
constexpr size_t COMPANION_COUNT = 6;

const parameter::master::ThemeEvent* themeEvent() { return parameter::EventManager::getInstance()->getActiveThemeEvent(); }

BuilderNode* addRow(SceneNode* parent, const char* name, float y) {
    BuilderNode* const row = addLayout(parent, format("ccbi/parts/produce/popup/PartsProduceDeck%s.ccbi", name));
    // Centres the row across the content: one 270 wide starts at 10.
    row->setPosition((CONTENT_WIDTH - row->getContentSize().width) / 2, y);
    return row;
}

float topOf(const SceneNode* row) { return row->getPositionY() + row->getContentSize().height; }

}  // namespace

bool ProduceCheckDeckContainer::init() {
    if (!BuilderPart::init("ccbi/parts/produce/popup/PartsProduceCheckDeckContainer.ccbi")) return false;
    createReaderCell();
    createStoCharacterList();
    return true;
}

void ProduceCheckDeckContainer::createReaderCell() {
    const auto* const character = thisRun::characters().getMainCharacterParam();
    auto* const cell = layout()->getVariableAs<BuilderNode*>("_partsMainCharacterCell");
    cell->setLabelText("_labelName", character->name);
    const auto* const record = player().findProduceCharacter(character->characterId);
    // Without a record of the player's own for this character, the cell shows just the name.
    if (!record) return;
    auto* const thumbnail = ThumbnailEventCharacter::create();
    cell->getVariable("_nodeThumb")->addChild(thumbnail);
    thumbnail->setUserCharacter(record);
    if (const auto* const event = themeEvent())
        thumbnail->setThemeEventBonus(event->findThemeEventCharacterEventBonus(character->characterId, record->awakenCount));
}

void ProduceCheckDeckContainer::createStoCharacterList() {
    const auto companions = thisRun::characters().getEventCharacters();
    // Goes through the places, not the companions: with four companions, places five and six get
    // the empty cell, and a seventh companion would not be shown.
    for (size_t index = 0; index < COMPANION_COUNT; ++index) {
        SceneNode* const place = layout()->getVariable(format("_nodeNo%zu", index + 1).c_str());
        if (index >= companions.size()) {
            addLayout(place, "ccbi/parts/produce/popup/PartsProduceDeckStoCharacterCellEmpty.ccbi");
            continue;
        }
        auto* const cell = make<ProduceDeckStoCharacterCell>();
        cell->setAcquaintanceCharacterData(companions[index]);
        // Must follow the character data, which makes the thumbnail that this call marks.
        cell->setThemeEvent(themeEvent());
        place->addChild(cell);
    }
}

bool ProduceCheckOtherContainer::init() {
    if (!BuilderPart::init("ccbi/parts/produce/popup/PartsProduceCheckOtherContainer.ccbi")) return false;
    SceneNode* const rows = SceneNode::create();
    // Y grows upwards, so the order here is the reverse of what is read on screen: footer,
    // teammates, their header, and the judge on top.
    float y = topOf(addRow(rows, "TeammateFooter", 0));
    y = createTeammateCell(rows, y);
    y = topOf(addRow(rows, "TeammateHeader", y));
    // `createJudgeCell` adds the last row and returns its upper edge, which is the height of the
    // whole container.
    rows->setContentSize({getContentSize().width, createJudgeCell(rows, y)});
    auto* const view = layout()->getVariableAs<ScrollView*>("_scrollView");
    view->setContainer(rows);
    // The container's lowest offset brings its top edge to the top of the view, so the list opens
    // at the judge.
    view->setContentOffset(view->minContainerOffset());
    return true;
}

float ProduceCheckOtherContainer::createTeammateCell(SceneNode* parent, float y) {
    constexpr size_t ROW_LENGTH = std::size(PLACES_IN_ROW);
    const auto others = thisRun::characters().getOtherCharacters();
    // Rounds up to whole rows: seven characters need (7 + 2) / 3 = 3 rows, 372 in height. With
    // nobody, the top is `y` itself and the header sits right on the footer.
    const float top = y + float((others.size() + ROW_LENGTH - 1) / ROW_LENGTH) * ROW_HEIGHT;
    SceneNode* row = nullptr;
    for (size_t index = 0; index < others.size(); ++index) {
        // Rows are filled from the top down. Of three rows, the first lies at top - 124 and the
        // third at top - 372, which is `y` again.
        if (index % ROW_LENGTH == 0) row = addRow(parent, "TeammateMiddle", top - float(index / ROW_LENGTH + 1) * ROW_HEIGHT);
        auto* const cell = make<ProduceDeckMobCharacterCell>();
        cell->setOhterCharacterData(others[index]);
        cell->setPosition(PLACES_IN_ROW[index % ROW_LENGTH]);
        cell->_strengthCallback = [this, character = others[index]](const SceneNode* button) {
            // Scrolling can carry a button outside this layout's box, and a tap on it there is
            // ignored.
            if (!layout()->worldBox().contains(button->getWorldPosition())) return;
            if (!showStrength(*character)) showAlert("이 캐릭터의 강함은 확인할 수 없습니다.");
        };
        row->addChild(cell);
    }
    return top;
}

float ProduceCheckOtherContainer::createJudgeCell(SceneNode* parent, float y) {
    BuilderNode* const row = addRow(parent, "OtherCharacterCell", y);
    const auto judges = thisRun::characters().getCharactersParamByRole(parameter::ProduceCharacter::RoleType::JUDGE);
    // Only the first judge is shown. Without one the row is still added, so the height stays the
    // same.
    if (!judges.empty()) showBond(row, judges.front());
    return topOf(row);
}

bool PopupProduceCheckDeck::init() {
    if (!PopupFrame::init(PopupType::Large, ButtonNum::None, "ccbi/parts/produce/popup/PopupProduceCheckDeck.ccbi")) return false;
    setTitle("덱&인연 게이지 확인");
    setHandler("_buttonReturn", [this] { close(); });
    content()->getVariable("_nodeContent")->addChild(_deckContainer = make<ProduceCheckDeckContainer>());
    auto* const views = content()->getVariableAs<ProduceDeckOtherButton*>("_partsDeckOtherButton");
    views->setButtonTextSprite("2d/produce/menu/produce_menu_text_deck.png", true);
    views->setButtonTextSprite("2d/produce/menu/produce_menu_text_other.png", false);
    views->_callback = [this, views](Control*, Control::EventType) {
        // `changeDeck` updates `_isDeckMode`, so the button must be told after it to get the new
        // view.
        changeDeck(!_isDeckMode);
        views->changeDeck(_isDeckMode);
    };
    return true;
}

// Its closing button is not one of the frame's.
bool PopupProduceCheckDeck::onBackKeyEventRecieved() {
    close();
    return true;
}

void PopupProduceCheckDeck::changeDeck(bool deckMode) {
    _isDeckMode = deckMode;
    // Made at the first call, even one that asks for the deck, because the lines below use both
    // views.
    if (!_otherContainer) content()->getVariable("_nodeContent")->addChild(_otherContainer = make<ProduceCheckOtherContainer>());
    _deckContainer->setVisible(deckMode);
    _otherContainer->setVisible(!deckMode);
}

}  // namespace talvek::parts
