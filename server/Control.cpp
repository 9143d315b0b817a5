#include "server/Control.h"
#include "server/Lines.h"
#include <algorithm>
#include <filesystem>
#include <sstream>

namespace server {

static constexpr const char* explanation = R"(# Without its #, a line takes effect with the next request.

# maintenance = 1
# The servers are ahead of the device, in seconds:
# clock = 600
# Another version of the resource packs, for the game to fetch:
# pack version = 2

# What becomes of requests whose path begins so. refuse, page (a web page in place of the answer) or a status such as 404
# leave them undone; with empty, cut or silent the answer is lost. A number after it: only so many times.
# /api/sp = refuse
# /prd/json/room = cut 1
)";

Control::Control(const std::string& folder) : _file(folder + "control.txt") {
    if (!std::filesystem::exists(_file)) writeFile(_file, explanation);
}

std::string Control::find(const std::string& name, const std::string& otherwise) const {
    return server::find(readLines(_file), name, otherwise);
}

bool Control::maintenance() const { return find("maintenance", "0") != "0"; }
long Control::clock() const { return std::atol(find("clock", "0").c_str()); }
std::string Control::packVersion() const { return find("pack version", "1"); }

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
