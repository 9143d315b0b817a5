#pragma once
#include "Element/Sugoroku/SGChara.h"
#include "Service/Album/AlbumService.h"

// A character in some clothes, which are grey, with a question mark, if the player does not own them.
class CSClothesPanel : public BaseCsb {
public:
    enum class State { Selected, Unselected, Unacquired };

    CSClothesPanel(CharaType chara, const AlbumClothesInfo& clothes)
        : BaseCsb("CS_clothes.csb"), _chara(chara), _clothes(clothes) {}
    bool init() override;
    void setState(State state);
    void playInAnimation() { playAnimation(getStateAnimation() + "_in"); }
    void playOutAnimation() { playAnimation(getStateAnimation() + "_out"); }
    void setSpEffect(int eventId);  // shows the bonus that these clothes bring in this event's dungeon

private:
    std::string getStateAnimation() const;
    void showAsUnacquired();

    State _state = State::Unacquired;
    CharaType _chara;
    AlbumClothesInfo _clothes;
};
