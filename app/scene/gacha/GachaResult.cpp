/*
 * Requests a draw, presents its results one by one and ends in a list from which the player goes
 * home or draws again. For each result, camera moves and delayed steps lead from runResultAnime
 * through the summoning to the model, and loopCheck then credits it and starts the next. _draw
 * holds the results and how far they are credited; whoever cuts the presentation short has to
 * credit the rest. showAllResult is the common end of the normal path, a skip and a draw too large
 * to animate.
 */
#include "app/scene/gacha/GachaResult.h"

#include "app/3d/CharacterModel.h"
#include "app/Voice.h"
#include "app/api/gacha/ApiGacha.h"
#include "app/api/gift/ApiGift.h"
#include "app/api/tutorial/ApiTutorial.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/chat/Chat.h"
#include "app/parts/gacha/GachaAnime.h"
#include "app/parts/gacha/GachaCutin.h"
#include "app/parts/gacha/GachaHelper.h"
#include "app/parts/gacha/GachaResult.h"
#include "app/parts/gacha/GachaResultAnime.h"
#include "app/parts/mission/MissionHelper.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/scene/SceneManager.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Layer.h"
#include "lib/Audio.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/cc/graphics/MultiCamera.h"
#include "third/BISHAMON/BishamonDrawNode.h"

namespace talvek::scene {

namespace {

namespace master = parameter::master;
using parameter::user::GachaDraw;
using parts::PopupFrame;

constexpr float FIELD_OF_VIEW = 45, FAR_PLANE = 500;
const Vec3 CAMERA_POSITION(-3.102534f, 98.908913f, 520.659058f), CAMERA_ROTATION(1.44908f, -0.325079f, -0.000013f);
constexpr auto STAGE = "3d/models/bg/bg_gacha/bg_gacha.c3b";
constexpr auto START_CAMERA = "3d/camera/gach_camera_start.c3b", END_CAMERA = "3d/camera/gach_camera_end.c3b";
constexpr auto LOOP_CAMERA = "3d/camera/gach_camera_loop.c3b", IDLE_CAMERA = "3d/camera/camera_idle_test.c3b";

constexpr auto SUMMONING = "3d/bishamon/bmsln/ef_ui_gacha.bmb", ARRIVAL = "3d/bishamon/bmsln/ef_bs_kyubi_skillA_hit.bmb";
const Vec3 SUMMONING_POSITION(0, 30, 200), ARRIVAL_POSITION(0, 0, 100);
constexpr float SUMMONING_SCALE = 0.85f, SUMMONING_SPEED = 1.2f;
constexpr float SUMMONING_DELAY = 0.32f, MODEL_DELAY = 0.1f;
// The delayed steps have names so that showAllResult can cancel those that are still waiting.
constexpr auto KEY_SUMMONING = "showCharacterAnim", KEY_MODEL = "showModel", KEY_ARRIVAL = "showEffect";

// The server refuses with words of its own.
constexpr int CODE_EXPLAINED = 1001;

// A popup that holds the request, as the common one does. False if the server gives no words.
bool explain(const VariantMap& refusal, ApiBase* request) {
    // Both texts are needed. Without them the caller leaves the refusal to the common error
    // handling.
    if (!refusal.has("title") || !refusal.has("message")) return false;
    PopupFrame* const popup = parts::PopupUtil::showTextPopup(refusal.at("title").asString(), refusal.at("message").asString());
    popup->setButtonColor(PopupFrame::ButtonType::Center, PopupFrame::ButtonColor::Negative);
    popup->setUserObject(request);
    return true;
}

const master::Character* characterOf(const master::GachaResultInfo* result) {
    return rules().findCharacterById(result->characterId);
}

}  // namespace

bool GachaResult::init() {
    if (!Base::init()) return false;
    setChatAllowed(false);
    activate3dLayer(FIELD_OF_VIEW, FAR_PLANE);
    const Size size = Engine::getInstance()->visibleSize();
    setContentSize(size);
    getCamera()->setPosition3D(CAMERA_POSITION);
    getCamera()->setRotation3D(CAMERA_ROTATION);

    // The order of adding is the order of drawing: the curtain lies lowest and the skip button,
    // added last, stays above the animations.
    addChild(_curtain = ColorLayer::create(Color4B::BLACK, size.width, size.height));
    addChild(_drawAnime = parts::GachaAnime::create());
    addChild(_cutin = parts::GachaCutin::create());
    addChild(_resultAnime = parts::GachaResultAnime::create());
    auto* const skip = BuilderNode::createFromFile("ccbi/parts/gacha/GachaSkipButton.ccbi");
    addChild(skip);
    skip->setHandler("skip", [this] { doSkip(); });
    _skipButton = skip->getVariable("skip");
    _skipButton->setVisible(false);
    return true;
}

void GachaResult::onEnter() {
    Base::onEnter();
    // A return to this scene must not draw, and pay, a second time.
    if (std::exchange(_hasRequested, true)) return;
    if (const Argument* const argument = getArgument<Argument>(); ASSERTED(argument)) _order = *argument;
    Audio::getInstance()->stopBGM(0);
    Audio::getInstance()->playBGM("sound/bgm/bgm_gacha_01", 0);
    setBackgroundModel(STAGE);
    resetVisible();
    // Black covers the stage until the answer arrives and runAnime or the list takes over.
    _curtain->setVisible(true);
    if (TutorialManager::getInstance()->isTutorialFinished())
        requestDraw();
    else
        requestTutorialDraw();
    // Loaded while the request is under way, so that the effects are at hand when the first
    // character appears.
    for (const char* const effect : {SUMMONING, ARRIVAL}) _preLoaders.push_back(Bishamon::getInstance()->preload(effect));
}

void GachaResult::onExit() {
    Base::onExit();
    _drawAnime->stop();
    // The player may leave before each result was shown. After the list this is a second call, so
    // creditRest has to leave credited results alone. The cap comes after the crediting, as it
    // does when the scene is gone before the answer.
    _draw.creditRest();
    GachaDraw::capAwakenCounts(_draw.results());
}

// --- The request.

void GachaResult::requestDraw() {
    const bool isItemPaid = isPaidWithItem(_order.gachaType);
    // Weak, since the draw is paid for and its answer has to be handled even if the scene is gone.
    // The order is copied into the callback for the same reason.
    const WeakPtr<GachaResult> scene = this;
    auto* const request = api::Gacha::create();
    request->_onSuccess = [scene, order = _order, isItemPaid](const std::string&, VariantValue& response) {
        // The last value is the whole cost: a price of 5 and 10 draws give 50. The target id is
        // passed on just for draws paid with an item, otherwise 0.
        GachaDraw draw = GachaDraw::fromAnswer(response.asMap(), isItemPaid ? order.targetId : 0, order.price * order.drawCount);
        if (draw.giftCount() > 0) api::noteGiftsSent(draw.giftCount());
        // Being alive is not enough. Once the scene has left the stage, its onExit has already run
        // and would not credit these results, so they are credited right here.
        if (scene && scene->isOnStage()) return scene->runAnime(std::move(draw));
        draw.creditRest();
        GachaDraw::capAwakenCounts(draw.results());
    };
    request->_onFailure = [request](const std::string&, VariantValue& response, int code) {
        // The code is tested first, so other errors open no popup here. The common handler is
        // skipped only when the server's own words are on screen.
        request->_skipErrorHandler = code == CODE_EXPLAINED && explain(response.asMap(), request);
    };
    request->_onGivenUp = whileAlive(this, [this] { goHome(); });
    if (isItemPaid)
        request->drawOtherGacha(_order.targetId, _order.drawCount);
    else
        request->drawRareGacha(_order.targetId, _order.internalId, _order.buttonDisplayId);
}

void GachaResult::requestTutorialDraw() {
    auto* const request = api::TutorialGacha::create();
    request->_onGivenUp = whileAlive(this, [this] { goHome(); });
    request->request(whileAlive(this, [this](const GachaDraw::Results& results, int leaderId) {
        // Progress and leader are stored before the animation, so they don't depend on the player
        // watching it to the end.
        TutorialManager::getInstance()->save(TutorialManager::GO_TO_PRODUCE);
        player().state.leaderProduceCharacterId = leaderId;
        runAnime(GachaDraw(results));
    }));
}

void GachaResult::goHome() {
    // Brings the player back to the gacha page, at the draw that this order came from.
    auto* const argument = createArgument<HomeArgument>();
    argument->page = HomeType::GACHA;
    argument->firstViewPriceType = int(_order.priceType);
    argument->firstViewValue = _order.targetId;
    Manager::getInstance()->changeScene("Home", argument);
}

// --- The presentation.

void GachaResult::resetVisible() {
    _cutin->stop();
    // The model is null until the first showModel, hence the check.
    for (SceneNode* const node : std::initializer_list<SceneNode*>{_curtain, _drawAnime, _cutin, _resultAnime, _model})
        if (node) node->setVisible(false);
}

void GachaResult::runAnime(GachaDraw draw) {
    _draw = std::move(draw);
    if (_draw.results().empty()) {
        parts::PopupUtil::showTextPopup(localized(Localized::CONFIRM), "뽑기 결과를 표시할 수 없습니다.",
                                        whileAlive(this, [this] { goHome(); }));
        return;
    }
    // The draw animation has a fixed number of panels. A larger draw skips the whole presentation
    // and goes straight to the list.
    if (_draw.results().size() > parts::GachaAnime::PANEL_COUNT) return showAllResult();

    std::vector<int> ids;
    for (const auto& result : _draw.results()) ids.push_back(result->characterId);
    _drawAnime->setVisible(true);
    _skipButton->setVisible(true);
    _drawAnime->run(ids, [this] { runResultAnime(); });
}

void GachaResult::playCamera(const char* file, bool loops, const std::function<void()>& onFinished) {
    MultiCamera::Animation* const motion = getCamera()->getAnimation();
    motion->load(file, true);
    motion->play("camera", loops);
    if (onFinished) motion->setOnFinishedCallback(onFinished);
}

void GachaResult::runResultAnime() {
    resetVisible();
    // The camera drives the sequence, not the cut-in: its end calls runCameraOutAnim, while the
    // cut-in for higher rarities runs beside it and merely hides itself.
    playCamera(START_CAMERA, false, [this] { runCameraOutAnim(); });
    const master::Character* const character = characterOf(_draw.current());
    if (character->rarityType < parts::GachaCutin::LOWEST_RARITY) return;
    const int groupId = character->characterGroup ? character->characterGroup->characterGroupId : 0;
    _cutin->setVisible(true);
    _cutin->runComic(character->rarityType, character->characterId, groupId, [this] { _cutin->setVisible(false); });
}

void GachaResult::runCameraOutAnim() {
    // The start camera can end after a skip has opened the list. Going on would take the camera
    // from its idle loop and schedule a model behind the list.
    if (_isAllShown) return;
    playCamera(END_CAMERA, false);
    // The summoning starts 0.32 seconds after the end camera does, and the model follows 0.1
    // seconds later, so at about 0.42.
    scheduleOnce([this](float) { showCharacterAnim(); }, KEY_SUMMONING, SUMMONING_DELAY);
}

void GachaResult::showCharacterAnim() {
    playCamera(LOOP_CAMERA, false, [this] { playCamera(LOOP_CAMERA, false); });
    auto* const effect = BishamonDrawNode::createOneShot(SUMMONING);
    effect->setScale(SUMMONING_SCALE);
    effect->setSpeed(SUMMONING_SPEED);
    effect->setPosition3D(SUMMONING_POSITION);
    get3dLayer()->addChild(effect);
    scheduleOnce([this](float) { showModel(); }, KEY_MODEL, MODEL_DELAY);
}

void GachaResult::showModel() {
    const master::Character* const character = characterOf(_draw.current());
    _resultAnime->showStar(character->rarityType);
    // The player's record is read before this result is credited, which happens in loopCheck at
    // the end of this animation. If the same character comes twice in a draw, the second showing
    // already includes the first.
    _resultAnime->run(character, player().findProduceCharacter(character->characterId), [this] { loopCheck(); });

    // One model serves the whole draw: it is made for the first result and filled anew for each
    // later one.
    if (!_model) get3dLayer()->addChild(_model = parts::CharacterModel::create());
    _model->setVisible(true);
    _model->initWithData(character);
    _model->equipBattleDefault();
    _model->animateBasic(parts::AnimBattleWin, [this] {
        _model->animateBasic(parts::AnimBattleDefault);
        _model->setWink(parts::CharacterModel::Wink::WinkNormal);
    });
    voice::play(voice::Character::GACHA, character);
    // A delay of 0 leaves the effect to the scheduler instead of running it within this call, and
    // the key lets a skip cancel it.
    scheduleOnce([this](float) { showEffect(); }, KEY_ARRIVAL, 0);
}

void GachaResult::showEffect() {
    Audio::getInstance()->playSE("se_8004");
    auto* const effect = BishamonDrawNode::createOneShot(ARRIVAL);
    effect->setPosition3D(ARRIVAL_POSITION);
    get3dLayer()->addChild(effect);
}

void GachaResult::loopCheck() {
    // Has to come before the test: crediting moves the draw on, so current() then gives the next
    // result, or null after the last.
    _draw.creditCurrent();
    if (_draw.current())
        runResultAnime();
    else
        showAllResult();
}

void GachaResult::doSkip() {
    // The first skip ends just the draw animation and goes on to the first character. A skip
    // during the characters jumps to the list.
    if (!_drawAnime->isVisible()) return showAllResult();
    _drawAnime->stop();
    runResultAnime();
}

// --- The list.

void GachaResult::showAllResult() {
    // The end of the last result and a skip can both lead here; a second pass would put another
    // panel on top.
    if (std::exchange(_isAllShown, true)) return;
    // A step that is still waiting would otherwise bring the model and its effect up behind the
    // list.
    for (const char* const key : {KEY_SUMMONING, KEY_MODEL, KEY_ARRIVAL}) unschedule(key);
    _resultAnime->stop();
    resetVisible();
    _skipButton->setVisible(false);
    // Results that the skip passed over are credited before the panel and the missions are opened.
    _draw.creditRest();
    playCamera(IDLE_CAMERA, true);

    auto* const panel = parts::GachaResult::create();
    panel->setResult(_order.gachaType, _order.drawLimitType, _draw.results());
    // A price of 300 reads "유료 300" for paid gems and "300" for the other price types.
    panel->setButtonText(sentence("%s%d", _order.priceType == master::PriceType::PAID_GEM ? "유료 " : "", _order.price));
    panel->_returnCallback = [this] { goHome(); };
    panel->_oneMoreCallback = [this] { popupConfirm(); };
    // The count includes the draw just made, so 1 means that none is left. popupConfirm lowers it
    // for each repeat: 3, 2, then 1 without the button.
    if (_order.remainCount == 1) panel->setVisibleOneMoreButton(false);
    addChild(panel);

    if (_draw.giftCount() > 0) parts::PopupUtil::showTextPopup(localized(Localized::CONFIRM), "아이템을\n선물로 보냈습니다.");
    setChatAllowed(true);
    parts::Chat::getInstance()->show();
    parts::MissionHelper::openClearedStoryMissionPopup(nullptr);
}

void GachaResult::popupConfirm() {
    if (!parts::checkGems(_order.priceType, _order.price, false)) return;
    // The order goes into the callback as a copy, so the count is lowered just for the next scene.
    // Cancelling and asking again starts from the same number.
    parts::confirmDraw(_order.priceType, _order.price, _order.drawCount, _order.isFree, [order = _order] {
        Argument* const next = Argument::create();
        // Copies just the order's part of the argument; the rest stays as create() made it.
        static_cast<Order&>(*next) = order;
        --next->remainCount;
        Manager::getInstance()->changeScene("GachaResult", next);
    });
}

}  // namespace talvek::scene
