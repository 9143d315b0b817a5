#pragma once
#include <string>

namespace engine {

// Creates a folder with a new name in $TMPDIR. If that fails, prints the reason and ends the process.
std::string makeTemporaryFolder();

}  // namespace engine
