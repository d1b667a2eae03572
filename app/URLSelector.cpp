#include "app/URLSelector.h"

#include "app/Settings.h"
#include "app/api/chat/ApiChat.h"
#include "app/parts/debug/StringSelector.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "lib/Api/Api.h"
#include "lib/cc/WebView.h"
#include "lib/platform/Keyboard.h"

namespace talvek {

namespace {

constexpr Color4B PICKER_BACKGROUND{0, 0, 0, 200};
constexpr float PICKER_FONT_SIZE = 12;

Singleton<URLSelector> theURLSelector;

void askForAddress(const std::function<void(const char*)>& onSelect) {
    // It lives until its answer, which is still running when it has to go.
    auto* const keyboard = new Keyboard;
    const auto finish = [keyboard] {
        keyboard->close();
        runOnEngineThread([keyboard] { delete keyboard; });
    };
    keyboard->text = "Input server ip-address or hostname.";
    keyboard->onCancel = finish;
    keyboard->onDone = [onSelect, finish](const std::string& text) {
        if (!text.empty()) call(onSelect, text.c_str());
        finish();
    };
    keyboard->open();
}

}  // namespace

void showUrlSelector(const std::vector<std::string>& names, std::function<void(const char*)> onSelect) {
    auto* const picker = parts::StringSelector::create();
    Scene* const scene = Engine::getInstance()->runningScene();
    if (!picker || !scene) return;
    picker->setBgColor(PICKER_BACKGROUND);
    picker->fontSize = PICKER_FONT_SIZE;
    picker->setContentSize(Engine::getInstance()->windowSize());
    picker->setTextList(names);
    picker->selectCallback = [onSelect = std::move(onSelect)](parts::StringSelector* selector, const std::string& text) {
        if (text == "X custom")
            askForAddress(onSelect);
        else if (text != "X cancel")
            call(onSelect, text.c_str());
        selector->removeFromParent();
    };
    scene->addChild(picker);
}

URLSelector* URLSelector::getInstance() { return theURLSelector.get(); }

void URLSelector::destroyInstance() { theURLSelector.destroy(); }

URLSelector::URLSelector() {
    const Settings::Servers& servers = Settings::current().servers;
    _urls[API] = servers.api;
    _urls[CHAT] = servers.chat;
    _urls[ASSETS] = servers.assets;
    _urls[PAGES] = servers.pages;
    _urls[COMICS] = servers.comics;
    apply();
}

void URLSelector::applyReviewServer() {
    const Settings::Servers& servers = Settings::current().reviewServers;
    _urls[ASSETS] = servers.assets;
    _urls[PAGES] = servers.pages;
    apply();
}

void URLSelector::apply() {
    talvek::Api& way = *talvek::Api::getInstance();
    way._cipherKey = way._cipherIV = Settings::current().requestKey;
    way.setHttpURL(_urls[API]);
    way.setWsURL(_urls[CHAT], false);
    api::ApiChat::s_url = _urls[CHAT];
    WebView::BASE_URL = _urls[PAGES];
}

}  // namespace talvek
