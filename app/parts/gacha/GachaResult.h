#pragma once

#include "app/parameter/master/RareGacha.h"
#include "app/parameter/user/GachaDraw.h"
#include "app/parts/BuilderPart.h"

namespace talvek::parts {

class GachaButton;

// The end of a draw: all that it brought, the way back, and a button to draw again.
class GachaResult : public BuilderPart {
public:
    using Results = parameter::user::GachaDraw::Results;

    static GachaResult* create() { return make<GachaResult>(); }
    bool init() override;
    // When all are credited.
    void setResult(parameter::master::GachaType gachaType, parameter::master::DrawLimitType drawLimitType,
                   const Results& results);
    void setButtonText(const std::string& price);
    void setVisibleOneMoreButton(bool visible);
    void onEnter() override;

    std::function<void()> _returnCallback, _oneMoreCallback;

private:
    void showSingle(const parameter::master::GachaResultInfo& result);
    void showGrid(const Results& results);
    void changeToTutorialState();

    GachaButton* _oneMoreButton = nullptr;
};

}  // namespace talvek::parts
