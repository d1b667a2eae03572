package com.toast.android.analytics;

import android.app.Activity;
import android.content.Context;
import jp.co.brenmoss.vantorquelle.Script;

/** Analytics kit. Does nothing on the desktop and answers 0, "good"; the calls stand in the journal. */
public final class GameAnalytics {
    public static int initializeSdk(Context context, String appKey, String companyId, String version, boolean useLogging) {
        return answer("initializeSdk");
    }

    public static int traceActivation(Activity activity) {
        return answer("traceActivation");
    }

    public static int traceDeactivation(Activity activity) {
        return answer("traceDeactivation");
    }

    public static int setUserId(String id, boolean useCampaign) {
        return answer("setUserId");
    }

    public static int traceLevelUp(int level) {
        return answer("traceLevelUp");
    }

    public static int traceEvent(String type, String code, String param1, String param2, double value, int level) {
        return answer("traceEvent");
    }

    public static int tracePurchase(String item, float price, float unitPrice, String currency, int level) {
        return answer("tracePurchase");
    }

    private static int answer(String method) {
        return Integer.parseInt(Script.answer("GameAnalytics." + method, "0"));
    }

    private GameAnalytics() {}
}
