#pragma once
#include "engine/base/Ref.h"

// What is for sale.
class ShopService : public engine::Ref {};
