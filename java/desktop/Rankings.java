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

/** A stand-in for the ranking service, kept in a file that devices may share: their accounts among a few simulated rivals. */
public final class Rankings {
    private static final String[] OTHERS = {"たびがらす", "サイコロ名人", "のんびり屋", "ゆきだるま", "みかん", "はしる亀", "ほしぞら", "こむぎ", "なぎさ"};

    private record Place(String name, long score, String id) {
        String json(int rank) {
            return "{\"rank\":\"%d\",\"name\":\"%s\",\"score\":\"%d\",\"uid\":\"%s\"}".formatted(rank, quoted(name), score, id);
        }
    }

    private final Path file;
    private final String account; // this device's
    private Properties stored = new Properties(); // how many accounts there are, their names, and their score in each ranking

    /** The device remembers its account in a file of its own. */
    public Rankings(Path file, Path device) {
        this.file = file;
        load();
        Properties own = read(device);
        if (own.getProperty("account") == null) {
            String next = Integer.toString(Integer.parseInt(stored.getProperty("accounts", "0")) + 1);
            set("accounts", next);
            own.setProperty("account", next);
            write(device, own);
        }
        account = own.getProperty("account");
        if (own.size() > 1) takeOver(own, device);
    }

    /** Before devices shared the rankings, each kept its name and scores in its own file. */
    private void takeOver(Properties own, Path device) {
        own.remove("account");
        own.forEach((key, value) -> stored.putIfAbsent(key.toString().replaceFirst("^(name|score)", "$1." + account), value));
        write(file, stored);
        own.clear();
        own.setProperty("account", account);
        write(device, own);
    }

    public synchronized void send(String ranking, long score) {
        load();
        set("score." + account + "." + ranking, Long.toString(Math.max(score, score(account, ranking))));
    }

    public synchronized void rename(String name) {
        load();
        set("name." + account, name);
    }

    public String list() {
        return list(account);
    }

    /** The user's rank in each ranking in which the player has a score. */
    public synchronized String list(String user) {
        load();
        List<String> rankings = new ArrayList<>();
        String scores = "score." + user + ".";
        for (String key : stored.stringPropertyNames()) {
            if (!key.startsWith(scores)) continue;
            String ranking = key.substring(scores.length());
            List<Place> all = places(ranking);
            int place = find(user, all);
            rankings.add("{\"ranking\":{\"id\":\"%s\"},\"order\":%s}".formatted(quoted(ranking), all.get(place).json(place + 1)));
        }
        return "{\"rankings\":[%s]}".formatted(String.join(",", rankings));
    }

    /** The top `count` rows of a ranking, or the rows around the player. */
    public synchronized String detail(String ranking, int count, boolean aroundPlayer) {
        load();
        List<Place> all = places(ranking);
        int from = aroundPlayer ? Math.max(0, find(account, all) - count / 2) : 0;
        List<String> lines = new ArrayList<>();
        for (int place = from; place < Math.min(from + count, all.size()); place++) lines.add(all.get(place).json(place + 1));
        return "{\"ranking\":{\"id\":\"%s\"},\"orders\":[%s]}".formatted(quoted(ranking), String.join(",", lines));
    }

    private long score(String user, String ranking) {
        return Long.parseLong(stored.getProperty("score." + user + "." + ranking, "0"));
    }

    private static int find(String user, List<Place> all) {
        return all.stream().map(Place::id).toList().indexOf(user);
    }

    private List<Place> places(String ranking) {
        List<Place> all = new ArrayList<>();
        for (int i = 0; i < OTHERS.length; i++) all.add(new Place(OTHERS[i], 50L * (OTHERS.length - i) * (OTHERS.length - i), "bot" + i));
        for (int user = Integer.parseInt(stored.getProperty("accounts", "0")); user > 0; user--) {
            String id = Integer.toString(user);
            if (score(id, ranking) > 0) all.add(new Place(stored.getProperty("name." + id, "あなた"), score(id, ranking), id));
        }
        all.sort(Comparator.comparingLong(Place::score).reversed());
        return all;
    }

    private void set(String key, String value) {
        stored.setProperty(key, value);
        write(file, stored);
    }

    /** Another device may have written since. */
    private void load() {
        stored = read(file);
    }

    private static Properties read(Path file) {
        Properties read = new Properties();
        if (!Files.exists(file)) return read;
        try (InputStream in = Files.newInputStream(file)) {
            read.load(in);
        } catch (IOException unreadable) {
            System.err.println("warning: The rankings begin anew: " + unreadable.getMessage());
        }
        return read;
    }

    private static void write(Path file, Properties content) {
        Path part = file.resolveSibling(file.getFileName() + ".part");
        try {
            Files.createDirectories(file.toAbsolutePath().getParent());
            try (OutputStream out = Files.newOutputStream(part)) {
                content.store(out, null);
            }
            Files.move(part, file, StandardCopyOption.ATOMIC_MOVE);
        } catch (IOException full) {
            System.err.println("warning: The rankings are not kept: " + full.getMessage());
        }
    }

    private static String quoted(String text) {
        return text.replace("\\", "\\\\").replace("\"", "\\\"").replaceAll("\\p{Cntrl}", " ");
    }
}
