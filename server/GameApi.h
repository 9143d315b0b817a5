#pragma once
#include "server/Cipher.h"
#include "server/Players.h"

namespace server {

// Keeps the players' coins, gifts and moves between devices. What the game asks for is done whole or refused. Nothing
// when there is no such path.
std::optional<std::string> answerGame(const std::string& path, const Fields& fields, const Cipher& cipher,
                                      const Players& players);

}  // namespace server
