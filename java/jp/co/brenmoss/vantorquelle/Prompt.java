package jp.co.brenmoss.vantorquelle;

import java.awt.EventQueue;
import java.awt.GraphicsEnvironment;
import java.awt.MouseInfo;
import java.awt.PointerInfo;
import java.awt.Rectangle;
import java.util.Objects;
import java.util.function.Consumer;
import javax.swing.JDialog;
import javax.swing.JOptionPane;

/**
 * Asks the player through a window of the desktop, one question at a time. Where nobody sees it, every question counts as
 * cancelled.
 */
final class Prompt {
    private static final String GAME = "Talvek";
    private static final int CONFIRMED = -1;
    private static final int CANCELLED = 0;

    private static volatile boolean isWatched;
    private static volatile JDialog open;

    private Prompt() {}

    /** Somebody sits before the screen from now on. */
    static void watch() {
        isWatched = true;
    }

    static boolean isOpen() {
        return open != null;
    }

    /** A length of 0 is no limit. */
    static void askText(String hint, int maxLength) {
        final String question = maxLength <= 0 ? hint : (hint + " (최대 " + maxLength + "글자)").strip();
        ask(GAME, question, true, text -> {
            if (text == null) Script.call("nativeCancelCallback");
            else Script.call("nativeDoneCallback", cut(text, maxLength));
        });
    }

    static void askConfirmation(String title, String text) {
        ask(title, text, false, answer -> Script.call("nativeOnDialogButtonTouched", answer == null ? CANCELLED : CONFIRMED));
    }

    /** Without an answer. */
    static void close() {
        if (isWatched) EventQueue.invokeLater(Prompt::remove);
    }

    /** The answer is what was typed, or null for a cancel. None comes when another question takes this one's place. */
    private static void ask(String title, String text, boolean hasInput, Consumer<String> answer) {
        if (!isWatched || GraphicsEnvironment.isHeadless()) {
            answer.accept(null);
            return;
        }
        EventQueue.invokeLater(() -> {
            remove();
            final JOptionPane pane = new JOptionPane(text, JOptionPane.PLAIN_MESSAGE, JOptionPane.OK_CANCEL_OPTION);
            pane.setWantsInput(hasInput);
            pane.addPropertyChangeListener(JOptionPane.VALUE_PROPERTY, event -> {
                remove();
                final boolean isConfirmed = Objects.equals(pane.getValue(), JOptionPane.OK_OPTION);
                answer.accept(!isConfirmed ? null : hasInput ? pane.getInputValue().toString() : "");
            });
            final JDialog dialog = pane.createDialog(title);
            dialog.setModal(false);
            dialog.setAlwaysOnTop(true);
            // The second half of a double click meets its middle, where no button is.
            final PointerInfo pointer = MouseInfo.getPointerInfo();
            final Rectangle screen = pointer.getDevice().getDefaultConfiguration().getBounds();
            dialog.setLocation(around(pointer.getLocation().x, dialog.getWidth(), screen.x, screen.width),
                               around(pointer.getLocation().y, dialog.getHeight(), screen.y, screen.height));
            dialog.setVisible(true);
            open = dialog;
        });
    }

    /** Where a length begins that has its middle at a point, as far as the room allows. */
    private static int around(int middle, int length, int start, int room) {
        return Math.max(start, Math.min(middle - length / 2, start + room - length));
    }

    private static void remove() {
        if (open != null) open.dispose();
        open = null;
    }

    private static String cut(String text, int maxLength) {
        if (maxLength <= 0 || text.codePointCount(0, text.length()) <= maxLength) return text;
        return text.substring(0, text.offsetByCodePoints(0, maxLength));
    }
}
