#pragma once
#include "engine/platform/Driver.h"
#include <cstdint>
#include <functional>
#include <string>

namespace engine {

// The run in which a script is played.
struct Stage {
    std::string data = "";        // the game's data folder, where the commands "note" and "roam" also keep files
    std::string serverData = "";  // the local server's folder, where control.txt can make requests fail
    std::uint32_t seed = 0;       // for the command "roam", which plays at random
    // Restarts the game on `device`. The script continues at `line`.
    std::function<void(std::size_t line, int device)> restart = {};
    int device = 1;
};

// Each line is a command; tests/scripts/README.md lists them. After a restart, the script goes on at `firstLine`.
// Returns where it has failed and why, or "".
std::string playScript(const std::string& file, const Stage& stage, std::size_t firstLine = 0);
// Such as "tap //btn_start". Returns what went wrong, or "".
std::string playLine(Driver& driver, const std::string& line, const Stage& stage = {});

}  // namespace engine
