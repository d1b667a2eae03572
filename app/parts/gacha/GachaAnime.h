#pragma once

#include <vector>
#include "app/parts/gacha/GachaPresentation.h"

namespace talvek {
class MovieSprite;
}

namespace talvek::parts {

// A draw begins with this: a movie that waits for a tap, a second one, and a wall of papers with all who were drawn.
class GachaAnime : public GachaPresentation {
public:
    static constexpr int PANEL_COUNT = 11;

    static GachaAnime* create() { return make<GachaAnime>(); }
    bool init() override;
    // One to eleven known characters.
    void run(const std::vector<int>& drawCharacterIdList, const Callback& callback);

    // The panels for so many characters, in any order; empty for a count that has none.
    static std::vector<int> getSuffeledNumberList(int count);
    static std::string getPanelBgPath(int rarity, int panelNumber);

private:
    enum Step { LOOP_MOVIE, START_MOVIE, PAPERS };
    void enterStep(int step) override;
    void tap() override;
    void clear() override;
    MovieSprite* addMovie();
    void showVariant(bool isRare);
    void showPapers();
    void showPanel(int number, bool isFilled);

    std::vector<int> _characterIds;
    MovieSprite *_loopMovie = nullptr, *_startMovie = nullptr;
};

}  // namespace talvek::parts
