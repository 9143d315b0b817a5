#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace engine {

using Bytes = std::vector<std::uint8_t>;

// ---- Paths ----
// Ends in "/".
const std::string& writablePath();
void setWritablePath(const std::string& folder);  // also creates the folder
// The folder of the files that come with the game; relative search paths start there.
void setAssetPath(const std::string& folder);
// The search paths are the folders in which a file is looked up. The first folder that has the file is used. The
// folders need not exist.
const std::vector<std::string>& searchPaths();
void setSearchPaths(std::vector<std::string> folders);
void addSearchPath(const std::string& folder);  // searched last
std::string fullPath(const std::string& file);  // "" when the file is missing

// ---- Reading ----
bool fileExists(const std::string& file);  // on all search paths, unless the path is absolute
// Both return the whole file, or nullopt when it cannot be read. The files that come with the game may be scrambled:
// these two functions decode them with the key that setScrambleKey() has set.
std::optional<Bytes> readFile(const std::string& file);
std::optional<std::string> readText(const std::string& file);
std::optional<Bytes> readPlainFile(const std::string& file);  // for a file that is not scrambled, such as a save
void setScrambleKey(std::uint8_t key);                        // 0: the files are not scrambled

// ---- Writing ----
// writeFile() is atomic: if it is interrupted, the old file is still complete. writeFile() and moveFile() wait for the
// disk, so that a change is not lost when the battery dies right after it.
bool writeFile(const std::string& path, std::span<const std::uint8_t> bytes);
bool writeFile(const std::string& path, const std::string& text);
bool moveFile(const std::string& from, const std::string& to);  // replaces the file `to` if it exists
bool removeFile(const std::string& path);
std::optional<std::uintmax_t> fileSize(const std::string& path);
std::uintmax_t freeSpace();  // how many bytes still fit into the writable folder

// ---- Folders ----
bool folderExists(const std::string& path);
bool makeFolder(const std::string& path);    // also creates missing parents
bool removeFolder(const std::string& path);  // also removes everything in it
bool syncFolder(const std::string& path);    // waits until the disk has stored the whole folder
// Whether fsync() works for a folder: it waits until the disk has stored the folder's list of files. Some network
// drives only support fsync() for files.
bool canSyncNames(const std::string& path);
std::vector<std::string> filesIn(const std::string& folder);    // only the names, unsorted
std::vector<std::string> foldersIn(const std::string& folder);  // only the names, unsorted
// Whether a relative path stays inside the folder to which it is appended: "a/b" does, "../a" does not. Check untrusted
// paths with this function.
bool staysInside(const std::string& path);

// ---- Codecs ----
std::string toBase64(std::span<const std::uint8_t> bytes);
// Ignores spaces and line breaks. Returns nullopt if the text is not Base64.
std::optional<Bytes> fromBase64(const std::string& text);
// Percent-encodes every byte except letters, digits, "-", "_" and the characters in `keep`.
std::string toPercent(const std::string& text, const std::string& keep = "");
std::u16string toUtf16(const std::string& text);
std::string toUtf8(const std::u16string& text);

}  // namespace engine
