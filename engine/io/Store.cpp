#include "engine/io/Store.h"
#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include <algorithm>
#include <charconv>

namespace engine::store {

namespace {

std::string folder() { return writablePath() + "store/"; }

// Encoded, since a key may have characters that no file name can have.
std::string pathOf(const std::string& key) { return folder() + toPercent(key); }

std::optional<Value> get(const std::string& key) {
    std::optional<Bytes> bytes = readPlainFile(pathOf(key));
    if (!bytes) return {};
    return std::string(bytes->begin(), bytes->end());
}

// Temporary files remain if the game is killed during writeFile(). They are named after the encoded key, with a dot and
// random letters. No other key has such names, as encoded keys have no dots.
void removeTemporaryFiles(const std::string& key) {
    for (const std::string& name : filesIn(folder()))
        if (name.starts_with(toPercent(key) + ".")) removeFile(folder() + name);
}

// Does not write an unchanged value, since writing waits for the disk.
bool write(const std::string& key, std::span<const std::uint8_t> bytes) {
    makeFolder(folder());
    removeTemporaryFiles(key);  // there are some if the game was killed while it wrote
    const std::optional<Bytes> stored = readPlainFile(pathOf(key));
    const bool isUnchanged = stored && std::ranges::equal(*stored, bytes);
    if (isUnchanged) return true;
    const bool isWritten = writeFile(pathOf(key), bytes);
    if (!isWritten) logError("The value %s could not be stored", key.c_str());
    return isWritten;
}

}  // namespace

bool getBool(const std::string& key, bool fallback) { return get(key).value_or(fallback).asBool(); }
int getInt(const std::string& key, int fallback) { return get(key).value_or(fallback).asInt(); }
double getDouble(const std::string& key, double fallback) { return get(key).value_or(fallback).asDouble(); }
std::string getText(const std::string& key, const std::string& fallback) {
    return get(key).value_or(fallback).asText();
}
Bytes getBytes(const std::string& key) { return readPlainFile(pathOf(key)).value_or(Bytes()); }

bool set(const std::string& key, bool value) { return set(key, value ? "true" : "false"); }
bool set(const std::string& key, int value) { return set(key, std::to_string(value)); }
bool set(const std::string& key, double value) {
    char text[32];
    return set(key, std::string(text, std::to_chars(text, text + sizeof text, value).ptr));
}
bool set(const std::string& key, const std::string& value) {
    return write(key, std::span(reinterpret_cast<const std::uint8_t*>(value.data()), value.size()));
}
bool set(const std::string& key, const char* value) { return set(key, std::string(value)); }
bool set(const std::string& key, const Bytes& value) { return write(key, std::span(value)); }

void remove(const std::string& key) { removeFile(pathOf(key)); }

}  // namespace engine::store
