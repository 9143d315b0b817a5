#pragma once
#include "DataModel/Party/CharaDTO.h"
#include "Module/UI/BaseCsb.h"

// Heads the pages about somebody: for a traveller her name, level and rewards, for the others the name alone.
// Characters are numbered as in stories.
class CSAlbumHeader : public BaseCsb {
public:
    static constexpr int allSubCharas = 0;  // who share one page of photos

    CSAlbumHeader(int storyChara, engine::Node* drawn) : BaseCsb("album_header.csb", drawn), _chara(storyChara) {}
    bool init() override;

private:
    void showTraveller(CharaType chara);
    void showNameAlone();

    int _chara;
};
