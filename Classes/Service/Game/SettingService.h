#pragma once
#include "engine/base/Ref.h"
#include <string>

// Carries out the player's choice of quality, and writes the mail that goes to the game's support.
class SettingService : public engine::Ref {
public:
    // As many pictures a second as the player's quality asks for. One of them spares the device but for rolling dice.
    static void applyQuality(bool isDiceRolling = false);

    // Under which the player's data was uploaded for the support; good for one mail.
    void setCSDataId(const std::string& id) { _csDataId = id; }
    void clearCSDataId() { _csDataId.clear(); }

    std::string getInquiryMailTitle() const;
    std::string getInquiryMailBody();

private:
    std::string _csDataId;
};
