package com.igaworks.liveops;

import android.content.Context;

/** Advertising kit: notices from the operator. Does nothing on the desktop; the calls stand in the journal. */
public final class IgawLiveOps {
    public static void initialize(Context context) {}

    public static void resume(Context context) {}

    public static void enableService(Context context, boolean on) {}

    private IgawLiveOps() {}
}
