#pragma once
#include <optional>
#include <string>

namespace server {

std::optional<std::string> readFile(const std::string& path);
// Writes the file atomically, creating its folder if need be.
void writeFile(const std::string& path, const std::string& content);
// Whether an untrusted relative path stays inside the folder that it is appended to.
bool staysInside(const std::string& path);
std::string buildFolder();  // two levels above this program; ends in "/"

}  // namespace server
