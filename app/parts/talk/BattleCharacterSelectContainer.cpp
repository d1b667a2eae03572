#include "app/parts/talk/BattleCharacterSelectContainer.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacterSmall.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {
constexpr int COLUMNS = 3;
constexpr Size ROW_SIZE(292, 110);
constexpr Vec2 FIRST_MIDDLE(70.5f, 50);
constexpr float COLUMN_STEP = 79;
}  // namespace

bool BattleCharacterSelectContainer::init() {
    return BuilderPart::init("ccbi/parts/container/PartsBattleCharacterSelectContainer.ccbi");
}

void BattleCharacterSelectContainer::setCharacterId(int characterId) {
    const auto* const master = rules().findCharacterById(characterId);
    if (!ASSERTED(master)) return;
    _characterId = characterId;
    _basicForm = std::make_unique<BattleCharacter>(master, 1);
    _characters = {_basicForm.get()};
    const auto own = player().findBattleCharacterByCharacterId(characterId);
    _characters.insert(_characters.end(), own.begin(), own.end());
    if (_table) _table->reloadData();
}

void BattleCharacterSelectContainer::selectCharacter(int64_t userBattleCharacterId) {
    _selectedId = userBattleCharacterId;
    for (int row = 0; _table && row < rowCount(); ++row) _table->updateCellAtIndex(row);
}

void BattleCharacterSelectContainer::onEnter() {
    BuilderPart::onEnter();
    // On a page that lay above, fighters may have been dismissed.
    if (_characterId != 0) setCharacterId(_characterId);
    if (!player().findBattleCharacterById(_selectedId)) _selectedId = 0;
    SceneNode* const holder = layout()->getVariable("_nodeContainer");
    if (!ASSERTED(holder)) return;
    _table = TableViewEasyLambda::create(
        holder->getContentSize(), [this] { return rowCount(); }, [](int) { return ROW_SIZE; },
        [this](int row, SceneNode* used) { return showRow(row, used); });
    _table->setDirection(ScrollView::Direction::Vertical);
    _table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    _table->reloadData();
    holder->addChild(_table);
}

void BattleCharacterSelectContainer::onExit() {
    BuilderPart::onExit();
    if (_table) _table->removeFromParent();
    _table = nullptr;
}

int BattleCharacterSelectContainer::rowCount() const { return (int(_characters.size()) + COLUMNS - 1) / COLUMNS; }

SceneNode* BattleCharacterSelectContainer::showRow(int row, SceneNode* used) {
    SceneNode* const cells = used ? used : SceneNode::create();
    for (int column = 0; column < COLUMNS; ++column) {
        auto* thumbnail = dynamic_cast<ThumbnailBattleCharacterSmallTalk*>(cells->getChildByTag(column));
        if (!thumbnail) {
            thumbnail = createThumbnail();
            thumbnail->setPosition(FIRST_MIDDLE + Vec2(COLUMN_STEP * float(column), 0));
            cells->addChild(thumbnail, 0, column);
        }
        const size_t index = size_t(row * COLUMNS + column);
        thumbnail->setVisible(index < _characters.size());
        if (index >= _characters.size()) continue;
        thumbnail->setCharacter(_characters[index]);
        thumbnail->setSelected(_characters[index]->userBattleCharacterId == _selectedId);
    }
    return cells;
}

ThumbnailBattleCharacterSmallTalk* BattleCharacterSelectContainer::createThumbnail() {
    auto* const thumbnail = ThumbnailBattleCharacterSmallTalk::create();
    thumbnail->_tapCallback = [this](int64_t id) { selectCharacter(id); };
    thumbnail->_longTapCallback = [](int64_t id) {
        const auto* const character = player().findBattleCharacterById(id);
        if (character) ThumbnailBattleCharacterSmallDecoration::openDetail(*character);
    };
    return thumbnail;
}

}  // namespace talvek::parts
