/*
 * Runs a step machine that update() drives, with one path for small batches and another for large
 * ones. reload() resets the batch, sends the request and leaves the step at Begin, so the opening
 * animation can play while the answer is on its way. Both paths wait at Reveal until takeRewards()
 * has filled _rewards and _bestReward. While the best reward has its cut-in, _isCutinShown holds
 * back the opening of boxes and the counting. The buttons at the end write a new drawCount into
 * the shared argument and call reload() again; leaving goes through its onFinished.
 */
#include "app/scene/championship/ChampionshipGachaDraw.h"

#include <algorithm>

#include "app/AppData.h"
#include "app/api/championship/ApiPvpEvent.h"
#include "app/api/championship/BoxGachaAnswers.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/championship/BoxGachaViews.h"
#include "app/parts/championship/ChampionshipGacha.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/widget/ScrollView.h"
#include "lib/Assert.h"
#include "lib/Audio.h"
#include "lib/cc/Members.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::scene {

namespace box_gacha = parts::box_gacha;

namespace {

constexpr auto BOX = "ccbi/parts/eventBase/championship/animation/boxGacha/ItemBoxAnm.ccbi";
constexpr auto BEST_ITEM = "ccbi/parts/eventBase/championship/PopupChampionshipBoxGachaResultBestItem.ccbi";
constexpr auto ITEM_SET = "ccbi/parts/eventBase/championship/PopupChampionshipBoxGachaResultItemSet.ccbi";
// What a batch builds many times, with all that is nested in it: these stay in memory.
constexpr const char* REPEATED_LAYOUTS[] = {
    BOX,
    ITEM_SET,
    "ccbi/parts/eventBase/championship/PopupChampionshipBoxGachaResultItem.ccbi",
    "ccbi/parts/thumbnail/ThumbnailReward.ccbi",
    "ccbi/parts/thumbnail/ThumbnailProduceCharacterDecoration.ccbi",
    "ccbi/parts/thumbnail/ThumbnailProduceCharacter.ccbi",
    "ccbi/parts/thumbnail/ThumbnailEventCharacter_Rarity5.ccbi",
    "ccbi/parts/thumbnail/ThumbnailEventCharacter_Rarity6.ccbi",
    "ccbi/parts/common/star/PartsRareStarSix.ccbi",
};

constexpr int HEAP_ROWS = 5;
// Frame counts that apply when the stage's layout does not set its own; see beginBoxes().
constexpr int INTERVAL_IN = 2, INTERVAL_OPEN = 1, WAIT_OPEN = 4;
constexpr float COUNT_SECONDS = 1, HELD_SPEED = 2;
constexpr float MUSIC_FADE_SECONDS = 1, MUSIC_BELOW_FANFARE = 0.7f;
constexpr float OPEN_SOUND_DELAY = 0.1f, CUTIN_SOUND_DELAY = 0.3f;

BuilderNode* createAnimation(const char* name) {
    return BuilderNode::createFromFile(format("ccbi/parts/eventBase/championship/animation/boxGacha/%s.ccbi", name).c_str());
}

parts::ThumbnailReward* thumbnailOf(const BuilderNode* node) { return node->getVariableAs<parts::ThumbnailReward*>("thumbnail"); }

int numberOf(const BuilderNode* layout, const char* property, int fallback) {
    const VariantValue& value = layout->getCustomProperty(property);
    return value.isNull() ? fallback : value.asInt();
}

}  // namespace

bool ChampionshipGachaDraw::init() {
    if (!Base::init()) return false;
    for (const char* const path : REPEATED_LAYOUTS) appData().addFileDataCache(path);
    addChild(createAnimation("boxGachaBg"));

    TouchListener* const listener = TouchListener::create();
    // The assignment's value, true, is also the handler's result and claims the touch, so that its
    // end is reported to this listener too.
    listener->onTouchBegan = [this](Touch*, Event*) { return _isHeld = true; };
    listener->onTouchEnded = [this](Touch*, Event*) { _isHeld = false; };
    // Without this a cancelled touch would leave _isHeld set, and the speed-up would stay on.
    listener->onTouchCancelled = listener->onTouchEnded;
    Engine::getInstance()->dispatcher()->add(listener, this);
    return true;
}

void ChampionshipGachaDraw::onEnter() {
    // Coming back from a scene that covered this one must not cost tickets.
    if (!_draw) {
        _draw = getArgument<Argument>();
        if (ASSERTED(_draw)) {
            // The back action does nothing here, so the return button is the way out, through
            // onFinished.
            setBackAction([] {});
            reload();
        }
    }
    Base::onEnter();
    // update() reads _draw at once, so it must not run without an argument.
    if (_draw) startUpdate();
    Audio::getInstance()->playBGM("sound/bgm/bgm_gacha_01", MUSIC_FADE_SECONDS);
}

void ChampionshipGachaDraw::onExit() {
    Base::onExit();
    stopUpdate();
}

void ChampionshipGachaDraw::update(float seconds) {
    // The small batch's steps add one frame themselves, so a held finger makes frames count
    // double. An interval of 4 then passes in two updates instead of four.
    if (_isHeld) ++_frames;
    isLargeBatch() ? state100(seconds) : state10(seconds);
}

// --- A batch.

bool ChampionshipGachaDraw::isLargeBatch() const { return _draw->drawCount > box_gacha::SMALL_BATCH; }

// Needs _draw, and drawCount must already hold the new batch's size, since it decides which path
// runs. The old rewards have to go first because takeRewards() only appends and merges.
void ChampionshipGachaDraw::reload() {
    clearScreen();
    _rewards.clear();
    _bestReward = {};
    _isAnswered = false;
    _step = Step::Begin;
    if (!_draw->levelRecord) return showFailure();
    if (isLargeBatch())
        AppData::getUserKVS()->setIntegerForKey(parts::ChampionshipGacha::KEY_UD_LAST_BEST_REWARD_EVENT_ID,
                                                _draw->levelRecord->eventId);
    requestDraw();
}

void ChampionshipGachaDraw::requestDraw() {
    const auto show = whileAlive(this, [this](const api::BoxGachaDraw& draw) { takeRewards(draw); });
    auto* const request = api::PvpEventBoxGacha::create();
    // The booking stands outside the whileAlive wrapper, so a successful draw is booked whether or
    // not the scene is still there to show it. For the same reason the level's record is captured
    // as a copy instead of being read through _draw.
    request->_onSuccess = [show, level = *_draw->levelRecord](const std::string&, VariantValue& answer) {
        show(api::bookBoxGachaDraw(answer.asMap(), level.priceItemId, level.price));
    };
    request->_onGivenUp = whileAlive(this, [this] { showFailure(); });
    request->requestDraw(_draw->drawCount);
}

void ChampionshipGachaDraw::takeRewards(const api::BoxGachaDraw& draw) {
    _isAnswered = true;
    // Lowered by the number that the answer reports, not by the number asked for.
    _draw->remainingCount -= draw.count;
    for (const parameter::master::Reward& drawn : draw.rewards) {
        Reward reward{drawn.giftType, drawn.giftId, drawn.count, 1};
        // Only the first match in a batch becomes the best reward, because its num is 1 from then
        // on. Further copies are treated like ordinary rewards.
        reward.isBest = _bestReward.num == 0 && _draw->bestReward && reward.isSameAs(*_draw->bestReward);
        if (reward.isBest) _bestReward = reward;
        if (!isLargeBatch()) {
            _rewards.push_back(reward);
        } else if (!reward.isBest) {
            // The amount is part of the comparison, so 5 of an item and 10 of the same item remain
            // two entries.
            const auto same =
                std::find_if(_rewards.begin(), _rewards.end(), [&reward](const Reward& each) { return each.isSameAs(reward); });
            if (same == _rewards.end())
                _rewards.push_back(reward);
            else
                ++same->num;
        }
    }
}

void ChampionshipGachaDraw::showFailure() {
    clearScreen();
    // Rest stops both paths, which would otherwise wait for an answer that is not coming. The
    // return button is then all that the player gets.
    _step = Step::Rest;
    auto* const button = parts::ButtonReturn::create();
    button->returnCallback = [this] { call(_draw->onFinished, this); };
    addChild(_buttons = button);
}

void ChampionshipGachaDraw::clearScreen() {
    _boxes.clear();
    // The counters are plain pointers to slots inside the stage, so they must not outlive it.
    _counters.clear();
    for (RefPtr<BuilderNode>* const node : {&_stage, &_buttons}) {
        if (*node) (*node)->removeFromParent();
        *node = nullptr;
    }
}

void ChampionshipGachaDraw::setStage(const char* layoutName) {
    clearScreen();
    _stage = createAnimation(layoutName);
    addChild(_stage);
}

// --- Up to ten draws.

void ChampionshipGachaDraw::state10(float) {
    switch (_step) {
        case Step::Begin: return beginBoxes();
        case Step::Arrive: return placeBoxes();
        case Step::Reveal: return openBoxes();
        case Step::Finish:
            showButtons();
            // The thumbnails were locked while their boxes opened; they react to touches once the
            // whole batch is out.
            for (const BuilderNode* const box : _boxes) thumbnailOf(box)->_touchEnabled = true;
            _step = Step::Rest;
            return;
        case Step::Rest: return;
    }
}

void ChampionshipGachaDraw::beginBoxes() {
    setStage("boxGachaAnm");
    // The layout needs one animation for each size of a small batch, such as in3 for three draws.
    _stage->runAnimation(format("in%d", _draw->drawCount).c_str());
    _pace = {numberOf(_stage, "intervalIn", INTERVAL_IN), numberOf(_stage, "intervalOpen", INTERVAL_OPEN),
             numberOf(_stage, "waitOpen", WAIT_OPEN)};
    _frames = 0;
    _openedBoxes = 0;
    _step = Step::Arrive;
}

// Adds one box per interval, whether or not the answer has come. With an intervalIn of 2, a box
// appears on each second update, or on each update while the screen is held.
void ChampionshipGachaDraw::placeBoxes() {
    if (++_frames < _pace.intervalIn) return;
    if (int(_boxes.size()) >= _draw->drawCount) {
        // After the last box the wait is intervalIn + waitOpen, 2 + 4 = 6 frames with the
        // fallbacks. A finger on the screen skips the waitOpen part.
        if (_isHeld || _frames >= _pace.intervalIn + _pace.waitOpen) _step = Step::Reveal;
        return;
    }
    BuilderNode* const box = _boxes.emplace_back(BuilderNode::createFromFile(BOX));
    box_gacha::showBox(box, "_box", *_draw->levelRecord);
    box->runAnimation("in");
    // The box is already in the list, so its size counts from one: the first box goes to loc1.
    _stage->getVariable(format("loc%zu", _boxes.size()).c_str())->addChild(box);
    _frames = 0;
    Audio::getInstance()->playSE("se_5004");
}

void ChampionshipGachaDraw::openBoxes() {
    if (!_isAnswered || _isCutinShown) return;
    // The smaller size is the limit, so neither list is read past its end if the answer brings
    // more or fewer rewards than there are boxes.
    if (_openedBoxes >= std::min(_rewards.size(), _boxes.size())) {
        _step = Step::Finish;
        return;
    }
    if (++_frames < _pace.intervalOpen) return;
    _frames = 0;
    BuilderNode* const box = _boxes[_openedBoxes];
    const Reward& reward = _rewards[_openedBoxes++];
    box->runAnimation("open");
    setThumbnail(box, reward, false);
    thumbnailOf(box)->_touchEnabled = false;
    // The cut-in sets _isCutinShown, which keeps the next box closed until the player has
    // confirmed.
    reward.isBest ? showBestRewardCutin(nullptr) : playLater("se_2027", OPEN_SOUND_DELAY);
}

// --- More.

void ChampionshipGachaDraw::state100(float seconds) {
    // Arrive has no branch here: the end of the heap's animation moves the step on to Reveal. If
    // the answer is later than that, the heap stays on screen until it comes.
    if (_step == Step::Begin)
        beginHeap();
    else if (_step == Step::Reveal && _isAnswered)
        showList();
    else if (_step == Step::Finish && !_isCutinShown)
        countUp(seconds);
}

void ChampionshipGachaDraw::beginHeap() {
    setStage("100BoxesAnm");
    // The rows shrink from five boxes to one, so the layout must offer 5 + 4 + 3 + 2 + 1 = 15 of
    // them, from _row0Box1 to _row4Box1.
    for (int row = 0; row < HEAP_ROWS; ++row)
        for (int box = 1; box <= HEAP_ROWS - row; ++box)
            box_gacha::showBox(_stage, format("_row%dBox%d", row, box).c_str(), *_draw->levelRecord);
    _stage->_animationCompletedCallback = [this](const std::string&) { _step = Step::Reveal; };
    _step = Step::Arrive;
    Audio::getInstance()->playAccentedSE("se_9011", MUSIC_BELOW_FANFARE);
}

void ChampionshipGachaDraw::showList() {
    setStage("100BoxesGachaBg");
    auto* const list = _stage->getVariableAs<ScrollView*>("contents");
    const bool hasBest = _bestReward.num > 0;
    if (hasBest) {
        BuilderNode* const row = BuilderNode::createFromFile(BEST_ITEM);
        list->getContainer()->addChild(row);
        setThumbnail(row, _bestReward, true);
    }
    const auto fillSlot = [this](BuilderNode* row, BuilderNode* slot, size_t index) {
        setThumbnail(slot, _rewards[index], false);
        showMembers(row, false, {("bg" + slot->getName()).c_str()});
        // The count stays blank until countUp() writes it.
        slot->setLabelText("count", std::string());
        _counters.emplace_back(slot, _rewards[index].num);
    };
    box_gacha::addRowsOfThree(
        list, _rewards.size(), [] { return BuilderNode::createFromFile(ITEM_SET); }, fillSlot);
    // Scrolling is allowed only if the stacked rows are higher than the view.
    list->setTouchEnabled(box_gacha::stackRows(list) > list->getViewSize().height);

    // One fraction from 0 to 1 serves all slots, so they reach their totals together, however much
    // these differ.
    _counted.start(0, 1, COUNT_SECONDS);
    _step = Step::Finish;
    // Without a best reward the buttons come at once, while the numbers still count. Otherwise the
    // list stays hidden, and countUp() waits, until the cut-in is over.
    if (!hasBest) return showButtons();
    list->setVisible(false);
    showBestRewardCutin([this, list] {
        list->setVisible(true);
        showButtons();
    });
}

void ChampionshipGachaDraw::countUp(float seconds) {
    _counted.advance(_isHeld ? HELD_SPEED * seconds : seconds);
    // Halfway through, a total of 9 shows as x4, since the fraction is cut off. The labels are
    // written before the check for the end, so the final value gets shown too.
    for (const auto& [slot, total] : _counters) slot->setLabelText("count", "x%d", int(total * _counted.value()));
    if (!_counted.isMoving()) _step = Step::Rest;
}

void ChampionshipGachaDraw::setThumbnail(BuilderNode* node, const Reward& reward, bool withCount) {
    // count is the size of a single reward, while num, shown in the label, is how often it was
    // drawn.
    thumbnailOf(node)->setParameter(reward.giftType, reward.giftId, reward.count);
    if (withCount) node->setLabelText("count", "x%d", reward.num);
}

// --- Either.

void ChampionshipGachaDraw::showBestRewardCutin(std::function<void()> done) {
    _isCutinShown = true;
    BuilderNode* const cutin = createAnimation("medamaCutin");
    SceneNode* const guard = NodeUtil::createTouchGuard(this);
    guard->addChild(cutin);
    cutin->runAnimation("in");
    const auto end = [this, guard, done = std::move(done)](const std::string&) {
        _isCutinShown = false;
        call(done);
        // The guard goes last: the cut-in is its child and holds this very callback, which may be
        // destroyed along with it.
        guard->removeFromParent();
    };
    cutin->setHandler("btnConfirm", [cutin, end] {
        // Presses are ignored while an animation runs, so the entrance cannot be cut short and a
        // second press cannot restart the exit.
        if (cutin->getAnimationManager()->isRunning()) return;
        cutin->runAnimation("out");
        // Set only now, so that the end of the "in" animation does not close the cut-in.
        cutin->_animationCompletedCallback = end;
    });

    // Without a count, which the thumbnail and the name would add by themselves.
    const parameter::master::Reward kind{0, _bestReward.giftType, _bestReward.giftId, 0};
    thumbnailOf(cutin)->setParameter(&kind);
    thumbnailOf(cutin)->_touchEnabled = false;
    cutin->setLabelText("name", "%s x%d", kind.getName(false).c_str(), _bestReward.count);
    Audio::getInstance()->playSE("se_2046");
    playLater("se_1017", CUTIN_SOUND_DELAY);
}

void ChampionshipGachaDraw::showButtons() {
    _buttons = createAnimation("boxGachaAnmButtons");
    _buttons->runAnimation("in");
    addChild(_buttons);
    _buttons->getVariableAs<parts::ButtonReturn*>("btnReturn")->returnCallback = [this] { call(_draw->onFinished, this); };

    // takeRewards() has already lowered remainingCount, so this fits the box as the last batch
    // left it.
    const int affordable = box_gacha::getAffordableDraws(*_draw->levelRecord, _draw->remainingCount);
    box_gacha::showBatches(_buttons, *_draw->levelRecord, affordable, 1);
    const auto drawAgain = [this](int count) {
        _draw->drawCount = count;
        reload();
    };
    // With fewer than ten affordable, the button draws what is possible: 7 affordable means a
    // batch of 7.
    _buttons->setHandler("btnDraw10", [drawAgain, affordable] { drawAgain(std::min(affordable, box_gacha::SMALL_BATCH)); });
    _buttons->setHandler("btnDraw100", [drawAgain] { drawAgain(box_gacha::LARGE_BATCH); });
}

void ChampionshipGachaDraw::playLater(const char* sound, float seconds) {
    // The delay runs on the scene, not on a box or the cut-in, so removing those does not silence
    // the sound. The name is kept as a bare pointer, so pass a literal, as the callers here do.
    runAction(Sequence::create({Delay::create(seconds), Call::create([sound] { Audio::getInstance()->playSE(sound); })}));
}

}  // namespace talvek::scene
