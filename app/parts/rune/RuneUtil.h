#pragma once

#include "app/parameter/user/Rune.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// What the screens of runes share.
class RuneUtil {
public:
    // An empty option hides its label.
    static void setLabelOption(BuilderNode* layout, const char* member, const parameter::user::Rune::Option& option);
    // The options in the members "main", "bonus" and "sub0" to "sub3". Null empties them.
    static void setRuneInfo(BuilderNode* layout, const parameter::user::Rune* rune);
};

}  // namespace talvek::parts
