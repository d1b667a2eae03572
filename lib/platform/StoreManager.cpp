#include "lib/platform/StoreManager.h"

#include <algorithm>
#include <utility>

#include "engine/event/EventDispatcher.h"
#include "engine/file/FileUtils.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scheduler.h"
#include "lib/Assert.h"
#include "lib/Events.h"
#include "lib/cc/json/Json.h"
#include "lib/platform/Platform.h"

namespace talvek {

namespace {

constexpr auto FILE_NAME = "StoreManager::LocalData";
constexpr auto KEY_RECEIPT = "receipt";
constexpr auto KEY_TRANSACTION_ID = "transactionId";
constexpr auto KEY_SIGNATURE = "signature";
constexpr auto KEY_SEND_FLAG = "sendFlag";
constexpr auto KEY_USER_ID = "userId";
// In the store's own data.
constexpr auto KEY_PRODUCT_ID = "productId";

constexpr auto KEY_AWAIT_STORE = "StoreManager::awaitStore";
constexpr float STORE_SECONDS = 10;

// The server has decided on the receipt; sending it again changes nothing.
bool isFinal(int code) { return code >= 3104 && code <= 3107; }

// What names no product is taken for the one that was asked for.
bool isOf(const std::string& purchaseData, const std::string& productId) {
    const VariantValue purchase = Json::valueFromStr(purchaseData.c_str());
    const VariantValue& name = purchase.asMap().at(KEY_PRODUCT_ID);
    return name.isNull() || name.asString() == productId;
}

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
        value[KEY_USER_ID] = data.userId;
        values.push_back(std::move(value));
    }
    return values;
}

bool StoreManager::LocalData::deserialize(VariantValue&& value) {
    receipts.clear();
    for (const VariantValue& element : value.asVector()) {
        const VariantMap& data = element.asMap();
        receipts.push_back({data.at(KEY_RECEIPT).asString(), data.at(KEY_TRANSACTION_ID).asString(),
                            data.at(KEY_SIGNATURE).asString(), data.at(KEY_SEND_FLAG).asBool(), data.at(KEY_USER_ID).asLong()});
    }
    return true;
}

StoreManager* StoreManager::getInstance() { return instance.get(); }
void StoreManager::destroyInstance() { instance.destroy(); }

StoreManager::StoreManager() {
    if (FileUtils::fileExists(filePath())) parameter::localsave::load(_localData, filePath());
}

void StoreManager::signIn(int64_t userId) {
    _userId = userId;
    _isGathering = true;
    _onResumed = nullptr;
    bool isChanged = false;
    for (LocalData::ReceiptData& data : _localData.receipts)
        if (data.userId == 0) data.userId = userId, isChanged = true;
    if (isChanged) save();
}

void StoreManager::startRun(bool resuming, const std::string& productId) {
    // Whoever still waits for an earlier purchase would take this one's end for his own.
    if (!_resuming) finish(Nothing);
    _resuming = _isGathering = resuming;
    _onResumed = nullptr;
    _finished = false;
    _productId = productId;
    ++_run;
}

void StoreManager::request(const std::string& productId) {
    startRun(false, productId);
    Platform::call("purchaseProduct", "(Ljava/lang/String;)V", {productId});
}

void StoreManager::resume(std::function<void(bool)> callback) {
    startRun(true, "");
    _sendCursor = 0;
    _onResumed = std::move(callback);
    // One that doesn't answer by then has nothing to bring. What it reports later is settled at once.
    const auto goOn = [](float) { getInstance()->finishedQueryInventory(); };
    Engine::getInstance()->scheduler()->scheduleOnce(goOn, &instance, KEY_AWAIT_STORE, STORE_SECONDS);
    Platform::call("checkUnfinishedPurchase", "()V");
}

void StoreManager::finishedPurchase(const std::string& purchaseData, const std::string& signature, const std::string& orderId) {
    if (purchaseData.empty()) return finish(Nothing);
    const auto& receipts = _localData.receipts;
    const auto known = std::find_if(receipts.begin(), receipts.end(), [&](const auto& data) {
        return data.receipt == purchaseData && data.transactionId == orderId;
    });
    const size_t index = known - receipts.begin();
    const int run = isAwaited(_run) && isOf(purchaseData, _productId) ? _run : 0;
    const auto goOn = [=, isGathering = _isGathering](bool) {
        if (!isGathering) send(index, run);
    };
    if (known == receipts.end()) return saveReceipt({purchaseData, orderId, signature}, goOn);
    // The store tells of a purchase until it is consumed, also when another account has come meanwhile.
    if (known->sendFlag) settle(index);
    goOn(true);
}

void StoreManager::finishedQueryInventory() {
    if (!_onResumed) return;
    _isGathering = getUntreatedReceiptCount() > 0;
    call(std::exchange(_onResumed, nullptr), _isGathering);
}

void StoreManager::sendReceipt() {
    if (_localData.receipts.empty()) return finish(Nothing);
    send(_localData.receipts.size() - 1, _run);
}

void StoreManager::send(size_t index, int run) {
    if (!isUnsettled(_localData.receipts[index])) return isAwaited(run) ? finish(Nothing) : void();
    const auto onSuccess = [=] {
        const bool isBooked = isAwaited(run);
        if (isBooked)
            success();
        else if (_resuming || _finished)
            tell(Restored);
        return isBooked;
    };
    verify(index, onSuccess, [=] { isAwaited(run) ? error(SEND_ERROR) : call(showError, ERROR_TITLE, SEND_ERROR); });
}

void StoreManager::sendReceiptAll() {
    while (_sendCursor < _localData.receipts.size()) {
        const size_t index = _sendCursor++;
        if (!isUnsettled(_localData.receipts[index])) continue;
        const auto next = [this] {
            sendReceiptAll();
            return false;
        };
        return verify(index, next, next);
    }
    _isGathering = false;
    finish(Nothing);
}

void StoreManager::verify(size_t index, std::function<bool()> onSuccess, std::function<void()> onFailure) {
    if (!ASSERTED(verifyReceipt)) return onFailure();
    verifyReceipt(
        _localData.receipts[index],
        [=] {
            settle(index);
            return onSuccess();
        },
        [=](int code) {
            if (isFinal(code)) settle(index);
            onFailure();
        });
}

void StoreManager::settle(size_t index) {
    _localData.receipts[index].sendFlag = true;
    // Until then the store keeps it, too, and reports it on whichever phone the buyer plays next.
    save([data = _localData.receipts[index]](bool saved) {
        if (saved) Platform::call("consumeProduct", "(Ljava/lang/String;Ljava/lang/String;)V", {data.receipt, data.signature});
    });
}

void StoreManager::saveReceipt(const std::vector<std::string>& dataList, std::function<void(bool)> onSaved) {
    if (!ASSERTED(dataList.size() == 3) && dataList.size() < 3) return;
    _localData.receipts.push_back({dataList[0], dataList[1], dataList[2], false, _userId});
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
    return static_cast<int>(std::count_if(_localData.receipts.begin(), _localData.receipts.end(),
                                          [this](const auto& data) { return isUnsettled(data); }));
}

void StoreManager::finish(int code) {
    if (!std::exchange(_finished, true)) tell(code);
}

void StoreManager::tell(int code) {
    // It comes once, and the shop waits for it.
    Engine::getInstance()->dispatcher()->dispatchAlways(event::PURCHASE_ENDED, &code);
}

void StoreManager::success() { finish(_resuming ? Restored : Purchased); }

void StoreManager::error(const std::string& message) {
    _errorMessage = message;
    finish(Error);
    // Whoever started a purchase tells the player himself, and goes on when that is read.
    if (!_resuming) return;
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
