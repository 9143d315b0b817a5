package desktop;

import java.io.IOException;
import java.nio.file.FileAlreadyExistsException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.time.Instant;
import java.time.ZoneId;
import java.time.format.DateTimeFormatter;

/** The folder for pictures that the player saves from the game. */
public final class PhotoLibrary {
    private static final DateTimeFormatter NAME = DateTimeFormatter.ofPattern("yyyy-MM-dd HH.mm.ss").withZone(ZoneId.systemDefault());

    private final Path folder;

    public PhotoLibrary(Path folder) { this.folder = folder; }

    /** `substitute`: for a desktop without a folder for pictures. */
    public static PhotoLibrary ofDesktop(Path substitute) {
        try {
            Process command = new ProcessBuilder("xdg-user-dir", "PICTURES").start();
            String folder = new String(command.getInputStream().readAllBytes()).strip();
            Path home = Path.of(System.getProperty("user.home"));
            // xdg-user-dir answers with the home folder if there is none for pictures.
            boolean hasFolder = !folder.isEmpty() && !Path.of(folder).equals(home);
            return new PhotoLibrary(hasFolder ? Path.of(folder) : substitute);
        } catch (IOException failure) {
            return new PhotoLibrary(substitute);
        }
    }

    /** Returns the copy, such as "2026-12-31 18.05.00.png". */
    public Path add(Path picture, long secondsSince1970) throws IOException {
        Files.createDirectories(folder);
        String originalName = picture.getFileName().toString();
        String extension = originalName.substring(Math.max(originalName.lastIndexOf('.'), 0));
        String time = NAME.format(Instant.ofEpochSecond(secondsSince1970));
        for (int number = 1;; ++number) {
            String suffix = number > 1 ? " (" + number + ")" : ""; // for pictures within the same second
            try {
                return Files.copy(picture, folder.resolve(time + suffix + extension));
            } catch (FileAlreadyExistsException taken) {
                // Tries the next number.
            }
        }
    }
}
