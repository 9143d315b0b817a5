#pragma once

class SceneWick;

// When a player's data has to be repaired, the support team lists the player, and the game asks for the data at its
// next start. Returns true when it asks; the start-up then ends there.
bool showDataRecoveryPopup(SceneWick* scene);

// For a player whose data is damaged and has no backup: shows the player's ID, and offers to send the data to the
// support team. The popup stays.
void showDataLossPopup(SceneWick* scene);
