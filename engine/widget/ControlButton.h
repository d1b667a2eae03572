#pragma once

#include <string>

#include "engine/widget/Control.h"

namespace engine {

class Label;
class NineSliceSprite;

// A button: a stretched picture for each state and a caption. Its children go through the virtual `addChild`.
class ControlButton : public Control {
public:
    static ControlButton* create();
    ControlButton();
    ~ControlButton() override;
    bool init() override;

    // The normal picture; the other states lose theirs. A state without its own picture shows the normal one.
    void setBackground(const std::string& path);
    void setBackground(State state, const std::string& path);
    // The picture's path, or "".
    const std::string& background(State state) const;
    NineSliceSprite* backgroundSprite() const { return _background; }
    // Of the state's picture.
    Size naturalSize(State state) const;
    // Without one: the normal picture's, without that the title's. Pictures never change a size that was set.
    void setPreferredSize(const Size& size);
    const Size& preferredSize() const { return _preferredSize; }
    void setContentSize(const Size& size) override;

    void setTitle(const std::string& text);
    Label* titleLabel() const { return _titleLabel; }
    // Only stored: subclasses do the zooming. On at first.
    void setZoomOnTouchDown(bool zoom) { _zoomOnTouchDown = zoom; }
    bool isZoomOnTouchDown() const { return _zoomOnTouchDown; }

    void setEnabled(bool enabled) override;
    // `setState` remembers, `updateLook` shows.
    void setHighlighted(bool highlighted) override;

protected:
    void setState(bool highlighted) { Control::setHighlighted(highlighted); }
    void updateLook();

private:
    // The state's own picture or the normal one.
    const std::string& shownPicture(State state) const;
    // Takes the size that nobody has set from picture or title.
    void fit();

    std::string _pictures[3];
    Size _preferredSize;
    RefPtr<Label> _titleLabel;
    RefPtr<NineSliceSprite> _background;
    bool _zoomOnTouchDown = true;
    bool _fitting = false;
};

}  // namespace engine
