/*
 * Shows texts in a table over the whole window, with a form to narrow them down. _texts holds all
 * of them and _shownTexts those that pass the filter; the table reads just the latter, and
 * setFilter rebuilds it and reloads. The form and the table are made at the first onEnter, so
 * texts and filter can be set earlier. A tap finds its callback by the text itself, so equal texts
 * share one.
 */
#include "app/parts/debug/StringSelector.h"

#include <algorithm>

#include "app/parts/cell/TapListener.h"
#include "engine/event/Touch.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Layer.h"
#include "engine/text/Label.h"
#include "lib/cc/UserInputForm.h"

namespace talvek::parts {

namespace {

constexpr auto FONT = "Arial";
constexpr float LABEL_DROP = 10;
constexpr int LABEL_TAG = 10;

// Changes A to Z alone; the bytes of other letters in UTF-8 stay as they are, so those have to
// match exactly.
std::string lowercase(std::string text) {
    for (char& c : text)
        if (c >= 'A' && c <= 'Z') c = char(c - 'A' + 'a');
    return text;
}

Label* labelOf(const TableCell* cell) { return dynamic_cast<Label*>(cell->getChildByTag(LABEL_TAG)); }

}  // namespace

bool StringSelector::init() {
    if (!SceneNode::init()) return false;
    setContentSize(Engine::getInstance()->windowSize());
    _background = ColorLayer::create(_bgColor, getContentSize().width, getContentSize().height);
    addChild(_background);
    return true;
}

void StringSelector::setBgColor(const Color4B& color) {
    if (color == _bgColor) return;
    _bgColor = color;
    _background->setContentSize(getContentSize());
    _background->setColor(Color3B(color));
    // Color3B has no alpha, so it is set as the opacity.
    _background->setOpacity(color.a);
}

// --- Texts.

void StringSelector::setTextList(std::vector<std::string> texts) {
    _callbacks.clear();
    _texts = std::move(texts);
    // An empty filter is found in any text, so the whole list shows, and what was typed in the
    // form is cleared.
    setFilter("");
}

void StringSelector::addText(const std::string& text) {
    _callbacks.clear();
    _texts.push_back(text);
    setFilter("");
}

// Does not refresh the table, so many texts can be added and then shown by one setFilter. An
// addText in between drops the callbacks gathered so far.
void StringSelector::addTextWithCallback(const std::string& text, Callback callback) {
    _texts.push_back(text);
    if (callback) _callbacks.emplace(text, std::move(callback));
}

void StringSelector::setFilter(const std::string& filter) {
    if (_form) _form->setText(filter);
    // Both sides are lowered before they are compared: the filter "Ab" finds "CRAB".
    const std::string wanted = lowercase(filter);
    _shownTexts.clear();
    std::copy_if(_texts.begin(), _texts.end(), std::back_inserter(_shownTexts),
                 [&](const std::string& text) { return lowercase(text).find(wanted) != std::string::npos; });
    if (_table) _table->reloadData();
}

// --- On stage.

void StringSelector::setVisible(bool visible) {
    SceneNode::setVisible(visible);
    if (_form) _form->setVisible(visible);
}

void StringSelector::onEnter() {
    SceneNode::onEnter();
    // A later entry goes on with the form and the table of the first.
    if (_table) return;
    shutOutTouches();

    _form = UserInputForm::create();
    _form->setContentSize(getContentSize());
    _form->setVisible(isVisible());
    _form->onChanged = [this](const std::string& text) { setFilter(text); };
    addChild(_form);

    const float formHeight = _form->getContentSize().height;
    // The table takes the height that the form leaves and starts where the form ends.
    _table = TableView::create(this, {getContentSize().width, getContentSize().height - formHeight});
    _table->setPositionY(formHeight);
    _table->setDelegate(this);
    _table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    addChild(_table);
}

void StringSelector::shutOutTouches() {
    // Visibility is tested at each touch, so one listener serves while the selector is hidden and
    // shown again.
    addModalListener(this, [this](Touch* touch) { return isShown() && worldBox().contains(touch->location()); });
}

// --- Rows.

int StringSelector::numberOfCellsInTableView(TableView*) { return int(_shownTexts.size()); }

Size StringSelector::tableCellSizeForIndex(TableView*, int) { return {getContentSize().width, cellHeight}; }

TableCell* StringSelector::tableCellAtIndex(TableView* table, int index) {
    TableCell* cell = table->dequeueCell();
    if (!cell) {
        cell = TableCell::create();
        // A cell keeps the size and font it is made with; when it is used again, just its text
        // changes.
        const Size size = tableCellSizeForIndex(table, index);
        Label* const label = Label::create("", FONT, fontSize);
        label->setDimensions(size.width, size.height);
        label->setAlignment(HorizontalAlign::Left, VerticalAlign::Top);
        label->setPosition(size.width / 2, size.height / 2 - LABEL_DROP);
        cell->addChild(label, 0, LABEL_TAG);
    }
    labelOf(cell)->setString(_shownTexts[size_t(index)]);
    return cell;
}

void StringSelector::tableCellTouched(TableView*, TableCell* cell) {
    if (!isVisible()) return;
    // A callback may remove the selector, so this keeps it alive until the end of the method.
    const RefPtr<StringSelector> kept(this);
    // Copies, since callbacks may replace the list.
    const std::string text = labelOf(cell)->getString();
    const auto entry = _callbacks.find(text);
    if (entry != _callbacks.end()) {
        const Callback callback = entry->second;
        callback();
        // Set after the callback has run, so a callback that asks for the last selection still
        // gets the one before.
        _lastSelection = {callback, text};
    }
    call(selectCallback, this, text.c_str());
}

}  // namespace talvek::parts
