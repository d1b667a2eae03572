#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "app/api/user/ApiUserData.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/popup/RememberedOrder.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

// The content of a popup: the player's characters of one kind, of which a tap makes one the leader that others see. How
// they are sorted is remembered.
class LeaderCharacterSelectContainer : public BuilderPart {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;
    // When the content has left the stage.
    std::function<void()> exitCallback;

    // What one kind of characters has of its own.
    struct Kind {
        api::SetLeaderCharacter::Type requestType;
        Size rowSize;
        Vec2 firstMiddle;
        float columnStep;
        // The server has agreed.
        void (*saveLeader)(int64_t id);
    };

protected:
    // The kind is kept by its owner.
    explicit LeaderCharacterSelectContainer(const Kind& kind) : _kind(kind) {}

    virtual size_t characterCount() const = 0;
    virtual int64_t characterId(size_t index) const = 0;
    // As the player wants it, and tells it by `showSorted`.
    virtual void sort() = 0;
    void showSorted(const std::string& order);
    // Makes the thumbnail, or fills the used one anew.
    virtual SceneNode* showThumbnail(SceneNode* used, size_t index, std::function<void()> onTap) const = 0;

private:
    int rowCount() const;
    SceneNode* showRow(int row, SceneNode* used);
    void showChangeLeaderConfirmPopup(int64_t id);
    void requestChangeLeader(int64_t id);

    const Kind& _kind;
    RefPtr<TableViewEasyLambda> _table;
};

}  // namespace talvek::parts
