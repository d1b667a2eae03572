#include "app/parts/produce/AnimationCutIn.h"

#include <utility>

#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"

namespace talvek::parts {

bool AnimationCutIn::init() {
    if (!BuilderPart::init("ccbi/parts/produce/animation/SpecialTugCutinEF.ccbi")) return false;
    layout()->setVisible(false);
    setAnchor({0.5f, 0.5f});
    setPosition(Vec2(Engine::getInstance()->visibleSize()) / 2);
    return true;
}

void AnimationCutIn::selectSprite(const std::vector<std::string>& images) {
    // There is an arrangement for each number of characters.
    for (size_t i = 0; i < images.size(); ++i) {
        for (const char* kind : {"_cutInSprite", "_shadowSprite"}) {
            const std::string name = format("%s%zu%zu", kind, images.size(), i + 1);
            layout()->setSpriteTexture(name.c_str(), images[i]);
            if (SceneNode* const sprite = layout()->getVariable(name.c_str())) sprite->setVisible(true);
        }
    }
}

void AnimationCutIn::runAnimation(const std::vector<std::string>& images, std::function<void()> done) {
    _done = std::move(done);
    selectSprite(images);
    TouchListener* const listener = TouchListener::create();
    listener->setSwallowTouches(true);
    listener->onTouchBegan = [this](Touch*, Event*) {
        finish();
        return true;
    };
    Engine::getInstance()->dispatcher()->removeAll(this);
    Engine::getInstance()->dispatcher()->add(listener, this);
    layout()->setVisible(true);
    BuilderPart::runAnimation("IN", [this] { finish(); });
}

// By a tap or by the end, whichever comes first.
void AnimationCutIn::finish() { call(std::exchange(_done, nullptr)); }

}  // namespace talvek::parts
