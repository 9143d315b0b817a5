#pragma once
#include "engine/base/Ref.h"

// The stories that the player may read again.
class StoryListService : public engine::Ref {};
