#pragma once
#include "DataModel/Story/StoryCharaSeqDTO.h"
#include "Module/UI/BaseCsb.h"
#include "Service/Album/AlbumService.h"

// A costume in which a character appears in the stories ("real clothes"). Grey until the player has seen its story. A
// placeholder is blank and ignores taps.
class CSAlbumRealClothes : public BaseCsb {
public:
    CSAlbumRealClothes(int storyChara, const AlbumRealClothesInfo& costume)
        : BaseCsb("album_001_clothes_real_list.csb"), _charaId(storyChara), _costume(costume) {}
    bool init() override;

    std::function<void()> onSelect;

private:
    void addPicture(const StoryCharaSeqDTO& chara);

    int _charaId;
    AlbumRealClothesInfo _costume;
};
