/*
 * Puts a text into the layout's container, replacing the one before, and chooses by its measured
 * height between a plain label and a scroll view.
 */
#include "app/parts/popup/MaintenanceContainer.h"

#include <algorithm>

#include "engine/text/Label.h"
#include "engine/widget/ScrollView.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {
constexpr auto FONT = "Helvetica-Bold";
constexpr float FONT_SIZE = 15;
constexpr float LINE_WIDTH = 264;
constexpr float LEFT = 14;
}  // namespace

void MaintenanceContainer::setText(const char* text) {
    SceneNode* const area = layout()->getVariable("_nodeContainer");
    if (!ASSERTED(area)) return;
    area->removeAllChildren();
    const Size size = area->getContentSize();

    Label* const label = Label::create(text, FONT, FONT_SIZE);
    // Height 0 leaves the label free to grow with its wrapped lines, and that height is measured
    // below.
    label->setDimensions(LINE_WIDTH, 0);
    label->setTextColor(Color4B::BLACK);
    label->setAnchor({0, 0});
    label->setPosition(LEFT, 0);
    const float height = label->getContentSize().height;
    if (height <= size.height) {
        // The anchor is the lower left corner, so a label 150 high in an area of 200 goes to 50
        // and touches the top.
        label->setPositionY(size.height - height);
        area->addChild(label);
        return;
    }
    SceneNode* const page = SceneNode::create();
    page->setContentSize({size.width, height});
    page->addChild(label);
    area->addChild(ScrollView::create({std::max(size.width, LINE_WIDTH), size.height}, page));
}

}  // namespace talvek::parts
