#pragma once
#include <string>

namespace engine {

// Makes a folder with a name of its own in $TMPDIR. When there can be none, it tells stderr why, and the process ends.
std::string makeTemporaryFolder();

}  // namespace engine
