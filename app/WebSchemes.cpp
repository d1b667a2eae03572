#include "app/WebSchemes.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <string>
#include <string_view>

#include "app/AppData.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/mission/PopupMissionList.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/shop/OpenShop.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "app/scene/produce/ProduceHelper.h"
#include "engine/base/Text.h"
#include "engine/draw/ShaderProgram.h"
#include "engine/scene/Engine.h"
#include "lib/Api/Api.h"
#include "lib/Api/ApiHttp.h"
#include "lib/Api/ApiWs.h"
#include "lib/Assert.h"
#include "lib/cc/WebView.h"
#include "lib/cc/graphics/CachedGLProgram.h"
#include "lib/cc/json/Json.h"

namespace talvek {

namespace {

using parts::PopupFrame;
using parts::PopupUtil;
using URL = WebView::URL;

constexpr int LAST_SHOP_TYPE = int(parameter::master::ShopType::TRAINER_SKILL);

// They need neither an argument nor a run.
constexpr std::string_view SCENES[] = {
    "Home", "Title", "QuestTop", "QuestChallenge", "PvpTop", "ChampionshipTop", "BattleCharacterList", "ProduceCharacterList"};

int numberOf(const URL& url, const char* key) { return std::atoi(url.getParam(key).c_str()); }

std::string toJson(const VariantValue& value) { return Json::strFromValue(value, true).get(); }

// The page's function that waits for an answer. It becomes a part of a script, so nothing but a name is accepted.
std::string callbackOf(const URL& url) {
    const std::string name = url.getParam("callback");
    const bool isName = std::all_of(name.begin(), name.end(), [](unsigned char letter) {
        return std::isalnum(letter) || letter == '_' || letter == '$' || letter == '.';
    });
    return isName && !name.empty() && !std::isdigit(static_cast<unsigned char>(name[0])) ? name : "";
}

// Shows the view again, and answers the page if it waits. The page may have gone in between.
std::function<void()> reply(WebView* view, const std::string& callback = "", const char* answer = "") {
    return whileAlive(view, [view, callback, answer] {
        view->setVisible(true);
        if (!callback.empty()) view->evaluateJS(callback + "(" + answer + ")");
    });
}

// --- "api"

void sendRequest(WebView* view, const URL& url) {
    ApiBase* request;
    std::string name = url.host;
    if (url.path == "ws") {
        request = ApiWs::create();
    } else {
        request = ApiHttp::create();
        std::replace(name.begin(), name.end(), '_', '/');
    }
    const std::string callback = callbackOf(url);
    if (!callback.empty()) {
        const auto answer = whileAlive(
            view, [view, callback](const VariantValue& response) { view->evaluateJS(callback + "(" + toJson(response) + ")"); });
        request->_onSuccess = [answer](const std::string&, VariantValue& response) { answer(response); };
        request->_onFailure = [answer](const std::string&, VariantValue& response, int) { answer(response); };
    }
    VariantMap parameters;
    for (const auto& [key, value] : url.params)
        if (key != "callback") parameters[key] = value;
    request->request(name.c_str(), std::move(parameters));
}

// --- "app". All of these run when the page no longer waits for the answer to its navigation.

void openPopup(WebView* view, const URL& url) {
    const std::string title = url.getParam("title"), text = url.getParam("text"), callback = callbackOf(url);
    if (url.path == "alert") {
        view->setVisible(false);
        PopupUtil::showTextPopup(title, text, reply(view, callback, "1"));
    } else if (url.path == "confirm") {
        view->setVisible(false);
        const auto answer = [view, callback](const char* value) {
            return [answer = reply(view, callback, value)](PopupFrame* popup) {
                answer();
                popup->close();
            };
        };
        PopupUtil::showYesNoPopup(title, text, answer("1"), answer("0"), reply(view));
    } else if (url.path == "shop" && numberOf(url, "type") <= LAST_SHOP_TYPE) {
        view->setVisible(false);
        parts::openShop(parameter::master::ShopType(numberOf(url, "type")), reply(view));
    }
}

void changeScene(WebView* view, const URL& url) {
    scene::Manager& manager = *scene::Manager::getInstance();
    if (url.path == "Home/Gacha") {
        auto* const argument = scene::createArgument<scene::HomeArgument>();
        argument->page = scene::HomeArgument::GACHA;
        argument->rareGachaId = numberOf(url, "gacha_id");
        call(view->onClose);
        manager.changeScene("Home", argument, scene::Manager::REPLACE);
    } else if (url.path == "ProducePreparation") {
        if (url.getParam("produce_id").empty()) return;
        call(view->onClose);
        scene::ProduceHelper::pressedGotoProducePreparation(numberOf(url, "produce_id"));
    } else if (std::count(std::begin(SCENES), std::end(SCENES), url.path)) {
        // The way back leads home, for the screen before may need an argument, too.
        manager.clearHistory();
        manager.changeScene(url.path);
    } else {
        assertFailed(format("no link opens \"%s\"", url.path.c_str()).c_str(), __FILE__, __LINE__);
    }
}

void act(WebView* view, const URL& url) {
    const int id = numberOf(url, "id");
    if (url.path == "event") {
        if (const auto* const event = rules().findEventByEventId(id)) event->action();
    } else if (url.path == "mission") {
        view->setVisible(false);
        parts::PopupMissionList::show(id, reply(view));
    }
}

// With the server's address in front, so that the page can ask it too.
void tellData(WebView* view, const URL& url, const VariantValue& data) {
    const std::string callback = callbackOf(url);
    if (!callback.empty()) view->evaluateJS(callback + "('" + Api::getInstance()->_httpURL + "', " + toJson(data) + ")");
}

void runCommand(WebView* view, const URL& url) {
    if (url.host == "getHttpRequestParam") return tellData(view, url, Api::getInstance()->_commonRequestForm());
    if (url.host == "getInformations") return tellData(view, url, appData().getInformations());

    void (*const command)(WebView*, const URL&) = url.host == "popup"        ? openPopup
                                                  : url.host == "transition" ? changeScene
                                                  : url.host == "action"     ? act
                                                                             : nullptr;
    if (!command) return;
    runOnEngineThread(whileAlive(view, [view, url, command] { command(view, url); }));
}

bool shouldLoad(WebView* view, URL& url) {
    if (url.scheme != "app" && url.scheme != "api") return true;
    if (!view->hasOnlyOwnPages()) return false;
    if (url.scheme == "api")
        sendRequest(view, url);
    else
        runCommand(view, url);
    return false;
}

}  // namespace

void declare_custom_scheme() { WebView::onShouldStartLoading = shouldLoad; }

void declare_custom_shader() {
    ShaderProgram::setReloadHook([] {
        ShaderProgram::each([](const std::string&, ShaderProgram* program) {
            auto* const cached = dynamic_cast<CachedGLProgram*>(program);
            if (!cached) return;
            cached->reset();
            if (!cached->reload()) return;
            cached->link();
            cached->updateUniforms();
        });
    });
}

}  // namespace talvek
