#include "lib/platform/StoreManager.h"

#include <algorithm>
#include <utility>

#include "engine/event/EventDispatcher.h"
#include "engine/file/FileUtils.h"
#include "engine/scene/Engine.h"
#include "lib/Assert.h"
#include "lib/Events.h"
#include "lib/platform/Platform.h"

namespace talvek {

namespace {

constexpr auto FILE_NAME = "StoreManager::LocalData";
constexpr auto KEY_RECEIPT = "receipt";
constexpr auto KEY_TRANSACTION_ID = "transactionId";
constexpr auto KEY_SIGNATURE = "signature";
constexpr auto KEY_SEND_FLAG = "sendFlag";

constexpr auto ERROR_TITLE = "구입에러";
constexpr auto SEND_ERROR = "리시트 서버 송신에 실패했습니다.\n앱을 재기동해 주세요";

// The server has decided on the receipt; sending it again changes nothing.
bool isFinal(int code) { return code >= 3104 && code <= 3107; }

std::string filePath() { return FileUtils::writablePath() + FILE_NAME; }

Singleton<StoreManager> instance;

}  // namespace

decltype(StoreManager::verifyReceipt) StoreManager::verifyReceipt;
decltype(StoreManager::showError) StoreManager::showError;
std::string StoreManager::publicKey;

VariantValue StoreManager::LocalData::serialize() const {
    VariantVector values;
    for (const ReceiptData& data : receipts) {
        VariantMap value;
        value[KEY_RECEIPT] = data.receipt;
        value[KEY_TRANSACTION_ID] = data.transactionId;
        value[KEY_SIGNATURE] = data.signature;
        value[KEY_SEND_FLAG] = data.sendFlag;
        values.push_back(std::move(value));
    }
    return values;
}

bool StoreManager::LocalData::deserialize(VariantValue&& value) {
    receipts.clear();
    for (const VariantValue& element : value.asVector()) {
        const VariantMap& data = element.asMap();
        receipts.push_back({data.at(KEY_RECEIPT).asString(), data.at(KEY_TRANSACTION_ID).asString(),
                            data.at(KEY_SIGNATURE).asString(), data.at(KEY_SEND_FLAG).asBool()});
    }
    return true;
}

StoreManager* StoreManager::getInstance() { return instance.get(); }
void StoreManager::destroyInstance() { instance.destroy(); }

StoreManager::StoreManager() {
    if (FileUtils::fileExists(filePath())) parameter::localsave::load(_localData, filePath());
}

void StoreManager::startRun(bool resuming) {
    _resuming = resuming;
    _finished = false;
}

void StoreManager::request(const std::string& productId) {
    startRun(false);
    Platform::call("purchaseProduct", "(Ljava/lang/String;)V", {productId});
}

void StoreManager::resume(std::function<void(bool)> callback) {
    startRun(true);
    _sendCursor = 0;
    _onResumed = std::move(callback);
    Platform::call("checkUnfinishedPurchase", "()V");
}

void StoreManager::finishedPurchase(const std::string& purchaseData, const std::string& signature, const std::string& orderId) {
    if (purchaseData.empty()) return finish(Nothing);
    const size_t index = _localData.receipts.size();
    saveReceipt({purchaseData, orderId, signature}, [=, isPurchase = !_resuming](bool saved) {
        // What is not on disk stays in the store's hands, which reports it again at the next start.
        if (saved) Platform::call("consumeProduct", "(Ljava/lang/String;Ljava/lang/String;)V", {purchaseData, signature});
        if (isPurchase) send(index);
    });
}

void StoreManager::finishedQueryInventory() { call(std::exchange(_onResumed, nullptr), getUntreatedReceiptCount() > 0); }

void StoreManager::sendReceipt() {
    const auto& receipts = _localData.receipts;
    if (receipts.empty() || receipts.back().sendFlag) return finish(Nothing);
    send(receipts.size() - 1);
}

void StoreManager::send(size_t index) {
    verify(
        index, [this] { success(); }, [this] { error(SEND_ERROR); });
}

void StoreManager::sendReceiptAll() {
    while (_sendCursor < _localData.receipts.size()) {
        const size_t index = _sendCursor++;
        if (_localData.receipts[index].sendFlag) continue;
        const auto next = [this] { sendReceiptAll(); };
        return verify(index, next, next);
    }
    finish(Nothing);
}

void StoreManager::verify(size_t index, std::function<void()> onSuccess, std::function<void()> onFailure) {
    if (!ASSERTED(verifyReceipt)) return onFailure();
    verifyReceipt(
        _localData.receipts[index],
        [=] {
            settle(index);
            onSuccess();
        },
        [=](int code) {
            if (isFinal(code)) settle(index);
            onFailure();
        });
}

void StoreManager::settle(size_t index) {
    _localData.receipts[index].sendFlag = true;
    save();
}

void StoreManager::saveReceipt(const std::vector<std::string>& dataList, std::function<void(bool)> onSaved) {
    if (!ASSERTED(dataList.size() == 3) && dataList.size() < 3) return;
    _localData.receipts.push_back({dataList[0], dataList[1], dataList[2]});
    save(std::move(onSaved));
}

void StoreManager::save(std::function<void(bool)> onSaved) const {
    parameter::localsave::save(&_localData, filePath(), std::move(onSaved));
}

bool StoreManager::isExistTransaction(const std::string& transactionId) const {
    return std::any_of(_localData.receipts.begin(), _localData.receipts.end(),
                       [&](const auto& data) { return data.transactionId == transactionId; });
}

int StoreManager::getUntreatedReceiptCount() const {
    return static_cast<int>(
        std::count_if(_localData.receipts.begin(), _localData.receipts.end(), [](const auto& data) { return !data.sendFlag; }));
}

void StoreManager::finish(int code) {
    if (_finished) return;
    _finished = true;
    // It comes once, and the shop waits for it.
    Engine::getInstance()->dispatcher()->dispatchAlways(event::PURCHASE_ENDED, &code);
}

void StoreManager::success() { finish(_resuming ? Restored : Purchased); }

void StoreManager::error(const std::string& message) {
    finish(Error);
    if (Engine::getInstance()->runningScene() && !message.empty()) call(showError, ERROR_TITLE, message);
    if (!_onResumed) return;
    // A store that is out of order has nothing to bring; whoever resumes goes on, and sends what was kept before.
    _finished = false;
    finishedQueryInventory();
}

}  // namespace talvek

using engine::Jni;
using talvek::StoreManager;

extern "C" {

JNIEXPORT void JNICALL Java_jp_co_brenmoss_vantorquelle_Store_finishedPurchase(JNIEnv* env, jclass, jstring purchaseData,
                                                                               jstring signature, jstring orderId) {
    engine::runOnEngineThread(
        [purchaseData = Jni::text(env, purchaseData), signature = Jni::text(env, signature), orderId = Jni::text(env, orderId)] {
            StoreManager::getInstance()->finishedPurchase(purchaseData, signature, orderId);
        });
}

JNIEXPORT void JNICALL Java_jp_co_brenmoss_vantorquelle_Store_errorCallback(JNIEnv* env, jclass, jstring message) {
    engine::runOnEngineThread([message = Jni::text(env, message)] { StoreManager::getInstance()->error(message); });
}

JNIEXPORT void JNICALL Java_jp_co_brenmoss_vantorquelle_Store_finishedQueryInventory(JNIEnv*, jclass) {
    engine::runOnEngineThread([] { StoreManager::getInstance()->finishedQueryInventory(); });
}

JNIEXPORT jstring JNICALL Java_jp_co_brenmoss_vantorquelle_Store_getStorePublicKey(JNIEnv* env, jclass) {
    return Jni::toJava(env, StoreManager::publicKey);
}
}
