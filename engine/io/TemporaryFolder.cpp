#include "engine/io/TemporaryFolder.h"
#include <cstdio>
#include <cstdlib>

namespace engine {

std::string makeTemporaryFolder() {
    const char* place = std::getenv("TMPDIR");
    std::string folder = std::string(place && *place ? place : "/tmp") + "/game-XXXXXX";
    if (mkdtemp(folder.data())) return folder;
    std::perror(("Cannot create " + folder + "; TMPDIR can name another place").c_str());
    std::_Exit(1);
}

}  // namespace engine
