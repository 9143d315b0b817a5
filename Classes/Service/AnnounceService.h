#pragma once
#include "engine/base/Ref.h"

// News for the player.
class AnnounceService : public engine::Ref {};
