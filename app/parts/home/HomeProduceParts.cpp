/*
 * Fills the pieces of the produce page and answers their taps. A place has to go through
 * addStageNode first, since that loads the layout its badge, rank button and per-frame update work
 * on. From then on update sizes the place by how far its parent stands from zero, while taps ask
 * the server for rewards or open the explanation. The start button and the beginner's reward
 * connect their taps when their nodes are loaded, and read the callback or banner id only at the
 * tap, so both may be set later.
 */
#include "app/parts/home/HomeProduceParts.h"

#include <algorithm>
#include <cmath>

#include "app/api/produce/ApiProduce.h"
#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/ControlButton.h"
#include "app/parts/button/BannerButton.h"
#include "app/parts/popup/PopupWebview.h"
#include "app/parts/produce/PopupHowtoProduce.h"
#include "app/parts/produce/reward/PopupProduceFirstRankRewardList.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/file/FileUtils.h"

namespace talvek::parts {

namespace master = parameter::master;

namespace {

// So near the middle a place counts as there.
constexpr float CENTRED = 10;
// What is left of its size one width away.
constexpr float SMALLEST_SCALE = 0.2f;

}  // namespace

// --- A place.

void HomeProducePlaceBase::addStageNode(int produceId) {
    _produceId = produceId;
    loadCCB("ccbi/parts/home/produce/place/PartsHomeProducePlace_parent.ccbi");
    setAnchor({0.5f, 0.5f});
    // Two digits at least: course 3 looks for PartsHomeProducePlace03.ccbi. Without that file the
    // place keeps its buttons and has no picture.
    const std::string path = format("ccbi/parts/home/produce/place/PartsHomeProducePlace%02d.ccbi", produceId);
    if (FileUtils::fileExists(path)) _course = BuilderNode::createFromFile(path.c_str());
    if (_course) {
        findMember("_iconNode")->addChild(_course);
        _pictures = _course->getVariable("_nodeParent");
    }

    showBestRank();
    setHandler("_maxRankButton", [this] { onTappedMaxRankButton(); });
    // The explanation's button is a layout of its own inside the place, and the button to connect
    // is a member of that inner layout, spelled with a capital T.
    layout()->getVariableAs<BuilderNode*>("_howtoButton")->setHandler("_howToButton", [this] { onTappedHowtoButton(); });
    startUpdate();
}

// A best rank of 0 means none yet. That and a rank missing from the rules both end in the picture
// for "none".
void HomeProducePlaceBase::showBestRank() {
    const int best = player().findProduceRankByProduceId(_produceId);
    const master::ProduceTotalRank* const rank = best != 0 ? rules().findProduceTotalRank(best) : nullptr;
    const char* const letters = rank ? gui::util::getRankLowerStringByRank(rank->rankInitialId) : "none";
    layout()
        ->getVariableAs<ControlButton*>("_maxRankButton")
        ->setBackground(format("2d/home/produce/home_produce_record_RewardButton_%s.png", letters));
}

void HomeProducePlaceBase::runInAnimation() {
    if (_course) _course->runAnimation("in");
}

void HomeProducePlaceBase::setBadgeVisible(bool visible, const std::string& imagePath) {
    auto* const badge = layout()->getVariableAs<BuilderNode*>("_badge");
    badge->setVisible(visible);
    if (visible) badge->setSpriteTexture("_textImage", imagePath);
}

// Runs each frame. Beyond one width the place keeps its last size. With a width of 600, a distance
// of 300 gives 0.5 + 0.2 = 0.7 and an opacity of 178, and from 120 inwards the cap holds the scale
// at 1.
void HomeProducePlaceBase::update(float) {
    const float distance = std::abs(getParent()->getPositionX()), width = getContentSize().width;
    if (distance > width) return;
    const float scale = distance < CENTRED ? 1 : std::min((width - distance) / width + SMALLEST_SCALE, 1.f);
    // While the page rests, this spares setting the same scale and opacities every frame.
    if (scale == getScale()) return;
    setScale(scale);
    if (!_pictures) return;
    for (SceneNode* const child : _pictures->getChildren()) {
        // Only sprites directly under the node fade; other kinds of children keep their opacity.
        if (dynamic_cast<Sprite*>(child)) child->setOpacity(uint8_t(scale * 255));
    }
}

void HomeProducePlaceBase::onTappedMaxRankButton() {
    // The answer comes later, so the list takes its own copy of the id, and whileAlive ties the
    // callback to this place, which may be gone by then.
    const auto showList = [produceId = _produceId](int bestRank, const std::map<int, int>& loginBonusDays) {
        auto* const popup = make<PopupProduceFirstRankRewardList>();
        popup->setProduceId(produceId, bestRank);
        popup->setCommonLoginBonus(loginBonusDays);
        popup->open();
    };
    api::ProduceAchieveRewardInfoGet::create()->request(_produceId, whileAlive(this, showList));
}

void HomeProducePlaceBase::onTappedHowtoButton() const { showHowtoProduce(_produceId); }

void showHowtoProduce(int produceId) {
    auto* const popup = make<PopupHowtoProduce>();
    popup->setProdcueId(produceId);
    // Hiding the parent takes along whatever stands beside the check box.
    popup->_checkBoxNode->getParent()->setVisible(false);
    auto* const more = make<HomeProduceHowtoMoreBtn>();
    more->_produceId = produceId;
    more->setAnchor({1, 0.5f});
    popup->setFooterContent(more);
    popup->open();
}

bool HomeProduceHowtoMoreBtn::init() {
    if (!BuilderPart::init("ccbi/parts/home/produce/PartsHomeProduceHowtoMoreBtn.ccbi")) return false;
    // The id is read at the tap, which lets showHowtoProduce set it after the button is made.
    setHandler("_button", [this] {
        PopupWebview::createWithPath(format("assets/html/produce/trainingGroundTips/%02d/tips.html", _produceId),
                                     "더욱 자세한 공략법", PopupFrame::PopupType::Large, PopupFrame::ButtonNum::Close)
            ->open();
    });
    return true;
}

// --- Beside the places.

void HomeProduceBtn::onNodeLoaded(SceneNode*, NodeLoader*) {
    setHandler("_buttonProduce", [this] { call(_tapCallback); });
}

void HomeProduceBtn::setProduceStatus(bool inProgress) {
    // A saved run gives home_text_btn_produce_continue.png, otherwise the suffix is empty.
    setSpriteTexture("_spriteProduce", "2d/home/produce/home_text_btn_produce%s.png", inProgress ? "_continue" : "");
}

void HomeProduceMaxRank::setTotalRank(const master::ProduceTotalRank* rank) {
    if (!rank) return;
    const std::string path = format("ccbi/parts/home/produce/maxRank/PartsHomeProduceMaxRank%s.ccbi",
                                    gui::util::getRankStringByRank(rank->rankInitialId));
    SceneNode* const holder = getVariable("_nodeRankParent");
    // The old badge goes first, so a second call replaces it. If the new one can't be loaded, the
    // holder stays empty.
    holder->removeAllChildren();
    if (BuilderNode* const badge = createFromFile(path.c_str())) holder->addChild(badge);
}

void HomeProduceBeginnerReward::onNodeLoaded(SceneNode*, NodeLoader*) {
    setHandler("_buttonEvent", [this] {
        // Looked up anew at each tap by the id that setEvnetInfo stored; an id without a banner
        // does nothing.
        if (const auto* const banner = rules().findBanner(_bannerId)) BannerButton::openDetail(*banner, "3스텝 수행보너스");
    });
}

void HomeProduceBeginnerReward::setEvnetInfo(const parameter::user::ProduceBeginnerEvent* event) {
    // An event with a lapsCount below 1 is hidden like a missing one. The return below also keeps
    // a null event from being read.
    setVisible(event && event->lapsCount >= 1);
    if (!isVisible()) return;
    _bannerId = event->bannerId;
    setLabelText("_labelCount", "x%d", event->count);
    setLabelText("_labelCondition", "%d회째 클리어로", event->lapsCount);
    const master::Banner* const banner = rules().findBanner(_bannerId);
    // The reward stays visible without a usable banner, but its button can't be tapped.
    getVariableAs<Control*>("_buttonEvent")->setEnabled(banner && banner->bannerType != BannerButton::NO_ACTION);
}

}  // namespace talvek::parts
