#pragma once
#include "engine/base/Ref.h"

// The rules of the board.
class SugorokuService : public engine::Ref {};
