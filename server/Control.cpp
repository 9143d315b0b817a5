#include "server/Control.h"
#include "server/Files.h"
#include "server/FolderLock.h"
#include "server/Lines.h"
#include <algorithm>
#include <array>
#include <filesystem>
#include <sstream>

namespace server {

static constexpr const char* explanation = R"(# A line without its # takes effect with the next request.

# maintenance = 1
# The servers are ahead of the device, in seconds:
# clock = 600
# Puts that clock forward by whole days, to the next such day in Japan:
# day = wed
# Another version of the resource packs, for the game to fetch:
# pack version = 2

# Makes requests fail whose path begins like this:
#   refuse, 404 or another status, page (answers with a web page): the server does not carry them out
#   empty, cut, silent: it does, but the answer is lost, or a part of it
#   late: the same, and it carries them out only after 40 seconds
#   twice: they come twice, as from a balancer that repeats them
# A number behind it is how many requests fail; without one, all do.
# /api/sp = refuse
# /prd/json/room = cut 1
)";

Control::Control(const std::string& folder) : _folder(folder), _file(folder + "control.txt") {
    FolderLock lock(_folder);
    if (!std::filesystem::exists(_file)) writeFile(_file, explanation);
}

std::string Control::find(const std::string& name, const std::string& otherwise) const {
    return server::find(readLines(_file), name, otherwise);
}

bool Control::maintenance() const { return find("maintenance", "0") != "0"; }
std::string Control::packVersion() const { return find("pack version", "1"); }

static long numberOf(const std::string& day) {
    constexpr std::array week{"thu", "fri", "sat", "sun", "mon", "tue", "wed"};  // 1970 began on a Thursday
    auto found = std::ranges::find(week, day);
    if (found == week.end()) throw std::runtime_error("'" + day + "' is none of mon, tue, wed, thu, fri, sat and sun");
    return found - week.begin();
}

void Control::askForDay(const std::string& day) const {
    numberOf(day);
    FolderLock lock(_folder);
    Lines lines = readLines(_file);
    std::erase_if(lines, [](auto& line) { return line.first == "day"; });
    lines.emplace_back("day", day);
    writeLines(_file, lines);
}

// The clock only ever moves forward: otherwise the player's saved times would lie in the future.
std::time_t Control::timeAt(std::time_t deviceTime) const {
    constexpr long day = 24 * 3600, japanIsAhead = 9 * 3600;
    Lines lines = readLines(_file);
    long ahead = std::atol(server::find(lines, "clock", "0").c_str());
    if (std::string wanted = server::find(lines, "day"); !wanted.empty()) {
        long today = (deviceTime + ahead + japanIsAhead) / day % 7;
        ahead += (numberOf(wanted) - today + 7) % 7 * day;
        std::erase_if(lines, [](auto& line) { return line.first == "day" || line.first == "clock"; });
        lines.emplace_back("clock", std::to_string(ahead));
        writeLines(_file, lines);
    }
    return deviceTime + ahead;
}

std::string Control::takeFault(const std::string& path) const {
    Lines lines = readLines(_file);
    auto line = std::find_if(lines.begin(), lines.end(),
                             [&](auto& line) { return line.first.starts_with('/') && path.starts_with(line.first); });
    if (line == lines.end()) return "";
    std::istringstream words(line->second);
    std::string fault;
    int left = 0;
    if (!(words >> fault >> left)) return fault;
    line->second = fault + " " + std::to_string(left - 1);
    if (left <= 1) lines.erase(line);
    writeLines(_file, lines);
    return fault;
}

}  // namespace server
