/*
 * Declares a part that takes a shared, read-only record after its creation and keeps the state for
 * turning its pages.
 */
#pragma once

#include "app/parameter/master/RareGacha.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

class RareStar;
class ThemeEventBonusIcon;

// One gacha that is paid with gems: its featured characters, one after another, and its buttons.
class RareGacha : public BuilderPart {
public:
    using Record = parameter::master::RareGacha;

    static RareGacha* create() { return make<RareGacha>(); }
    bool init() override;
    // Once.
    void setRareGacha(std::shared_ptr<const Record> gacha);
    void changeCharacter(bool isForward);
    void update(float seconds) override;

private:
    void setupHandler() override;
    void listenForSwipes();
    void addButtons();
    void guideTo(SceneNode* button);
    void showEndTime();
    const parameter::master::Character* getFeatured() const;
    void showEventBonus(int characterId);
    void openCharacterDetail();
    void popupConfirm(const Record::Button& button);

    std::shared_ptr<const Record> _gacha;
    // -1 until a character has been chosen, and for good if the record features none.
    int _featuredIndex = -1;
    // Seconds left until the next turn; changeCharacter() fills it up again.
    float _turnSeconds = 0;
    // Set once a touch has turned the page, until the next touch begins.
    bool _hasSwiped = false;
    RareStar* _stars = nullptr;
    // Null until a featured character has an event bonus.
    ThemeEventBonusIcon* _bonusIcon = nullptr;
};

}  // namespace talvek::parts
