#pragma once

#include <string>

#include "app/parts/BuilderPart.h"
#include "engine/widget/Widget.h"

namespace talvek::parts {

// One answer that a story offers.
class PopupTextCell : public BuilderPart {
public:
    bool init() override;
    void setText(const std::string& text) { layout()->setLabelText("_text", text); }
    // The whole of what shows.
    SceneNode* getTextBtn() const { return layout()->getVariable("_textBtn"); }
};

// Its row in the list. It waits to the right of the screen.
class PopupTextWidget : public Widget {
public:
    bool init() override;
    PopupTextCell* getPopupTextCell() const { return _popupTextCell; }

    void runAnimationSlideInCell();
    void runAnimationSlideOutCell();
    void runAnimationZoomCell();

private:
    RefPtr<PopupTextCell> _popupTextCell;
};

}  // namespace talvek::parts
