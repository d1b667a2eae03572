#pragma once

#include <map>
#include <string>
#include <vector>

#include "app/parts/chat/Chat.h"
#include "app/parts/common/RareStar.h"

namespace talvek::parts {

// Makes the rows of the open chat. Their layouts are used again and again.
class ChatCells {
public:
    explicit ChatCells(float width);
    ~ChatCells();

    // Once for each row; it remembers the result.
    Size measure(Chat::Content& content);
    // Puts the row into the holder, or into a new one.
    SceneNode* fill(const Chat::Content& content, SceneNode* holder);

    // What the item says in one line; empty for a date.
    static std::string getTickerText(const parameter::ChatData& item);

private:
    // Of a layout that grows with its text, before it does.
    struct BaseSizes {
        Size cell, text, background;
        float offsetY = 0;
    };

    // One that is in no row; null for a type without a layout.
    BuilderNode* getCcbCache(int type);
    void fillGrowing(BuilderNode* cell, const Chat::Content& content);
    void activateProfileButton(const parameter::ChatUser& user, BuilderNode* cell, int64_t time) const;

    float _width;
    // By type.
    std::map<int, std::vector<RefPtr<BuilderNode>>> _caches;
    std::map<int, BaseSizes> _baseSizes;
};

// Stars begin at the origin of `textNode`, and the name follows them.
void applyRareStar(RareStar::Type type, int count, SceneNode* textNode, SceneNode* nameNode);

}  // namespace talvek::parts
