#pragma once
#include <string>
#include <vector>

namespace engine {

// Starts the program that stands in for the game's servers on this machine, and routes all "localhost" requests to it.
// The program prints its port on its first line and exits when its input closes, so it never outlives this process.
bool startLocalServer(const std::string& program, std::vector<std::string> arguments);
// Turns a "localhost" URL into one that a browser can open: with the server's real port, and without TLS.
std::string addressForBrowser(const std::string& url);
void stopLocalServer();  // waits until the server has exited

}  // namespace engine
