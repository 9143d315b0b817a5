#include "server/Lines.h"
#include "server/Files.h"
#include <algorithm>
#include <sstream>

namespace server {

static std::string trimmed(const std::string& text) {
    constexpr const char* blanks = " \t\r";
    const std::size_t first = text.find_first_not_of(blanks);
    if (first == std::string::npos) return "";
    const std::size_t last = text.find_last_not_of(blanks);
    return text.substr(first, last + 1 - first);
}

Lines readLines(const std::string& path) {
    Lines lines;
    std::istringstream text(readFile(path).value_or(""));
    for (std::string line; std::getline(text, line);) {
        std::size_t equals = line.find('=');
        if (line.starts_with('#') || equals == std::string::npos)
            lines.emplace_back("", line);
        else
            lines.emplace_back(trimmed(line.substr(0, equals)), trimmed(line.substr(equals + 1)));
    }
    return lines;
}

void writeLines(const std::string& path, const Lines& lines) {
    std::string text;
    for (auto& [name, value] : lines) {
        std::string line = name.empty() ? value : name + " = " + value;
        std::replace(line.begin(), line.end(), '\n', ' ');  // a value from a request must not add a line
        text += line + "\n";
    }
    writeFile(path, text);
}

std::string find(const Lines& lines, const std::string& name, const std::string& defaultValue) {
    for (const auto& [lineName, value] : lines)
        if (lineName == name) return value;
    return defaultValue;
}

std::string formatTime(std::time_t time) {
    std::tm utc;
    gmtime_r(&time, &utc);  // gmtime() would share its result with the threads of other requests
    char text[32];
    std::strftime(text, sizeof text, "%F %T", &utc);
    return text;
}

}  // namespace server
