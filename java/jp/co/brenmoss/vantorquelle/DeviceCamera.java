package jp.co.brenmoss.vantorquelle;

import java.util.Arrays;

/** The camera. The desktop's shows one grey picture. */
final class DeviceCamera {
    private static final byte GREY = (byte) 128;

    static void start(int width, int height, boolean front) {
        // NV21: a brightness for each pixel, then a pair of colours for each block of 2 x 2.
        final byte[] frame = new byte[width * height + 2 * ((width + 1) / 2) * ((height + 1) / 2)];
        Arrays.fill(frame, GREY);
        Script.reply("DeviceCamera.start", () -> Script.call("updateFrameBuffer", frame, width, height));
    }

    static void stop() {}

    static native void updateFrameBuffer(byte[] frame, int width, int height);

    private DeviceCamera() {}
}
