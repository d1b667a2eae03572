#pragma once

#include <functional>
#include <string>
#include <vector>

#include "lib/LocalSave.h"
#include "lib/Singleton.h"

namespace talvek {

// Buys goods in the device's store and sees to it that the game server learns of every purchase. A receipt is kept on the
// device before the store may forget the purchase, and sent until the server has settled it.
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
        };
        std::vector<ReceiptData> receipts;

        VariantValue serialize() const override;
        bool deserialize(VariantValue&& value) override;
    };

    // --- What the game gives the store at launch.

    // Lets the server check a receipt and answers one of the two: `onFailure` with the server's error code.
    static std::function<void(const LocalData::ReceiptData& data, std::function<void()> onSuccess,
                              std::function<void(int code)> onFailure)>
        verifyReceipt;
    // Takes away the loading indicator and shows a popup.
    static std::function<void(const std::string& title, const std::string& text)> showError;
    // What the Java side checks the store's signatures with: base64 in one line.
    static std::string publicKey;

    static StoreManager* getInstance();
    static void destroyInstance();

    // Starts a purchase, by the store's name of the product.
    void request(const std::string& productId);
    // Collects what earlier runs left behind. The callback learns whether receipts wait for `sendReceiptAll`.
    void resume(std::function<void(bool)> callback);
    // The newest one.
    void sendReceipt();
    // All that are not settled, one after another.
    void sendReceiptAll();

    // Receipt, transaction id and signature.
    void saveReceipt(const std::vector<std::string>& dataList, std::function<void(bool saved)> onSaved = nullptr);
    bool isExistTransaction(const std::string& transactionId) const;
    int getUntreatedReceiptCount() const;

    // --- What the store and the server answer. Only the first end of a run counts.
    void finishedPurchase(const std::string& purchaseData, const std::string& signature, const std::string& orderId);
    void finishedQueryInventory();
    void finish(int code);
    void success();
    void error(const std::string& message);

private:
    friend class Singleton<StoreManager>;
    StoreManager();
    void startRun(bool resuming);
    void send(size_t index);
    void verify(size_t index, std::function<void()> onSuccess, std::function<void()> onFailure);
    void settle(size_t index);
    void save(std::function<void(bool saved)> onSaved = nullptr) const;

    LocalData _localData;
    std::function<void(bool)> _onResumed;
    size_t _sendCursor = 0;
    bool _resuming = true;
    bool _finished = false;
};

}  // namespace talvek
