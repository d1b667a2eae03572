/*
 * Builds a row of icon, bar and label from a text and takes over its size; each new text replaces
 * the whole row.
 */
#include "app/parts/common/CommonAlertText.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

void CommonAlertText::setText(const std::string& text) {
    if (_content) _content->removeFromParent();
    Label* const label = Label::create(text, "fonts/TBPGothic-U.ttf", 12);
    label->setColor(Color3B::RED);
    const float height = label->getContentSize().height;
    auto* const bar = NineSliceSprite::create("2d/common/04_border/common_border_solid_vert_gray.png");
    // As high as the label, so that the bar runs along the whole of a longer text.
    bar->setPreferredSize({1, height});
    Sprite* const icon = Sprite::create("2d/common/13_icon/common_icon_caution_m.png");
    _content = NodeUtil::createHorizontalLayer({icon, bar, label}, height, 5, NodeUtil::ALIGN_MIDDLE);
    addChild(_content);
    setContentSize(_content->getContentSize());
}

}  // namespace talvek::parts
