#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// A button that draws: how many, and for what price.
class GachaButton : public BuilderPart {
public:
    static GachaButton* createWithType(bool isMini);
    bool initWithType(bool isMini);

    void setup(const std::string& priceText, int drawCount);
    void setupOneMore(const std::string& priceText);
    void setBadgeInfo(const std::string& imagePath, const std::string& comment);
    void setButtonBgType(bool isPurple);
    void setAvaiable(bool isAvailable);
    // It says nothing but "OK".
    void changeTutorialView();

    std::function<void()> _drawCallback;
};

}  // namespace talvek::parts
