/*
 * Shows the standing picture of the main character with a button to start and one to go back.
 * create passes the character and the start action on to init, which loads the layout, stores the
 * action and wires up the buttons. Both buttons play the same sound.
 */
#include "app/parts/produce/ProduceStartPopup.h"

#include "engine/draw/Sprite.h"
#include "lib/Assert.h"
#include "lib/Audio.h"

namespace talvek::parts {

namespace {
constexpr auto SOUND = "talvek_produce_05";
}

ProduceStartPopup* ProduceStartPopup::create(const parameter::master::Character& mainCharacter,
                                             std::function<void()> startSection) {
    return make<ProduceStartPopup>(mainCharacter, std::move(startSection));
}

bool ProduceStartPopup::init(const parameter::master::Character& mainCharacter, std::function<void()> startSection) {
    if (!PopupBase::init("ccbi/parts/popup/ProduceStart.ccbi")) return false;
    _startSection = std::move(startSection);
    setupHandler();
    SceneNode* const place = layout()->getVariable("character");
    if (ASSERTED(place)) place->addChild(Sprite::create(mainCharacter.standingImagePath));
    return true;
}

void ProduceStartPopup::setupHandler() {
    setHandler("_startButton", [this] {
        Audio::getInstance()->playSE(SOUND);
        // The popup doesn't close itself here, unlike on the way back; what follows is left to the
        // action.
        call(_startSection);
    });
    setHandler("_backButton", [this] {
        Audio::getInstance()->playSE(SOUND);
        close();
    });
}

}  // namespace talvek::parts
