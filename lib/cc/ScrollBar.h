#pragma once

#include <string>

#include "engine/draw/Sprite.h"
#include "engine/widget/ScrollView.h"
#include "engine/widget/Widget.h"
#include "lib/Names.h"

namespace talvek {

// Shows beside a scrolling view how much of its content is in sight. It puts itself into the view's parent, which the view
// must have by then, and goes when the view does.
class ScrollBar : public SceneNode {
public:
    static ScrollBar* create(ScrollView* view) { return make<ScrollBar>(view); }
    bool init(ScrollView* view);
    using SceneNode::init;

    // The pictures of all bars that are made from now on.
    static void setDefaultPath(const std::string& background, const std::string& bar);
    void setTexture(const std::string& background, const std::string& bar);

    void onEnter() override;
    void update(float seconds) override;

private:
    void updateContent();

    RefPtr<NineSliceSprite> _background, _bar;
    RefPtr<ScrollView> _view;
};

// The same for lists that are complete: the bar's length is settled when it is first drawn.
class UIScrollBar : public Widget {
public:
    enum class Direction { VERTICAL };

    static UIScrollBar* create(ScrollView* view, Direction direction) { return make<UIScrollBar>(view, direction); }
    bool init(ScrollView* view, Direction direction);
    using Widget::init;

    void setTexture(const std::string& background, const std::string& bar);

    void doLayout() override;
    void update(float seconds) override;

private:
    RefPtr<NineSliceSprite> _background, _bar;
    RefPtr<ScrollView> _view;
    // Of the bar and of the list's container when the top is shown.
    Vec2 _basePosition, _startPosition;
    float _ratio = 0;
    bool _layoutPending = true;
};

}  // namespace talvek
