#pragma once
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace server {

// A small text file, one "name = value" a line. All that the server reads and keeps looks like this, so that a person
// can read it too, and change it while the server runs.
using Lines = std::vector<std::pair<std::string, std::string>>;  // a comment has no name

Lines readLines(const std::string& path);  // none when there is no such file
void writeLines(const std::string& path, const Lines& lines);
std::string find(const Lines& lines, const std::string& name, const std::string& otherwise = "");

std::optional<std::string> readFile(const std::string& path);
// With its folder. The old file or the new one stands, never half of either.
void writeFile(const std::string& path, const std::string& content);
// Whether a path that came from outside stays inside the folder that it is looked for in.
bool staysInside(const std::string& path);
std::string buildFolder();  // two above this program; ends in "/"

}  // namespace server
