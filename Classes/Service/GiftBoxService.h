#pragma once
#include "engine/base/Ref.h"

// Gifts that wait to be received.
class GiftBoxService : public engine::Ref {};
