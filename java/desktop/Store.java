package desktop;

import java.io.File;
import java.io.IOException;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.security.MessageDigest;
import java.security.NoSuchAlgorithmException;
import java.util.HexFormat;
import java.util.LinkedHashMap;
import java.util.List;
import java.util.Map;
import java.util.UUID;
import java.util.stream.Stream;

/**
 * A store in which every purchase succeeds. It sells what the price list names, "product = price" a line, and remembers
 * each purchase, as a file in a folder, until the game has finished it.
 */
public final class Store {
    /**
     * What the game and its server get for a purchase. The text is {"orderId":"...","productId":"...","player":"..."}, and the
     * signature its SHA-256 in hexadecimal digits.
     */
    public record Receipt(String product, String transaction, String text, String signature) {}

    private final Map<String, String> prices = new LinkedHashMap<>();
    private final Path orders;

    public Store(Path priceList, Path orders) {
        this.orders = orders;
        try {
            for (String line : Files.readAllLines(priceList)) {
                String[] parts = line.split("=", 2);
                if (!line.startsWith("#") && parts.length == 2) prices.put(parts[0].strip(), parts[1].strip());
            }
        } catch (IOException missing) {
            System.err.println("warning: The store has nothing to sell: " + missing.getMessage());
        }
    }

    /** Product ids and their prices, alternating. */
    public String[] prices() {
        return prices.entrySet().stream().flatMap(e -> Stream.of(e.getKey(), e.getValue())).toArray(String[]::new);
    }

    /** Returns null when there is no such product, or the purchase cannot be stored. */
    public Receipt sell(String product, String player) {
        if (!prices.containsKey(product)) {
            System.err.println("warning: store.txt has no " + product);
            return null;
        }
        String transaction = UUID.nameUUIDFromBytes((product + System.nanoTime()).getBytes()).toString();
        try {
            Files.createFile(Files.createDirectories(orders).resolve(transaction + " " + product + " " + player));
        } catch (IOException full) {
            return null;
        }
        return receipt(product, transaction, player);
    }

    public List<Receipt> unfinished() {
        String[] names = orders.toFile().list();
        if (names == null) return List.of();
        return Stream.of(names).sorted().map(name -> name.split(" ", 3)).filter(parts -> parts.length == 3)
                .map(parts -> receipt(parts[1], parts[0], parts[2])).toList();
    }

    public void finish(String transaction) {
        File[] finished = orders.toFile().listFiles((folder, name) -> name.startsWith(transaction + " "));
        if (finished != null) Stream.of(finished).forEach(File::delete);
    }

    private static Receipt receipt(String product, String transaction, String player) {
        String text = "{\"orderId\":\"" + transaction + "\",\"productId\":\"" + product + "\",\"player\":\"" + player + "\"}";
        return new Receipt(product, transaction, text, sign(text));
    }

    private static String sign(String text) {
        try {
            return HexFormat.of().formatHex(MessageDigest.getInstance("SHA-256").digest(text.getBytes(StandardCharsets.UTF_8)));
        } catch (NoSuchAlgorithmException never) {
            throw new AssertionError(never);
        }
    }
}
