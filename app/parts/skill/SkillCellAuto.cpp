/*
 * Dresses the overlay that SkillCell lays over a passive skill: frame and text each exist twice,
 * as a plain and a light sprite, and take their images from the element.
 */
#include "app/parts/skill/SkillCellAuto.h"

#include "engine/draw/Sprite.h"

namespace talvek::parts {

namespace {
constexpr float TEXT_X = 100.2f, TEXT_X_WITH_TURNS = 92.2f;
}

bool SkillCellAuto::init() { return BuilderPart::init("ccbi/parts/PartsSkillCellAuto.ccbi"); }

void SkillCellAuto::setElementType(gui::util::ElementType element) {
    const std::string frame = gui::util::getSkillPassiveFrameLightPath(element);
    layout()->setSpriteTexture("_spriteFrame", frame);
    layout()->setSpriteTexture("_spriteFrameLight", frame);
    layout()->setSpriteTexture("_spriteText", gui::util::getSkillPassiveTextPath(element, false));
    layout()->setSpriteTexture("_spriteTextLight", gui::util::getSkillPassiveTextPath(element, true));
    if (auto* const light = layout()->getVariableAs<Sprite*>("_spriteTextLight")) light->setBlend({1, 1});
}

// Moves both text sprites by the same 8 units, from 100.2 to 92.2, so that the light one stays
// exactly over the plain one.
void SkillCellAuto::hasCooltime(bool hasTurns) {
    for (const char* member : {"_spriteText", "_spriteTextLight"}) {
        if (SceneNode* const text = layout()->getVariable(member)) text->setPositionX(hasTurns ? TEXT_X_WITH_TURNS : TEXT_X);
    }
}

}  // namespace talvek::parts
