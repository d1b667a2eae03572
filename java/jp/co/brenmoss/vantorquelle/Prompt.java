package jp.co.brenmoss.vantorquelle;

import java.awt.EventQueue;
import java.awt.GraphicsEnvironment;
import java.util.Objects;
import java.util.function.Consumer;
import javax.swing.JDialog;
import javax.swing.JOptionPane;

/** Asks the player through a window of the desktop. Where none can be shown, every question counts as cancelled. */
final class Prompt {
    private static final String GAME = "Talvek";
    private static final int CONFIRMED = -1;
    private static final int CANCELLED = 0;

    private static volatile JDialog open;

    private Prompt() {}

    /** A length of 0 is no limit. */
    static void askText(String hint, int maxLength) {
        show(GAME, hint, true, text -> {
            if (text == null) Script.call("nativeCancelCallback");
            else Script.call("nativeDoneCallback", cut(text, maxLength));
        });
    }

    static void askConfirmation(String title, String text) {
        show(title, text, false, answer -> Script.call("nativeOnDialogButtonTouched", answer == null ? CANCELLED : CONFIRMED));
    }

    static void close() {
        final JDialog dialog = open;
        if (dialog != null) EventQueue.invokeLater(dialog::dispose);
    }

    /** The answer is what was typed, or null for a cancel. */
    private static void show(String title, String text, boolean hasInput, Consumer<String> answer) {
        if (GraphicsEnvironment.isHeadless()) {
            answer.accept(null);
            return;
        }
        EventQueue.invokeLater(() -> {
            String typed = null;
            try {
                final JOptionPane pane = new JOptionPane(text, JOptionPane.PLAIN_MESSAGE, JOptionPane.OK_CANCEL_OPTION);
                pane.setWantsInput(hasInput);
                open = pane.createDialog(title);
                open.setAlwaysOnTop(true);
                open.setVisible(true);
                if (Objects.equals(pane.getValue(), JOptionPane.OK_OPTION)) typed = hasInput ? pane.getInputValue().toString() : "";
            } finally {
                open = null;
                answer.accept(typed);
            }
        });
    }

    private static String cut(String text, int maxLength) {
        if (maxLength <= 0 || text.codePointCount(0, text.length()) <= maxLength) return text;
        return text.substring(0, text.offsetByCodePoints(0, maxLength));
    }
}
