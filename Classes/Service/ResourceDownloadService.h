#pragma once
#include "engine/base/Ref.h"
#include "engine/io/Files.h"

// The resource packs, which are kept up to date from the server.
class ResourceDownloadService : public engine::Ref {
public:
    static std::string getUnzippedStoragePath() { return engine::writablePath() + "resources_v3/"; }
};
