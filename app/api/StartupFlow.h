#pragma once

#include <functional>
#include <memory>

#include "lib/Api/ApiBase.h"

namespace talvek::api {

// The steps to the server before the home screen. The title scene calls them one after the other, and may repeat one after
// a failure. A step that fails does not call back: the player is told, or `_onMaintenance` is called.
class StartupFlow {
public:
    using Callback = std::function<void()>;

    static std::shared_ptr<StartupFlow> create() { return std::make_shared<StartupFlow>(); }

    // The server is closed, and the player has been told.
    Callback _onMaintenance;

    // Whether a store is just reviewing this version of the game, which then plays on a server of its own.
    void checkVersion(const std::function<void(bool isReview)>& callback) const;
    // A device that knows an account has nothing to do.
    void registerUser(const Callback& callback) const;
    // After the player has read the operators' message, if there is one.
    void authorize(const Callback& callback) const;
    // The rules and the player's data. The second callback tells that there will be none: an answer that is just asked for
    // again, by itself or by the player, ends nothing.
    void downloadData(const Callback& onFinish, const Callback& onError) const;
    void homeBefore(const Callback& callback) const;

    // Sees to a closed server and leaves all else to the common handling of errors.
    static void onApiError(ApiBase* request, const VariantValue& response, int code, const Callback& callback);
    // Whether the code is that of a closed server; then the player is told, and `callback` called.
    static bool createMaintenancePopup(const VariantMap& map, int code, const Callback& callback);

private:
    ApiBase::Failure failureOf(ApiBase* request) const;
};

}  // namespace talvek::api
