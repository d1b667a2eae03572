#pragma once

#include <string>
#include <vector>

#include "engine/draw/Sprite.h"
#include "lib/Names.h"

namespace talvek::parts {

// The usual pictures.
constexpr auto ACTIVE_ICON_FILE = "2d/common/10_carousel/common_carousel_icon_active.png";
constexpr auto INACTIVE_ICON_FILE = "2d/common/10_carousel/common_carousel_icon_inactive.png";

// A centred row of dots, one for each page, with the present page's in another picture.
class PagerDot : public SceneNode {
public:
    // In most places: its middle is that of the dots themselves.
    static PagerDot* create(int count, float spacing, const std::string& selectedImage = ACTIVE_ICON_FILE,
                            const std::string& unselectedImage = INACTIVE_ICON_FILE);

    // From dot to dot, before `setup`. Without it they stand close together.
    void setSpacing(float spacing) { _spacing = spacing; }
    // The first page is the present one.
    void setup(int count, const std::string& selectedImage, const std::string& unselectedImage);
    void setCurrentIndex(int index);
    // After `setup`, for a row that is not to be centred: where the middle of its first dot lies.
    void setFirstDotX(float x);
    float getDotWidth() const;

private:
    float _spacing = 0;
    int _currentIndex = -1;
    std::string _selectedImage, _unselectedImage;
    RefPtr<SceneNode> _row;
    std::vector<Sprite*> _dots;
};

}  // namespace talvek::parts
