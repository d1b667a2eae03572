/*
 * Aims a camera, finds a model's chest and sets up the button to the runes, for scenes that show
 * characters.
 */
#include "app/scene/character/CharacterViews.h"

#include <cmath>

#include "app/3d/CharacterModel.h"
#include "app/parameter/user/QuestProgress.h"
#include "app/parts/button/ButtonYellow.h"
#include "engine/model/Skeleton.h"

namespace talvek::scene {

namespace {
constexpr float DEGREES = 180 / float(M_PI);
}

void placeCamera(SceneNode* camera, const Vec3& eye, const Vec3& target) {
    // This runs from target to eye, because an unturned camera looks along negative z: an eye at
    // (0, 0, 10) aimed at the origin gets both angles 0.
    const Vec3 back = eye - target;
    camera->setPosition3D(eye);
    camera->setRotation3D({-std::atan2(back.y, std::hypot(back.x, back.z)) * DEGREES, std::atan2(back.x, back.z) * DEGREES, 0});
}

bool findChest(parts::CharacterModel* model, Vec3& position) {
    // Without the bone `position` stays as it was, so callers must test the result first.
    const AttachNode* const bone = model->getAttachNode("_j004");
    if (bone) position = bone->getWorldPosition3D();
    return bone != nullptr;
}

void lockUnlessRunesAreOpen(parts::ButtonYellow* button) {
    const bool isOpen = parameter::user::release_condition::rune();
    button->setEnableBtn(isOpen);
    button->setTextImage(isOpen ? "2d/common/09_text/btn/battlechara_text_btn_p_magatama_edit.png"
                                : "2d/common/09_text/btn/battlechara_text_btn_g_magatama_edit_lock.png");
}

}  // namespace talvek::scene
