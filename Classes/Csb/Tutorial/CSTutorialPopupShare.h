#pragma once
#include "Csb/Common/Album/CSPopupShare.h"
#include "Service/Story/TutorialService.h"

// The popup for sharing a picture of the first visitor, in an older tutorial: after the picture is saved, the guide
// leads the player into the album. The current tutorial does not use it.
class CSTutorialPopupShare : public CSPopupShare {
public:
    CSTutorialPopupShare(Type type, std::string imagePath, int charaId);

protected:
    void saveToAlbum() override;

private:
    engine::RefPtr<TutorialService> _tutorial;
};
