#pragma once
#include "engine/base/Ref.h"

// What the slot machine's reels show.
class SlotLotteryService : public engine::Ref {};
