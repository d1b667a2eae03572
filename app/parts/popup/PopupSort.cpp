/*
 * Lets the player pick a sort key and a direction. The static show builds the popup, fills it
 * through setup and opens it on the running scene. Taps on the buttons only change _selectedKey
 * and _direction and redraw the buttons; the owner hears of them when "decide" passes both to
 * decideCallback. Leaving by "back" drops the choice.
 */
#include "app/parts/popup/PopupSort.h"

#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/widget/Control.h"
#include "lib/Assert.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

namespace {

constexpr float WIDTH = 320;
constexpr float SPACING = 2.5f;
// Between two rows, beside the spacing.
constexpr float ROW_MARGIN = 10;

// A layout without the button is passed over in silence.
void setEnabled(const BuilderNode* layout, const char* member, bool enabled) {
    if (auto* const button = layout->getVariableAs<Control*>(member)) button->setEnabled(enabled);
}

const char* directionImage(bool isAscending, bool isChosen) {
    if (isAscending)
        return isChosen ? "2d/common/09_text/btn/common_text_btn_p_ascending_order.png"
                        : "2d/common/09_text/btn/common_text_btn_g_ascending_order.png";
    return isChosen ? "2d/common/09_text/btn/common_text_btn_p_descending_order.png"
                    : "2d/common/09_text/btn/common_text_btn_g_descending_order.png";
}

}  // namespace

// Gives null if the popup can't be made, so the caller has to check before using it.
PopupSort* PopupSort::show(const std::vector<SortParameter>& parameters, int key, SortDir direction, DecideCallback onDecide) {
    auto* const popup = make<PopupSort>();
    if (!popup) return nullptr;
    popup->setup(parameters, key, direction);
    popup->decideCallback = std::move(onDecide);
    popup->open(Engine::getInstance()->runningScene());
    return popup;
}

bool PopupSort::init() {
    if (!initWithCCBNode("ccbi/parts/popup/PopupSort.ccbi", true)) return false;
    setHandler("ascBtn", [this] { setDirection(SortDir::Ascending); });
    setHandler("descBtn", [this] { setDirection(SortDir::Descending); });
    setHandler("decide", [this] {
        call(decideCallback, _selectedKey, _direction);
        close();
    });
    setHandler("back", [this] { close(); });
    return true;
}

void PopupSort::setup(std::vector<SortParameter> parameters, int key, SortDir direction) {
    _parameters = std::move(parameters);
    // The buttons must exist before select, which goes through them to mark the chosen one.
    addKeyButtons();
    select(key);
    setDirection(direction);
}

void PopupSort::addKeyButtons() {
    // Four look best in a square.
    const size_t columns = _parameters.size() == 4 ? 2 : 3;
    std::vector<SceneNode*> row, rows;
    for (const SortParameter& parameter : _parameters) {
        auto* const node = BuilderNode::createFromFile("ccbi/parts/popup/SortButton.ccbi");
        auto* const button = node ? node->getVariableAs<Control*>("btn") : nullptr;
        if (!ASSERTED(button)) return;
        listener()->add(button, [this, key = parameter.key](Control*, Control::EventType) { select(key); });
        // Buttons are added in the order of _parameters, and select relies on both lists having
        // the same index.
        _keyButtons.push_back(node);
        row.push_back(node);
        // A row is finished when it is full or when the last button is in it. Five parameters in
        // three columns give a row of three and one of two; four give two rows of two.
        if (row.size() < columns && _keyButtons.size() < _parameters.size()) continue;
        const float height = button->getContentSize().height + ROW_MARGIN;
        // The first row ends on top.
        rows.insert(rows.begin(), NodeUtil::createHorizontalLayer(row, height, SPACING, NodeUtil::ALIGN_BOTTOM));
        row.clear();
    }
    SceneNode* const grid = NodeUtil::createVerticalLayer(rows, WIDTH, SPACING, NodeUtil::ALIGN_CENTER);
    // Shifted by half its size to bring its middle onto "center": a grid of 320 by 100 goes to
    // -160, -50.
    grid->setPosition(-Vec2(grid->getContentSize()) / 2);
    if (SceneNode* const center = layout()->getVariable("center")) center->addChild(grid);
}

// The chosen button is disabled, so it can't be tapped again, and the others are enabled. A key
// that no parameter has leaves all enabled but is still stored and would be passed on by "decide".
void PopupSort::select(int key) {
    _selectedKey = key;
    for (size_t i = 0; i < _keyButtons.size(); ++i) {
        const bool isSelected = _parameters[i].key == key;
        setEnabled(_keyButtons[i], "btn", !isSelected);
        _keyButtons[i]->setSpriteTexture("text", isSelected ? _parameters[i].selectedImage : _parameters[i].normalImage);
    }
}

// As with the keys, the button of the chosen direction is the disabled one.
void PopupSort::setDirection(SortDir direction) {
    _direction = direction;
    const bool isAscending = direction == SortDir::Ascending;
    setEnabled(layout(), "ascBtn", !isAscending);
    setEnabled(layout(), "descBtn", isAscending);
    layout()->setSpriteTexture("_ascendText", std::string(directionImage(true, isAscending)));
    // The second argument tells whether this direction is the chosen one, hence the negation for
    // descending.
    layout()->setSpriteTexture("_descendText", std::string(directionImage(false, !isAscending)));
}

void PopupSort::open(SceneNode* parent, bool isModal) {
    PopupBase::open(parent, isModal);
    runAnimation("in");
}

void PopupSort::close() {
    // The base class closes the popup only when the animation has ended, so it is still there
    // right after this call.
    runAnimation("out", [this] { PopupBase::close(); });
}

}  // namespace talvek::parts
