#pragma once
#include "engine/platform/Driver.h"
#include <cstdint>
#include <functional>
#include <string>

namespace engine {

// What a script's commands need besides the screen.
struct Stage {
    std::string data = "", serverData = "";  // folders: for notes, and of the servers' control file
    std::uint32_t seed = 0;                  // of the random player
    // Kills the game and starts it on that device. The script goes on there at that line.
    std::function<void(std::size_t line, int device)> restart = {};
    int device = 1;
};

// A script plays the game as a person would, one command a line; tests/scripts/README.md tells the commands.
// Plays a file and the scripts that it includes, from the line `first` on, counted over all of them. Returns where it
// stopped and why, or "" at its end.
std::string playScript(const std::string& file, const Stage& stage, std::size_t first = 0);
// Plays one line, such as "tap //btn_start". Returns what went wrong, or "".
std::string playLine(Driver& player, const std::string& line, const Stage& stage = {});

}  // namespace engine
