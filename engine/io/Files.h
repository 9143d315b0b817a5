#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace engine {

using Bytes = std::vector<std::uint8_t>;

// ---- Paths ----
// The folder that the game may write to; ends in "/".
const std::string& writablePath();
void setWritablePath(const std::string& folder);
// Sets the folder of the files that come with the game; relative search paths start there.
void setAssetPath(const std::string& folder);
// The folders in which a file is looked up; the first one that has it wins. The folders need not exist.
const std::vector<std::string>& searchPaths();
void setSearchPaths(std::vector<std::string> folders);
void addSearchPath(const std::string& folder);
std::string fullPath(const std::string& file);  // "" when no folder has it

// ---- Reading ----
bool fileExists(const std::string& file);  // looks on the search paths, unless the path is absolute
// The whole file, unscrambled with the key from setScrambleKey(); nullopt when it cannot be read.
std::optional<Bytes> readFile(const std::string& file);
std::optional<std::string> readText(const std::string& file);
std::optional<Bytes> readPlainFile(const std::string& file);  // without unscrambling
void setScrambleKey(std::uint8_t key);

// ---- Writing ----
// writeFile() is atomic: it leaves the old file or the new one, never a part of either. It and moveFile() wait for the
// disk, so that a change is not lost when the battery dies right after it.
bool writeFile(const std::string& path, std::span<const std::uint8_t> bytes);
bool writeFile(const std::string& path, const std::string& text);
bool moveFile(const std::string& from, const std::string& to);  // overwrites `to`
bool removeFile(const std::string& path);
std::optional<std::uintmax_t> fileSize(const std::string& path);
std::uintmax_t freeSpace();  // the bytes that still fit into the writable folder

// ---- Folders ----
bool folderExists(const std::string& path);
bool makeFolder(const std::string& path);    // also creates missing parents
bool removeFolder(const std::string& path);  // with everything in it
bool syncFolder(const std::string& path);    // waits until the disk has all that was written there
// Whether the folder's drive can wait until the disk has noted that a file was added or removed. Some network drives
// cannot: they can only wait for a file's content.
bool canSyncNames(const std::string& path);
std::vector<std::string> filesIn(const std::string& folder);  // names, in the system's order
std::vector<std::string> foldersIn(const std::string& folder);
// Whether an untrusted relative path stays inside the folder that it is appended to.
bool staysInside(const std::string& path);

// ---- Codecs ----
std::string toBase64(std::span<const std::uint8_t> bytes);
std::optional<Bytes> fromBase64(const std::string& text);
// Percent-encodes every byte except letters, digits, "-", "_" and the characters in `keep`.
std::string toPercent(const std::string& text, const std::string& keep = "");
std::u16string toUtf16(const std::string& text);
std::string toUtf8(const std::u16string& text);

}  // namespace engine
