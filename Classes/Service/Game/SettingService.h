#pragma once
#include "engine/base/Ref.h"
#include <string>

class SettingService : public engine::Ref {
public:
    // With Quality::HighForDice, the frame rate is higher while the dice roll.
    static void applyFrameRate(bool isDiceRolling = false);
    static void switchQuality();         // between Quality::Low and High; has no effect on HighForDice
    static void setAutoDice(bool isOn);  // the board's dice are thrown without a tap
    static void setAutoBattleDice(bool isOn);
    static bool switchAutoStop();  // whether the slots' reels stop without a tap; returns the new setting

    // The name of the data that was uploaded for the support team.
    void setCSDataId(const std::string& id) { _csDataId = id; }  // for the next mail
    void clearCSDataId() { _csDataId.clear(); }

    std::string getInquiryMailTitle() const;
    std::string getInquiryMailBody();  // with the id of the save that was uploaded for the support team

private:
    std::string _csDataId;
};
