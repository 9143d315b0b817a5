#pragma once
#include "engine/platform/Driver.h"
#include <cstdint>
#include <functional>
#include <string>

namespace engine {

// What a script needs to know about the run in which it is played.
struct Stage {
    std::string data = "";        // the folder for the texts that the command "note" stores
    std::string serverData = "";  // the local server's folder, in which control.txt can make requests fail
    std::uint32_t seed = 0;       // the random seed for the command "roam", which plays at random
    // Ends the game, starts it again on the device with this number, and continues the script there at `line`.
    std::function<void(std::size_t line, int device)> restart = {};
    int device = 1;  // the number of the present device
};

// Each line of a script is a command; tests/scripts/README.md lists them. When a script has restarted the game, it is
// continued at `firstLine`, the `line` that was passed to Stage::restart(). Returns where the script has failed and
// why, or "".
std::string playScript(const std::string& file, const Stage& stage, std::size_t firstLine = 0);
// Plays a line such as "tap //btn_start". Returns what went wrong, or "".
std::string playLine(Driver& driver, const std::string& line, const Stage& stage = {});

}  // namespace engine
