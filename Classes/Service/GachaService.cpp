#include "Service/GachaService.h"

void GachaService::earnCoinBonusIfPossible(int) {}
