#pragma once
#include "Csb/Common/Album/CSPopupShare.h"
#include "Service/Story/TutorialService.h"

// The tutorial's popup for sharing a picture of the first visitor. Saving the picture leads into the album.
// Today's tutorial does not open it.
class CSTutorialPopupShare : public CSPopupShare {
public:
    CSTutorialPopupShare(Type type, std::string imagePath, int charaId);

protected:
    void saveToAlbum() override;

private:
    engine::RefPtr<TutorialService> _tutorial;
};
