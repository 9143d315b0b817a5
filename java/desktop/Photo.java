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

/** The photo of the AR camera. A desktop has no camera, so the figures stand side by side before a still scene. */
public final class Photo {
    private static final Pattern FIRST_POSE = Pattern.compile("\"pathList\":\\[\"((?:[^\"\\\\]|\\\\.)*)\"");

    /** @param pictures for each figure the files of its poses, as the game writes them: {"list":[{"pathList":["..."]}]} */
    public static void take(String pictures, String stamp, Path scene, Path photo) throws IOException {
        BufferedImage ground = ImageIO.read(scene.toFile());
        BufferedImage image = new BufferedImage(ground.getWidth(), ground.getHeight(), BufferedImage.TYPE_INT_RGB);
        Graphics2D canvas = image.createGraphics();
        canvas.setRenderingHint(RenderingHints.KEY_INTERPOLATION, RenderingHints.VALUE_INTERPOLATION_BICUBIC);
        canvas.drawImage(ground, 0, 0, null);

        List<BufferedImage> figures = new ArrayList<>();
        for (Matcher pose = FIRST_POSE.matcher(pictures); pose.find();)
            figures.add(trimmed(ImageIO.read(Path.of(pose.group(1).replace("\\/", "/")).toFile())));
        int perRow = figures.size() < 4 ? figures.size() : (figures.size() + 1) / 2;
        for (int i = 0; i < figures.size(); i++) {
            BufferedImage figure = figures.get(i);
            int row = i / perRow, inRow = Math.min(perRow, figures.size() - row * perRow);
            int tallest = image.getHeight() * 3 / 10, widest = image.getWidth() * 9 / (10 * inRow);
            int height = Math.min(tallest, figure.getHeight() * widest / figure.getWidth()), width = figure.getWidth() * height / figure.getHeight();
            int middle = image.getWidth() * (2 * (i % perRow) + 1) / (2 * inRow), feet = image.getHeight() * (14 + row * 5) / 20;
            canvas.drawImage(figure, middle - width / 2, feet - height, width, height, null);
        }
        if (!stamp.isEmpty()) {
            BufferedImage mark = ImageIO.read(Path.of(stamp).toFile());
            int width = image.getWidth() / 3;
            canvas.drawImage(mark, image.getWidth() - width - 12, 12, width, mark.getHeight() * width / mark.getWidth(), null);
        }
        canvas.dispose();
        ImageIO.write(image, "png", photo.toFile());
    }

    /** The figure without its transparent margins. */
    private static BufferedImage trimmed(BufferedImage figure) {
        Rectangle seen = new Rectangle();
        for (int y = 0; y < figure.getHeight(); y++)
            for (int x = 0; x < figure.getWidth(); x++)
                if (figure.getRGB(x, y) >>> 24 != 0) seen = seen.isEmpty() ? new Rectangle(x, y, 1, 1) : seen.union(new Rectangle(x, y, 1, 1));
        return seen.isEmpty() ? figure : figure.getSubimage(seen.x, seen.y, seen.width, seen.height);
    }

    private Photo() {}
}
