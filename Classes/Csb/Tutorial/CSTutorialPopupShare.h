#pragma once
#include "Csb/Common/Album/CSPopupShare.h"
#include "Service/Story/TutorialService.h"

// The game no longer opens this popup. In an older version of the tutorial, the player shared a picture of the first
// visitor here. After the player had saved the picture, the guide explained the album.
class CSTutorialPopupShare : public CSPopupShare {
public:
    // `charaId`: whose album the player opens afterwards.
    CSTutorialPopupShare(Type type, std::string imagePath, int charaId);

protected:
    void saveToAlbum() override;

private:
    engine::RefPtr<TutorialService> _tutorial;
};
