#pragma once

#include <memory>
#include <vector>
#include "app/parameter/master/RareGacha.h"
#include "app/parameter/user/GachaDraw.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneBase.h"
#include "third/BISHAMON/Bishamon.h"

namespace talvek::parts {
class CharacterModel;
class GachaAnime;
class GachaCutin;
class GachaResultAnime;
}  // namespace talvek::parts

namespace talvek::scene {

// A draw from its request to the list of its results. The player gets each character as it is revealed, and all the rest when
// he skips or the scene ends.
class GachaResult : public Base {
public:
    struct Order {
        // A rare gacha's id, or that of the item that pays.
        int targetId = 0;
        int internalId = 0;
        parameter::master::GachaType gachaType{};
        bool isFree = false;
        int drawCount = 0;
        parameter::master::PriceType priceType{};
        // Of the whole draw; items are paid for each character.
        int price = 0;
        int remainCount = 0;
        int buttonDisplayId = 0;
        parameter::master::DrawLimitType drawLimitType = parameter::master::DrawLimitType::NONE;
    };
    struct Argument : RefCounted, Order {
        static Argument* create() { return createArgument<Argument>(); }
    };

    bool init() override;
    void onEnter() override;
    void onExit() override;

private:
    void requestDraw();
    void requestTutorialDraw();
    void goHome();

    void resetVisible();
    void runAnime(parameter::user::GachaDraw draw);
    void runResultAnime();
    void playCamera(const char* file, bool loops, const std::function<void()>& onFinished = nullptr);
    void runCameraOutAnim();
    void showCharacterAnim();
    void showModel();
    void showEffect();
    void loopCheck();
    void doSkip();

    void showAllResult();
    void popupConfirm();

    Order _order;
    parameter::user::GachaDraw _draw;
    SceneNode* _curtain = nullptr;
    SceneNode* _skipButton = nullptr;
    parts::GachaAnime* _drawAnime = nullptr;
    parts::GachaCutin* _cutin = nullptr;
    parts::GachaResultAnime* _resultAnime = nullptr;
    parts::CharacterModel* _model = nullptr;
    std::vector<std::unique_ptr<Bishamon::PreLoader>> _preLoaders;
    bool _hasRequested = false;
    bool _isAllShown = false;
};

}  // namespace talvek::scene
