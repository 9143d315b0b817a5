#pragma once
#include "Module/UI/BaseCsb.h"

// The album's first screen. It lists all characters, with three cards in each row.
class CSAlbumScene01 : public BaseCsb {
public:
    CSAlbumScene01() : BaseCsb("album_scene_01.csb") {}
    bool init() override;

    std::function<void()> onTapBackBtn;
    std::function<void(int storyChara)> onSelectChara;

private:
    engine::Node* makeRow(int firstChara, float width);  // makes a row of three characters, beginning with this one
};
