#pragma once
#include "engine/base/Ref.h"

// Dice, tickets and the other things that the player carries.
class ItemService : public engine::Ref {};
