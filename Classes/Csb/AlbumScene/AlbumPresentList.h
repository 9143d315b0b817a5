#pragma once
#include "Csb/AlbumScene/AlbumListBase.h"
#include "Service/Album/AlbumService.h"

// What a traveller gives to a player whom she likes. Those that were received tell more about themselves; the others
// are grey. An ad stands below each page.
class AlbumPresentList : public AlbumListBase {
public:
    AlbumPresentList(CharaType chara, engine::Node* screen) : AlbumListBase(screen), _chara(chara) {}
    bool init() override;

protected:
    engine::Node* createPage(TableViewWick* grid) override;

private:
    void show(const AlbumPresentInfo& present);

    CharaType _chara;
};
