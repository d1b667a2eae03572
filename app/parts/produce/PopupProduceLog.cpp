/*
 * Shows the record of a run as a scrolling table of coloured lines. init makes the table and a
 * separate label that serves only for measuring; setupListView stores each line with its measured
 * size and reloads, and the table then asks for count, size and cell by index. Both kinds of label
 * come from createLabel, so a cell gets the height that its text needs. init has to succeed before
 * setupListView, which uses the label and the table.
 */
#include "app/parts/produce/PopupProduceLog.h"

#include "app/parts/ButtonReturn.h"
#include "app/parts/common/EmptyText.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/cc/LabelUtil.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

namespace {
constexpr int LABEL_TAG = 999;
constexpr float DESIGN_WIDTH = 320;
constexpr float FONT_SIZE = 13, LINE_HEIGHT = 40;
// The usual ones are for light ground.
const LabelUtil::Colors LIGHT_COLORS = {{u"red", {255, 130, 120}},
                                        {u"blue", {125, 195, 255}},
                                        {u"green", {140, 220, 140}},
                                        {u"yellow", {255, 205, 100}},
                                        {u"purple", {205, 160, 250}}};
}  // namespace

bool PopupProduceLog::init() {
    if (!initWithCCBNode("ccbi/parts/popup/PopupProduceLog.ccbi", true)) return false;
    setupHandler();
    // Over the story's own buttons, which stand in the middle of a wide screen.
    getReturnButton()->setPosition({(Engine::getInstance()->windowSize().width - DESIGN_WIDTH) / 2, 0});
    SceneNode* const area = layout()->getVariable("_scrollLayer");
    if (!ASSERTED(area)) return false;
    // createLabel reads _width, so it is set before the first label is made.
    _width = area->getContentSize().width;
    _measureLabel = createLabel();
    _tableView = TableViewLambda::create(
        area->getContentSize(), [this] { return int(_entries.size()); }, [this](int index) { return _entries[index].size; },
        [this](int index, TableView* table) {
            TableCell* cell = table->dequeueCell();
            if (!cell) {
                cell = TableCell::create();
                cell->addChild(createLabel(), 0, LABEL_TAG);
            }
            // A reused cell still shows another line, so the text is set on every request; the tag
            // finds the label in old and new cells alike.
            auto* const label = dynamic_cast<Label*>(cell->getChildByTag(LABEL_TAG));
            LabelUtil::setColoringStringDirect(label, _entries[index].text, Color3B::WHITE, LIGHT_COLORS);
            return cell;
        });
    _tableView->setVerticalFillOrder(TableView::FillOrder::TopDown);
    area->addChild(_tableView, 1);
    return true;
}

Label* PopupProduceLog::createLabel() const {
    Label* const label = Label::create("", "fonts/TBPGothic-H.ttf", FONT_SIZE);
    label->setDimensions(_width, 0);
    label->setLineHeight(LINE_HEIGHT);
    label->setAnchor({0, 0});
    return label;
}

// As it is shown, without the marks of colours.
Size PopupProduceLog::estimateLabelSize(const std::string& text) const {
    const auto coloring = LabelUtil::getColoringText(text);
    // For "<red:word>" only "word" counts. The marks would make the line longer and could add a
    // row that is never drawn.
    _measureLabel->setString(coloring ? coloring->text : text);
    return _measureLabel->getContentSize();
}

void PopupProduceLog::setupListView(const std::vector<std::string>& lines) {
    for (const std::string& line : lines) _entries.push_back({line, estimateLabelSize(line)});
    _tableView->reloadData();
    setEmptyText(_tableView, "아직 기록이 없습니다.", Color4B::WHITE);
    // At offset zero the container's bottom meets the view's, which brings the newest lines into
    // view. Content 300 high in a view of 400 would sink to the bottom that way, so short content
    // stays where reloading put it.
    if (_tableView->getContainer()->getContentSize().height > _tableView->getContentSize().height)
        _tableView->setContentOffset({});
}

}  // namespace talvek::parts
