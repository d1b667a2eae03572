/*
 * Builds a page view inside a placeholder node of a layout and keeps two arrows in step with it.
 * When the view reports a new page, the arrows are refreshed before the listener is told. bind()
 * must come first, since the other methods use the view and the arrows that it sets.
 */
#include "app/parts/produce/powerup/ArrowPages.h"

#include "app/parts/common/ListRows.h"
#include "lib/cc/BuilderNode.h"
#include "lib/cc/ScrollPageView.h"

namespace talvek::parts {

void ArrowPages::bind(BuilderNode* layout) {
    SceneNode* const holder = layout->getVariable("_pageViewNode");
    _view = ScrollPageView::create();
    _view->setContentSize(holder->getContentSize());
    _view->onScrollBegan = [this](ScrollPageView*, bool) { call(onDragStarted); };
    _view->onPageChangedCallback = [this](ScrollPageView*, int page) {
        showArrows();
        call(onPageChanged, page);
    };
    holder->addChild(_view);

    const auto bindArrow = [&](const char* member, int direction) {
        auto* const button = layout->getVariableAs<BuilderNode*>(member);
        // The current page is read at the tap, not at binding: on page 2 the left arrow asks for 1
        // and the right one for 3.
        button->setHandler("arrow", [this, direction] { scrollTo(getCurrentPage() + direction); });
        return button->getVariable("arrow");
    };
    _leftArrow = bindArrow("_leftArrowBtn", -1);
    _rightArrow = bindArrow("_rightArrowBtn", 1);
    showArrows();
}

void ArrowPages::add(SceneNode* content) {
    Widget* const page = createHolder(_view->getContentSize());
    content->setAnchor({0.5f, 0.5f});
    content->setPosition(Vec2(page->getContentSize()) / 2);
    page->addChild(content);
    _view->addPage(page);
}

void ArrowPages::clear() {
    _view->removeAllPages();
    showArrows();
}

void ArrowPages::show(int page) { _view->setPage(page); }

void ArrowPages::scrollTo(int page) { _view->scrollToPage(page); }

int ArrowPages::getCurrentPage() const { return _view->getCurPageIndex(); }

void ArrowPages::setSwipeEnabled(bool enabled) { _view->_scrollEnabled = enabled; }

void ArrowPages::showArrows() {
    _leftArrow->setVisible(!_view->isFirstPage());
    // An empty view has no page to go on to, so the right arrow is hidden whatever isLastPage()
    // answers.
    _rightArrow->setVisible(!_view->getPages().empty() && !_view->isLastPage());
}

}  // namespace talvek::parts
