#pragma once
#include "engine/io/Files.h"

namespace engine::store {

// Stores single values on the disk, each under a key. Each value is a file of its own in the writable folder, so it may
// be large. An int can be read as a text, for example, and a text as an int. Without a value for the key, these
// functions return `fallback`.
bool getBool(const std::string& key, bool fallback = false);
int getInt(const std::string& key, int fallback = 0);
double getDouble(const std::string& key, double fallback = 0);
std::string getText(const std::string& key, const std::string& fallback = "");
Bytes getBytes(const std::string& key);  // no bytes if there is no value

// These return false, and log an error, if the value could not be stored.
bool set(const std::string& key, bool value);
bool set(const std::string& key, int value);
bool set(const std::string& key, double value);
bool set(const std::string& key, const std::string& value);
bool set(const std::string& key, const char* value);
bool set(const std::string& key, const Bytes& value);
void remove(const std::string& key);

}  // namespace engine::store
