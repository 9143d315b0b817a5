#pragma once
#include <string>
#include <vector>

namespace engine {

// The program that plays the game's servers on this machine. It says on its first line which port it listens on, and
// ends when its input does: with this process, however that ends. All that the game asks of "localhost" goes there.
bool startLocalServer(const std::string& program, std::vector<std::string> arguments);
void stopLocalServer();  // waits until it is gone

}  // namespace engine
