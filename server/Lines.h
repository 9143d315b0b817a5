#pragma once
#include <ctime>
#include <string>
#include <utility>
#include <vector>

namespace server {

// A small text file of lines "name = value". All state of the server has this format, so that people can read it, and
// change it at any time. A comment has an empty name, and its text as value.
using Lines = std::vector<std::pair<std::string, std::string>>;

Lines readLines(const std::string& path);  // none without such a file
void writeLines(const std::string& path, const Lines& lines);
// The value in the first line with this name.
std::string find(const Lines& lines, const std::string& name, const std::string& defaultValue = "");
std::string formatTime(std::time_t time);  // such as "2020-09-13 12:26:40", in UTC

}  // namespace server
