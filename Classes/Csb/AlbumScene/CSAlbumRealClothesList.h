#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Album/AlbumService.h"

// The list of a character's costumes for the stories ("real clothes"), with two costumes in each row. The list is in a
// window that slides in beside the character.
class CSAlbumRealClothesList : public BaseCsb {
public:
    CSAlbumRealClothesList(int storyChara, engine::Node* layoutNode)
        : BaseCsb("album_001_clothes_real.csb", layoutNode), _chara(storyChara) {}
    bool init() override;
    void show();  // opens the window with the list

    std::function<void()> onTapClose;                                  // called when the list begins to close
    std::function<void(const AlbumRealClothesInfo&)> onSelectClothes;  // also called for a locked costume

private:
    engine::Node* makeRow(int row);      // makes a row with two costumes
    void shrinkWindowToRows(int count);  // reduces the height of the window if `count` rows do not fill it
    void close();

    int _chara;
    std::vector<AlbumRealClothesInfo> _costumes;
};
