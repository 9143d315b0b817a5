#pragma once
#include <functional>
#include <string>

class SceneWick;

// Uploads a copy of the player's data for the support team, and then lets `openMail` tell them its id. `answered` is
// called first, however the upload has ended.
void sendDataToSupport(SceneWick* scene, std::function<void(const std::string& dataId)> openMail,
                       std::function<void()> answered = {});

// When a player's data has to be repaired, the support team lists the player, and the game asks for the data at its
// next start. Returns true when it asks; the start-up then ends there, and `done` is called when there is nothing left
// to wait for.
bool showDataRecoveryPopup(SceneWick* scene, std::function<void()> done);

// For a player whose data is damaged and has no backup: shows the player's ID, and offers to send the data to the
// support team. The popup stays.
void showDataLossPopup(SceneWick* scene);
