/*
 * Builds and animates a story's title banner. The host first sets title, characters, script kind
 * and time, then calls runIn(), runMove() and runOut(), each of which stores a callback.
 * onTimelineEnded() compares the name of the timeline that ended with the expected ones and calls
 * the matching callback. The number of thumbnails is part of those names and also influences the
 * picture, so the characters must be set before runIn().
 */
#include "app/parts/novel/EventTitleBanner.h"

#include <utility>

#include "app/parts/novel/NovelTitleIcons.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/cc/Members.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

namespace {

constexpr int SHINRA_SCRIPT_ID = 400001006;
constexpr size_t MOST_THUMBNAILS = 5;
// The first thumbnail starts after 0.42 seconds and the third after 0.54.
constexpr float FIRST_THUMBNAIL_DELAY = 0.42f, THUMBNAIL_INTERVAL = 0.06f;

}  // namespace

EventTitleBanner* EventTitleBanner::create() {
    return dynamic_cast<EventTitleBanner*>(createFromFile("ccbi/parts/produce/ProduceNovelTitle.ccbi"));
}

void EventTitleBanner::onNodeLoaded(SceneNode*, NodeLoader*) {
    showMembers(this, false, {"_titleLeft", "_titleLeftLabel"});
    NodeUtil::setIndependentScheduler(this);
    // The children present now move to the banner's own clock. Parts added later get it in
    // addUnder(), or they would run on a different one.
    NodeUtil::setSchedulerRecursive(this, getScheduler(), getActionManager());
    _animationCompletedCallback = [this](const std::string& name) { onTimelineEnded(name); };
}

void EventTitleBanner::addUnder(const std::string& member, SceneNode* part) {
    SceneNode* const place = getVariable(member.c_str());
    if (!ASSERTED(place)) return;
    NodeUtil::setSchedulerRecursive(part, getScheduler(), getActionManager());
    place->addChild(part);
}

// --- What it tells

void EventTitleBanner::setBannerStatus(const std::string& title) { setLabelText("_title", title); }

void EventTitleBanner::setBannerStatus(const std::string& title,
                                       const std::vector<const parameter::user::ProduceCharacter*>& characters) {
    setBannerStatus(title);
    // The list is emptied as well, so the numbering of the places begins at 1 again.
    for (SceneNode* const earlier : std::exchange(_thumbnails, {})) earlier->removeFromParent();
    for (const auto* const character : characters) {
        auto* const thumbnail = make<NovelTitleCharacterThumbnail>();
        // A sixth character ends the loop, and the first five stay.
        if (!thumbnail || !ASSERTED(_thumbnails.size() < MOST_THUMBNAILS)) return;
        _thumbnails.push_back(thumbnail);
        thumbnail->setUserCharacter(character);
        // The thumbnail is already in the list, so its size is the number of its place: the first
        // goes under _thumbnailNode1.
        addUnder(format("_thumbnailNode%zu", _thumbnails.size()), thumbnail);
    }
}

void EventTitleBanner::setTime(TimeType time) {
    // NO_TIME does not hide the icon but shows the inactive one.
    setSpriteTexture("_titleLeft", "2d/novel/produce_novel_icon_%s.png", time == AM ? "am" : time == PM ? "pm" : "inactive");
    showMembers(this, true, {"_titleLeft"});
}

void EventTitleBanner::setTimeLabel(const std::string& text) {
    setLabelText("_titleLeftLabel", text);
    showMembers(this, true, {"_titleLeftLabel"});
}

void EventTitleBanner::setVisibleHeadline(bool visible) { showMembers(this, visible, {"headline"}); }

// The first match wins: a theme event outranks an acquaintance, and an acquaintance outranks a
// special skill. "master" needs fewer than two thumbnails, otherwise an acquaintance gives
// "sto_chara".
const char* EventTitleBanner::artName() const {
    if (!_script) return "normal";
    if (!_script->isCharacterScript) return _script->scriptId == SHINRA_SCRIPT_ID ? "shinra" : "normal";
    if (_script->isThemeEvent) return "event";
    if (_script->hasAcquaintance) return _script->isAcquaintanceMaster && _thumbnails.size() < 2 ? "master" : "sto_chara";
    return _script->offersSpecialSkill ? "special" : "main_chara";
}

// --- How it comes and goes

void EventTitleBanner::runIn(Callback done) {
    setSpriteTexture("_banner", "2d/produce/novel/produce_novel_base_title_%s.png", artName());
    runAnimation("in");
    _state = COMING;
    _onIn = std::move(done);
    Audio::getInstance()->playSE("se_3032");

    float delay = FIRST_THUMBNAIL_DELAY;
    for (NovelTitleCharacterThumbnail* const thumbnail : _thumbnails) {
        thumbnail->runAction(
            Sequence::create({Delay::create(delay), Call::create([thumbnail] { thumbnail->runInAnimation(); })}));
        delay += THUMBNAIL_INTERVAL;
    }
    // The tag appears only for a theme event or an acquaintance of a character script, and only
    // with two or more thumbnails.
    const bool canBeShared = _script && _script->isCharacterScript && (_script->isThemeEvent || _script->hasAcquaintance);
    auto* const tag = canBeShared && _thumbnails.size() >= 2 ? make<NovelTitleTugIcon>() : nullptr;
    if (!tag) return;
    tag->setBg(int(_thumbnails.size()));
    addUnder("_tugNode", tag);
    tag->runInAnimation();
}

void EventTitleBanner::runMove(Callback done) {
    // The state changes at once, but the callback waits until a timeline named by
    // getMoveTimeLine() ends on this banner.
    _state = MOVED;
    _onMoved = std::move(done);
}

void EventTitleBanner::runOut(Callback done) {
    runAnimation(getOutTimeLine().c_str());
    // GONE holds from the start of the way out, not from its end.
    _state = GONE;
    _onOut = std::move(done);
}

// Two thumbnails give "novelMove_2". The name is built again when a timeline ends, so the
// characters must not change while it runs.
std::string EventTitleBanner::getMoveTimeLine() const { return format("novelMove_%zu", _thumbnails.size()); }

std::string EventTitleBanner::getOutTimeLine() const { return format("novelOut_%zu", _thumbnails.size()); }

void EventTitleBanner::onTimelineEnded(const std::string& name) {
    if (name == "in") {
        _state = SHOWN;
        call(_onIn);
    } else if (name == getMoveTimeLine()) {
        call(_onMoved);
    } else if (name == getOutTimeLine()) {
        call(_onOut);
    }
}

}  // namespace talvek::parts
