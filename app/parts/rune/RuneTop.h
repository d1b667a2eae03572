#pragma once

#include <array>
#include <functional>
#include <memory>

#include "app/parameter/user/Rune.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

class RuneTop;
class RuneInstallerState;
class ThumbnailRune;

// What touches on the slots of a `RuneTop` do. The lesson has other plans.
class RuneTopState {
public:
    using Rune = parameter::user::Rune;

    virtual ~RuneTopState() = default;
    virtual void setup(RuneTop* runeTop) { _runeTop = runeTop; }
    virtual void updateRuneState(float seconds);
    // The rune is null for an empty slot.
    virtual void onTappedRune(int index, const Rune* rune);
    virtual void onTappedLongRune(const Rune* rune);
    virtual void onTappedEnhance(const Rune* rune);
    virtual void onTappedRelease(const Rune* rune);

protected:
    // Where the installer opens for an empty slot.
    static constexpr auto FIRST_TYPE = parameter::master::RuneType::HP;

    void openInstaller(int index, std::unique_ptr<RuneInstallerState> state, parameter::master::RuneType type,
                       const std::vector<int64_t>& allowedRuneIds, std::function<void()> onClosed);

    RuneTop* _runeTop = nullptr;
};

// One of the player's fighters with its six slots and the sets that they make.
class RuneTop : public BuilderPart {
public:
    static RuneTop* create() { return make<RuneTop>(); }
    bool init() override;
    // Once.
    void setup(int64_t userBattleCharacterId, std::unique_ptr<RuneTopState> state);
    void updateView();
    int64_t getUserBattleCharacterId() const { return _userBattleCharacterId; }

    // The part removes itself afterwards.
    std::function<void()> closedCallback;

    // What the lesson points at.
    ThumbnailRune* getThumbnailRune(int index) const { return _slots.at(index).thumbnail; }
    SceneNode* getHpStatusRuneNode() const;
    SceneNode* getSetNode() const { return _sets[0].layout->getVariable("text"); }

    void update(float seconds) override;

private:
    struct RuneSlot {
        BuilderNode* layout = nullptr;
        ThumbnailRune* thumbnail = nullptr;
        int position = 0;

        void setRune(const parameter::user::Rune* rune) const;
    };
    struct Set {
        BuilderNode* layout = nullptr;

        void setRuneType(parameter::master::RuneType type) const;
        void reset() const { show("", false); }
        void show(const std::string& text, bool isActive) const;
    };

    void bindSlot(int index);
    void close();

    int64_t _userBattleCharacterId = 0;
    std::unique_ptr<RuneTopState> _state;
    std::array<RuneSlot, parameter::user::Rune::POSITION_COUNT> _slots;
    std::array<Set, 3> _sets;
};

}  // namespace talvek::parts
