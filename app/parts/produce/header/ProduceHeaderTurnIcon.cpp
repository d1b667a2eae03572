/*
 * Dresses one turn icon by its type and moves it between coming, lit and past. setType comes
 * first, since the other methods choose their timelines and pictures by the stored type. setActive
 * sets an unlit state at once, while turnOnLight and turnOffLight play a timeline and report its
 * end through done.
 */
#include "app/parts/produce/header/ProduceHeaderTurnIcon.h"

#include "lib/Assert.h"

namespace talvek::parts {

namespace {

const std::string FOLDER = "2d/produce/header/";

// By type.
constexpr struct {
    const char *base, *icon, *inactiveBase;
} IMAGES[] = {
    {"produce_section_icon_turn_active.png", "produce_section_icon_turn_magatama.png", "produce_section_icon_turn_inactive.png"},
    {"produce_section_icon_turn_exam.png", "produce_section_icon_turn_swords.png", "produce_section_icon_turn_exam_inactive.png"},
    {"produce_icon_turn_event.png", "produce_section_icon_turn_event.png", "produce_section_icon_turn_inactive.png"},
};

}  // namespace

void ProduceHeaderTurnIcon::setMemberOpacity(const char* member, bool isOpaque) {
    SceneNode* const node = getVariable(member);
    if (ASSERTED(node)) node->setOpacity(isOpaque ? 255 : 0);
}

void ProduceHeaderTurnIcon::play(const char* timeline, std::function<void()> done) {
    _animationCompletedCallback = [this, done = std::move(done)](const std::string&) {
        _animationCompletedCallback = nullptr;
        call(done);
    };
    runAnimation(timeline);
}

void ProduceHeaderTurnIcon::setType(Type type) {
    _type = type;
    // NONE has no row in IMAGES, so it must not reach the lookups.
    if (type == NONE) return;
    setSpriteTexture("_baseIcon", FOLDER + IMAGES[type].base);
    setSpriteTexture("_icon", FOLDER + IMAGES[type].icon);
    setSpriteTexture("_inactiveBaseIcon", FOLDER + IMAGES[type].inactiveBase);
    setMemberOpacity("_icon", type == BATTLE);
}

void ProduceHeaderTurnIcon::setActive(bool isActive) {
    _isLit = false;
    runAnimation(isActive && _type == EVENT ? "IdringEvent" : "Still");
    // The icon of an event or a battle shows while its turn is to come; a normal one stays hidden.
    setMemberOpacity("_icon", isActive && _type != NORMAL);
    setMemberOpacity("_baseIcon", isActive);
    setMemberOpacity("_lightBase", false);
}

void ProduceHeaderTurnIcon::runLoopAnimation() { runAnimation(_type == BATTLE ? "IdringBattle" : "IdringNormal"); }

void ProduceHeaderTurnIcon::turnOnLight(std::function<void()> done) {
    const bool isBattle = _type == BATTLE;
    setSpriteTexture("_lightBase",
                     FOLDER + (isBattle ? "produce_section_icon_turn_exam_now.png" : "produce_section_icon_turn_now.png"));
    // The event picture gives way to the normal one here, and comes back only with the next
    // setType.
    if (_type == EVENT) setSpriteTexture("_icon", FOLDER + IMAGES[NORMAL].icon);
    _isLit = true;
    play(isBattle ? "InBattle" : _type == EVENT ? "InEvent" : "InNormal", std::move(done));
}

void ProduceHeaderTurnIcon::turnOffLight(std::function<void()> done) {
    // Cleared at the start of the fade, so moveLight doesn't take the icon for a lit one while it
    // is still playing.
    _isLit = false;
    play(_type == BATTLE ? "OutBattle" : "OutNormal", std::move(done));
}

}  // namespace talvek::parts
