#include "app/parts/chat/Chat.h"

#include "lib/Singleton.h"

namespace talvek::parts {

namespace {

struct Holder {
    RefPtr<Chat> chat = make<Chat>();
};
Singleton<Holder> s_holder;

}  // namespace

Chat* Chat::getInstance() { return s_holder.get()->chat; }

}  // namespace talvek::parts
