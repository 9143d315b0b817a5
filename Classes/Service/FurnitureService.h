#pragma once
#include "engine/base/Ref.h"

// The furniture that the player owns and has placed.
class FurnitureService : public engine::Ref {};
