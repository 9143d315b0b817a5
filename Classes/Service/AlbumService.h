#pragma once
#include "engine/base/Ref.h"

// What the player has collected.
class AlbumService : public engine::Ref {
public:
    void deleteUnusedCaptureFile() {}
};
