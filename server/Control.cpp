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

std::string Control::readSetting(const std::string& name, const std::string& defaultValue) const {
    return server::find(readLines(_file), name, defaultValue);
}

bool Control::isInMaintenance() const { return readSetting("maintenance", "0") != "0"; }
std::string Control::resourcePackVersion() const { return readSetting("pack version", "1"); }

// Thursday is 0: 1970 began on one.
static long getWeekdayNumber(const std::string& day) {
    constexpr std::array week{"thu", "fri", "sat", "sun", "mon", "tue", "wed"};
    const auto position = std::ranges::find(week, day);
    if (position == week.end())
        throw std::runtime_error("'" + day + "' is none of mon, tue, wed, thu, fri, sat and sun");
    return position - week.begin();
}

void Control::moveClockToDay(const std::string& day) const {
    getWeekdayNumber(day);  // throws for an unknown day before the file changes
    FolderLock lock(_folder);
    Lines lines = readLines(_file);
    std::erase_if(lines, [](auto& line) { return line.first == "day"; });
    lines.emplace_back("day", day);
    writeLines(_file, lines);
}

// "day = wed" in the file moves the clock forward to the next Wednesday, and is replaced by "clock = SECONDS", the lead
// over the device's clock. It never moves back: times in the player's save would lie in the future.
std::time_t Control::serverTimeAt(std::time_t deviceTime) const {
    constexpr long day = 24 * 3600, timeZoneOfJapan = 9 * 3600;
    Lines lines = readLines(_file);
    long secondsAhead = std::atol(server::find(lines, "clock", "0").c_str());
    const std::string wantedDay = server::find(lines, "day");
    if (!wantedDay.empty()) {
        const long today = (deviceTime + secondsAhead + timeZoneOfJapan) / day % 7;
        const long daysToWait = (getWeekdayNumber(wantedDay) - today + 7) % 7;
        secondsAhead += daysToWait * day;
        std::erase_if(lines, [](auto& line) { return line.first == "day" || line.first == "clock"; });
        lines.emplace_back("clock", std::to_string(secondsAhead));
        writeLines(_file, lines);
    }
    return deviceTime + secondsAhead;
}

std::string Control::takeFault(const std::string& path) const {
    Lines lines = readLines(_file);
    auto isForPath = [&path](const auto& line) { return line.first.starts_with('/') && path.starts_with(line.first); };
    const auto line = std::ranges::find_if(lines, isForPath);
    if (line == lines.end()) return "";

    // "/api/sp = refuse" makes all such requests fail, "/api/sp = refuse 2" only the next two.
    std::istringstream words(line->second);
    std::string fault;
    int timesLeft = 0;
    words >> fault;
    const bool isLimited = static_cast<bool>(words >> timesLeft);
    if (!isLimited) return fault;
    if (timesLeft > 1)
        line->second = fault + " " + std::to_string(timesLeft - 1);
    else
        lines.erase(line);
    writeLines(_file, lines);
    return fault;
}

}  // namespace server
