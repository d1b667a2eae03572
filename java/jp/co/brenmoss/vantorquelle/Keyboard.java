package jp.co.brenmoss.vantorquelle;

/** What the text prompt tells the game. */
final class Keyboard {
    static native void nativeDoneCallback(String text);

    static native void nativeCancelCallback();

    private Keyboard() {}
}
