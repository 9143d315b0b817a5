package desktop;

import java.io.IOException;
import java.nio.file.FileAlreadyExistsException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.time.Instant;
import java.time.ZoneId;
import java.time.format.DateTimeFormatter;

/** The folder in which the player keeps pictures. */
public final class PhotoLibrary {
    private static final DateTimeFormatter NAME = DateTimeFormatter.ofPattern("yyyy-MM-dd HH.mm.ss").withZone(ZoneId.systemDefault());

    private final Path folder;

    public PhotoLibrary(Path folder) { this.folder = folder; }

    /** The desktop's own folder of pictures, or `otherwise` when it has none. */
    public static PhotoLibrary ofDesktop(Path otherwise) {
        try {
            Process asked = new ProcessBuilder("xdg-user-dir", "PICTURES").start();
            String answer = new String(asked.getInputStream().readAllBytes()).strip();
            boolean isSet = !answer.isEmpty() && !Path.of(answer).equals(Path.of(System.getProperty("user.home")));
            return new PhotoLibrary(isSet ? Path.of(answer) : otherwise);
        } catch (IOException unknown) {
            return new PhotoLibrary(otherwise);
        }
    }

    /** Copies the picture, and names the copy after the time. */
    public Path add(Path picture, long seconds) throws IOException {
        Files.createDirectories(folder);
        String name = picture.getFileName().toString(), kind = name.substring(Math.max(name.lastIndexOf('.'), 0));
        String time = NAME.format(Instant.ofEpochSecond(seconds));
        for (int copy = 1;; ++copy) {
            try {
                return Files.copy(picture, folder.resolve(time + (copy > 1 ? " (" + copy + ")" : "") + kind));
            } catch (FileAlreadyExistsException another) {
                // taken within the same second
            }
        }
    }
}
