#pragma once
#include <optional>
#include <string>

namespace server {

// Answers a request for a resource pack, a set of files that the game downloads; nullopt: the file belongs to no pack.
// - `path` is a pack's list of files, such as "csb/dice.manifest", or a file, such as "7/csb/dice/dice_1.png".
// - `assets` is the folder of the game's assets. Its packs.txt says which files belong to which pack.
// - `address` is the URL up to `path`.
// - `version` is the packs' present version, such as "7".
std::optional<std::string> answerPack(const std::string& path, const std::string& assets, const std::string& address,
                                      const std::string& version);

}  // namespace server
