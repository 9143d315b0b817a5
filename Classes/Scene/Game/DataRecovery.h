#pragma once
#include <functional>
#include <string>

class SceneWick;

// Uploads a copy of the player's data for the support team. Then calls `uploadEnded`, even if the upload has failed.
// After a success, also calls `openMail` with the id of the copy, to open a mail to the support team.
void sendDataToSupport(SceneWick* scene, std::function<void(const std::string& dataId)> openMail,
                       std::function<void()> uploadEnded = {});

// Asks the player whether to send their data to the support team, if that team has listed this player because the data
// needs repair. Returns true if it asks: then the game must not start yet. Calls `done` when the player has refused, or
// the upload has ended.
bool showDataRecoveryPopup(SceneWick* scene, std::function<void()> done);

// Call this when the player's data is damaged and has no backup. Shows the player's id, and offers to send the data to
// the support team. The player cannot close the popup, since the game cannot start.
void showDataLossPopup(SceneWick* scene);
