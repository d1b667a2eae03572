/*
 * Binds the back button to `returnCallback`, with the scene manager as fallback.
 */
#include "app/parts/ButtonReturn.h"

#include "app/scene/SceneManager.h"

namespace talvek::parts {

ButtonReturn* ButtonReturn::create() {
    // Null if the layout's root is not a `ButtonReturn`.
    return dynamic_cast<ButtonReturn*>(BuilderNode::createFromFile("ccbi/parts/ButtonReturn.ccbi"));
}

void ButtonReturn::setTextSprite(const std::string& image) { setSpriteTexture("_textSprite", image); }

void ButtonReturn::onNodeLoaded(SceneNode*, NodeLoader*) {
    bind("_returnButton", [this] {
        // Chosen at each press, so the callback may be set or cleared after loading.
        if (returnCallback)
            call(returnCallback);
        else
            scene::Manager::getInstance()->returnScene();
    });
}

}  // namespace talvek::parts
