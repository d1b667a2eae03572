#pragma once

#include "app/parts/BuilderPart.h"
#include "app/parts/home/HomePageInterface.h"

namespace talvek::parts {

class PopupBase;

// The home screen's page of the comics: the main story and those of the characters, under a picture that the server
// chooses. While an event about the comics runs, that picture leads to it.
class HomeComic : public BuilderPart, public HomePageInterface {
public:
    bool init() override;

    // The marks for new episodes and for rewards, also that on the page's tab.
    void reload();

    void onEnter() override;
    void onPageShow() override;

private:
    void showHeader(const std::string& imagePath);
    void openMainComics();
    void openList(PopupBase* list);
    void openThemeEvent() const;

    bool _themeEventOpen = false;
};

}  // namespace talvek::parts
