#pragma once
#include <optional>
#include <string>

namespace server {

// Answers a request for a resource pack, a set of files that the game downloads. "csb/dice.manifest" is the list of the
// files in the pack "csb/dice", and "7/csb/dice/dice_1.png" is a file in version 7 of it. The files are the game's
// assets: "packs.txt" there says which files belong to which pack, such as "csb/dice = dice_*.png dice.csb". `address`
// is the URL before the path. Returns nullopt for a file that belongs to no pack.
std::optional<std::string> answerPack(const std::string& path, const std::string& assets, const std::string& address,
                                      const std::string& version);

}  // namespace server
