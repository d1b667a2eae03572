#pragma once

#include "app/parameter/master/SkillTables.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// What every panel says of a skill: element, type, description and the turns until it can be used again. The members'
// names begin with the prefix.
void showSkillTexts(BuilderNode* layout, const parameter::master::Skill* skill, const std::string& prefix = "");

}  // namespace talvek::parts
