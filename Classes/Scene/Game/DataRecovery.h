#pragma once

class SceneWick;

// When a player's data has to be repaired, the support team lists the player, and the game asks for the data at its
// next start. Returns true when it asks; the start-up then ends there.
bool showDataRecoveryPopup(SceneWick* scene);
