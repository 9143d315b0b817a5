#pragma once
#include <optional>
#include <string>

namespace server {

// Answers a request for a resource pack, a set of files that the game downloads. Returns nullopt for a file that
// belongs to no pack.
// - `path` is a pack's list of files, such as "csb/dice.manifest", or one of the files, such as
//   "7/csb/dice/dice_1.png".
// - `assets` is the folder of the game's assets. Its file packs.txt says which files belong to which pack.
// - `address` is the beginning of the URL, up to `path`.
// - `version` is the packs' present version, such as "7".
std::optional<std::string> answerPack(const std::string& path, const std::string& assets, const std::string& address,
                                      const std::string& version);

}  // namespace server
