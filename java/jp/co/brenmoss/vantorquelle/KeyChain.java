package jp.co.brenmoss.vantorquelle;

import java.io.IOException;
import java.io.InputStream;
import java.io.OutputStream;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.StandardCopyOption;
import java.util.Base64;
import java.util.Properties;

/**
 * Texts and bytes by key, in a file beside the game's directory: they outlive a reinstallation, which is the loss of that
 * directory. Without a directory they last as long as the process.
 */
final class KeyChain {
    private static final String TEXT = "text:";
    private static final String DATA = "data:";
    private static final Properties IN_MEMORY = new Properties();

    private KeyChain() {}

    static synchronized String text(String key, String standard) {
        return load().getProperty(TEXT + key, standard);
    }

    static synchronized byte[] data(String key, byte[] standard) {
        final String text = load().getProperty(DATA + key);
        return text == null ? standard : Base64.getDecoder().decode(text);
    }

    static void setText(String key, String text) {
        set(TEXT + key, text);
    }

    static void setData(String key, byte[] data) {
        set(DATA + key, Base64.getEncoder().encodeToString(data));
    }

    static synchronized void clear() {
        save(new Properties());
    }

    private static synchronized void set(String key, String value) {
        final Properties values = load();
        values.setProperty(key, value);
        save(values);
    }

    private static Path file() {
        final String directory = AppActivity.writablePath();
        return directory.isEmpty() ? null : Path.of(Path.of(directory) + ".keychain");
    }

    private static Properties load() {
        final Path file = file();
        if (file == null) return IN_MEMORY;
        final Properties values = new Properties();
        if (!Files.exists(file)) return values;
        try (InputStream in = Files.newInputStream(file)) {
            values.load(in);
        } catch (IOException | IllegalArgumentException exception) {
            System.err.println("KeyChain: unreadable: " + exception);
        }
        return values;
    }

    /** Whole or not at all; readable for the user alone. */
    private static void save(Properties values) {
        final Path file = file();
        if (file == null) {
            if (values != IN_MEMORY) IN_MEMORY.clear();
            return;
        }
        try {
            if (values.isEmpty()) {
                Files.deleteIfExists(file);
                return;
            }
            final Path temporary = Files.createTempFile(file.getParent(), "keychain", null);
            try {
                try (OutputStream out = Files.newOutputStream(temporary)) {
                    values.store(out, null);
                }
                Files.move(temporary, file, StandardCopyOption.ATOMIC_MOVE);
            } finally {
                Files.deleteIfExists(temporary);
            }
        } catch (IOException exception) {
            System.err.println("KeyChain: not saved: " + exception);
        }
    }
}
