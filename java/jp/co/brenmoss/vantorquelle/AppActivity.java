package jp.co.brenmoss.vantorquelle;

import android.app.Activity;
import android.content.Context;

/** The program's entry: loads the native library and runs the game on a thread of its own. */
public final class AppActivity extends Activity {
    /** Layouts, saved values and scripts recurse deeper than Java's usual stack allows. */
    private static final long ENGINE_STACK_BYTES = 64L << 20;

    private static final AppActivity ACTIVITY = new AppActivity();

    private AppActivity() {}

    public static void main(String[] arguments) {
        load();
        new Thread(null, () -> run(arguments), "engine", ENGINE_STACK_BYTES).start();
    }

    /** Everything that must have happened before the game starts. */
    static void load() {
        System.loadLibrary("talvek");
        Script.call("nativeAppInit", PlatformBridge.class.getName().replace('.', '/'));
        Script.settle();
    }

    public static Context getContext() {
        return ACTIVITY;
    }

    /** Where the advertising kit learns of purchases; the call stands in the journal. */
    public static void PurchaseLog(String transaction, String product, double price) {}

    /** Does not return: the process ends with the game. */
    private static native void run(String[] arguments);

    static native void quit();

    /** Ends in "/"; empty as long as the game has no place to write. */
    static native String writablePath();
}
