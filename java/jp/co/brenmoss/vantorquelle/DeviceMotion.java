package jp.co.brenmoss.vantorquelle;

/** The rotation sensor. A desktop has none; values come from scripts. */
final class DeviceMotion {
    static void start() {
        Script.reply("DeviceMotion.start", () -> {});
    }

    static void stop() {}

    /** In the order w, x, y, z. */
    static native void updateRotationQuat(float[] quaternion);

    private DeviceMotion() {}
}
