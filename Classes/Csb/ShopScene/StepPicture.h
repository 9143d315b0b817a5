#pragma once
#include "Utils/StringUtil.h"
#include "engine/draw/Sprite.h"

// "STEP 3", for example. There are pictures for ten steps; for later steps, the label keeps the layout's picture.
inline void showStepNumber(engine::Sprite* label, int step) {
    constexpr int lastDrawn = 10;
    if (step >= 1 && step <= lastDrawn) label->setPicture("shop_step_" + PWUtils::StringUtil::padded(step, 2) + ".png");
}
