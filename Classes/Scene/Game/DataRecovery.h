#pragma once
#include <functional>
#include <string>

class SceneWick;

// Uploads a copy of the player's data for the support team, then calls `openMail`, which should write them the copy's
// id. `answered` is called before, even when the upload has failed.
void sendDataToSupport(SceneWick* scene, std::function<void(const std::string& dataId)> openMail,
                       std::function<void()> answered = {});

// If the support team has listed this player because their data has to be repaired, asks whether to send it, and
// returns true. The game must not start then. `done` is called when the player has refused, or the upload has ended.
bool showDataRecoveryPopup(SceneWick* scene, std::function<void()> done);

// For a player whose data is damaged and has no backup: shows their ID, and offers to send the data to the support
// team. The popup cannot be closed.
void showDataLossPopup(SceneWick* scene);
