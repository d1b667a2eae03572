#pragma once

#include <functional>
#include <string>

#include "app/parts/thumbnail/ThumbnailBase.h"
#include "engine/layout/NodeLoadedListener.h"

namespace talvek::parameter::master {
class QuestArea;
}

namespace talvek::parts {

// A place on a quest map: its moving picture, name, lock, a star for each difficulty, and the clears left for today.
class ThumbnailQuestArea : public ThumbnailBase, public ThumbnailBaseDelegate, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ThumbnailQuestArea";
    enum class Kind { NORMAL = 1, EXTRA, CHALLENGE, THEME_EVENT };

    static ThumbnailQuestArea* create();

    // The entrances to the extra areas and to the tower have none.
    const parameter::master::QuestArea* area = nullptr;
    Kind kind = Kind::NORMAL;
    std::function<void(ThumbnailQuestArea* thumbnail)> tapCallback;

    // All that the area tells.
    void updateView();
    // Without a layout the picture stays.
    void setView(const std::string& name, const std::string& pictureLayout);
    void setAreaFromFilePath(const std::string& pictureLayout);
    void updateStarNode();
    void updateClearCount();
    void setVisibleLock(bool visible);
    void setVisibleStar(bool visible);
    void setVisibleNewBadge(bool visible);
    void setVisibleName(bool visible);

    // Each plays once, however often it is asked for, until another one has played or `resetAnimation`.
    void inAnimation();
    void idleAnimation();
    void outAnimation();
    void resetAnimation();

    void onEnter() override;
    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
    void thumbnailTapEvent(RefCounted*, const Vec2&, TapCase) override {}

private:
    enum class Pose { NONE, IN, OUT };

    BuilderNode* _picture = nullptr;
    Vec2 _starPosition;
    Pose _pose = Pose::NONE;
    bool _isAnimating = false;
    bool _hearsTaps = false;
};

}  // namespace talvek::parts
