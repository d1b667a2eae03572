/*
 * Shows a dialog through the Java side and brings the touched button back to the callback given to
 * `create`. The callback lies in a variable of this file and not in the dialog, because Java's
 * answer carries a button but names no dialog.
 */
#include "lib/platform/SystemDialog.h"

#include <utility>

#include "engine/scene/Engine.h"
#include "lib/platform/Platform.h"

namespace talvek {

namespace {
SystemDialog::Callback onButton;
}

std::shared_ptr<SystemDialog> SystemDialog::create(const std::string& title, const std::string& message, Callback callback) {
    const std::shared_ptr<SystemDialog> dialog(new SystemDialog);
    dialog->_title = title;
    dialog->_message = message;
    onButton = std::move(callback);
    return dialog;
}

void SystemDialog::show() const { Platform::call("showDialog", "(Ljava/lang/String;Ljava/lang/String;)V", {_title, _message}); }

}  // namespace talvek

extern "C" JNIEXPORT void JNICALL Java_jp_co_brenmoss_vantorquelle_PlatformBridge_nativeOnDialogButtonTouched(JNIEnv*, jclass,
                                                                                                              jint button) {
    engine::runOnEngineThread([button] {
        // Emptied first: the callback may show the next dialog.
        const auto callback = std::exchange(talvek::onButton, nullptr);
        // Empty after the first answer, or when `create` was given none.
        if (callback) callback(talvek::SystemDialog::ButtonPressedCode(button));
    });
}
