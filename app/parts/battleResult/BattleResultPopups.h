#pragma once

#include "app/parameter/master/ItemTables.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parameter::master {
class Character;
}
namespace talvek::parameter::user {
class Rune;
}

// The popups that show one reward each, after it was credited.
namespace talvek::parts {

// An item, money, gems or any other reward, with what the player has of it now.
class BattleResultGetItem : public PopupFrame {
public:
    enum class DropType : int { Drop, FirstClear, Challenge };

    static BattleResultGetItem* create() { return make<BattleResultGetItem>(); }
    bool init() override;

    using PopupFrame::getTitle;
    static std::string getTitle(DropType drop);

    // Before the setters: what the player has got of the same kind, too, and is yet to be told.
    int64_t _toldLater = 0;
    void setItem(const parameter::master::Item* item, int count, DropType drop);
    // Energy or coins.
    void setMoney(parameter::master::GiftType type, int count, bool toPresent = false);
    void setGem(int count, DropType drop);
    void setReward(const parameter::master::Reward* reward, bool toPresent);

private:
    void show(const parameter::master::Item* item, int count, int64_t held, DropType drop);
    void setDescription(const std::string& text);
};

// A character to raise.
class BattleResultGetCharacter : public PopupFrame {
public:
    static BattleResultGetCharacter* create() { return make<BattleResultGetCharacter>(); }
    bool init() override;

    void setCharacter(const parameter::master::Character* character);
};

// A fragment of a character.
class BattleResultGetCharacterBit : public PopupFrame {
public:
    static BattleResultGetCharacterBit* create() { return make<BattleResultGetCharacterBit>(); }
    bool init() override;

    void setItem(const parameter::master::Item* item);
};

// A rune, to keep or to sell at once. Its owner closes it.
class BattleResultGetRune : public PopupFrame {
public:
    static BattleResultGetRune* create() { return make<BattleResultGetRune>(); }
    bool init() override;

    void setUserRune(const parameter::user::Rune* rune);
    void setCallback(const std::function<void(bool keeps)>& callback) { _sellCallback = callback; }

    // Never sells.
    bool onBackKeyEventRecieved() override;

protected:
    void didOpen() override { _isOpen = true; }

private:
    std::function<void(bool keeps)> _sellCallback;
    bool _isOpen = false;
};

}  // namespace talvek::parts
