package desktop;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.LinkedHashMap;
import java.util.Map;
import java.util.UUID;
import java.util.stream.Stream;

/** A store in which every purchase succeeds. It sells what the price list names, "product = price" a line. */
public final class Store {
    /** What the game and its server get for a purchase. */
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
        return new Receipt(product, transaction, text, "desktop");
    }
}
