#include "engine/io/Zip.h"
#include <memory>
#include <zip.h>

namespace engine {

namespace {

constexpr zip_int64_t maxFiles = 20'000;

using Source = std::unique_ptr<zip_source_t, decltype(&zip_source_free)>;
using Archive = std::unique_ptr<zip_t, decltype(&zip_discard)>;

// The caller keeps `source`, and may free it before the archive is closed.
Archive open(zip_source_t* source, int flags) {
    zip_source_keep(source);  // counts the archive as a second owner
    Archive archive(zip_open_from_source(source, flags, nullptr), &zip_discard);
    if (!archive) zip_source_free(source);
    return archive;
}

Archive open(std::span<const std::uint8_t> bytes) {
    const Source source(zip_source_buffer_create(bytes.data(), bytes.size(), 0, nullptr), &zip_source_free);
    return open(source.get(), ZIP_RDONLY);
}

std::optional<Bytes> readEntry(zip_t* archive, zip_uint64_t index, std::size_t limit) {
    std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(archive, index, 0), &zip_fclose);
    if (!file) return {};
    constexpr std::size_t pieceSize = 64 << 10;
    Bytes bytes;
    std::size_t size = 0;
    while (size <= limit) {  // piece by piece, since the archive may give a wrong size
        bytes.resize(size + pieceSize);
        const zip_int64_t count = zip_fread(file.get(), bytes.data() + size, pieceSize);
        if (count < 0) return {};
        size += static_cast<std::size_t>(count);
        if (count == 0) {  // at the end, zip_fread() compares the checksum
            bytes.resize(size);
            return bytes;
        }
    }
    return {};  // unpacked, this file of the archive is larger than `limit`
}

}  // namespace

// Together, the unpacked files may have `limit` bytes: otherwise, even a small zip could fill the memory.
std::optional<std::vector<ZipEntry>> readZip(std::span<const std::uint8_t> bytes, std::size_t limit) {
    Archive archive = open(bytes);
    if (bytes.empty() || !archive || zip_get_num_entries(archive.get(), 0) > maxFiles) return {};

    std::vector<ZipEntry> entries;
    for (zip_int64_t i = 0; i < zip_get_num_entries(archive.get(), 0); ++i) {
        auto index = static_cast<zip_uint64_t>(i);
        const char* name = zip_get_name(archive.get(), index, 0);
        if (!name) return {};
        const bool isFolder = std::string_view(name).ends_with('/');
        if (isFolder) continue;
        std::optional<Bytes> content = readEntry(archive.get(), index, limit);
        // The archive may come from a server, and must not write outside of the target folder.
        if (!staysInside(name) || !content) return {};
        limit -= content->size();
        entries.push_back({name, std::move(*content)});
    }
    return entries;
}

std::optional<Bytes> readFirstFile(std::span<const std::uint8_t> bytes, std::size_t limit) {
    Archive archive = open(bytes);
    const bool hasFile = archive && zip_get_num_entries(archive.get(), 0) > 0;
    if (!hasFile) return {};
    return readEntry(archive.get(), /*index=*/0, limit);
}

// Copies a finished archive out of libzip's memory. Empty if the archive has no files: libzip then writes nothing.
static Bytes copyArchive(zip_source_t* buffer) {
    const bool isWritten = zip_source_open(buffer) >= 0;
    if (!isWritten) return {};
    zip_source_seek(buffer, 0, SEEK_END);
    Bytes archive(static_cast<std::size_t>(zip_source_tell(buffer)));
    zip_source_seek(buffer, 0, SEEK_SET);
    zip_source_read(buffer, archive.data(), archive.size());
    zip_source_close(buffer);
    return archive;
}

// Reads the content only when the archive is closed. False if there is already a file of that name.
static bool addEntry(zip_t* archive, const ZipEntry& entry) {
    Source content(zip_source_buffer(archive, entry.bytes.data(), entry.bytes.size(), 0), &zip_source_free);
    const bool isAdded = zip_file_add(archive, entry.name.c_str(), content.get(), ZIP_FL_ENC_UTF_8) >= 0;
    if (isAdded) content.release();  // the archive frees it
    return isAdded;
}

// Makes the archive in the memory, without a file.
Bytes writeZip(const std::vector<ZipEntry>& entries) {
    // zip_close() writes the finished archive into this buffer. It then frees `archive`, but not the buffer, which
    // belongs to this function.
    const Source buffer(zip_source_buffer_create(nullptr, 0, 0, nullptr), &zip_source_free);
    Archive archive = open(buffer.get(), ZIP_TRUNCATE);
    for (const ZipEntry& entry : entries)
        if (!addEntry(archive.get(), entry)) return {};
    const bool isWritten = zip_close(archive.get()) == 0;
    if (!isWritten) return {};
    archive.release();  // zip_close() has freed it already
    return copyArchive(buffer.get());
}

}  // namespace engine
