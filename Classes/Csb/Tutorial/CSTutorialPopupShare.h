#pragma once
#include "Csb/Common/Album/CSPopupShare.h"
#include "Service/Story/TutorialService.h"

// No screen opens it at present. The player shares a picture of the first visitor, and the guide explains the album.
class CSTutorialPopupShare : public CSPopupShare {
public:
    // `charaId`: whose album the player opens afterwards.
    CSTutorialPopupShare(Type type, std::string imagePath, int charaId);

protected:
    void saveToAlbum() override;

private:
    engine::RefPtr<TutorialService> _tutorial;
};
