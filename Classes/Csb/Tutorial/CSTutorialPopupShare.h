#pragma once
#include "Csb/Common/Album/CSPopupShare.h"
#include "Service/Story/TutorialService.h"

// Shares the picture of a new player's first friend. Who saves it is led into the album.
class CSTutorialPopupShare : public CSPopupShare {
public:
    CSTutorialPopupShare(Type type, std::string imagePath, int charaId);

protected:
    void saveToAlbum() override;

private:
    engine::RefPtr<TutorialService> _tutorial;
};
