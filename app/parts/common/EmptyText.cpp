/*
 * Puts one label into a list's container and lets it watch the list by itself: on each update it
 * shows or hides, wraps and places itself by the list's present size and scroll position.
 */
#include "app/parts/common/EmptyText.h"

#include "engine/text/Label.h"
#include "engine/widget/ScrollView.h"

namespace talvek::parts {

namespace {

constexpr auto NAME = "emptyText";
constexpr float FONT_SIZE = 14, MARGIN = 12;

// Lies in the list's container, so that it is clipped, hidden and gone along with it.
class EmptyText : public Label {
public:
    bool init(ScrollView* list) {
        if (!Label::init()) return false;
        _list = list;
        setFont("fonts/TBPGothic-U.ttf", FONT_SIZE);
        setAlignment(HorizontalAlign::Center);
        startUpdate();
        return true;
    }

    void update(float) override {
        const Size view = _list->getContentSize();
        SceneNode* const container = _list->getContainer();
        setVisible(container->getContentSize().height <= 0);
        setMaxLineWidth(view.width - 2 * MARGIN);
        // Takes the scroll offset back out, so that the text stays in the middle of the view: with
        // a view 400 high and the container at -300, y is 500.
        setPosition(Vec2(view) / 2 - container->getPosition());
    }

private:
    using Label::init;
    ScrollView* _list = nullptr;
};

}  // namespace

void setEmptyText(ScrollView* list, const std::string& text, const Color4B& color) {
    auto* label = static_cast<EmptyText*>(list->getContainer()->getChildByName(NAME));
    // The name lets a later call find the label instead of adding a second.
    if (!label) list->addChild(label = make<EmptyText>(list), 0, NAME);
    label->setString(text);
    label->setTextColor(color);
    label->update(0);
}

}  // namespace talvek::parts
