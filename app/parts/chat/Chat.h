#pragma once

namespace talvek::api {
class ApiChat;
}

namespace talvek::parts {

// Planned: the chat that lies over the scenes. Until then there is none.
class Chat {
public:
    static Chat* getInstance() { return nullptr; }
    api::ApiChat* getClient() { return nullptr; }
};

}  // namespace talvek::parts
