#pragma once
#include "Utils/StringUtil.h"
#include "engine/draw/Sprite.h"

// "STEP 3" on a step-up gacha's rows and button. There are pictures for ten steps; later ones keep the layout's.
inline void showStepNumber(engine::Sprite* label, int step) {
    constexpr int lastDrawn = 10;
    if (step >= 1 && step <= lastDrawn) label->setPicture("shop_step_" + PWUtils::StringUtil::padded(step, 2) + ".png");
}
