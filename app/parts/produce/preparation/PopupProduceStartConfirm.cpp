/*
 * A popup with two buttons, a picture chosen by the produce id and a text from the owner.
 */
#include "app/parts/produce/preparation/PopupProduceStartConfirm.h"

namespace talvek::parts {

bool PopupProduceStartConfirm::init() {
    if (!PopupFrame::init(PopupType::Medium, ButtonNum::Two, "ccbi/parts/produce/popup/PartsProduceStartConfirm.ccbi"))
        return false;
    setTitle("확인");
    setButton(ButtonType::Left, ButtonSprite::No);
    setButton(ButtonType::Right, ButtonSprite::Yes);
    return true;
}

void PopupProduceStartConfirm::setProdcueId(int produceId) {
    // The id goes in twice, padded to two digits: 3 gives
    // "place03/home_produce_03_startConfirm.png".
    content()->setSpriteTexture("_icon", "2d/home/produce/place/place%02d/home_produce_%02d_startConfirm.png", produceId,
                                produceId);
}

}  // namespace talvek::parts
