#pragma once
#include "server/Cipher.h"
#include "server/Players.h"
#include <ctime>

namespace server {

// The game's requests about players: coins, gifts and moves between devices. Each is carried out completely or refused.
// nullopt: unknown path.
std::optional<std::string> answerGame(const std::string& path, const Fields& fields, const Cipher& cipher,
                                      const Players& players, std::time_t now);

}  // namespace server
