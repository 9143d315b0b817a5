#pragma once
#include "Element/Sugoroku/SGChara.h"

struct ClothesEntity;

// A character's clothes. A tap changes what the character wears.
class CSAlbumCos : public BaseCsb {
public:
    explicit CSAlbumCos(CharaType chara) : BaseCsb("album_cos.csb"), _chara(chara) {}
    bool init() override;

    std::function<void()> onTapARCameraBtn;

private:
    void addFigure();
    void addDescription();
    void addWardrobe();
    void showDescription(const ClothesEntity& clothes);
    void changeClothes(const ClothesEntity& clothes);
    void sharePicture();
    void openARCamera();

    CharaType _chara;
    SGChara* _figure = nullptr;
};
