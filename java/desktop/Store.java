package desktop;

import java.io.IOException;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.security.MessageDigest;
import java.security.NoSuchAlgorithmException;
import java.util.HexFormat;
import java.util.LinkedHashMap;
import java.util.Map;
import java.util.UUID;
import java.util.stream.Stream;

/** A store in which every purchase succeeds. It sells what the price list names, "product = price" a line. */
public final class Store {
    /**
     * What the game and its server get for a purchase. The text is {"orderId":"...","productId":"..."}, and the signature its
     * SHA-256 in hexadecimal digits.
     */
    public record Receipt(String product, String transaction, String text, String signature) {}

    private final Map<String, String> prices = new LinkedHashMap<>();

    public Store(Path priceList) {
        try {
            for (String line : Files.readAllLines(priceList)) {
                String[] parts = line.split("=", 2);
                if (!line.startsWith("#") && parts.length == 2) prices.put(parts[0].strip(), parts[1].strip());
            }
        } catch (IOException missing) {
            System.err.println("warning: The store has nothing to sell: " + missing.getMessage());
        }
    }

    /** Product, price, product, price... */
    public String[] prices() {
        return prices.entrySet().stream().flatMap(e -> Stream.of(e.getKey(), e.getValue())).toArray(String[]::new);
    }

    /** Null when there is no such product. */
    public Receipt sell(String product) {
        if (!prices.containsKey(product)) return null;
        String transaction = UUID.nameUUIDFromBytes((product + System.nanoTime()).getBytes()).toString();
        String text = "{\"orderId\":\"" + transaction + "\",\"productId\":\"" + product + "\"}";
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
