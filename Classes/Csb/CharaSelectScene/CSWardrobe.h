#pragma once
#include "DataModel/Party/CharaType.h"
#include "Service/Album/AlbumService.h"
#include "engine/ui/TableView.h"

class CSClothesPanel;

// A scrolling row of cards with all clothes of a character. A tap on clothes that the player owns selects them.
class CSWardrobe : public engine::TableView {
public:
    explicit CSWardrobe(engine::Size size);  // makes an empty row of this size
    // `wornId`: the clothes that the character wears now. `dungeonEventId`: the event whose dungeon the party is in, or
    // 0. In a dungeon, the cards also show what the clothes add to the party's strength.
    void showClothesOf(CharaType chara, int wornId, int dungeonEventId = 0);  // lists the character's clothes
    void playInAnimation();                                                   // makes the cards appear
    // Called when the wardrobe closes. Scrolls so that no card is cut off at the left edge, and then hides all cards.
    void alignAndHideCards();

    std::function<void(const ClothesEntity&)> onClothesSelected;

private:
    engine::Node* makeClothesCard(int index);              // `index`: the place of the clothes in the row
    std::vector<CSClothesPanel*> getPanelsInView() const;  // returns the cards that are on the screen
    void selectClothes(int index);  // dresses the character in these clothes, if the player owns them

    CharaType _chara = CharaType::First;
    int _wornId = 0, _dungeonEventId = 0;
    std::vector<AlbumClothesInfo> _clothes;
};
