#include "app/parts/talk/PopupSelectBattleCharacter.h"

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

namespace {
constexpr int COLUMNS = 4;
constexpr float ROW_HEIGHT = 101;
constexpr float SCALE = 0.92f;
}  // namespace

bool PopupSelectBattleCharacter::init() {
    constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/popup/PartsPopupSelectBattleCharacter.ccbi";
    if (!PopupFrame::init(PopupType::Medium, ButtonNum::Two, LAYOUT_FILE_PATH)) return false;
    setTitle(sentence("평가할 %s을 선택", localized(Localized::BATTLE_CHARACTER)));
    setButton(ButtonType::Left, ButtonSprite::Close);
    setButton(ButtonType::Right, ButtonSprite::Ok);
    return true;
}

void PopupSelectBattleCharacter::didOpen() { initTableView(); }

void PopupSelectBattleCharacter::initTableView() {
    SceneNode* const layer = content()->getVariable("layer");
    if (!ASSERTED(layer) || !ASSERTED(!_table) || !ASSERTED(_characterId > 0)) return;
    _characters = {nullptr};
    const auto own = player().findBattleCharacterByCharacterId(_characterId);
    _characters.insert(_characters.end(), own.begin(), own.end());

    const Size area = layer->getContentSize();
    _table = TableViewEasyLambda::create(
        area, [this] { return rowCount(); }, [area](int) { return Size(area.width, ROW_HEIGHT); },
        [this](int row, SceneNode* used) { return showRow(row, used); });
    _table->setDirection(ScrollView::Direction::Vertical);
    _table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    _table->reloadData();
    layer->addChild(_table, 1);
}

int PopupSelectBattleCharacter::rowCount() const { return (int(_characters.size()) + COLUMNS - 1) / COLUMNS; }

SceneNode* PopupSelectBattleCharacter::showRow(int row, SceneNode* used) {
    SceneNode* const cells = used ? used : SceneNode::create();
    const float width = content()->getVariable("layer")->getContentSize().width / COLUMNS;
    for (int column = 0; column < COLUMNS; ++column) {
        const size_t index = size_t(row * COLUMNS + column);
        const std::string name = std::to_string(column + 1);
        auto* thumbnail = dynamic_cast<ThumbnailBattleCharacter*>(cells->getChildByName(name));
        if (thumbnail) thumbnail->setVisible(index < _characters.size());
        if (index >= _characters.size()) continue;
        if (!thumbnail) {
            thumbnail = createThumbnail();
            if (!thumbnail) continue;
            thumbnail->setName(name);
            thumbnail->setPosition((float(column) + 0.5f) * width, ROW_HEIGHT / 2);
            cells->addChild(thumbnail);
        }
        updateThumbnail(thumbnail, index);
    }
    return cells;
}

ThumbnailBattleCharacter* PopupSelectBattleCharacter::createThumbnail() {
    auto* const thumbnail = ThumbnailBattleCharacter::create();
    if (!ASSERTED(thumbnail)) return nullptr;
    thumbnail->setScale(SCALE);
    thumbnail->_touchClipNode = content()->getVariable("layer");
    thumbnail->setThumbnailTapEventCallback([this](ThumbnailBattleCharacter* tapped, ThumbnailBase::TapCase tapCase) {
        if (tapCase == ThumbnailBase::TapCase::TAP) select(size_t(tapped->getTag()));
    });
    return thumbnail;
}

void PopupSelectBattleCharacter::updateThumbnail(ThumbnailBattleCharacter* thumbnail, size_t index) {
    const auto* const character = _characters[index];
    thumbnail->setTag(int(index));
    if (character)
        thumbnail->setBattleCharacter(character);
    else
        thumbnail->reset();
    if (SceneNode* const nobody = thumbnail->getVariable("textSprite")) nobody->setVisible(!character);
    thumbnail->setVisibleSelect((character ? character->userBattleCharacterId : 0) == _selectedId, false);
}

void PopupSelectBattleCharacter::select(size_t index) {
    _selectedId = _characters[index] ? _characters[index]->userBattleCharacterId : 0;
    for (int row = 0; row < rowCount(); ++row) _table->updateCellAtIndex(row);
}

}  // namespace talvek::parts
