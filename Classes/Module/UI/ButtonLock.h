#pragma once
#include "Module/UI/ButtonWick.h"

// Unlocks a button that can be used now, and locks it otherwise.
inline void setUnlocked(ButtonWick* button, bool isUsable) { isUsable ? button->unlock() : button->lock(); }
