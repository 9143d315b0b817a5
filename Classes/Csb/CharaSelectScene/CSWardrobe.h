#pragma once
#include "DataModel/Party/CharaType.h"
#include "Service/Album/AlbumService.h"
#include "engine/ui/TableView.h"

class CSClothesPanel;

// The scrolling row of one traveller's clothes. A tap on clothes that the player owns selects them for the traveller.
class CSWardrobe : public engine::TableView {
public:
    explicit CSWardrobe(engine::Size size);
    // For the event of a dungeon, the cards also show what the clothes add to the party's strength there.
    void open(CharaType chara, int wornId, int dungeonEventId = 0);
    void playInAnimation();
    void close();  // keeps the scroll position, snapped to a whole card

    std::function<void(const ClothesEntity&)> onWear;

private:
    engine::Node* makeCell(int index);
    std::vector<CSClothesPanel*> getPanelsInView() const;
    void wear(int index);

    CharaType _chara = CharaType::First;
    int _wornId = 0, _dungeonEventId = 0;
    std::vector<AlbumClothesInfo> _clothes;
};
