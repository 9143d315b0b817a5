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
// The folder of the files that come with the game. Relative search paths start there.
void setAssetPath(const std::string& folder);
// A file comes from the first of these folders that has it. They need not exist.
const std::vector<std::string>& searchPaths();
void setSearchPaths(std::vector<std::string> folders);
void addSearchPath(const std::string& folder);  // searched last
std::string fullPath(const std::string& file);  // "" if it is missing

// ---- Reading ----
bool fileExists(const std::string& file);  // on the search paths, unless the path is absolute
// Nullopt if the file cannot be read. Files that come with the game may be scrambled, with the key of setScrambleKey().
std::optional<Bytes> readFile(const std::string& file, std::size_t maxBytes = SIZE_MAX);  // from the file's start
std::optional<std::string> readText(const std::string& file);
// For a file that is never scrambled, such as a save.
std::optional<Bytes> readPlainFile(const std::string& file, std::size_t maxBytes = SIZE_MAX);
void setScrambleKey(std::uint8_t key);  // 0: not scrambled

// ---- Writing ----
// An interrupted writeFile() leaves the old file complete. writeFile() and moveFile() wait for the disk: a change is
// not lost when the battery dies right after it.
bool writeFile(const std::string& path, std::span<const std::uint8_t> bytes);
bool writeFile(const std::string& path, const std::string& text);
bool moveFile(const std::string& from, const std::string& to);  // replaces `to` if it exists
bool removeFile(const std::string& path);
std::optional<std::uintmax_t> fileSize(const std::string& path);
std::uintmax_t freeSpace();  // in bytes, for the writable folder

// ---- Folders ----
bool folderExists(const std::string& path);
bool makeFolder(const std::string& path);    // also creates missing parents
bool removeFolder(const std::string& path);  // with everything in it
bool syncFolder(const std::string& path);    // waits until the disk has stored all of it
// Whether the disk can be told to store a folder's list of files. Some network drives cannot.
bool canSyncNames(const std::string& path);
std::vector<std::string> filesIn(const std::string& folder);    // names, unsorted
std::vector<std::string> foldersIn(const std::string& folder);  // names, unsorted
// Whether an untrusted relative path is safe to append to a folder: "a/b" is, "../a" is not.
bool staysInside(const std::string& path);

// ---- Codecs ----
std::string toBase64(std::span<const std::uint8_t> bytes);
// Ignores spaces and line breaks. Nullopt if the text is not Base64.
std::optional<Bytes> fromBase64(const std::string& text);
// Encodes all but letters, digits, "-", "_" and the characters in `keep`.
std::string toPercent(const std::string& text, const std::string& keep = "");
std::u16string toUtf16(const std::string& text);
std::string toUtf8(const std::u16string& text);

}  // namespace engine
