#pragma once
#include "Element/Sugoroku/SGChara.h"
#include "Service/Album/AlbumService.h"

// A card of the wardrobe: a traveller in one of her clothes. Clothes that she does not own are grey, with a question
// mark.
class CSClothesPanel : public BaseCsb {
public:
    enum class State { Selected, Unselected, Unacquired };

    CSClothesPanel(CharaType chara, const AlbumClothesInfo& clothes)
        : BaseCsb("CS_clothes.csb"), _chara(chara), _clothes(clothes) {}
    bool init() override;
    void setState(State state);
    void playInAnimation() { playAnimation(look() + "_in"); }
    void playOutAnimation() { playAnimation(look() + "_out"); }
    void setSpEffect(int eventId);  // what the clothes add to the party's strength in a dungeon

private:
    std::string look() const;

    State _state = State::Unacquired;
    CharaType _chara;
    AlbumClothesInfo _clothes;
};
