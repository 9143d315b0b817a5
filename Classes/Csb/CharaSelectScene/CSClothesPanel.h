#pragma once
#include "Element/Sugoroku/SGChara.h"
#include "Service/AlbumService.h"

// A traveller in one of her clothes, as a card of the wardrobe. What she does not own is grey, with a question mark.
class CSClothesPanel : public BaseCsb {
public:
    enum class State { Selected, Unselected, Unacquired };

    CSClothesPanel(CharaType chara, const AlbumClothesInfo& clothes)
        : BaseCsb("CS_clothes.csb"), _chara(chara), _clothes(clothes) {}
    bool init() override;
    void setState(State state);
    void setSpEffect(int eventId);  // what the clothes add to the party's strength in a dungeon

private:
    CharaType _chara;
    AlbumClothesInfo _clothes;
};
