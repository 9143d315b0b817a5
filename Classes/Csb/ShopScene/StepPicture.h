#pragma once
#include "Utils/StringUtil.h"
#include "engine/draw/Sprite.h"

inline void showStepNumber(engine::Sprite* label, int step) {
    constexpr int lastDrawn = 10;
    if (step >= 1 && step <= lastDrawn) label->setPicture("shop_step_" + PWUtils::StringUtil::padded(step, 2) + ".png");
}
