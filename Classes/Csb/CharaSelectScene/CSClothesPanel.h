#pragma once
#include "Element/Sugoroku/SGChara.h"
#include "Service/Album/AlbumService.h"

// A card of the wardrobe: a character in some clothes. Clothes that the player does not own are grey, with a question
// mark.
class CSClothesPanel : public BaseCsb {
public:
    enum class State { Selected, Unselected, Unacquired };

    CSClothesPanel(CharaType chara, const AlbumClothesInfo& clothes)
        : BaseCsb("CS_clothes.csb"), _chara(chara), _clothes(clothes) {}
    bool init() override;
    void setState(State state);  // shows whether the clothes are worn, owned or missing
    void playInAnimation() { playAnimation(getStateAnimation() + "_in"); }    // makes the card appear
    void playOutAnimation() { playAnimation(getStateAnimation() + "_out"); }  // makes the card disappear
    void setSpEffect(int eventId);  // shows the bonus that the clothes give in the event's dungeon

private:
    std::string getStateAnimation() const;  // returns how the names of the state's animations begin
    void showAsUnacquired();                // makes the clothes grey, and adds a question mark

    State _state = State::Unacquired;
    CharaType _chara;
    AlbumClothesInfo _clothes;
};
