#pragma once

#include <memory>
#include <vector>

#include "app/parameter/user/GiftManager.h"
#include "app/parts/popup/base/PopupFrame.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek::parts {

class AlertMessage;

// The present box: what the server holds for the player, to be received one by one or many at once.
class PopupGift : public PopupFrame {
public:
    using Gift = parameter::user::Gift;
    using GiftList = std::vector<std::shared_ptr<Gift>>;

    static PopupGift* create() { return make<PopupGift>(); }
    bool init() override;

    // Whether it may come along with others. Boosters, characters, runes and energies are received one at a time.
    static bool canAllReceive(const Gift& gift);
    // The first ones that may come together, also by the room that each leaves to those behind it.
    static GiftList chooseForAll(const GiftList& gifts, size_t limit);
    // New ones first, then what runs out soonest.
    static void sort(GiftList& gifts);

private:
    void didOpen() override;
    void didClose() override;
    // When both the popup and the list are there.
    void showListIfReady();
    void showList();
    SceneNode* showRow(int index, SceneNode* used);
    void updateButtons();

    void tapGift(const std::shared_ptr<Gift>& gift);
    void confirmToUseBooster(const std::shared_ptr<Gift>& gift);
    void openGift(const std::shared_ptr<Gift>& gift);
    void removeRow(const std::shared_ptr<Gift>& gift);
    void showReceived(const std::shared_ptr<Gift>& gift);
    static void openRune(const std::shared_ptr<Gift>& gift, size_t index);
    static void openProduceCharacter(int characterId);
    void say(const char* text);

    void askToReceiveAll();
    void receiveAll(size_t limit);
    static void showAllReceived(const GiftList& gifts);

    GiftList _gifts;
    TableViewEasyLambda* _table = nullptr;
    AlertMessage* _message = nullptr;
    bool _isOpen = false, _isLoaded = false;
    // Until the server has answered. Taps wait, and the end of an error message leaves the popup open.
    bool _isBusy = true;
};

}  // namespace talvek::parts
