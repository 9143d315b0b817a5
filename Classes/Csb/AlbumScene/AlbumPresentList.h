#pragma once
#include "Csb/AlbumScene/AlbumListBase.h"
#include "Service/Album/AlbumService.h"

// The presents that one character can give; those that the player has not received are grey. Below them, each page has
// an ad.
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
