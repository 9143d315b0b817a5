#pragma once
#include <optional>
#include <string>

namespace server {

std::optional<std::string> readFile(const std::string& path);
// Replaces the file in one step, so that others see either the old content or the new. Creates its folder if need be.
void writeFile(const std::string& path, const std::string& content);
// Whether a relative path from outside, appended to a folder, leads to a file in that folder: "../a" does not.
bool staysInside(const std::string& path);
std::string buildFolder();  // the folder above that of this program; ends in "/"

}  // namespace server
