/*
 * Gives a label from a layout its black outline and lets its lines break anywhere, after reading
 * the width from the loader's custom properties.
 */
#include "lib/cc/OutlineLabel.h"

namespace talvek {

void OutlineLabel::onNodeLoaded(SceneNode*, NodeLoader* loader) {
    const VariantValue& size = loader->customProperties().at("outlineSize");
    if (!size.isNull()) _outlineSize = size.asInt();
    setBreakAnywhere(true);
    if (fontName().find(".ttf") != std::string::npos) setFont(std::string(fontName()), float(int(fontSize())));
    setOutline(Color4B::BLACK, float(_outlineSize));
}

}  // namespace talvek
