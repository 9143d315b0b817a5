#pragma once
#include "DataModel/Shop/GachaItemDTO.h"
#include "Module/UI/BaseCsb.h"

// All items of a draw in a grid. A tap shows one in detail.
class CSGacha10Final : public BaseCsb {
public:
    explicit CSGacha10Final(std::vector<GachaItemDTO> items)
        : BaseCsb("gacha3_10ren_final.csb"), _items(std::move(items)) {}
    bool init() override;
    void show(Ended shown);

    std::function<void(const MakeOverItemDTO&)> onSelect;

private:
    void shrinkWindowTo(float height);
    void addItemRow(int firstItem, int endItem, float rowsAboveMiddle, float scale);
    void addItem(int index, engine::Vec2 cellsFromMiddle, float scale);

    std::vector<GachaItemDTO> _items;
};
