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

    private record Place(int rank, String name, long score, String id) {
        String json() {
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
            String place = places(ranking).stream().filter(p -> p.id.equals(user)).map(Place::json).findFirst().orElse("{}");
            rankings.add("{\"ranking\":{\"id\":\"%s\"},\"order\":%s}".formatted(quoted(ranking), place));
        }
        return "{\"rankings\":[%s]}".formatted(String.join(",", rankings));
    }

    /** The top `count` rows of a ranking, or the rows around the player. */
    public synchronized String detail(String ranking, int count, boolean aroundPlayer) {
        List<Place> all = places(ranking);
        int from = 0;
        if (aroundPlayer)
            for (Place place : all)
                if (place.id.equals(PLAYER)) from = Math.max(0, place.rank - 1 - count / 2);
        List<String> lines = all.stream().skip(from).limit(count).map(Place::json).toList();
        return "{\"ranking\":{\"id\":\"%s\"},\"orders\":[%s]}".formatted(quoted(ranking), String.join(",", lines));
    }

    private long score(String ranking) {
        return Long.parseLong(stored.getProperty("score." + ranking, "0"));
    }

    private List<Place> places(String ranking) {
        List<Place> all = new ArrayList<>();
        for (int i = 0; i < OTHERS.length; i++) all.add(new Place(0, OTHERS[i], 50L * (OTHERS.length - i) * (OTHERS.length - i), "bot" + i));
        if (score(ranking) > 0) all.add(new Place(0, stored.getProperty("name", "あなた"), score(ranking), PLAYER));
        all.sort(Comparator.comparingLong(Place::score).reversed());
        for (int i = 0; i < all.size(); i++) all.set(i, new Place(i + 1, all.get(i).name, all.get(i).score, all.get(i).id));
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
