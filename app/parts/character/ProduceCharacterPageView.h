#pragma once

#include <functional>
#include <vector>

#include "app/parts/character/ProduceCharacterPageViewCell.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek {
class ScrollPageView;
}

namespace talvek::parts {

class PagerDot;

// The player's produce characters on pages that are flicked through, one of them selected by a tap. A long tap also opens
// its details. Layouts hold the view, with the members of "ccbi/parts/ProduceCharacterPageView.ccbi".
class ProduceCharacterPageView : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "ProduceCharacterPageView";
    using ProduceCharacter = parameter::user::ProduceCharacter;
    using SortOrder = parameter::user::EventCharacterSortOrder;
    using SortDir = parameter::user::SortDir;
    using Callback = std::function<void(ProduceCharacterPageView* view)>;

    // A character was selected: by a tap, by a long tap before its details open, or because sorting brought it first.
    Callback tapCallback, longTapCallback, sortCallback;
    // 1 marks the player's leader.
    int leaderMode = 0;

    // Once.
    void setProduceCharacterList(const std::vector<ProduceCharacter*>& list);
    // Characters who gain more points in the event are marked. Seen with the next reload.
    void setThemeEventCharacterEventBonusList(int eventId);
    // Selects the first character, unless the selected one comes first.
    void sortPossessionCharacterCell(SortOrder order, SortDir direction);
    void reloadPageView();

    // Turns to its page. A character that is not in the list changes nothing.
    void setSelectedCharacter(ProduceCharacter* character);
    ProduceCharacter* getSelectedCharacter() const { return _selectedCharacter; }
    // Null while its page is not there.
    ThumbnailEventCharacter* getSelectedThumbnail() const;

    // Selects the character of one of its thumbnails.
    void focus(ThumbnailEventCharacter* thumbnail);
    // Shows or hides its leader mark, as `leaderMode` has it.
    void setLeaderVisibilityStatus(ThumbnailEventCharacter* thumbnail) const;
    void changeAcrivePageIcon(int page);

    // While it is faded out the view takes no touches.
    void runFadeOutAnimation(std::function<void()> done);
    void runFadeInAnimation();
    void setOpacity(uint8_t opacity) override;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void setupArrow(const char* side, int step);
    void showPageIndex(int page);
    ProduceCharacterPageViewCell* createCell();
    void fill(ProduceCharacterPageViewCell* cell) const;
    ProduceCharacterLook lookOf(const ProduceCharacter* character) const;
    bool isMarkedAsLeader(const ProduceCharacter* character) const;
    // Null for an empty slot.
    ProduceCharacter* characterAt(const ProduceCharacterPageViewCell* cell, int slot) const;
    void select(ProduceCharacter* character);
    void openDetail(const ProduceCharacter* character);

    std::vector<ProduceCharacter*> _userCharacterList;
    std::vector<const parameter::master::ThemeEventCharacterEventBonus*> _eventBonuses;
    ProduceCharacter* _selectedCharacter = nullptr;
    SortOrder _sortOrder{};
    // As many as the page view keeps.
    std::vector<RefPtr<ProduceCharacterPageViewCell>> _cells;
    ScrollPageView* _pageView = nullptr;
    PagerDot* _pageIcons = nullptr;
    RefPtr<SceneNode> _leftArrow, _rightArrow;
};

}  // namespace talvek::parts
