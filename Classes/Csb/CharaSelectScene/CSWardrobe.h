#pragma once
#include "DataModel/Party/CharaType.h"
#include "Service/Album/AlbumService.h"
#include "engine/ui/TableView.h"

class CSClothesPanel;

// The scrolling row of one traveller's clothes. A tap on clothes that she owns puts them on.
class CSWardrobe : public engine::TableView {
public:
    explicit CSWardrobe(engine::Size size);
    void open(CharaType chara, int wornId, int dungeon = 0);  // in a dungeon, the cards show their bonuses
    void playInAnimation();
    void close();  // keeps the scroll position, snapped to a whole card

    std::function<void(const ClothesEntity&)> onWear;

private:
    engine::Node* makeCell(int index);
    std::vector<CSClothesPanel*> getPanelsInView() const;
    void wear(int index);

    CharaType _chara = CharaType::First;
    int _worn = 0, _dungeon = 0;
    std::vector<AlbumClothesInfo> _clothes;
};
