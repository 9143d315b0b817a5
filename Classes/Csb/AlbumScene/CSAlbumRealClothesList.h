#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Album/AlbumService.h"

// A character's costumes for the stories ("real clothes"), in a window that slides in beside the character.
class CSAlbumRealClothesList : public BaseCsb {
public:
    CSAlbumRealClothesList(int storyChara, engine::Node* layoutNode)
        : BaseCsb("album_001_clothes_real.csb", layoutNode), _chara(storyChara) {}
    bool init() override;
    void show();

    std::function<void()> onTapClose;                                  // when the list begins to close
    std::function<void(const AlbumRealClothesInfo&)> onSelectClothes;  // also for a locked costume

private:
    engine::Node* makeRow(int row);
    void shrinkWindowToRows(int count);
    void close();

    int _chara;
    std::vector<AlbumRealClothesInfo> _costumes;
};
