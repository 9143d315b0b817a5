#pragma once
#include <optional>
#include <string>

namespace server {

// Serves the resource packs, which are made from the game's own assets. "packs.txt" among those says which files belong
// to which pack, such as "csb/dice = dice_*.png dice.csb"; no other file is served. Requests look like
// "csb/dice.manifest" and "7/csb/dice/dice_1.png", where 7 is the version and `address` is the URL before it. Returns
// nullopt for anything else.
std::optional<std::string> answerPack(const std::string& path, const std::string& assets, const std::string& address,
                                      const std::string& version);

}  // namespace server
