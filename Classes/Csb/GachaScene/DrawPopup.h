#pragma once
#include "Csb/Common/CSPopupCoinUse.h"
#include "Service/GachaService.h"

// Asks the player to pay for a draw, in front of the scene that `asker` stands in. When it is paid for,
// "EVENT_CUSTOM_START_GACHA_EFFECT" with the gacha tells the scene to play it out. Nothing happens when the gacha has
// no such draw for the player now.
void askForDraw(engine::Node* asker, const GachaBaseEntity& gacha, GachaDraw::Kind kind, int z = engine::topmost);
