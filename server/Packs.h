#pragma once
#include <optional>
#include <string>

namespace server {

// Answers a request for the list of a resource pack's files, "csb/dice.manifest", or for one of the files,
// "7/csb/dice/dice_1.png", where 7 is the version. The packs are made from the game's own assets: "packs.txt" there
// says which files belong to which pack, such as "csb/dice = dice_*.png dice.csb". `address` is the URL before the
// path. Returns nullopt for a file that belongs to no pack.
std::optional<std::string> answerPack(const std::string& path, const std::string& assets, const std::string& address,
                                      const std::string& version);

}  // namespace server
