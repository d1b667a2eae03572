/*
 * Lists the conversions on offer in a scrolling table and asks before one is carried out. A row's
 * button opens a second popup with the same figures; agreeing there passes the conversion to
 * _convertCallback and closes the list. Rows and question both draw through showChanges, which
 * reads the run's current points each time.
 */
#include "app/parts/produce/weather/PopupPointConversion.h"

#include "app/parameter/produce/ThisRun.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "lib/Localized.h"
#include "lib/cc/ScrollBar.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
using parameter::POINT_FIELDS;
using parameter::PointConversion;

constexpr Size ROW = {320, 88};
constexpr int CAPTION_SIZE = 16;

std::string nameOf(master::EffectStatusType type) {
    // Works by distance from STRENGTH, so the text tags must stand in the same order as the effect
    // types.
    return localized(Localized::Tag(Localized::STRENGTH + int(type) - int(master::EffectStatusType::STRENGTH)));
}

// Writes for each kind the points held now and what the conversion would add or take. The index in
// POINT_FIELDS is also the number in the label names: the first field goes to "v0" and "add0".
void showChanges(BuilderNode* cell, const PointConversion& conversion) {
    const master::ExperimentPoint& points = thisRun::condition().getExperiencePoint();
    const master::ExperimentPoint changes = conversion.getTotalChange(points);
    for (int kind = 0; kind < int(std::size(POINT_FIELDS)); ++kind) {
        cell->setLabelText(format("v%d", kind).c_str(), "%d", points.*POINT_FIELDS[kind]);
        const int32_t change = changes.*POINT_FIELDS[kind];
        auto* const label = cell->getVariableAs<Label*>(format("add%d", kind).c_str());
        // Set either way and not just hidden, since a reused cell may come from a row where this
        // kind did not change.
        label->setVisible(change != 0);
        label->setBitmapFont(change < 0 ? "fonts/produce_pt_num_red-export.fnt" : "fonts/produce_pt_num_green-export.fnt");
        // The sign is always written: 5 becomes "+5", and a loss keeps its minus.
        label->setString(format("%+d", change));
    }
}

void showNames(BuilderNode* cell, const PointConversion& conversion) {
    std::string targets;
    // The separator goes before each name but the first, so a single target stands alone.
    for (const PointConversion::Target& target : conversion.targets)
        targets += (targets.empty() ? "" : "ㆍ") + nameOf(target.type);
    cell->setLabelText("src", nameOf(conversion.source));
    cell->setLabelText("dst", targets);
}

}  // namespace

bool PopupPointConversion::init(std::vector<PointConversion> conversions) {
    if (!PopupFrame::init(PopupType::Medium, ButtonNum::One)) return false;
    // Stored before the table is made, because the table's functions read the row count and the
    // rows from this field.
    _conversions = std::move(conversions);
    setTitle("포인트 변환");
    setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);

    SceneNode* const clip = layout()->getVariable("_clip");
    auto* const table = TableViewEasyLambda::create(
        clip->getContentSize(), [this] { return int(_conversions.size()); }, [](int) { return ROW; },
        [this](int index, SceneNode* used) { return showRow(index, used); });
    table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    clip->addChild(table);
    ScrollBar::create(table);
    return true;
}

SceneNode* PopupPointConversion::showRow(int index, SceneNode* used) {
    // The table hands back cells that have scrolled out of view; a new one is loaded only when
    // there is none to reuse.
    auto* const cell = used ? dynamic_cast<BuilderNode*>(used)
                            : BuilderNode::createFromFile("ccbi/parts/produce/specified/03/PopupPointConversionCell.ccbi");
    cell->setPosition(layout()->getVariable("_clip")->getContentSize().width / 2, 0);
    // Set again on each use, or a reused cell would confirm the row it showed before.
    cell->setHandler("btn", [this, index] { confirm(index); });
    showNames(cell, _conversions[size_t(index)]);
    showChanges(cell, _conversions[size_t(index)]);
    return cell;
}

void PopupPointConversion::confirm(int index) {
    BuilderNode* const summary = BuilderNode::createFromFile("ccbi/parts/produce/specified/03/PopupPointConversionCellMini.ccbi");
    showChanges(summary, _conversions[size_t(index)]);
    // The question is a popup of its own, while this function uses the list; whileAlive ties it to
    // the list's life.
    const auto convert = whileAlive(this, [this, index] {
        // Runs before close, while the list still holds the conversion that is passed on.
        call(_convertCallback, _conversions[size_t(index)]);
        close();
    });
    PopupFrame* const question = PopupFrame::create(PopupType::Small, ButtonNum::Two, summary);
    question->setTitle(localized(Localized::CONFIRM));
    question->setButton(ButtonType::Right, "변환한다", CAPTION_SIZE);
    question->setButton(ButtonType::Left, "돌아간다", CAPTION_SIZE);
    // This button gets no callback here, so going back converts nothing.
    question->setButtonCallback(ButtonType::Right, closing(convert));
    question->open();
    question->setLocalZOrder(Z_ORDER_TOP);
}

}  // namespace talvek::parts
