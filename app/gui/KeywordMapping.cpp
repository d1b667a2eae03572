#include "app/gui/KeywordMapping.h"

#include "app/parameter/user/Data.h"
#include "engine/base/Text.h"
#include "lib/cc/LabelUtil.h"

namespace talvek {

void declare_keyword_mapping() {
    LabelUtil::setTagStringConvert([](std::u16string& content) {
        if (content == u"UserName") utf8ToUtf16(parameter::user::Data::getInstance()->name, content);
    });
}

}  // namespace talvek
