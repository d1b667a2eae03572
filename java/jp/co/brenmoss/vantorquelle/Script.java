package jp.co.brenmoss.vantorquelle;

import java.lang.reflect.InvocationTargetException;
import java.lang.reflect.Method;
import java.lang.reflect.Modifier;
import java.util.ArrayList;
import java.util.Arrays;
import java.util.Base64;
import java.util.HashMap;
import java.util.List;
import java.util.Map;
import java.util.concurrent.ExecutorService;
import java.util.concurrent.Executors;
import java.util.stream.Collectors;

/**
 * Prepared answers, and the Java thread: a single one, on which every native is called, in order, as a phone does it on
 * its UI thread.
 *
 * <p>Lines of a script; texts are separated by "|", and "\n" in them is a line break:
 *
 * <pre>
 * answer METHOD VALUE           the method returns this from now on
 * reply METHOD NATIVE|TEXT|...  each later call of the method is answered by this native; several lines add up
 * reply METHOD                  takes these back, and no answer comes at all
 * call NATIVE|TEXT|...          calls the native now
 * reset                         no scripts, and an empty key chain
 * </pre>
 *
 * <p>Methods outside of the bridge are written with their class: "DeviceCamera.start".
 */
public final class Script {
    /** A native with the arguments it is to get. */
    private record Call(Method method, Object[] arguments) {}

    private static final Map<String, Method> NATIVES = new HashMap<>();
    private static final Map<String, String> ANSWERS = new HashMap<>();
    private static final Map<String, List<Call>> REPLIES = new HashMap<>();

    private static final ExecutorService JAVA_THREAD = Executors.newSingleThreadExecutor(task -> {
        final Thread thread = new Thread(task, "java");
        thread.setDaemon(true);
        return thread;
    });
    private static int unfinished;

    static {
        for (Class<?> owner : List.of(PlatformBridge.class, Keyboard.class, Store.class, DeviceCamera.class, DeviceMotion.class)) {
            for (Method method : owner.getDeclaredMethods()) {
                if (Modifier.isNative(method.getModifiers())) NATIVES.put(method.getName(), method);
            }
        }
    }

    private Script() {}

    /** False, with a word on standard error, for a line that makes no sense. */
    static synchronized boolean read(String line) {
        final String[] words = line.strip().split(" ", 3);
        try {
            if (words[0].equals("answer") && words.length > 1) {
                ANSWERS.put(words[1], words.length > 2 ? unescape(words[2]) : "");
            } else if (words[0].equals("reply") && words.length == 2) {
                REPLIES.put(words[1], new ArrayList<>());
            } else if (words[0].equals("reply") && words.length > 2) {
                REPLIES.computeIfAbsent(words[1], method -> new ArrayList<>()).add(parseCall(words[2]));
            } else if (words[0].equals("call") && words.length > 1) {
                queue(parseCall(line.strip().substring("call ".length())));
            } else if (line.strip().equals("reset")) {
                ANSWERS.clear();
                REPLIES.clear();
                KeyChain.clear();
            } else {
                throw new IllegalArgumentException("unknown");
            }
            return true;
        } catch (IllegalArgumentException exception) {
            System.err.println("Script: " + line + ": " + exception.getMessage());
            return false;
        }
    }

    /** A person plays from now on: he types and decides himself, whatever was scripted. */
    static synchronized void handOver() {
        REPLIES.keySet().removeAll(List.of("openKeyboard", "showDialog"));
        Prompt.watch();
    }

    /** What a method is to return. */
    public static synchronized String answer(String method, String standard) {
        return ANSWERS.getOrDefault(method, standard);
    }

    /** Answers a question later, on the Java thread: as scripted, else in the standard way. False: no answer comes. */
    static synchronized boolean reply(String method, Runnable standard) {
        final List<Call> calls = REPLIES.get(method);
        if (calls == null) {
            queue(standard);
            return true;
        }
        calls.forEach(Script::queue);
        return !calls.isEmpty();
    }

    static synchronized boolean hasReply(String method, String nativeName) {
        return REPLIES.getOrDefault(method, List.of()).stream().anyMatch(call -> call.method.getName().equals(nativeName));
    }

    /** Calls a native on the Java thread, after all that waits there. */
    static void call(String name, Object... arguments) {
        queue(new Call(NATIVES.get(name), arguments));
    }

    /** Waits until the Java thread has nothing left to do. */
    static synchronized void settle() {
        try {
            while (unfinished > 0) Script.class.wait();
        } catch (InterruptedException exception) {
            Thread.currentThread().interrupt();
        }
    }

    private static void queue(Call call) {
        queue(() -> make(call));
    }

    private static synchronized void queue(Runnable task) {
        unfinished++;
        JAVA_THREAD.execute(() -> {
            try {
                task.run();
            } finally {
                finish();
            }
        });
    }

    private static synchronized void finish() {
        unfinished--;
        Script.class.notifyAll();
    }

    private static void make(Call call) {
        final String name = call.method.getName();
        log("native " + name + Arrays.stream(call.arguments).map(argument -> "|" + show(argument)).collect(Collectors.joining()));
        try {
            final Object result = call.method.invoke(null, call.arguments);
            if (result != null) log("native " + name + " = " + result);
        } catch (InvocationTargetException exception) {
            // A library that lacks a native is an older or smaller one; the rest of it works.
            if (exception.getCause() instanceof UnsatisfiedLinkError) log("native missing " + name);
            else exception.getCause().printStackTrace();
        } catch (IllegalAccessException exception) {
            throw new IllegalStateException(exception);
        }
    }

    private static String show(Object argument) {
        if (argument instanceof byte[] bytes) return "[" + bytes.length + " bytes]";
        if (argument instanceof float[] floats) return Arrays.toString(floats);
        if (argument instanceof String[] texts) return String.join("|", texts);
        return String.valueOf(argument);
    }

    /** "NATIVE|TEXT|...": each text becomes what the parameter asks for; a list takes all that are left. */
    private static Call parseCall(String line) {
        final List<String> texts = List.of(line.split("\\|", -1));
        final Method method = NATIVES.get(texts.get(0));
        if (method == null) throw new IllegalArgumentException("no such native: " + texts.get(0));
        final Class<?>[] types = method.getParameterTypes();
        final Object[] arguments = new Object[types.length];
        int next = 1;
        for (int i = 0; i < types.length; i++) {
            if (types[i] == String[].class) {
                arguments[i] = texts.subList(next, texts.size()).stream().map(Script::unescape).toArray(String[]::new);
                next = texts.size();
            } else if (next < texts.size()) {
                arguments[i] = convert(unescape(texts.get(next++)), types[i]);
            } else {
                throw new IllegalArgumentException("too few texts: " + line);
            }
        }
        if (next < texts.size()) throw new IllegalArgumentException("too many texts: " + line);
        return new Call(method, arguments);
    }

    private static Object convert(String text, Class<?> type) {
        if (type == int.class) return Integer.valueOf(text);
        if (type == byte[].class) return Base64.getDecoder().decode(text);
        if (type == float[].class) {
            final String[] words = text.strip().split(" +");
            final float[] floats = new float[words.length];
            for (int i = 0; i < words.length; i++) floats[i] = Float.parseFloat(words[i]);
            return floats;
        }
        return text;
    }

    private static String unescape(String text) {
        return text.replace("\\n", "\n");
    }

    /** Adds a line to the journal. */
    private static native void log(String line);
}
