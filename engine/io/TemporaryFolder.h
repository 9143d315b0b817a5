#pragma once
#include <string>

namespace engine {

// Creates a folder with a unique name in $TMPDIR. If that fails, it prints the reason and ends the process.
std::string makeTemporaryFolder();

}  // namespace engine
