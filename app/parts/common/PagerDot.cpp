/*
 * Builds a row of dots and swaps their pictures as the page changes. `setup` puts the dots into a
 * node of their own, so the row moves as one and a second `setup` replaces it. `create` runs the
 * steps in the order they need: spacing, dots, then the place of the row.
 */
#include "app/parts/common/PagerDot.h"

namespace talvek::parts {

namespace {
constexpr float GAP = 5;
}

PagerDot* PagerDot::create(int count, float spacing, const std::string& selectedImage, const std::string& unselectedImage) {
    auto* const pager = make<PagerDot>();
    pager->setSpacing(spacing);
    pager->setup(count, selectedImage, unselectedImage);
    // Replaces the place that `setup` gave the row, which counts the space after the last dot too.
    // Three dots 20 apart have their middles at -20, 0 and 20.
    pager->setFirstDotX(-float(count - 1) * spacing / 2);
    return pager;
}

void PagerDot::setup(int count, const std::string& selectedImage, const std::string& unselectedImage) {
    _selectedImage = selectedImage;
    _unselectedImage = unselectedImage;
    // No dot, so that `setCurrentIndex(0)` below doesn't return early.
    _currentIndex = -1;
    _dots.clear();
    if (_row) _row->removeFromParent();
    _row = SceneNode::create();
    addChild(_row);

    float x = 0;
    for (int i = 0; i < count; ++i) {
        Sprite* const dot = Sprite::create(unselectedImage);
        dot->setAnchor({0, 0.5f});
        dot->setPosition(x, 0);
        _row->addChild(dot);
        _dots.push_back(dot);
        // A spacing of 1 or less counts as none.
        x += _spacing > 1 ? _spacing : dot->getContentSize().width + GAP;
    }
    _row->setPosition(-x / 2, 0);
    setCurrentIndex(0);
}

void PagerDot::setFirstDotX(float x) {
    if (_row) _row->setPositionX(x - getDotWidth() / 2);
}

float PagerDot::getDotWidth() const { return _dots.empty() ? 0 : _dots.back()->getContentSize().width; }

void PagerDot::setCurrentIndex(int index) {
    if (index == _currentIndex) return;
    _currentIndex = index;
    for (size_t i = 0; i < _dots.size(); ++i) _dots[i]->setTexture(int(i) == index ? _selectedImage : _unselectedImage);
}

}  // namespace talvek::parts
