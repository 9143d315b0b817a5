#pragma once
#include <string>
#include <vector>

namespace engine {

// Starts a program that takes the place of the game's servers, and sends it all requests for "localhost". It has to
// print its port first, and to exit when its input is closed: the game has ended then. False if it does not start.
bool startLocalServer(const std::string& program, std::vector<std::string> arguments);
// For a page on "localhost", a browser needs a URL with the server's real port and plain HTTP, unlike the game itself.
// Other URLs stay as they are.
std::string addressForBrowser(const std::string& url);
void stopLocalServer();  // waits until it has exited

}  // namespace engine
