#pragma once
#include "engine/base/Ref.h"

// Battles that are fought with dice.
class DiceBattleService : public engine::Ref {};
