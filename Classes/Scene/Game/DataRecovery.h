#pragma once

class SceneWick;

// When a player's data has to be repaired, the support team lists the player, and the game asks for the data at its
// next start. True: it asks, and the start ends there.
bool showDataRecoveryPopup(SceneWick* scene);
