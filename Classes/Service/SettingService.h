#pragma once
#include "engine/base/Ref.h"

// What the player has set.
class SettingService : public engine::Ref {};
