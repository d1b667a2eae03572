/*
 * Writes a skill's element icon, type, description and turns into any layout whose member names
 * share a prefix; with "a_" the turns go to "a_turn".
 */
#include "app/parts/skill/SkillTexts.h"

#include "engine/base/Text.h"

namespace talvek::parts {

void showSkillTexts(BuilderNode* layout, const parameter::master::Skill* skill, const std::string& prefix) {
    const auto show = [&](const char* member, const std::string& text) { layout->setLabelText((prefix + member).c_str(), text); };
    if (skill->element) layout->setSpriteTexture((prefix + "elementIcon").c_str(), skill->element->imagePath);
    show("typeName", skill->style ? skill->style->name + "타입" : "");
    show("skillDetail", skill->description);
    // 5 gives "5턴"; 1 or less gives "없음", as there is no wait.
    show("turn", skill->turnCount > 1 ? format("%d턴", skill->turnCount) : "없음");
}

}  // namespace talvek::parts
