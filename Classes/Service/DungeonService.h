#pragma once
#include "engine/base/Ref.h"

// Dungeons, their bosses and the party's strength in them.
class DungeonService : public engine::Ref {
public:
    bool isInDungeonMap(int) const { return false; }
};
