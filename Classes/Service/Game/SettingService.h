#pragma once
#include "engine/base/Ref.h"
#include <string>

// Applies some of the player's settings, and writes the mail to the game's support team.
class SettingService : public engine::Ref {
public:
    // Sets the frame rate that the player has chosen. With Quality::HighForDice, it is higher while the dice roll.
    static void applyFrameRate(bool isDiceRolling = false);
    static void switchQuality();               // switches between Quality::Low and High; has no effect on HighForDice
    static void setAutoDice(bool isOn);        // stores whether the board's dice are thrown without a tap
    static void setAutoBattleDice(bool isOn);  // stores whether the dice in battles are thrown without a tap
    static bool switchAutoStop();  // switches whether the slots' reels stop without a tap; returns the new setting

    // `id`: the name under which the player's data was uploaded for the support team.
    void setCSDataId(const std::string& id) { _csDataId = id; }  // stores the id for the next mail
    void clearCSDataId() { _csDataId.clear(); }                  // the next mail contains no id

    std::string getInquiryMailTitle() const;  // returns the subject of a mail to the support team
    std::string getInquiryMailBody();         // returns the text of the mail, with the id of the uploaded data

private:
    std::string _csDataId;
};
