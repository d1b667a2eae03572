#pragma once

#include <functional>
#include <memory>

#include "engine/base/Variant.h"
#include "lib/Names.h"

namespace talvek {

class ApiBase;

namespace api {

// The steps to the server before the home screen. The title scene calls them one after the other, and may repeat one after
// a failure. A step that fails does not call back.
class StartupFlow {
public:
    using Callback = std::function<void()>;
    static constexpr auto DISK_IS_FULL = "디스크 공간이 부족합니다.\n빈 용량을 확인해 주세요.";

    static std::shared_ptr<StartupFlow> create() { return std::make_shared<StartupFlow>(); }

    // A step has failed, the player has been told, and nobody will ask again.
    Callback _onGivenUp;

    // Whether a store is just reviewing this version of the game, which then plays on a server of its own.
    void checkVersion(const std::function<void(bool isReview)>& callback) const;
    // A device that knows an account has nothing to do.
    void registerUser(const Callback& callback) const;
    // After the player has read the operators' message, if there is one. Where his account has moved to another device, he is
    // asked whether to begin anew.
    void authorize(const Callback& callback) const;
    // The rules and the player's data. `onFinish` gets all else that the server has said.
    void downloadData(const std::function<void(const VariantMap& answer)>& onFinish) const;
    void homeBefore(const Callback& callback) const;

private:
    // Sees to a closed server and leaves all else to the common handling of errors.
    void handleFailures(ApiBase* request) const;
};

}  // namespace api

}  // namespace talvek
