#pragma once
#include <string>

namespace engine {

// In $TMPDIR, with a new name. If that fails, prints the reason and ends the process.
std::string makeTemporaryFolder();

}  // namespace engine
