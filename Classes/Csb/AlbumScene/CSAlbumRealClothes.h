#pragma once
#include "DataModel/Story/StoryCharaSeqDTO.h"
#include "Module/UI/BaseCsb.h"
#include "Service/Album/AlbumService.h"

// A costume as a card. That of a story which the player has not seen yet is grey; a placeholder is blank, and deaf.
class CSAlbumRealClothes : public BaseCsb {
public:
    CSAlbumRealClothes(int storyChara, const AlbumRealClothesInfo& costume)
        : BaseCsb("album_001_clothes_real_list.csb"), _chara(storyChara), _costume(costume) {}
    bool init() override;

    std::function<void()> onSelect;

private:
    void addPicture(const StoryCharaSeqDTO& chara);

    int _chara;
    AlbumRealClothesInfo _costume;
};
