#pragma once
#include <functional>
#include <string>

class SceneWick;

// Uploads a copy of the player's data. Calls `uploadEnded` in any case, and after a success `openMail` with the id of
// the copy, to open a mail to the support team.
void sendDataToSupport(SceneWick* scene, std::function<void(const std::string& dataId)> openMail,
                       std::function<void()> uploadEnded = {});

// If the support team has listed this player, whose data needs repair, asks whether to send the data. Returns true if
// it asks: then the game must not start. `done`: the player has refused, or the upload has ended.
bool showDataRecoveryPopup(SceneWick* scene, std::function<void()> done);

// For damaged data without a backup. The popup cannot be closed.
void showDataLossPopup(SceneWick* scene);
