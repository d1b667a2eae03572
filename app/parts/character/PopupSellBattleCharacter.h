#pragma once

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// Asks before fighters are let go for money, and tells afterwards that they went. The owner sends the sale.
class PopupSellBattleCharacter : public PopupFrame {
public:
    // The warning is the question for fighters that wear runes.
    enum class Step { Question, Warning, Result };

    static PopupSellBattleCharacter* create() { return make<PopupSellBattleCharacter>(); }
    bool init() override;
    // Shows the player's money without and with `gain`: the result is set up before the player gets it.
    void setup(int count, int gain, Step step);

    // "Yes". The popup closes after it.
    ButtonCallback sellCallback;

private:
    void setStep(Step step, int count);
};

}  // namespace talvek::parts
