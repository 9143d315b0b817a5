#pragma once
#include "Csb/AlbumScene/AlbumListBase.h"
#include "Service/Album/AlbumService.h"

// The album's list of the presents that one character can give. A tap on a present that the player has received opens
// its description; the others are grey. Below the presents of each page there is an ad.
class AlbumPresentList : public AlbumListBase {
public:
    AlbumPresentList(CharaType chara, engine::Node* screen) : AlbumListBase(screen), _chara(chara) {}
    bool init() override;

protected:
    engine::Node* createPage(TableViewWick* grid) override;

private:
    void openDescription(const AlbumPresentInfo& present);

    CharaType _chara;
};
