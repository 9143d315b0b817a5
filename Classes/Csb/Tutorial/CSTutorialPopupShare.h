#pragma once
#include "Csb/Common/Album/CSPopupShare.h"
#include "Service/Story/TutorialService.h"

// The player shares a picture of the first visitor, and the guide explains the album. No screen opens this popup at
// present.
class CSTutorialPopupShare : public CSPopupShare {
public:
    // `charaId`: whose album the player opens afterwards.
    CSTutorialPopupShare(Type type, std::string imagePath, int charaId);

protected:
    void saveToAlbum() override;

private:
    engine::RefPtr<TutorialService> _tutorial;
};
