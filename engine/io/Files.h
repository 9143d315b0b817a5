#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace engine {

using Bytes = std::vector<std::uint8_t>;

// ---- Places ----
// Where the game may write; ends in "/".
const std::string& writablePath();
void setWritablePath(const std::string& folder);
// Where the shipped files lie; relative search paths start there.
void setAssetPath(const std::string& folder);
// Files are asked for by bare name, and the first folder that has one wins. Folders need not exist.
const std::vector<std::string>& searchPaths();
void setSearchPaths(std::vector<std::string> folders);
void addSearchPath(const std::string& folder);
std::string fullPath(const std::string& file);  // "" when no folder has it

// ---- Reading ----
bool fileExists(const std::string& file);  // over the search paths, or absolute
// The whole file, with the build's one-byte scramble undone; nothing when it cannot be read.
std::optional<Bytes> readFile(const std::string& file);
std::optional<std::string> readText(const std::string& file);
std::optional<Bytes> readPlainFile(const std::string& file);  // as it lies there
void setScrambleKey(std::uint8_t key);

// ---- Writing ----
// The old file or the new one stands, never half of either.
bool writeFile(const std::string& path, std::span<const std::uint8_t> bytes);
bool writeFile(const std::string& path, const std::string& text);
bool removeFile(const std::string& path);
bool moveFile(const std::string& from, const std::string& to);  // replaces what is there
std::optional<std::uintmax_t> fileSize(const std::string& path);

// ---- Folders ----
bool folderExists(const std::string& path);
bool makeFolder(const std::string& path);                     // with those above it
bool removeFolder(const std::string& path);                   // with everything in it
std::vector<std::string> filesIn(const std::string& folder);  // names, in the system's order
std::vector<std::string> foldersIn(const std::string& folder);
// Whether a path that came from outside stays inside the folder that it is put into.
bool staysInside(const std::string& path);

// ---- Codecs ----
std::string toBase64(std::span<const std::uint8_t> bytes);
std::optional<Bytes> fromBase64(const std::string& text);
// Every byte as "%2F", but letters, digits, "-", "_" and those to `keep`.
std::string toPercent(const std::string& text, const std::string& keep = "");
std::u16string toUtf16(const std::string& text);
std::string toUtf8(const std::u16string& text);

}  // namespace engine
