#pragma once
#include "engine/base/Ref.h"

// Which roads and squares the party has before it.
class SugorokuMapService : public engine::Ref {};
