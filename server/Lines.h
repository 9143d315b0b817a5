#pragma once
#include <ctime>
#include <string>
#include <utility>
#include <vector>

namespace server {

// The lines of a small text file, each "name = value". The server keeps all its state in this format, so that a person
// can read it, and change it while the server runs. A line that is a comment has an empty name, and its text as value.
using Lines = std::vector<std::pair<std::string, std::string>>;

Lines readLines(const std::string& path);  // no lines when there is no such file
void writeLines(const std::string& path, const Lines& lines);
// The value in the first line with this name.
std::string find(const Lines& lines, const std::string& name, const std::string& defaultValue = "");
std::string formatTime(std::time_t time);  // "2020-09-13 12:26:40", in UTC

}  // namespace server
