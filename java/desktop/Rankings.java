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

/** A stand-in for the ranking service, kept in a file: the player among a few simulated rivals. */
public final class Rankings {
    private static final String[] OTHERS = {"たびがらす", "サイコロ名人", "のんびり屋", "ゆきだるま", "みかん", "はしる亀", "ほしぞら", "こむぎ", "なぎさ"};
    public static final String PLAYER = "1";

    private record Place(String name, long score, String id) {
        String json(int rank) {
            return "{\"rank\":\"%d\",\"name\":\"%s\",\"score\":\"%d\",\"uid\":\"%s\"}".formatted(rank, quoted(name), score, id);
        }
    }

    private final Path file;
    private final Properties stored = new Properties(); // "name", and a score for each ranking

    public Rankings(Path file) {
        this.file = file;
        if (!Files.exists(file)) return;
        try (InputStream in = Files.newInputStream(file)) {
            stored.load(in);
        } catch (IOException unreadable) {
            System.err.println("warning: The rankings begin anew: " + unreadable.getMessage());
        }
    }

    public synchronized void send(String ranking, long score) {
        set("score." + ranking, Long.toString(Math.max(score, score(ranking))));
    }

    public synchronized void rename(String name) {
        set("name", name);
    }

    /** The user's rank in each ranking in which the player has a score. */
    public synchronized String list(String user) {
        List<String> rankings = new ArrayList<>();
        for (String key : stored.stringPropertyNames()) {
            if (!key.startsWith("score.")) continue;
            String ranking = key.substring("score.".length());
            List<Place> all = places(ranking);
            int place = find(user, all);
            String order = place < 0 ? "{}" : all.get(place).json(place + 1);
            rankings.add("{\"ranking\":{\"id\":\"%s\"},\"order\":%s}".formatted(quoted(ranking), order));
        }
        return "{\"rankings\":[%s]}".formatted(String.join(",", rankings));
    }

    /** The top `count` rows of a ranking, or the rows around the player. */
    public synchronized String detail(String ranking, int count, boolean aroundPlayer) {
        List<Place> all = places(ranking);
        int from = aroundPlayer ? Math.max(0, find(PLAYER, all) - count / 2) : 0;
        List<String> lines = new ArrayList<>();
        for (int place = from; place < Math.min(from + count, all.size()); place++) lines.add(all.get(place).json(place + 1));
        return "{\"ranking\":{\"id\":\"%s\"},\"orders\":[%s]}".formatted(quoted(ranking), String.join(",", lines));
    }

    private long score(String ranking) {
        return Long.parseLong(stored.getProperty("score." + ranking, "0"));
    }

    private static int find(String user, List<Place> all) {
        return all.stream().map(Place::id).toList().indexOf(user);
    }

    private List<Place> places(String ranking) {
        List<Place> all = new ArrayList<>();
        for (int i = 0; i < OTHERS.length; i++) all.add(new Place(OTHERS[i], 50L * (OTHERS.length - i) * (OTHERS.length - i), "bot" + i));
        if (score(ranking) > 0) all.add(new Place(stored.getProperty("name", "あなた"), score(ranking), PLAYER));
        all.sort(Comparator.comparingLong(Place::score).reversed());
        return all;
    }

    private void set(String key, String value) {
        stored.setProperty(key, value);
        Path part = file.resolveSibling(file.getFileName() + ".part");
        try {
            try (OutputStream out = Files.newOutputStream(part)) {
                stored.store(out, null);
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
