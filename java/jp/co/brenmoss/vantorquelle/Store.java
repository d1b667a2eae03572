package jp.co.brenmoss.vantorquelle;

/** What the store tells the game, and the key that its signatures are checked with. */
final class Store {
    /** Empty purchase data: nothing was bought. */
    static native void finishedPurchase(String purchaseData, String signature, String orderId);

    static native void errorCallback(String message);

    static native void finishedQueryInventory();

    static native String getStorePublicKey();

    private Store() {}
}
