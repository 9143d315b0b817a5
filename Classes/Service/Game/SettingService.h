#pragma once
#include "engine/base/Ref.h"
#include <string>

// Carries out the player's choice of quality, and writes the mail that goes to the game's support.
class SettingService : public engine::Ref {
public:
    // Sets the frame rate for the player's quality setting. One setting uses the full rate only while the dice roll.
    static void applyQuality(bool isDiceRolling = false);
    // Changes between the low quality, for slow devices, and the usual one. It leaves the third alone.
    static void switchQuality();
    // Automatic play.
    static void setAutoDice(bool isOn);
    static void setAutoBattleDice(bool isOn);
    static bool switchAutoStop();  // of the slot machine's reels; returns the new setting

    // The id under which the player's data was uploaded for the support team; used for one mail.
    void setCSDataId(const std::string& id) { _csDataId = id; }
    void clearCSDataId() { _csDataId.clear(); }

    std::string getInquiryMailTitle() const;
    std::string getInquiryMailBody();

private:
    std::string _csDataId;
};
