package com.igaworks;

import android.content.Context;

/** Advertising kit: sessions. Does nothing on the desktop; the calls stand in the journal. */
public final class IgawCommon {
    public static void startApplication(Context context) {}

    public static void startSession(Context context) {}

    public static void endSession() {}

    public static void setUserId(String id) {}

    private IgawCommon() {}
}
