#pragma once
#include <string>
#include <vector>

namespace engine {

// Starts the program that stands in for the game's servers on this machine, and routes all "localhost" requests to it.
// The program prints its port on its first line and exits when its input closes, so it never outlives this process.
bool startLocalServer(const std::string& program, std::vector<std::string> arguments);
// The address at which a browser finds a page of "localhost": it knows neither the server's port nor its certificate.
std::string addressForBrowser(const std::string& url);
void stopLocalServer();  // waits until the server has exited

}  // namespace engine
