#include "server/Lines.h"
#include "server/Files.h"
#include <algorithm>
#include <sstream>

namespace server {

static std::string trimmed(const std::string& text) {
    constexpr const char* blanks = " \t\r";
    std::size_t first = text.find_first_not_of(blanks);
    return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(blanks) + 1 - first);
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
        std::replace(line.begin(), line.end(), '\n', ' ');  // so that outside input cannot add a line
        text += line + "\n";
    }
    writeFile(path, text);
}

std::string find(const Lines& lines, const std::string& name, const std::string& otherwise) {
    auto line = std::find_if(lines.begin(), lines.end(), [&](auto& line) { return line.first == name; });
    return line == lines.end() ? otherwise : line->second;
}

std::string formatTime(std::time_t time) {
    char text[32];
    std::strftime(text, sizeof text, "%F %T", std::gmtime(&time));
    return text;
}

}  // namespace server
