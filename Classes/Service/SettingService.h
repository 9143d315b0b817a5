#pragma once
#include "engine/base/Ref.h"
#include <string>

// Writes the mail that a player sends to the game's support.
class SettingService : public engine::Ref {
public:
    // Under which the player's data was uploaded for the support; good for one mail.
    void setCSDataId(const std::string& id) { _uploadId = id; }
    void clearCSDataId() { _uploadId.clear(); }

    std::string getInquiryMailTitle() const;
    std::string getInquiryMailBody();

private:
    std::string _uploadId;
};
