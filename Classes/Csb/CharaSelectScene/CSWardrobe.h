#pragma once
#include "DataModel/Party/CharaType.h"
#include "Service/Album/AlbumService.h"
#include "engine/ui/TableView.h"

class CSClothesPanel;

// A scrolling row of cards with all clothes of a traveller. A tap on clothes that the player owns selects them.
class CSWardrobe : public engine::TableView {
public:
    explicit CSWardrobe(engine::Size size);
    // `wornId`: the clothes that the traveller wears now. With `dungeonEventId`, the cards also show what the clothes
    // add to the party's strength in that dungeon.
    void showClothesOf(CharaType chara, int wornId, int dungeonEventId = 0);
    void playInAnimation();  // makes the cards appear
    void hideClothes();      // scrolls until the first card in view is whole, and then hides all cards

    std::function<void(const ClothesEntity&)> onClothesSelected;

private:
    engine::Node* makeCell(int index);  // makes the card for these clothes
    std::vector<CSClothesPanel*> getPanelsInView() const;
    void selectClothes(int index);  // called for a tap on a card: dresses the traveller, if the player owns the clothes

    CharaType _chara = CharaType::First;
    int _wornId = 0, _dungeonEventId = 0;
    std::vector<AlbumClothesInfo> _clothes;
};
