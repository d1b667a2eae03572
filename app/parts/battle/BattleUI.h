#pragma once

#include <functional>
#include <vector>

#include "app/parameter/BattleType.h"
#include "app/parts/battle/BattleCharacter.h"
#include "app/parts/battle/BattleUIParts.h"
#include "lib/cc/BuilderNode.h"

namespace engine {
class Control;
}

namespace talvek::parts {

class PopupBattleMenu;

// What lies over the battlefield: the skills of the fighter whose turn it is, the targets of the chosen one, the name of the
// skill that is performed, and the footer. It turns touches into a skill and a target.
class BattleUI : public SceneNode {
public:
    using Skill = BattleCharacter::Skill;
    using Fighters = std::vector<BattleCharacter*>;
    enum SelectionView { VIEW_NONE, VIEW_SKILLS, VIEW_TARGETS };

    static BattleUI* create() { return make<BattleUI>(); }
    BattleUI();
    ~BattleUI() override;
    bool init() override;

    // --- Before it enters the stage.

    // The key of the saved order of attack; negative for none.
    int _attackTargetPrioritySlot = -1;
    BattleType _battleType{};
    void enabledRetire(bool on) { _retireEnabled = on; }

    // --- What the battle hears. A filter that says no refuses the touch.

    std::function<bool(Skill*)> _skillFocusFilter;
    // Null when the focus is gone.
    std::function<void(Skill*)> _onSkillFocused;
    std::function<void(Skill*)> _onSkillDecided;
    std::function<void(BattleCharacter*)> _onTargetFocused;
    // Null for the banner that stands for all.
    std::function<bool(BattleCharacter*)> _targetDecideFilter;
    std::function<void()> _onDrawButton;
    std::function<void()> _onSpeedChanged;
    std::function<void(PopupBattleMenu*, bool opened)> _onMenuPopup;

    // --- Where others put their nodes.

    BuilderNode* layout() const { return _layout; }
    SceneNode* getGaugeLayer() const { return _attach; }
    // Above the gauges, for numbers and tags. It stays when the rest is hidden.
    SceneNode* getPost2dLayer() const { return _attachPostVisible; }
    BuilderNode* getHeader() const { return _menu; }

    // --- What is shown.

    // The node itself stays, for the sake of the numbers.
    void setVisible(bool visible) override;
    // What `setVisible` was told last.
    bool isDisplayed() const { return _isDisplayed; }
    void setHeaderVisible(bool visible);
    void setFooterVisible(bool visible) { setHeaderVisible(visible); }
    void setMenuEnabled(bool on);
    // While a story speaks or a cut-in plays, the footer can't be touched.
    void setHeld(bool isHeld);
    void enableDrawButton(bool on);
    void setSuddenDeathVisible(bool visible);

    void setAutoLayout();
    void setManualLayout();
    void setPerformSkillLayout(const Skill* skill);

    // --- Choosing.

    void setSkillIcons(BattleCharacter* fighter);
    void setTargetCharacter(const BattleCharacter* fighter);
    void setTargetIcons(const Fighters& candidates, const Fighters& selectable, const Skill* skill);
    // A negative index takes the focus away.
    bool focusSkillIcon(int index);
    void focusTargetIcon(int index);
    // Null where there is none.
    SceneNode* getSkillIcon(int index) const { return _skillIcons.at(index); }
    SceneNode* getTargetIcon(int index) const { return _targetIcons.at(index); }
    BattleCharacter* getTargetFighter(int index) const;
    // Null until the player has decided.
    BattleCharacter* getPerformTarget() const;
    // While it is `VIEW_SKILLS`, a touched enemy is attacked at once.
    SelectionView getSelectionView() const { return _selectionView; }
    // Whether a point of the screen belongs to a skill, a target or the footer, and so not to a fighter behind them.
    bool covers(const Vec2& point) const;

    // --- The footer's switches and the menu.

    bool isAutoPlay() const;
    void setAutoPlay(bool on);
    int getSpeedRate() const;
    void openMenuPopup();
    void closeMenuPopup();
    // No button reacts any more.
    void onBattleFinished();

    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

private:
    void collectNodes();
    void bindButtons();
    void bind(BuilderNode* owner, const char* button, std::function<void()> handler);
    void listenToTouches();
    void refreshSwitches();
    void refreshButtons();
    void setSpeed(int speed);
    void openMenu();

    void showSelectAll(const Skill& skill);
    void showSkillName(const Skill& skill);
    Skill* skillAt(int index) const;
    bool isChoosingTarget() const;
    void touchSkills();
    void touchSelectAll();
    void touchTargets();
    void openTargets(Skill* skill);
    void backToSkills();
    void decideTarget();

    BuilderNode* _layout = nullptr;
    BuilderNode* _targetsNode = nullptr;
    BuilderNode* _skillNode = nullptr;
    BuilderNode* _selectAll = nullptr;
    BuilderNode* _menu = nullptr;
    BuilderNode* _skillCutinNode = nullptr;
    SceneNode* _selectAllNode = nullptr;
    SceneNode* _attach = nullptr;
    SceneNode* _attachPostVisible = nullptr;
    Control* _menuButton = nullptr;
    WeakPtr<PopupBattleMenu> _menuPopup;

    hud::TouchState _touchState;
    hud::NodeGroup _skillIcons, _targetIcons;
    // What the icons stand for. The skills are the owner's, and go with it.
    WeakPtr<BattleCharacter> _skillOwner;
    std::vector<Skill*> _skills;
    std::vector<WeakPtr<BattleCharacter>> _candidates;
    hud::SkillCharaLayout _skillChara;
    hud::SkillDescLayout _skillDesc;
    SelectionView _selectionView = VIEW_NONE;
    bool _targetDecided = false;
    bool _areSkillsEntering = false, _areTargetsLeaving = false;
    bool _retireEnabled = false;
    bool _menuEnabled = true;
    bool _isHeld = false;
    bool _isDisplayed = true;
    bool _isBattleFinished = false;
};

}  // namespace talvek::parts
