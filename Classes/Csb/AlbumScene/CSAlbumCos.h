#pragma once
#include "Element/Sugoroku/SGChara.h"

struct ClothesEntity;

// The album's page of a character's clothes. A tap on clothes changes what the character wears. Two buttons take a
// picture: of this page, or with the AR camera.
class CSAlbumCos : public BaseCsb {
public:
    explicit CSAlbumCos(CharaType chara) : BaseCsb("album_cos.csb"), _chara(chara) {}
    bool init() override;

    std::function<void()> onTapARCameraBtn;

private:
    void addFigure();
    void addDescription();                               // adds the text about the clothes
    void addWardrobe();                                  // adds the row of clothes
    void showDescription(const ClothesEntity& clothes);  // writes the text about these clothes
    void changeClothes(const ClothesEntity& clothes);
    void sharePicture();  // takes a picture of this page, which the player can share
    void openARCamera();  // opens the AR camera with this character in the picture

    CharaType _chara;
    SGChara* _figure = nullptr;
};
