/*
 * Plays a gacha draw in steps: a looping movie, a start movie, then the papers with the characters
 * drawn. run stores the IDs, picks the usual or the rare look and starts the steps, and enterStep
 * does the work of each. The start movie moves on by itself when it ends, while tap() cuts a step
 * short. clear stops the movies and gives the music its volume back.
 */
#include "app/parts/gacha/GachaAnime.h"

#include <algorithm>
#include <map>
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/MovieSprite.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

namespace {

// Switches between the upper row, 1 to 6, and the lower, 7 to 11, so that small draws fill both:
// three characters get panels 1, 7 and 2.
constexpr int PANEL_ORDER[GachaAnime::PANEL_COUNT] = {1, 7, 2, 8, 3, 9, 4, 10, 5, 11, 6};
constexpr int FIRST_ROW = 6;
constexpr size_t FEW = 5;
constexpr int SILVER_RARITY = 3, GOLD_RARITY = 4;
constexpr float MOVIE_ASPECT = 852.f / 1136;
constexpr float MUSIC_FADE_SECONDS = 0.3f, QUIET_VOLUME = 0.2f, SOUND_DELAY = 0.55f;
constexpr auto KEY_SOUND = "playSeDelay";

constexpr struct {
    const char *member, *usual, *rare;
} VARIANTS[] = {{"_spriteBgScene", "bg_image", "bg_image2"},
                {"_spritePaper1", "paperBlur", "paper2Blur"},
                {"_spritePaper2", "paperBlur", "paper2Blur"},
                {"_spritePaper3", "paperB1_6-11", "paperB2_6-11"},
                {"_spriteMask3", "paperB1_6-11blur", "paperB2_6-11blur"},
                {"_spriteMask2", "paperB1_2-5", "paperB2_2-5"},
                {"_spriteMask1", "paperB1_1", "paperB2_1"}};

const parameter::master::Character* characterOf(int id) { return rules().findCharacterById(id); }

// The same for all draws of this size, until the game ends.
const std::vector<int>& panelsFor(int count) {
    // A std::map does not move its entries, so the returned reference stays valid when other sizes
    // are added.
    static std::map<int, std::vector<int>> panelNumberListMap;
    return panelNumberListMap.try_emplace(count, GachaAnime::getSuffeledNumberList(count)).first->second;
}

void playMovie(MovieSprite* movie) {
    movie->setVolume(Audio::getInstance()->getBgmVolume());
    movie->play();
    movie->setVisible(true);
}

void stopMovie(MovieSprite* movie) {
    movie->stop();
    movie->setVisible(false);
}

}  // namespace

// Takes the first panels of PANEL_ORDER and shuffles only those, so the set of panels depends on
// the count alone. A count outside 1 to PANEL_COUNT gives an empty list.
std::vector<int> GachaAnime::getSuffeledNumberList(int count) {
    if (count < 1 || count > PANEL_COUNT) return {};
    std::vector<int> numbers(PANEL_ORDER, PANEL_ORDER + count);
    for (int i = 1; i < count; ++i) std::swap(numbers[i], numbers[randomInt(0, i)]);
    return numbers;
}

// Turns the panel number into row and column: panel 8 at rarity 3 is (8 - 1) / 6 + 1 = 2 and (8 -
// 1) % 6 + 1 = 2, so "paper_silver_2-2.png".
std::string GachaAnime::getPanelBgPath(int rarity, int panelNumber) {
    ASSERTED(panelNumber >= 1 && panelNumber <= PANEL_COUNT);
    const char* const color = rarity < SILVER_RARITY ? "normal" : rarity == SILVER_RARITY ? "silver" : "gold";
    return format("2d/gacha/animation/paper_%s_%d-%d.png", color, (panelNumber - 1) / FIRST_ROW + 1,
                  (panelNumber - 1) % FIRST_ROW + 1);
}

bool GachaAnime::init() {
    if (!BuilderPart::init("ccbi/parts/gacha/GachaAnime.ccbi")) return false;
    // Hidden until the start movie begins, so the loop movie runs without the papers' scene.
    layout()->setVisible(false);
    _loopMovie = addMovie();
    _startMovie = addMovie();
    _startMovie->setFinishedCallback([this](MovieSprite* movie) {
        movie->setVisible(false);
        // The step is checked so that an end reported after a tap does not skip the papers as
        // well.
        if (getStep() == START_MOVIE) advance();
    });
    Audio::getInstance()->stopBGM(MUSIC_FADE_SECONDS);
    return true;
}

MovieSprite* GachaAnime::addMovie() {
    const Size window = Engine::getInstance()->windowSize();
    auto* const movie = make<MovieSprite>();
    // Sized by the window's height at a ratio of 0.75: a height of 1136 gives a width of 852,
    // whatever the window's own width is.
    movie->setContentSize({window.height * MOVIE_ASPECT, window.height});
    movie->setPosition(Vec2(window) / 2);
    movie->setVisible(false);
    addChild(movie);
    return movie;
}

void GachaAnime::run(const std::vector<int>& drawCharacterIdList, const Callback& callback) {
    ASSERTED(drawCharacterIdList.size() > 0);
    _characterIds = drawCharacterIdList;
    // One character of rarity 4 or higher gives the whole draw the rare look. This also preloads
    // the movies, so it comes before start.
    showVariant(std::any_of(_characterIds.begin(), _characterIds.end(),
                            [](int id) { return characterOf(id)->rarityType >= GOLD_RARITY; }));
    start(LOOP_MOVIE, callback);
}

void GachaAnime::showVariant(bool isRare) {
    for (const auto& picture : VARIANTS)
        layout()->setSpriteTexture(picture.member, "2d/gacha/animation/%s.png", isRare ? picture.rare : picture.usual);
    showMembers(layout(), isRare, {"_nodeEffectYellow"});
    showMembers(layout(), !isRare, {"_nodeEffectBlue"});
    _loopMovie->preload(isRare ? "movie/gachaloop2.usm" : "movie/gachaloop1.usm");
    _startMovie->preload(isRare ? "movie/gachaStart2.usm" : "movie/gachaStart1.usm");
}

void GachaAnime::enterStep(int step) {
    switch (step) {
        case LOOP_MOVIE:
            Audio::getInstance()->playSE("se_8001");
            _loopMovie->setLoop(true);
            return playMovie(_loopMovie);
        case START_MOVIE:
            Audio::getInstance()->playSE("se_8002");
            stopMovie(_loopMovie);
            layout()->setVisible(true);
            return playMovie(_startMovie);
        case PAPERS: return showPapers();
        default: return finish();
    }
}

void GachaAnime::tap() {
    // skipStep knows nothing of the movie, which would otherwise go on playing over the papers.
    if (getStep() == START_MOVIE) stopMovie(_startMovie);
    skipStep();
}

void GachaAnime::showPapers() {
    const size_t count = _characterIds.size();
    playStep(count == 1 ? "SceneIn_1" : count <= FEW ? "SceneIn_2-5" : "SceneIn_6-11");
    // All panels are emptied first, so those that this draw does not use show their blank sprite.
    for (int number = 1; number <= PANEL_COUNT; ++number) showPanel(number, false);
    const std::vector<int>& panels = panelsFor(int(count));
    for (size_t n = 0; n < panels.size(); ++n) {
        const auto* const character = characterOf(_characterIds[n]);
        layout()->setSpriteTexture(format("characterSprite%d", panels[n]).c_str(), character->standingImagePath);
        layout()->setSpriteTexture(format("bgSprite%d", panels[n]).c_str(), getPanelBgPath(character->rarityType, panels[n]));
        showPanel(panels[n], true);
    }
    // The current volume is a part of the player's own.
    Audio* const audio = Audio::getInstance();
    // Only lowers the music if the player's own volume is above 0.2. clear sets the current volume
    // back to full.
    if (audio->getBgmVolume() > QUIET_VOLUME) audio->setCurrentBgmVolume(QUIET_VOLUME, 0);
    scheduleOnce([audio, count](float) { audio->playSE(count <= FEW ? "se_8003_1" : "se_8003_2"); }, KEY_SOUND, SOUND_DELAY);
}

void GachaAnime::showPanel(int number, bool isFilled) {
    showMembers(layout(), isFilled, {format("characterSprite%d", number).c_str(), format("bgSprite%d", number).c_str()});
    showMembers(layout(), !isFilled, {format("_spriteHude%d", number).c_str()});
}

// Resets the current volume even if the papers were never reached, which changes nothing in that
// case.
void GachaAnime::clear() {
    stopMovie(_loopMovie);
    stopMovie(_startMovie);
    Audio::getInstance()->setCurrentBgmVolume(1, 0);
}

}  // namespace talvek::parts
