#pragma once
#include "DataModel/Party/CharaType.h"
#include "Module/UI/BaseCsb.h"

// The header of a character's album pages: the name, and for the party also the level and its rewards.
class CSAlbumHeader : public BaseCsb {
public:
    // For the photo page that all sub characters share.
    static constexpr int allSubCharas = 0;

    CSAlbumHeader(int storyChara, engine::Node* layoutNode)
        : BaseCsb("album_header.csb", layoutNode), _chara(storyChara) {}
    bool init() override;

private:
    void showPartyMember(CharaType chara);
    void addRewardButton(CharaType chara);
    void showOnlyName();

    int _chara;
};
