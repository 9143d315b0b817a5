#pragma once
#include "server/Cipher.h"
#include "server/Players.h"
#include <ctime>

namespace server {

// Answers the game's requests about players: their coins, gifts and moves between devices. A request is either carried
// out completely or refused. Returns nullopt for an unknown path.
std::optional<std::string> answerGame(const std::string& path, const Fields& fields, const Cipher& cipher,
                                      const Players& players, std::time_t now);

}  // namespace server
