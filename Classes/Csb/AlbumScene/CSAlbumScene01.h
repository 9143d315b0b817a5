#pragma once
#include "Module/UI/BaseCsb.h"

// The album's first screen, with all characters.
class CSAlbumScene01 : public BaseCsb {
public:
    CSAlbumScene01() : BaseCsb("album_scene_01.csb") {}
    bool init() override;

    std::function<void()> onTapBackBtn;
    std::function<void(int storyChara)> onSelectChara;

private:
    engine::Node* makeRow(int firstChara, float width);
};
