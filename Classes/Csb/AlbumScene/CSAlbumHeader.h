#pragma once
#include "DataModel/Party/CharaType.h"
#include "Module/UI/BaseCsb.h"

// The header of a character's album pages: for a traveller her name, level and rewards, for others only the name. It
// takes story character ids.
class CSAlbumHeader : public BaseCsb {
public:
    static constexpr int allSubCharas = 0;  // the id of the photo page that all sub characters share

    CSAlbumHeader(int storyChara, engine::Node* drawn) : BaseCsb("album_header.csb", drawn), _chara(storyChara) {}
    bool init() override;

private:
    void showTraveller(CharaType chara);
    void showNameAlone();

    int _chara;
};
