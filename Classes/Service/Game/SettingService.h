#pragma once
#include "engine/base/Ref.h"
#include <string>

// Applies some of the player's settings, and writes the mail to the game's support team.
class SettingService : public engine::Ref {
public:
    // With Quality::HighForDice, the frame rate is higher while the dice roll.
    static void applyQuality(bool isDiceRolling = false);  // sets the frame rate that the player has chosen
    static void switchQuality();               // switches between Quality::Low and High; has no effect on HighForDice
    static void setAutoDice(bool isOn);        // whether the dice on the board are thrown by themselves
    static void setAutoBattleDice(bool isOn);  // whether the dice in battles are thrown by themselves
    static bool switchAutoStop();  // whether the slot machine's reels stop by themselves; returns the new setting

    // The id under which the player's data was uploaded for the support team. Only the next mail will contain it.
    void setCSDataId(const std::string& id) { _csDataId = id; }
    void clearCSDataId() { _csDataId.clear(); }  // the next mail contains no id

    std::string getInquiryMailTitle() const;
    std::string getInquiryMailBody();  // contains the id of uploaded data, if any

private:
    std::string _csDataId;
};
