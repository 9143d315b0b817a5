#pragma once
#include "engine/base/Ref.h"

// The slots of the AR camera.
class ARService : public engine::Ref {};
