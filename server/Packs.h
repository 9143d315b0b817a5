#pragma once
#include <optional>
#include <string>

namespace server {

// The resource packs, which are made of the game's own assets. "packs.txt" among them tells which files belong to which
// pack, such as "csb/dice = dice_*.png dice.csb"; nothing else is given out. Asked for are "csb/dice.manifest" and
// "7/csb/dice/dice_1.png", where 7 is the version and `address` is what stands before. Nothing when there is no such
// thing.
std::optional<std::string> answerPack(const std::string& path, const std::string& assets, const std::string& address,
                                      const std::string& version);

}  // namespace server
