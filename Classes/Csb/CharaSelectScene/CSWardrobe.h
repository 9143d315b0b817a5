#pragma once
#include "DataModel/Party/CharaType.h"
#include "Service/Album/AlbumService.h"
#include "engine/ui/TableView.h"

class CSClothesPanel;

// A scrolling row with all clothes of a character. A tap selects those that the player owns.
class CSWardrobe : public engine::TableView {
public:
    explicit CSWardrobe(engine::Size size);
    // In a dungeon (`dungeonEventId`), the cards also show what the clothes add to the party's strength.
    void showClothesOf(CharaType chara, int wornId, int dungeonEventId = 0);
    void playInAnimation();
    // Scrolls so that no card is cut off at the left edge, and hides the cards.
    void alignAndHideCards();

    std::function<void(const ClothesEntity&)> onClothesSelected;

private:
    engine::Node* makeClothesCard(int index);
    std::vector<CSClothesPanel*> getPanelsInView() const;
    void selectClothes(int index);

    CharaType _chara = CharaType::First;
    int _wornId = 0, _dungeonEventId = 0;
    std::vector<AlbumClothesInfo> _clothes;
};
