package android.content;

/** What the advertising kits ask for; empty on the desktop. */
public class Context {}
