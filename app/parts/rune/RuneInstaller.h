#pragma once

#include <array>
#include <functional>
#include <memory>
#include <vector>

#include "app/api/rune/ApiRune.h"
#include "app/parameter/user/Rune.h"
#include "app/parts/BuilderPart.h"
#include "app/parts/popup/RememberedOrder.h"

namespace talvek {
class ScrollPageView;
class TableViewLambda;
}  // namespace talvek
namespace engine {
class TableCell;
}

namespace talvek::parts {

class RuneEditCell;
class RuneEditPanel;
class RuneInstaller;
class RuneSelector;
class ThumbnailEditRune;

// What the main touches in a `RuneInstaller` lead to. The lesson has other plans.
class RuneInstallerState {
public:
    virtual ~RuneInstallerState() = default;
    virtual void setup(RuneInstaller* installer) { _installer = installer; }
    virtual void update(float seconds);
    virtual void onTappedRune() {}
    virtual void onTappedEnhanceButton(const parameter::user::Rune* rune);
    virtual void onTappedDecideButton();

protected:
    RuneInstaller* _installer = nullptr;
};

// Edits the six slots of a fighter, a page for each; all choices are sent together. Runes are also sold here.
class RuneInstaller : public BuilderPart {
public:
    using Rune = parameter::user::Rune;
    using RuneType = parameter::master::RuneType;

    static RuneInstaller* create() { return make<RuneInstaller>(); }
    bool init() override;
    // Once. Without allowed ids all runes are listed.
    void setup(int64_t userBattleCharacterId, int page, std::unique_ptr<RuneInstallerState> state, RuneType runeType,
               const std::vector<int64_t>& allowedRuneIds);
    void updateAll();
    // The choices of all pages.
    std::vector<api::Rune::Operation> getOperationList() const;
    int64_t getUserBattleCharacterId() const { return _userBattleCharacterId; }

    // Tells the opener, who removes the installer.
    void close();
    std::function<void()> closeCallback;

    // For the lesson. While locked, neither the rune type changes nor the installer closes.
    void setTutorialLock(bool isLocked) { _isLocked = isLocked; }
    // Null when it is not shown.
    ThumbnailEditRune* getThumbnailEditRune(int row, int column) const;
    // Null while the slot is empty.
    SceneNode* getEquipEnhanceButtonNode() const;
    SceneNode* getDecideButtonNode() const { return findMember("decideButtonNode"); }

    void onEnter() override;
    void update(float seconds) override { _state->update(seconds); }

private:
    static constexpr int PAGE_COUNT = Rune::POSITION_COUNT;
    using SharedRune = std::shared_ptr<const Rune>;

    // What the player wants of a slot: another rune or none, never both.
    struct SlotEdit {
        RuneType runeType{};
        SharedRune chosenRune;
        bool release = false;
    };

    // From a page that lay above: there runes may have been sold or put on.
    void comeBack();
    void setupHandler() override;
    void initSidebarTableView();
    void initThumbnailTableView();
    SceneNode* fillSideIcon(int index, SceneNode* used);
    TableCell* fillRow(int row, TableCell* used);
    ThumbnailEditRune* createThumbnail(int column);
    void updateThumbnail(ThumbnailEditRune* thumbnail, const Rune* rune) const;

    void setPage(int page);
    void initThumbnailData();
    void sort();
    void updateHeader();
    void updateEditPanel();
    void updateSetEffect();
    const Rune* equippedRune(int page) const;

    void onTappedRune(const Rune* rune);
    void onTappedRelease();
    void onTappedSideButton(RuneType type);
    void onTappedPanelButton(const Rune* rune, bool isLeft);
    void onTappedDecideButton();

    void onTappedSellModeButton();
    void setVisibleSellNode(bool visible);
    void updateSellNode();
    void showSellPopup();
    void onSold();
    std::vector<const Rune*> runesToSell() const;

    int64_t _userBattleCharacterId = 0;
    std::unique_ptr<RuneInstallerState> _state;
    std::vector<int64_t> _allowedRuneIds;
    bool _isLocked = false;

    int _page = 0;
    std::array<SlotEdit, PAGE_COUNT> _edits;
    std::array<RuneSelector*, PAGE_COUNT> _selectors{};
    std::array<RuneEditPanel*, PAGE_COUNT> _panels{};
    ScrollPageView* _pageView = nullptr;

    std::vector<RuneType> _sideTypes;
    TableViewLambda* _sideTable = nullptr;
    // The first is null and stands for the release.
    std::vector<const Rune*> _runes;
    TableViewLambda* _runeTable = nullptr;
    RuneOrder _order{"RuneInstaller::KEY_RUNE_SORT_ORDER", "RuneInstaller::KEY_RUNE_SORT_DIR"};

    bool _isSellMode = false;
    // In the order of the taps.
    std::vector<SharedRune> _sellList;
    RuneEditCell* _sellCell = nullptr;
};

}  // namespace talvek::parts
