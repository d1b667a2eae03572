package jp.co.brenmoss.vantorquelle;

import java.io.File;

/**
 * All that the game asks of the device. Called on the engine thread, so nothing here waits: answers that take time come
 * later, through the natives, on the Java thread.
 */
final class PlatformBridge {
    private static final int SNS_TWITTER = 3;

    // --- App and device.

    static String getAppVersion() {
        return Script.answer("getAppVersion", "1.0.0");
    }

    static int getAppVersionCode() {
        return Integer.parseInt(Script.answer("getAppVersionCode", "1"));
    }

    static String getOsVersion() {
        return Script.answer("getOsVersion", "10");
    }

    static String getDeviceName() {
        return Script.answer("getDeviceName", "desktop");
    }

    static long getFreeDiskSpace() {
        final long free = new File(AppActivity.writablePath()).getAbsoluteFile().getUsableSpace();
        return Long.parseLong(Script.answer("getFreeDiskSpace", Long.toString(free)));
    }

    static boolean existsExternalStorage() {
        return Boolean.parseBoolean(Script.answer("existsExternalStorage", "true"));
    }

    static boolean isAdvertisingIdEnable() {
        return Boolean.parseBoolean(Script.answer("isAdvertisingIdEnable", "false"));
    }

    static String getAdvertisingId() {
        return Script.answer("getAdvertisingId", "");
    }

    static void setKeepScreenEnabled(boolean on) {}

    static void copyText(String text) {}

    static void clearWebCache() {}

    static void userLogUserId(String id) {}

    static void openSetting() {}

    static void appFinish() {
        AppActivity.quit();
    }

    // --- Key chain: what outlives a reinstallation.

    static void setStringForKeyExternalStorage(String key, String text) {
        KeyChain.setText(key, text);
    }

    static String getStringForKeyExternalStorage(String key, String standard) {
        return Script.answer("getStringForKeyExternalStorage", KeyChain.text(key, standard));
    }

    static void setDataForKeyExternalStorage(String key, byte[] data) {
        KeyChain.setData(key, data);
    }

    static byte[] getDataForKeyExternalStorage(String key, byte[] standard) {
        return KeyChain.data(key, standard);
    }

    // --- Other programs.

    static void postMail(String receiver, String subject, String text) {}

    static void login(int kind) {
        final String[] tokens = kind == SNS_TWITTER ? new String[] {"token", "secret", "user"} : new String[] {"token"};
        Script.reply("login", () -> Script.call("nativeOnGotToken", kind, tokens));
    }

    // --- Text input and dialogs.

    static void openKeyboard(String hint, int inputMode, int inputFlag, int returnType, int maxLength) {
        Script.reply("openKeyboard", () -> Prompt.askText(hint, maxLength));
    }

    static void closeKeyboard() {
        Script.reply("closeKeyboard", Prompt::close);
    }

    static void showDialog(String title, String text) {
        Script.reply("showDialog", () -> Prompt.askConfirmation(title, text));
    }

    // --- Notifications.

    static boolean isPushEnabled() {
        return Boolean.parseBoolean(Script.answer("isPushEnabled", "true"));
    }

    /** Seconds from now. */
    static void addSchedule(String message, int seconds, int id, int count) {}

    static void cancelSchedule(int id, int count) {}

    static void cancelAllSchedule() {}

    // --- Store. The desktop's sells nothing.

    static void purchaseProduct(String product) {
        Script.reply("purchaseProduct", () -> Script.call("errorCallback", "데스크톱에서는 구입할 수 없습니다."));
    }

    static void consumeProduct(String purchaseData, String signature) {}

    /** Scripted purchases first, then the end of the list: the title scene waits for it. */
    static void checkUnfinishedPurchase() {
        final String end = "finishedQueryInventory";
        final boolean isAnswered = Script.reply("checkUnfinishedPurchase", () -> {});
        if (isAnswered && !Script.hasReply("checkUnfinishedPurchase", end)) Script.call(end);
    }

    // --- What the device tells the game.

    static native void nativeAppInit(String bridgeClass);

    static native int getDebugFlag();

    static native void nativeOnGotToken(int kind, String[] tokens);

    /** -1 confirms. */
    static native void nativeOnDialogButtonTouched(int button);

    private PlatformBridge() {}
}
