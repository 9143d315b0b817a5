package desktop;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.StandardCopyOption;
import java.nio.file.attribute.FileTime;

/** Replaces the cloud storage by a folder, from which the local server lets the game download the files. */
public final class CloudStorage {
    private final Path root;

    public CloudStorage(Path root) {
        this.root = root.toAbsolutePath().normalize();
    }

    /** Stores a copy of the file; false if that fails. `now` is in seconds since 1970. */
    public boolean upload(String folder, String name, Path file, long now) {
        try {
            Path target = pathOf(folder, name);
            // The game takes a file for new only if its time is later than before.
            long time = Math.max(now, modificationTime(target) + 1);
            Files.createDirectories(target.getParent());
            Path part = target.resolveSibling(target.getFileName() + ".part");
            Files.copy(file, part, StandardCopyOption.REPLACE_EXISTING);
            Files.setLastModifiedTime(part, FileTime.fromMillis(time * 1000));
            Files.move(part, target, StandardCopyOption.REPLACE_EXISTING, StandardCopyOption.ATOMIC_MOVE);
            return true;
        } catch (IOException | IllegalArgumentException failed) {
            System.err.println("warning: The upload of " + name + " failed: " + failed.getMessage());
            return false;
        }
    }

    /** In seconds since 1970; 0: there is no such file. */
    public long uploadTime(String folder, String name) {
        try {
            return modificationTime(pathOf(folder, name));
        } catch (IOException | IllegalArgumentException failure) {
            return 0;
        }
    }

    private static long modificationTime(Path file) throws IOException {
        return Files.exists(file) ? Files.getLastModifiedTime(file).toMillis() / 1000 : 0;
    }

    private Path pathOf(String folder, String name) {
        Path path = root.resolve(folder.replaceFirst("^/+", "")).resolve(name).normalize();
        if (!path.startsWith(root)) throw new IllegalArgumentException("outside the storage");
        return path;
    }
}
