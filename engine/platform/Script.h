#pragma once
#include "engine/platform/Driver.h"
#include <cstdint>
#include <functional>
#include <string>

namespace engine {

// What some of a script's commands need: files, servers, chance and other devices.
struct Stage {
    std::string data = "";        // the folder for the script's notes
    std::string serverData = "";  // the folder of the servers' control file
    std::uint32_t seed = 0;       // of the random player
    // Kills the game, starts it again on the device of this number, and continues the script there at `line`.
    std::function<void(std::size_t line, int device)> restart = {};
    int device = 1;
};

// A script plays the game as a person would, one command a line; tests/scripts/README.md lists the commands. This plays
// a file and the scripts that it includes, beginning with `firstLine`, counted over all of them. Returns where it
// stopped and why, or "" at the end.
std::string playScript(const std::string& file, const Stage& stage, std::size_t firstLine = 0);
// Plays one line, such as "tap //btn_start". Returns what went wrong, or "".
std::string playLine(Driver& driver, const std::string& line, const Stage& stage = {});

}  // namespace engine
