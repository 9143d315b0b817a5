#pragma once
#include "Element/Sugoroku/SGChara.h"

struct ClothesEntity;

// The album's page of a traveller's clothes. She puts on the clothes that are tapped, and can be photographed in them.
class CSAlbumCos : public BaseCsb {
public:
    explicit CSAlbumCos(CharaType chara) : BaseCsb("album_cos.csb"), _chara(chara) {}
    bool init() override;

    std::function<void()> onTapARCameraBtn;

private:
    void describe(const ClothesEntity& clothes);

    CharaType _chara;
    SGChara* _figure = nullptr;
};
