#pragma once

#include <memory>

#include "app/parts/popup/RememberedOrder.h"
#include "app/scene/SceneBase.h"

namespace talvek {
class BuilderNode;
namespace parts {
class CharacterModel;
class ProduceCharacterEvolution;
class ProduceCharacterLevelUp;
class ProduceCharacterPageView;
class TutorialMask;
}  // namespace parts
}  // namespace talvek

namespace talvek::scene {

// The characters that the player raises. The selected one stands as a model, which can be looked at from all sides, and can be
// made to grow. The first visit is a lesson on that.
class ProduceCharacterList : public Base {
public:
    bool init() override;
    void onEnter() override;

private:
    using ProduceCharacter = parameter::user::ProduceCharacter;
    enum class SceneType { List, Viewer };

    void bindButtons();
    void setCharacter(ProduceCharacter* character);
    void showGrownCharacter();
    void sortPageView();
    void openDetail(std::shared_ptr<ProduceCharacter> previous);

    void onTappedLevelupButton();
    void onTappedEvolutionButton();
    void onTappedAwakenButton();

    void changeSceneType(SceneType type);
    void setCamera(float height);
    void setListner();
    void drag(const Vec2& back);
    void greet();

    // In ProduceCharacterListTutorial.cpp.
    void requestTutorial();
    void startTutorial();
    void teachLevelUp(parts::ProduceCharacterLevelUp* popup);
    void askForLevels(parts::ProduceCharacterLevelUp* popup);
    void leadToEvolution();
    void teachEvolution(parts::ProduceCharacterEvolution* popup);
    void guardAll();

    BuilderNode* _layout = nullptr;
    parts::CharacterModel* _model = nullptr;
    parts::ProduceCharacterPageView* _pageView = nullptr;
    ProduceCharacter* _current = nullptr;
    parts::CharacterOrder _order{"ProduceCharacterList::KEY_EVENT_CHARACTER_SORT_ORDER",
                                 "ProduceCharacterList::KEY_EVENT_CHARACTER_SORT_DIR"};
    bool _hasEntered = false;

    SceneType _sceneType = SceneType::List;
    // Of the finger that is down; a second one is not followed.
    bool _isTouched = false, _hasDragged = false;
    // Degrees a move.
    float _turnSpeed = 0;

    parts::TutorialMask* _mask = nullptr;
};

}  // namespace talvek::scene
