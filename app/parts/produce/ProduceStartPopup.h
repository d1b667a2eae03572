#pragma once

#include "app/parameter/master/CharacterTables.h"
#include "app/parts/popup/base/PopupBase.h"

namespace talvek::parts {

// Shows the main character of a run and asks whether to begin the next section.
class ProduceStartPopup : public PopupBase {
public:
    static ProduceStartPopup* create(const parameter::master::Character& mainCharacter, std::function<void()> startSection);
    using PopupBase::init;
    bool init(const parameter::master::Character& mainCharacter, std::function<void()> startSection);

protected:
    void setupHandler() override;

private:
    std::function<void()> _startSection;
};

}  // namespace talvek::parts
