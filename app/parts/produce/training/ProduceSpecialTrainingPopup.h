#pragma once

#include <vector>

#include "app/parts/popup/base/PopupFrame.h"

namespace talvek {
class ScrollPageView;
}

namespace talvek::parameter::user {
class AcquaintanceCharacter;
class Master;
}  // namespace talvek::parameter::user

namespace talvek::parts {

class PagerDot;
class ProduceCharacterEvaluation;

// A page of up to three masters, of whom one may be checked.
class ProduceSpecialTrainingCell : public BuilderPart {
public:
    static constexpr size_t SLOT_COUNT = 3;

    static ProduceSpecialTrainingCell* create() { return make<ProduceSpecialTrainingCell>(); }
    bool init() override;

    std::function<void(ProduceSpecialTrainingCell* cell)> _selectCallback;
    // The first is checked.
    void setCharacterList(const std::vector<parameter::user::Master*>& masters);
    void updateView(const ProduceCharacterEvaluation* focus);
    // Null when none of this page is checked.
    ProduceCharacterEvaluation* getFocusCharacterEvaluation() const;

private:
    // Each frame with its check icon.
    std::vector<std::pair<ProduceCharacterEvaluation*, SceneNode*>> _slots;
};

// Lets the player choose the master to train with. The owner gives the right button what it does.
class ProduceSpecialTrainingPopup : public PopupFrame {
public:
    static ProduceSpecialTrainingPopup* create() { return make<ProduceSpecialTrainingPopup>(); }
    bool init() override;

    // Once.
    void setCharacterList(const std::vector<parameter::user::Master*>& masters);
    const parameter::user::AcquaintanceCharacter* getFocusCharacter() const;

private:
    void focus(ProduceCharacterEvaluation* frame);
    void showPage();

    ProduceCharacterEvaluation* _focus = nullptr;
    ScrollPageView* _pageView = nullptr;
    std::vector<ProduceSpecialTrainingCell*> _cells;
    PagerDot* _dots = nullptr;
};

}  // namespace talvek::parts
