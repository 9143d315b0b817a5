#pragma once
#include "Module/UI/BasePopup.h"

// The costumes in which the album can show somebody. Those of stories that the player has not seen yet are grey, and
// tell how to get them.
class CSAlbumRealClothesList : public BaseCsb {
public:
    CSAlbumRealClothesList(int storyChara, engine::Node* drawn)
        : BaseCsb("album_001_clothes_real.csb", drawn), _chara(storyChara) {}
    bool init() override;
    void show() { playAnimation("in"); }

    std::function<void()> onTapClose;
    std::function<void(int clothesId)> onSelectClothes;

private:
    int _chara;
};

// How to get a costume, said in a balloon.
class CSPopupRealClothesLock : public BasePopup {
public:
    explicit CSPopupRealClothesLock(std::string hint)
        : BasePopup("album_001_chara_popup.csb"), _hint(std::move(hint)) {}
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    std::string _hint;
};
