#pragma once
#include "Utils/StringUtil.h"
#include "engine/draw/Sprite.h"

// Shows "STEP 3" on a row or button of a step-up gacha. There are only pictures for ten steps. For a later step, the
// picture of the layout stays.
inline void showStepNumber(engine::Sprite* label, int step) {
    constexpr int lastDrawn = 10;
    if (step >= 1 && step <= lastDrawn) label->setPicture("shop_step_" + PWUtils::StringUtil::padded(step, 2) + ".png");
}
