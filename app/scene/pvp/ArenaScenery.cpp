/*
 * Gives the arena's scenes their shared music, camera flight and headers through free functions
 * that keep no state of their own.
 */
#include "app/scene/pvp/ArenaScenery.h"

#include "app/3d/LayeredScene.h"
#include "app/parts/common/CommonEnergyHeader.h"
#include "app/parts/home/HomeHeader.h"
#include "engine/scene/Engine.h"
#include "lib/Audio.h"
#include "lib/cc/graphics/MultiCamera.h"

namespace talvek::scene::arena {

namespace {

constexpr auto BGM = "sound/bgm/bgm_mypage_01";
constexpr float BGM_FADE_SECONDS = 0.5f;
constexpr auto CAMERA_TRACK = "camera";
constexpr float DESIGN_WIDTH = 320, ENERGY_HEADER_MARGIN = 3;

}  // namespace

void playMusic() { Audio::getInstance()->playBGM(BGM, BGM_FADE_SECONDS); }

void flyIn(LayeredScene& scene) {
    MultiCamera::Animation* const animation = scene.getCamera()->getAnimation();
    animation->load("3d/camera/bg_cam_arn_in.c3b", true);
    animation->play(CAMERA_TRACK, false);
    // Both files go through the one animation object, so the circling track is loaded only when
    // the flight in has ended.
    animation->setOnFinishedCallback([animation] {
        animation->load("3d/camera/bg_cam_arn_loop.c3b", true);
        animation->play(CAMERA_TRACK, true);
    });
}

parts::CommonEnergyHeader* addEnergyHeader(LayeredScene& scene) {
    auto* const header = parts::CommonEnergyHeader::createFromCCB();
    const Size size = Engine::getInstance()->visibleSize();
    // Centres a strip 320 wide: on a screen 400 wide x is (400 - 320) / 2 = 40. For y, a screen
    // 800 high and a header 50 high give 800 - 50 - 3 = 747.
    header->setPosition({(size.width - DESIGN_WIDTH) / 2, size.height - header->getContentSize().height - ENERGY_HEADER_MARGIN});
    scene.addChild(header, 1);
    header->setSingleShowState(true);
    return header;
}

void trimHeader(parts::HomeHeader& header) {
    header.setMissionVisible(false);
    header.setShopVisible(false);
    header.setGoodsAppealVisible(false);
    header.setBoostVisible(false);
    header.setBannerVisible(false);
}

}  // namespace talvek::scene::arena
