/*
 * Builds the menu of a run and wires its buttons to popups or to the two ways of leaving.
 * Suspending works on the device's run data straight away and goes home. Giving up asks the server
 * first and cleans up only once it has succeeded. Both begin with a question, and both end in
 * `moveHome`, the second by way of the screen that shows the result.
 */
#include "app/parts/produce/menu/ProduceMenuContainer.h"

#include "app/api/produce/ApiProduce.h"
#include "app/parameter/Help.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/home/HomeProduceParts.h"
#include "app/parts/menu/PopupHelp.h"
#include "app/parts/menu/PopupHomeOption.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/produce/PopupCaptureProduce.h"
#include "app/parts/produce/menu/PopupProduceCheckDeck.h"
#include "app/scene/home/ChangeToHome.h"
#include "app/scene/produce/HeaderManager.h"
#include "app/scene/produce/ProduceHelper.h"
#include "lib/Localized.h"
#include "lib/cc/WebView.h"

namespace talvek::parts {

namespace {

// By `eButtonType`.
constexpr const char* CAPTIONS[] = {
    "2d/produce/menu/produce_menu_text_giveup.png", "2d/produce/menu/produce_menu_text_interruption.png",
    "2d/produce/menu/produce_menu_text_check.png",  "2d/produce/menu/produce_menu_text_edit.png",
    "2d/produce/menu/produce_menu_text_help.png",   "2d/common/09_text/btn/produce_text_btn_p_menu_item.png",
    "2d/produce/menu/produce_menu_text_howto.png"};

// The id is read at the tap, from the run then in progress.
void showHowTo() { showHowtoProduce(thisRun::progress().produceId); }

}  // namespace

void ProduceMenuContainerButton::setButtonType(eButtonType type) {
    // The type is used as an index, so `CAPTIONS` must keep the order of the enum and have an
    // entry for each type passed here.
    setSpriteTexture("_spriteFunctionTitle", std::string(CAPTIONS[type]));
}

bool ProduceMenuContainer::init() {
    if (!PopupFrame::init(PopupType::Medium, ButtonNum::One, "ccbi/parts/produce/popup/PartsProduceMenuContainer.ccbi"))
        return false;
    setTitle("메뉴");
    setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);
    setupButton("_btnStop", ProduceMenuContainerButton::INTERRUPTION, [] { askToSuspend(); });
    setupButton("_btnGiveUp", ProduceMenuContainerButton::GIVE_UP, [this] { askToGiveUp(); });
    setupButton("_btnHowTo", ProduceMenuContainerButton::HOW_TO, showHowTo);
    setupButton("_btnCheckDeck", ProduceMenuContainerButton::CHECK, showDeckCheckMenu);
    setHandler("_btnSetting", [] { PopupHomeOption::create(PopupHomeOption::PRODUCE)->open(); });
    setHandler("_btnHelp", [] { PopupHelp::create(parameter::Help::findHelp(parameter::Help::PRODUCE_ROOT_ID))->open(); });
    setHandler("_btnInfo", [] { PopupCaptureProduce::create()->open(); });
    return true;
}

void ProduceMenuContainer::setupButton(const char* member, ProduceMenuContainerButton::eButtonType type,
                                       std::function<void()> action) {
    auto* const button = content()->getVariableAs<ProduceMenuContainerButton*>(member);
    // A missing button is reported and skipped, and the rest of the menu is still set up.
    if (!button) return reportMissingMember(content(), member);
    button->setButtonType(type);
    button->setHandler("_button", std::move(action));
}

void ProduceMenuContainer::showDeckCheckMenu() { PopupProduceCheckDeck::create()->open(); }

void ProduceMenuContainer::moveHome() { scene::changeToHome(); }

void ProduceMenuContainer::askToSuspend() {
    PopupUtil::showYesNoPopup(localized(Localized::CONFIRM), "수행을 중단합니다.\n중단하시겠습니까?", [](PopupFrame*) {
        // The tracking comes before `clear`, while the run's data is still there. Going home comes
        // last, when run and header have been let go.
        thisRun::whole().trackInterceptedProduce();
        thisRun::whole().clear();
        scene::HeaderManager::release();
        moveHome();
    });
}

void ProduceMenuContainer::askToGiveUp() {
    PopupUtil::showYesNoPopup(localized(Localized::CONFIRM),
                              "수행을 중단하고 종료합니까?\n진행 중 데이터는 파기됩니다.\n종료합니까?",
                              whileAlive(this, [this](PopupFrame* question) { giveUp(question); }));
}

void ProduceMenuContainer::giveUp(PopupFrame* question) {
    auto* const request = api::ProduceGiveUp::create();
    // Only the removal is tied to the menu's life. The result, the header and the question are
    // dealt with even if the menu has gone by the time the answer arrives.
    const auto remove = whileAlive(this, [this] { removeFromParent(); });
    // Nothing is closed before success, so after a failed request this code leaves both the
    // question and the menu open.
    request->_onSuccess = [remove, closeQuestion = question->closer()](const std::string&, VariantValue& answer) {
        // The answer is moved away here and must not be read afterwards. `moveHome` is handed over
        // for the result screen to call, not called now.
        scene::ProduceHelper::showGivenUp(std::move(answer), moveHome);
        scene::HeaderManager::release();
        closeQuestion();
        remove();
    };
    // The score is taken as the request is sent, while the run is still in place.
    request->request(thisRun::condition().getTotalScore());
}

}  // namespace talvek::parts
