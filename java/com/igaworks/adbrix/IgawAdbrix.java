package com.igaworks.adbrix;

/** Advertising kit: milestones. Does nothing on the desktop; the calls stand in the journal. */
public final class IgawAdbrix {
    public static void firstTimeExperience(String name) {}

    public static void retention(String name) {}

    private IgawAdbrix() {}
}
