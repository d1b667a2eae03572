#pragma once

#include <functional>
#include <string>
#include <vector>

#include "lib/LocalSave.h"
#include "lib/Singleton.h"

namespace talvek {

// Buys goods in the device's store and sees to it that the game server learns of every purchase. A receipt is kept on the
// device and sent until the server has settled it; only then may the store forget the purchase. Accounts change, so each
// waits for its buyer.
class StoreManager {
public:
    enum ResultCode {
        Error = 0,
        // The server granted what `request` asked for.
        Purchased = 1,
        // It granted an earlier purchase.
        Restored = 2,
        // There was nothing to settle.
        Nothing = 3,
    };

    // The receipts so far, oldest first. They are never removed.
    class LocalData : public parameter::localsave::Serializable {
    public:
        struct ReceiptData {
            // As the store gave them.
            std::string receipt;
            std::string transactionId;
            std::string signature;
            // Whether the server has settled it.
            bool sendFlag = false;
            // The buyer; 0 until somebody signs in.
            int64_t userId = 0;
        };
        std::vector<ReceiptData> receipts;

        VariantValue serialize() const override;
        bool deserialize(VariantValue&& value) override;
    };

    // --- What the game gives the store at launch.

    // Lets the server check a receipt and answers one of the two: `onSuccess`, which tells whether somebody waits for this
    // purchase and books it, or `onFailure` with the server's error code.
    static std::function<void(const LocalData::ReceiptData& data, std::function<bool()> onSuccess,
                              std::function<void(int code)> onFailure)>
        verifyReceipt;
    // Takes away the loading indicator and shows a popup.
    static std::function<void(const std::string& title, const std::string& text)> showError;
    // What the Java side checks the store's signatures with: base64 in one line.
    static std::string publicKey;

    // What the player reads when something goes wrong.
    static constexpr auto ERROR_TITLE = "구입에러";
    static constexpr auto SEND_ERROR = "리시트 서버 송신에 실패했습니다.\n앱을 재기동해 주세요";

    static StoreManager* getInstance();
    static void destroyInstance();

    // Who buys from now on; 0 while nobody can. Receipts that name nobody are his. New ones only gather until `resume` or
    // `sendReceiptAll` has come to its end.
    void signIn(int64_t userId);
    // Starts a purchase, by the store's name of the product. One that is still under way ends first, with `Nothing`; what it
    // brings later is settled all the same.
    void request(const std::string& productId);
    // Collects what earlier runs left behind, until `finishedQueryInventory` or for ten seconds. The callback learns whether
    // receipts wait for `sendReceiptAll`. None comes once somebody has bought or signed in meanwhile: it would send a purchase
    // twice, or for another account.
    void resume(std::function<void(bool)> callback);
    // The newest one.
    void sendReceipt();
    // All of this account that are not settled, one after another.
    void sendReceiptAll();

    // Receipt, transaction id and signature.
    void saveReceipt(const std::vector<std::string>& dataList, std::function<void(bool saved)> onSaved = nullptr);
    bool isExistTransaction(const std::string& transactionId) const;
    // Of this account.
    int getUntreatedReceiptCount() const;

    // --- What the store and the server answer. Only the first end of a run counts. A purchase that nobody waits for, such as
    // one that the store approves days later, is settled at once and told as `Restored`.
    void finishedPurchase(const std::string& purchaseData, const std::string& signature, const std::string& orderId);
    void finishedQueryInventory();
    void finish(int code);
    void success();
    void error(const std::string& message);
    // Why the last run ended with `Error`: to be told by whoever started a purchase. May be empty.
    const std::string& getErrorMessage() const { return _errorMessage; }

private:
    friend class Singleton<StoreManager>;
    StoreManager();
    void startRun(bool resuming, const std::string& productId);
    bool isUnsettled(const LocalData::ReceiptData& data) const { return !data.sendFlag && data.userId == _userId; }
    bool isAwaited(int run) const { return run == _run && !_resuming && !_finished; }
    void send(size_t index, int run);
    void verify(size_t index, std::function<bool()> onSuccess, std::function<void()> onFailure);
    void settle(size_t index);
    void tell(int code);
    void save(std::function<void(bool saved)> onSaved = nullptr) const;

    LocalData _localData;
    int64_t _userId = 0;
    std::function<void(bool)> _onResumed;
    // Receipts only gather until the store has told what earlier runs left behind; `sendReceiptAll` then sends them.
    bool _isGathering = true;
    size_t _sendCursor = 0;

    // The number of the run under way, and what it buys.
    int _run = 0;
    std::string _productId;
    bool _resuming = true;
    bool _finished = false;
    std::string _errorMessage;
};

}  // namespace talvek
