package desktop;

import java.io.IOException;
import java.io.InputStream;
import java.io.OutputStream;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.StandardCopyOption;
import java.util.ArrayList;
import java.util.Comparator;
import java.util.List;
import java.util.Properties;

/**
 * Replaces the ranking service by a file, which several devices may share. Each has an account, and competes with the
 * others and with a few simulated players.
 */
public final class Rankings {
    private static final String[] SIMULATED_PLAYERS = {"たびがらす", "サイコロ名人", "のんびり屋", "ゆきだるま", "みかん", "はしる亀", "ほしぞら", "こむぎ", "なぎさ"};

    private record Entry(String name, long score, String id) {
        String json(int rank) {
            return "{\"rank\":\"%d\",\"name\":\"%s\",\"score\":\"%d\",\"uid\":\"%s\"}".formatted(rank, escaped(name), score, id);
        }
    }

    private final Path file;
    private final String account; // a number
    private Properties stored = new Properties(); // keys: "accounts" (how many), "name.ACCOUNT", "score.ACCOUNT.RANKING"

    /**
     * @param file       has the rankings of all devices
     * @param deviceFile has the number of this device's account
     */
    public Rankings(Path file, Path deviceFile) {
        this.file = file;
        load();
        Properties device = read(deviceFile);
        if (device.getProperty("account") == null) {
            String newAccount = Integer.toString(countAccounts() + 1);
            set("accounts", newAccount);
            device.setProperty("account", newAccount);
            write(deviceFile, device);
        }
        account = device.getProperty("account");
        if (device.size() > 1) moveOldScores(device, deviceFile);
    }

    /**
     * In an older version, each device had its name and scores, "score.RANKING", in its own file. Moves them into the
     * shared one.
     */
    private void moveOldScores(Properties device, Path deviceFile) {
        device.remove("account");
        device.forEach((key, value) -> stored.putIfAbsent(key.toString().replaceFirst("^(name|score)", "$1." + account), value));
        write(file, stored);
        device.clear();
        device.setProperty("account", account);
        write(deviceFile, device);
    }

    private int countAccounts() {
        return Integer.parseInt(stored.getProperty("accounts", "0"));
    }

    /** A lower score than the player's best changes nothing. */
    public synchronized void sendScore(String ranking, long score) {
        load();
        long bestScore = Math.max(score, score(account, ranking));
        set("score." + account + "." + ranking, Long.toString(bestScore));
    }

    public synchronized void rename(String name) {
        load();
        set("name." + account, name);
    }

    public String listRanks() {
        return listRanks(account);
    }

    /** The account's rank and score in each ranking in which it has one, as JSON. */
    public synchronized String listRanks(String user) {
        load();
        List<String> rankings = new ArrayList<>();
        String keyStart = "score." + user + ".";
        for (String key : stored.stringPropertyNames()) {
            if (!key.startsWith(keyStart)) continue;
            String ranking = key.substring(keyStart.length());
            List<Entry> entries = sortedEntries(ranking);
            int index = indexOf(user, entries);
            rankings.add("{\"ranking\":{\"id\":\"%s\"},\"order\":%s}".formatted(escaped(ranking), entries.get(index).json(index + 1)));
        }
        return "{\"rankings\":[%s]}".formatted(String.join(",", rankings));
    }

    /** As JSON. */
    public synchronized String listBest(String ranking, int count) {
        load();
        return describeEntries(ranking, sortedEntries(ranking), 0, count);
    }

    /** `count` entries with the player's own in the middle, as JSON. */
    public synchronized String listAroundPlayer(String ranking, int count) {
        load();
        List<Entry> entries = sortedEntries(ranking);
        int first = Math.max(0, indexOf(account, entries) - count / 2);
        return describeEntries(ranking, entries, first, count);
    }

    private static String describeEntries(String ranking, List<Entry> entries, int first, int count) {
        int end = Math.min(first + count, entries.size());
        List<String> orders = new ArrayList<>();
        for (int index = first; index < end; index++) orders.add(entries.get(index).json(index + 1));
        return "{\"ranking\":{\"id\":\"%s\"},\"orders\":[%s]}".formatted(escaped(ranking), String.join(",", orders));
    }

    private long score(String user, String ranking) {
        return Long.parseLong(stored.getProperty("score." + user + "." + ranking, "0"));
    }

    private static int indexOf(String user, List<Entry> entries) {
        return entries.stream().map(Entry::id).toList().indexOf(user);
    }

    /** The highest score comes first. */
    private List<Entry> sortedEntries(String ranking) {
        List<Entry> entries = new ArrayList<>();
        int simulated = SIMULATED_PLAYERS.length;
        for (int i = 0; i < simulated; i++) {
            long score = 50L * (simulated - i) * (simulated - i);
            entries.add(new Entry(SIMULATED_PLAYERS[i], score, "bot" + i));
        }
        for (int number = countAccounts(); number > 0; number--) {
            String user = Integer.toString(number);
            long score = score(user, ranking);
            if (score > 0) entries.add(new Entry(stored.getProperty("name." + user, "あなた"), score, user));
        }
        entries.sort(Comparator.comparingLong(Entry::score).reversed());
        return entries;
    }

    private void set(String key, String value) {
        stored.setProperty(key, value);
        write(file, stored);
    }

    /** Called before each use, as another device may have changed the file. */
    private void load() {
        stored = read(file);
    }

    private static Properties read(Path file) {
        Properties content = new Properties();
        if (!Files.exists(file)) return content;
        try (InputStream in = Files.newInputStream(file)) {
            content.load(in);
        } catch (IOException failure) {
            System.err.println("warning: The rankings begin anew: " + failure.getMessage());
        }
        return content;
    }

    private static void write(Path file, Properties content) {
        Path part = file.resolveSibling(file.getFileName() + ".part");
        try {
            Files.createDirectories(file.toAbsolutePath().getParent());
            try (OutputStream out = Files.newOutputStream(part)) {
                content.store(out, null);
            }
            Files.move(part, file, StandardCopyOption.ATOMIC_MOVE);
        } catch (IOException failure) {
            System.err.println("warning: The rankings are not kept: " + failure.getMessage());
        }
    }

    private static String escaped(String text) {
        return text.replace("\\", "\\\\").replace("\"", "\\\"").replaceAll("\\p{Cntrl}", " ");
    }
}
