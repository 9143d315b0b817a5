#pragma once
#include <functional>

class SceneWick;

// When a player's data has to be repaired, the support team lists the player, and the game asks for the data at its
// next start. Returns true when it asks; the start-up then ends there, and `done` is called when there is nothing left to
// wait for.
bool showDataRecoveryPopup(SceneWick* scene, std::function<void()> done);
