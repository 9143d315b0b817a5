#pragma once
#include "engine/io/Files.h"

namespace engine::store {

// Keeps values on the disk, each in a file of its own, so a value may be large. An int can be read as a text, for
// example, and a text as an int.
bool getBool(const std::string& key, bool fallback = false);
int getInt(const std::string& key, int fallback = 0);
double getDouble(const std::string& key, double fallback = 0);
std::string getText(const std::string& key, const std::string& fallback = "");
Bytes getBytes(const std::string& key);  // empty if there is none

// False, with an error in the log, if the value could not be stored.
bool set(const std::string& key, bool value);
bool set(const std::string& key, int value);
bool set(const std::string& key, double value);
bool set(const std::string& key, const std::string& value);
bool set(const std::string& key, const char* value);
bool set(const std::string& key, const Bytes& value);
void remove(const std::string& key);

}  // namespace engine::store
