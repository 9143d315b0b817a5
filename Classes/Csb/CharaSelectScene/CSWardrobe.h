#pragma once
#include "DataModel/Party/CharaDTO.h"
#include "Service/Album/AlbumService.h"
#include "engine/ui/TableView.h"

class CSClothesPanel;

// All clothes of one of the travellers, side by side. A tap on some that she owns puts them on.
class CSWardrobe : public engine::TableView {
public:
    explicit CSWardrobe(engine::Size size);
    void open(CharaType chara, int wornId, int dungeon = 0);  // in a dungeon, clothes tell what strength they add
    void playInAnimation();
    void close();  // it opens again where it was, with a whole card at its edge

    std::function<void(const ClothesEntity&)> onWear;

private:
    engine::Node* makeCell(int index);
    std::vector<CSClothesPanel*> getPanelsInView() const;
    void wear(int index);

    CharaType _chara = CharaType::First;
    int _worn = 0, _dungeon = 0;
    std::vector<AlbumClothesInfo> _clothes;
};
