/*
 * Offers to resume an interrupted run, to delete it or to leave it alone. Resuming loads the save
 * and hands over to the scene manager; deleting goes through a question, a request and the display
 * of its result. A save that fails to load and a finished deletion both lead to end, which tells
 * the owner and closes.
 */
#include "app/parts/produce/PopupProduceRestart.h"

#include "app/api/produce/ApiProduce.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/scene/produce/ProduceHelper.h"
#include "app/scene/produce/ProduceSceneManager.h"

namespace talvek::parts {

bool PopupProduceRestart::init() {
    if (!initWithCCBNode("ccbi/parts/popup/PopupProduceRestart.ccbi", true)) return false;
    setHandler("_closeButton", [this] { close(); });
    setHandler("_decide", [this] { resume(); });
    setHandler("_deleteButton", [this] { askGiveUp(); });
    return true;
}

void PopupProduceRestart::rentalData(SceneNode* panel) {
    SceneNode* const place = layout()->getVariable("dataContainer");
    // Both are checked before anything moves, so without a place the panel stays with its owner.
    if (!ASSERTED(panel) || !ASSERTED(place)) return;
    // The reference is taken before the panel leaves its parent, which may hold the only other
    // one; the other way round the panel could be destroyed here.
    _panel = panel;
    panel->removeFromParent();
    place->addChild(panel);
}

void PopupProduceRestart::returnData(SceneNode* parent) {
    if (!_panel) return;
    _panel->removeFromParent();
    parent->addChild(_panel);
    _panel = nullptr;
}

// The scene that follows takes the popup away. The run is read anew, since the summary may have come before the news of the
// festival, whose stories depend on them.
void PopupProduceRestart::resume() {
    if (!thisRun::whole().loadFromSaveData()) return end();
    thisRun::whole().trackRestartedProduce();
    scene::ProduceSceneManager::getInstance()->resume();
}

void PopupProduceRestart::askGiveUp() {
    PopupUtil::showYesNoPopup("", "수행 중단 데이터를 삭제해도 될까요?",
                              whileAlive(this, [this](PopupFrame* question) { giveUp(question); }));
}

// On success this popup is only hidden, not closed, because end still has to run on it once the
// player has seen the result. On that path the question closes before the result is shown.
void PopupProduceRestart::giveUp(PopupFrame* question) {
    auto* const request = api::ProduceGiveUp::create();
    const auto hide = whileAlive(this, [this] { setVisible(false); });
    const auto onEnd = whileAlive(this, [this] { end(); });
    request->_onSuccess = [hide, closeQuestion = question->closer(), onEnd](const std::string&, VariantValue& answer) {
        hide();
        closeQuestion();
        scene::ProduceHelper::showGivenUp(std::move(answer), onEnd);
    };
    request->request(thisRun::condition().getTotalScore());
}

void PopupProduceRestart::end() {
    // Called before close, since the callback is a member of the popup that is about to go.
    call(giveUpCallback);
    close();
}

}  // namespace talvek::parts
