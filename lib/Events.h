#pragma once

// Every named event of the game, with who tells it and, in brackets, what its data points to. The host's two are in
// `engine/host/Application.h`. Tell one with `dispatchAlways`, listen with `lib/cc/Listen.h`.
namespace talvek::event {

// --- What the player has is to be shown anew.
constexpr auto POSSESSIONS_CHANGED = "CUSTOM_EVENT_KEY_UPDATE_HEADER";      // user::Possessions, and who books an answer
constexpr auto ENERGY_CHANGED = "CUSTOM_EVENT_KEY_UPDATE_COMMON_HEADER";    // ProduceHelper, PopupGift
constexpr auto GIFTS_CHANGED = "CUSTOM_EVENT_KEY_PRESENT_COUNT";            // the gift box and its requests, the home's
constexpr auto MISSIONS_CHANGED = "CUSTOM_EVENT_KEY_UPDATE_MISSION_BADGE";  // the missions' list (int: by how many)
constexpr auto CHARACTERS_CHANGED = "CUSTOM_EVENT_KEY_RELOAD_VIEW";         // nobody yet
constexpr auto RUNES_CHANGED = "CUSTOM_EVENT_KEY_UPDATE_RUNE";              // nobody yet

// --- Shop.
constexpr auto PURCHASE_ENDED = "CUSTOM_EVENT_KEY_FINISH_PURCHASE";       // StoreManager (int: its ResultCode)
constexpr auto GEMS_CHANGED = "CUSTOM_EVENT_KEY_RELOAD_VIEW_HEADER_GEM";  // PopupShop, when it closes
constexpr auto SHOP_CLOSED = "CUSTOM_EVENT_KEY_RELOAD_VIEW_GACHA_VIEW";   // PopupShop
// Advertised goods were bought, or may have run out.
constexpr auto OFFERS_CHANGED = "CUSTOM_EVENT_KEY_RELOAD_VISIBLE_RECOMMEND_GOODS_BTN";  // shop, HomePurchase

// --- Server.
constexpr auto SOCKET_OPENED = "CUSTOM_EVENT_KEY_OPEN_WEB_SOCKET";   // WsClient
constexpr auto SOCKET_CLOSED = "CUSTOM_EVENT_KEY_CLOSE_WEB_SOCKET";  // WsClient
constexpr auto DATA_BUILT = "CUSTOM_EVENT_KEY_DATA_BUILT";           // DataDownload, well or not
constexpr auto REQUEST_FAILED = "CUSTOM_EVENT_KEY_CLOSE_WEBVIEW";    // ApiConfig, before its popup opens
// Listeners stay for one request: the next good answer, to whatever request, removes them too. Who waits for the end of a
// request of his own uses its `_onGivenUp`.
constexpr auto ERROR_CLOSED = "CUSTOM_EVENT_KEY_API_ERROR_POPUP_CLOSE";  // ApiConfig, when the player closes that popup

// --- Screens.
constexpr auto CHAT_OPENED = "CUSTOM_EVENT_KEY_OPEN_CHAT_VIEW";            // Chat, a frame later
constexpr auto CHAT_CLOSED = "CUSTOM_EVENT_KEY_CLOSE_CHAT_VIEW";           // Chat, a frame later
constexpr auto FOOTER_SWITCHED = "CUSTOM_EVENT_KEY_VISIBLE_FOOTER";        // nobody yet (bool: shown)
constexpr auto POINT_EVENT_CHOSEN = "EventController::KEY_CALL_API";       // master::Event (int32_t: its id)
constexpr auto EVENT_EXPIRED = "CellEvent::KEY_END_SHOW";                  // CellEvent (itself)
constexpr auto BOOST_EXPIRED = "ThumbnailBoostCounter::KEY_EVENT_FINISH";  // ThumbnailBoostCounter
constexpr auto SLIDER_MOVED = "Slider::KEY_POSITION_NOTIFFICATE";          // Slider (Vec2: the handle's x, the finger's y)

// --- Stories, runs, battles.
constexpr auto STORY_TAPPED = "KEY_ADVANCE";                                       // the tutorial
constexpr auto AUTO_SWITCHED = "CUSTOM_EVENT_KEY_AUTO_BUTTON";                     // the tutorial (bool); nobody listens yet
constexpr auto TRAINING_TOUCHED = "CellTrainingContent::KEY_ON_TOUCH_EVENT";       // CellTrainingIcon (itself)
constexpr auto TRAINING_CHOSEN = "CellTrainingContent::KEY_ACTIVE_PRESSED_EVENT";  // the same
constexpr auto TRAINING_LEFT = "CellTrainingContent::KEY_RELEASED_EVENT";          // the same
constexpr auto ROUND_ENDED = "BossSkillListContainer::KEY_CLOSE";                  // scene::Battle

}  // namespace talvek::event
