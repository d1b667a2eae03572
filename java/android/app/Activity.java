package android.app;

import android.content.Context;

/** The running app as a phone knows it; empty on the desktop. */
public class Activity extends Context {}
