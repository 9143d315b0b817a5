#pragma once
#include <string>
#include <vector>

namespace engine {

// Starts a program that takes the place of the game's servers, and sends all requests for "localhost" to it. The
// program has to print its port first, and to exit when its input is closed: so it ends together with the game.
bool startLocalServer(const std::string& program, std::vector<std::string> arguments);
// Returns the address at which a browser finds a page of that server. It has the server's real port, and is not
// encrypted. Other addresses stay as they are.
std::string addressForBrowser(const std::string& url);
void stopLocalServer();  // waits until the server has exited

}  // namespace engine
