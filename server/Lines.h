#pragma once
#include <ctime>
#include <string>
#include <utility>
#include <vector>

namespace server {

// A small text file with one "name = value" a line. The server keeps all its state in this format, so that a person can
// read it, and change it while the server runs.
using Lines = std::vector<std::pair<std::string, std::string>>;  // a comment has an empty name

Lines readLines(const std::string& path);  // empty when there is no such file
void writeLines(const std::string& path, const Lines& lines);
std::string find(const Lines& lines, const std::string& name, const std::string& otherwise = "");
std::string formatTime(std::time_t time);  // 2020-09-13 12:26:40

}  // namespace server
