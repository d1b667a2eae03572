/*
 * Picks picture, timeline and sound by the grade's name and plays them together, after starting
 * out hidden.
 */
#include "app/parts/animation/AnimationRankUp.h"

#include "lib/Audio.h"

namespace talvek::parts {

namespace {

const char* soundOf(const std::string& grade) {
    if (grade == "f" || grade == "e" || grade == "d") return "se_3014";
    return grade == "c" || grade == "b" ? "se_3015" : "se_3016";
}

}  // namespace

bool AnimationRankUp::init() {
    if (!BuilderPart::init("ccbi/parts/produce/animation/StatusRankUp.ccbi")) return false;
    setVisible(false);
    return true;
}

void AnimationRankUp::setRankTexture(const std::string& grade) {
    layout()->setSpriteTexture("rank", "2d/common/icon/common_icon_rank_" + grade + ".png");
}

// The grade goes into the names as it stands, in lower case: "b" gives `common_icon_rank_b.png`
// and the timeline `StatusRankUpb`. `done` is handed to the timeline.
void AnimationRankUp::run(const std::string& grade, std::function<void()> done) {
    setRankTexture(grade);
    runAnimation("StatusRankUp" + grade, std::move(done));
    Audio::getInstance()->playSE(soundOf(grade));
}

}  // namespace talvek::parts
