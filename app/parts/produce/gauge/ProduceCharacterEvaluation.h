#pragma once

#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parameter::user {
class AcquaintanceCharacter;
}

namespace talvek::parts {

// An acquaintance in a small frame: face, bond, favourite training and what is special this turn. A tap on a teammate of
// the party lists the skill discounts that it teaches. Layouts hold "ccbi/parts/produce/ProduceCharacterEvaluation.ccbi".
class ProduceCharacterEvaluation : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ProduceCharacterEvaluation";
    using AcquaintanceCharacter = parameter::user::AcquaintanceCharacter;

    // In place of the list.
    std::function<void()> _tapCallback;
    // Each `setAcquaintanceCharacter` decides it anew.
    bool _tappable = true;

    // Null hides the frame.
    void setAcquaintanceCharacter(const AcquaintanceCharacter* character);
    const AcquaintanceCharacter* getAcquaintanceCharacter() const { return _character; }
    void flipFrameY();
    void runInAnimation();
    void setEventIconVisible(bool visible);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void showFavourite();
    void showSpecialTag();
    void tap();

    const AcquaintanceCharacter* _character = nullptr;
    BuilderNode* _specialTagEffect = nullptr;
    bool _isFlipped = false;
};

}  // namespace talvek::parts
