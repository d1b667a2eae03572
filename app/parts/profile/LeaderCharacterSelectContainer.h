#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "app/api/user/ApiUserData.h"
#include "app/parameter/user/SortDir.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/popup/PopupSort.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

// The content of a popup: the player's characters of one kind, of which a tap makes one the leader that others see. How
// they are sorted is remembered.
class LeaderCharacterSelectContainer : public BuilderPart {
public:
    using SortDir = parameter::user::SortDir;

    bool init() override;
    void onEnter() override;
    void onExit() override;
    // When the content has left the stage.
    std::function<void()> exitCallback;

    // What one kind of characters has of its own.
    struct Kind {
        const char* orderKey;
        const char* directionKey;
        std::vector<SortParameter> orders;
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
    virtual void sortCharacters(int order, SortDir direction) = 0;
    virtual std::string sortText(int order) const = 0;
    // Makes the thumbnail, or fills the used one anew.
    virtual SceneNode* showThumbnail(SceneNode* used, size_t index, int order, std::function<void()> onTap) const = 0;

private:
    int rowCount() const;
    SceneNode* showRow(int row, SceneNode* used);
    void openSort();
    void sort();
    void showChangeLeaderConfirmPopup(int64_t id);
    void requestChangeLeader(int64_t id);

    const Kind& _kind;
    int _sortOrder = 0;
    SortDir _sortDirection{};
    RefPtr<TableViewEasyLambda> _table;
};

}  // namespace talvek::parts
