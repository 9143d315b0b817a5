#pragma once
#include <string>
#include <vector>

namespace engine {

// Starts a program that takes the place of the game's servers, and from now on sends all requests for "localhost" to
// it. The program has to print its port first. It has to exit when its input is closed, since that is how it learns
// that the game has ended. Returns false when the program does not start.
bool startLocalServer(const std::string& program, std::vector<std::string> arguments);
// The URL at which a browser finds a page on "localhost". Returns any other URL unchanged.
std::string addressForBrowser(const std::string& url);
void stopLocalServer();  // waits until the server has exited

}  // namespace engine
