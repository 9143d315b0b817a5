#pragma once
#include "engine/base/Ref.h"

// The rankings of events.
class RankAPIService : public engine::Ref {};
