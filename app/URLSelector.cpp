#include "app/URLSelector.h"

#include "app/Settings.h"
#include "app/api/ApiChat.h"
#include "lib/Api/Api.h"
#include "lib/cc/WebView.h"

namespace talvek {

namespace {
Singleton<URLSelector> theURLSelector;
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
