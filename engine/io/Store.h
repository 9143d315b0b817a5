#pragma once
#include "engine/io/Files.h"

namespace engine::store {

// A small key-value store that survives restarts. Each value is a file in the writable folder, so it may be large, and
// it is replaced atomically. A value that is read as another type is converted.
bool getBool(const std::string& key, bool fallback = false);
int getInt(const std::string& key, int fallback = 0);
double getDouble(const std::string& key, double fallback = 0);
std::string getText(const std::string& key, const std::string& fallback = "");
Bytes getBytes(const std::string& key);

// Each returns false when the value could not be stored.
bool set(const std::string& key, bool value);
bool set(const std::string& key, int value);
bool set(const std::string& key, double value);
bool set(const std::string& key, const std::string& value);
bool set(const std::string& key, const char* value);
bool set(const std::string& key, const Bytes& value);
void remove(const std::string& key);

}  // namespace engine::store
