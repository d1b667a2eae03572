#pragma once

#include <functional>
#include <vector>

#include "app/parts/BuilderPart.h"
#include "app/parts/quest/ThumbnailQuestArea.h"

namespace engine {
class ScrollView;
}

namespace talvek::parameter::master {
class ThemeEvent;
}

namespace talvek::parts {

// A world to scroll through, with a thumbnail for each area: that of the story, or that of a theme event.
class QuestAreaMap : public BuilderPart {
public:
    using QuestArea = parameter::master::QuestArea;
    using Thumbnails = std::vector<RefPtr<ThumbnailQuestArea>>;
    // In the player's store: the story area that was tapped last; -1 for an entrance, 0 for none.
    static constexpr auto KEY_LAST_ENTERED_AREA_ID = "QuestAreaMap::KEY_LAST_ENTERED_AREA_ID";

    static QuestAreaMap* create() { return make<QuestAreaMap>(); }
    bool init() override;
    // One of the two, once. The thumbnails begin hidden.
    void initNormalArea();
    // The event needs an area that is active.
    void initThemeEventArea(const parameter::master::ThemeEvent* event);

    std::function<void(ThumbnailQuestArea* thumbnail)> tappedAreaCallback;

    // Scrolls to where the player was, or on an event's map to where he has come.
    void adjustMapOffset();
    void hideQuestArea();
    void showQuestArea();
    // Whether the node lies whole between the header and the buttons.
    bool inThreshold(const SceneNode* node) const;
    // About the middle of the screen.
    void setContentScale(float scale);

    const Thumbnails& getThumbnails() const { return _thumbnails; }
    const QuestArea* findAreaThumbnailByAreaid(int areaId) const;
    void updateAreaNewBadge(int areaId) const;
    void updateExtraAreaNewBadge() const;
    // Those of the areas that have opened and were not announced yet.
    Thumbnails getReleaseThumbnails() const;

    // The mark over an event's last area, once that is open.
    void showBoss();
    void runBossAnimationIfNeed();

private:
    void initCcbNode(const char* layoutPath);
    void addStoryArea(const QuestArea* area);
    void addEntrance(const char* member, ThumbnailQuestArea::Kind kind, const std::string& name, const char* pictureLayout,
                     bool isOpen);
    void add(ThumbnailQuestArea* thumbnail, ThumbnailQuestArea::Kind kind, bool isOpen);
    void onTapped(ThumbnailQuestArea* thumbnail);
    ThumbnailQuestArea* findThumbnail(int areaId) const;
    float offsetOf(const ThumbnailQuestArea* thumbnail) const;
    Thumbnails findReleasedStoryArea() const;
    Thumbnails findReleasedEventAreas() const;

    ScrollView* _scrollView = nullptr;
    Thumbnails _thumbnails;
    bool _isNormalMap = true;
    float _lastOffset = 0;
};

// Leads from the story's map to that of the theme event, and back.
class ChangeAreaMapButton : public BuilderPart {
public:
    enum class Type { TO_EVENT, TO_QUEST };

    static ChangeAreaMapButton* create() { return make<ChangeAreaMapButton>(); }
    bool init() override;

    const parameter::master::ThemeEvent* themeEvent = nullptr;
    std::function<void()> tapCallback;
    void setType(Type type);

private:
    void setEventAreaIcon();
    void onTappedButton() { call(tapCallback); }

    BuilderNode* _eventAreaIcon = nullptr;
};

}  // namespace talvek::parts
