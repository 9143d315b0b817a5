#pragma once
#include "engine/io/Files.h"

namespace engine::store {

// A few values by name that outlive the process, stored at once. A large one gets a file of its own.
bool getBool(const std::string& key, bool otherwise = false);
int getInt(const std::string& key, int otherwise = 0);
double getDouble(const std::string& key, double otherwise = 0);
std::string getText(const std::string& key, const std::string& otherwise = "");
Bytes getBytes(const std::string& key);

void set(const std::string& key, bool value);
void set(const std::string& key, int value);
void set(const std::string& key, double value);
void set(const std::string& key, const std::string& value);
void set(const std::string& key, const char* value);
void set(const std::string& key, const Bytes& value);
void remove(const std::string& key);

}  // namespace engine::store
