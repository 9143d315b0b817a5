#pragma once
#include "engine/base/Ref.h"
#include <string>

// Applies some of the player's settings, and writes the mail to the game's support team.
class SettingService : public engine::Ref {
public:
    // With Quality::HighForDice, the frame rate is higher while the dice roll.
    static void applyQuality(bool isDiceRolling = false);  // sets the frame rate that the player has chosen
    static void switchQuality();               // switches between Quality::Low and High; has no effect on HighForDice
    static void setAutoDice(bool isOn);        // stores whether the board's dice are thrown without a tap
    static void setAutoBattleDice(bool isOn);  // stores whether the dice in battles are thrown without a tap
    // Switches whether the slot machine's reels stop without a tap. Returns the new setting.
    static bool switchAutoStop();

    // The id under which the player's data was uploaded for the support team. Only the next mail will contain it.
    void setCSDataId(const std::string& id) { _csDataId = id; }
    void clearCSDataId() { _csDataId.clear(); }  // the next mail contains no id

    std::string getInquiryMailTitle() const;
    std::string getInquiryMailBody();  // contains the id of the uploaded data, if there is one

private:
    std::string _csDataId;
};
