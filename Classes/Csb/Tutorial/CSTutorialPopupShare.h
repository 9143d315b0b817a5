#pragma once
#include "Csb/Common/Album/CSPopupShare.h"
#include "Service/Story/TutorialService.h"

// The popup for sharing a picture of the first visitor, as an older version of the tutorial used it: when the player
// has saved the picture, the guide explains the album. The current tutorial does not use this popup.
class CSTutorialPopupShare : public CSPopupShare {
public:
    // `charaId`: whose album the player opens afterwards.
    CSTutorialPopupShare(Type type, std::string imagePath, int charaId);

protected:
    void saveToAlbum() override;

private:
    engine::RefPtr<TutorialService> _tutorial;
};
