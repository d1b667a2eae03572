/*
 * Shows a row of thumbnails for characters whose bond has changed and tells of them one by one.
 * Entries are fed first, runInAnimation() sizes the row and brings it in, runThumbnailAnimation()
 * takes one entry off the front per call, and runOutAnimation() slides the row away. The state
 * tells the caller which of these phases the row is in.
 */
#include "app/parts/produce/reward/ProduceRewardEvaluation.h"

#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Produce.h"
#include "app/parts/produce/Presenting.h"
#include "app/parts/thumbnail/ThumbnailEventCharacterEvaluation.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "lib/Korean.h"

namespace talvek::parts {

namespace {

// Of the pictures, by their number from 1; the last holds for more.
constexpr float PICTURE_SCALES[] = {0.7f, 0.7f, 0.5f, 0.4f};
constexpr float LEAVING_SECONDS = 0.3f, LEAVING_EASE = 2;

}  // namespace

bool ProduceRewardEvaluation::init() { return BuilderPart::init(LAYOUT_FILE_PATH); }

void ProduceRewardEvaluation::addEvaluationCharacterData(const Changes& changes) {
    for (const auto& [character, change] : changes) {
        // Slots are numbered by the queue's size: with two entries waiting, the next takes
        // character3. Feed before runThumbnailAnimation(), which shortens the queue.
        const std::string member = format("character%zu", _entries.size() + 1);
        auto* const thumbnail = layout()->getVariableAs<ThumbnailEventCharacterEvaluation*>(member.c_str());
        if (thumbnail) thumbnail->setCharacter(character, change);
        _entries.push_back({character, change, thumbnail});
    }
}

void ProduceRewardEvaluation::runInAnimation(std::function<void()> done) {
    _state = State::COMING;
    // Three entries use index 2, a scale of 0.5; six use the last, 0.4. An empty queue has no
    // valid index, so there must be an entry.
    const float scale = PICTURE_SCALES[std::min(_entries.size(), std::size(PICTURE_SCALES)) - 1];
    int shownCount = 0;
    for (const Entry& entry : _entries) {
        if (!entry.thumbnail) break;
        entry.thumbnail->getVariable("_characterAnimation")->setScale(scale);
        // The gauge stays under the picture.
        entry.thumbnail->runAnimation(format("size%d", int(std::lround(scale * 100))).c_str());
        ++shownCount;
    }
    runAnimation(format("EvaluationUP%d", shownCount), [this, done] {
        _state = State::IDLE;
        call(done);
    });
}

std::string ProduceRewardEvaluation::runThumbnailAnimation(std::function<void()> done) {
    const Entry entry = _entries.front();
    _entries.pop_front();
    const bool hasRisen = entry.change > 0;
    const auto end = [this, done] {
        _state = State::IDLE;
        call(done);
    };
    // Set before end() can run: an entry without a thumbnail ends at once, and its IDLE must be
    // the last word.
    _state = State::ANIMATING;
    if (entry.thumbnail) {
        playTimeline(entry.thumbnail, hasRisen ? "up" : "down", end);
        entry.thumbnail->animateGauge();
    } else {
        end();
    }
    playSound("se_3010");
    const bool isJudge = entry.character->getCharacterId() == parameter::ProduceCharacter::JUDGE_ID;
    // A change of -3 gives a red line with 3, as the closing word carries the direction.
    return sentence("<%s:%s의 %s이(가) %d %s>", hasRisen ? "blue" : "red", entry.character->getCharacterParam()->name.c_str(),
                    isJudge ? "주목도" : "인연", std::abs(entry.change), hasRisen ? "올라갔다." : "내려갔다.");
}

void ProduceRewardEvaluation::runOutAnimation(std::function<void()> done) {
    // GONE is set at the start, so a caller that asks for IDLE doesn't send the row off twice.
    _state = State::GONE;
    auto* const leave = MoveBy::create(LEAVING_SECONDS, Vec2(-Engine::getInstance()->visibleSize().width, 0));
    runAction(Sequence::create({EaseIn::create(leave, LEAVING_EASE), Call::create([done] { call(done); })}));
}

}  // namespace talvek::parts
