package desktop;

import java.io.File;
import java.io.IOException;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.security.MessageDigest;
import java.security.NoSuchAlgorithmException;
import java.util.ArrayList;
import java.util.Arrays;
import java.util.HexFormat;
import java.util.LinkedHashMap;
import java.util.List;
import java.util.Map;
import java.util.UUID;

/**
 * Replaces the phone's store. Every purchase succeeds, and costs nothing. The price list has lines "product = price".
 * Until the game has finished a purchase, it is stored as an empty file, named "TRANSACTION PRODUCT PLAYER".
 */
public final class Store {
    /**
     * Proves a purchase. `text` is {"orderId":"...","productId":"...","player":"..."}, and `signature` its SHA-256 in
     * hexadecimal digits.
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
        } catch (IOException failure) {
            System.err.println("warning: The store has nothing to sell: " + failure.getMessage());
        }
    }

    /** Each product is followed by its price: {"coin_1", "￥120", "coin_2", ...}. */
    public String[] prices() {
        List<String> productsAndPrices = new ArrayList<>();
        prices.forEach((product, price) -> productsAndPrices.addAll(List.of(product, price)));
        return productsAndPrices.toArray(new String[0]);
    }

    /** null: there is no such product, or the purchase cannot be stored. */
    public Receipt sell(String product, String player) {
        if (!prices.containsKey(product)) {
            System.err.println("warning: store.txt has no " + product);
            return null;
        }
        String transaction = UUID.nameUUIDFromBytes((product + System.nanoTime()).getBytes()).toString();
        try {
            Files.createFile(Files.createDirectories(orders).resolve(transaction + " " + product + " " + player));
        } catch (IOException failure) {
            return null;
        }
        return makeReceipt(product, transaction, player);
    }

    public List<Receipt> unfinishedReceipts() {
        String[] names = orders.toFile().list();
        if (names == null) return List.of();
        Arrays.sort(names);
        List<Receipt> receipts = new ArrayList<>();
        for (String name : names) {
            String[] parts = name.split(" ", 3);
            if (parts.length < 3) continue; // no purchase
            String transaction = parts[0], product = parts[1], player = parts[2];
            receipts.add(makeReceipt(product, transaction, player));
        }
        return receipts;
    }

    /** Called when the player has the goods. Otherwise the store would deliver them again. */
    public void finishPurchase(String transaction) {
        File[] files = orders.toFile().listFiles((folder, name) -> name.startsWith(transaction + " "));
        if (files == null) return;
        for (File file : files) file.delete();
    }

    private static Receipt makeReceipt(String product, String transaction, String player) {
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
