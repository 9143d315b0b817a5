package desktop;

import java.awt.Graphics2D;
import java.awt.Rectangle;
import java.awt.RenderingHints;
import java.awt.image.BufferedImage;
import java.io.IOException;
import java.nio.file.Path;
import java.util.ArrayList;
import java.util.List;
import java.util.regex.Matcher;
import java.util.regex.Pattern;
import javax.imageio.ImageIO;

/** The AR camera's photo. On a desktop, the figures stand in front of a fixed background. */
public final class Photo {
    private static final Pattern FIRST_POSE = Pattern.compile("\"pathList\":\\[\"((?:[^\"\\\\]|\\\\.)*)\"");

    /**
     * @param figures the files of each figure's poses, as the game writes them: {"list":[{"pathList":["..."]}]}
     * @param stamp   the file of a picture for the upper right corner, or ""
     */
    public static void take(String figures, String stamp, Path background, Path photo) throws IOException {
        BufferedImage backgroundImage = ImageIO.read(background.toFile());
        BufferedImage image = new BufferedImage(backgroundImage.getWidth(), backgroundImage.getHeight(), BufferedImage.TYPE_INT_RGB);
        Graphics2D canvas = image.createGraphics();
        canvas.setRenderingHint(RenderingHints.KEY_INTERPOLATION, RenderingHints.VALUE_INTERPOLATION_BICUBIC);
        canvas.drawImage(backgroundImage, 0, 0, null);
        drawFigures(canvas, readFirstPoses(figures), image.getWidth(), image.getHeight());
        if (!stamp.isEmpty()) drawStamp(canvas, ImageIO.read(Path.of(stamp).toFile()), image.getWidth());
        canvas.dispose();
        ImageIO.write(image, "png", photo.toFile());
    }

    private static List<BufferedImage> readFirstPoses(String figures) throws IOException {
        List<BufferedImage> images = new ArrayList<>();
        Matcher pose = FIRST_POSE.matcher(figures);
        while (pose.find()) {
            String file = pose.group(1).replace("\\/", "/");
            images.add(trimmed(ImageIO.read(Path.of(file).toFile())));
        }
        return images;
    }

    /** Up to three figures stand in one row, more in two: the second is further in front, and so lower. */
    private static void drawFigures(Graphics2D canvas, List<BufferedImage> figures, int photoWidth, int photoHeight) {
        int firstRowCount = figures.size() < 4 ? figures.size() : (figures.size() + 1) / 2;
        for (int i = 0; i < figures.size(); i++) {
            BufferedImage figure = figures.get(i);
            int row = i / firstRowCount, column = i % firstRowCount;
            int rowCount = Math.min(firstRowCount, figures.size() - row * firstRowCount);

            int maxHeight = photoHeight * 3 / 10, maxWidth = photoWidth * 9 / (10 * rowCount);
            int height = Math.min(maxHeight, figure.getHeight() * maxWidth / figure.getWidth());
            int width = figure.getWidth() * height / figure.getHeight();

            int middle = photoWidth * (2 * column + 1) / (2 * rowCount), feet = photoHeight * (14 + row * 5) / 20;
            canvas.drawImage(figure, middle - width / 2, feet - height, width, height, null);
        }
    }

    private static void drawStamp(Graphics2D canvas, BufferedImage stamp, int photoWidth) {
        int margin = 12, width = photoWidth / 3, height = stamp.getHeight() * width / stamp.getWidth();
        canvas.drawImage(stamp, photoWidth - width - margin, margin, width, height, null);
    }

    private static BufferedImage trimmed(BufferedImage figure) {
        Rectangle visibleArea = new Rectangle();
        for (int y = 0; y < figure.getHeight(); y++) {
            for (int x = 0; x < figure.getWidth(); x++) {
                boolean isTransparent = figure.getRGB(x, y) >>> 24 == 0;
                if (isTransparent) continue;
                Rectangle pixel = new Rectangle(x, y, 1, 1);
                visibleArea = visibleArea.isEmpty() ? pixel : visibleArea.union(pixel);
            }
        }
        if (visibleArea.isEmpty()) return figure;
        return figure.getSubimage(visibleArea.x, visibleArea.y, visibleArea.width, visibleArea.height);
    }

    private Photo() {}
}
