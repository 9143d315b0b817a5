#pragma once
#include "Csb/AlbumScene/AlbumListBase.h"
#include "Service/Album/AlbumService.h"

// The album's list of the presents that one traveller can give. Received ones open a description; the others are grey.
// An ad stands below each page.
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
