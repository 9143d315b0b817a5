#pragma once
#include <functional>
#include <string>

class SceneWick;

// Uploads a copy of the player's data for the support team. Then `openMail` has to open a mail to that team, with the
// id of the copy. `uploadEnded` is called before, also when the upload has failed.
void sendDataToSupport(SceneWick* scene, std::function<void(const std::string& dataId)> openMail,
                       std::function<void()> uploadEnded = {});

// The support team can list players whose data it has to repair. Asks such a player whether to send the data, and
// returns true: the game must not start then. `done` is called when the player has refused, or the upload has ended.
bool showDataRecoveryPopup(SceneWick* scene, std::function<void()> done);

// For a player whose data is damaged and has no backup. Shows their id, and offers to send the data to the support
// team. The player cannot close the popup, since the game cannot start.
void showDataLossPopup(SceneWick* scene);
