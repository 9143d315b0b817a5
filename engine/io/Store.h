#pragma once
#include "engine/io/Files.h"

namespace engine::store {

// A few values by name that outlive the process. Each is a file of its own in the writable folder, so it may be large,
// and whenever the process ends, the old value or the new one stands. Read as another type, it converts.
bool getBool(const std::string& key, bool otherwise = false);
int getInt(const std::string& key, int otherwise = 0);
double getDouble(const std::string& key, double otherwise = 0);
std::string getText(const std::string& key, const std::string& otherwise = "");
Bytes getBytes(const std::string& key);

// False when it could not be stored.
bool set(const std::string& key, bool value);
bool set(const std::string& key, int value);
bool set(const std::string& key, double value);
bool set(const std::string& key, const std::string& value);
bool set(const std::string& key, const char* value);
bool set(const std::string& key, const Bytes& value);
void remove(const std::string& key);

}  // namespace engine::store
