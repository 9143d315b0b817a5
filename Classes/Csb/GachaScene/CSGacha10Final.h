#pragma once
#include "DataModel/Shop/GachaItemDTO.h"
#include "Module/UI/BaseCsb.h"

// The summary of a draw with several items: all of them in a grid. A tap on an item shows it in detail.
class CSGacha10Final : public BaseCsb {
public:
    explicit CSGacha10Final(std::vector<GachaItemDTO> items)
        : BaseCsb("gacha3_10ren_final.csb"), _items(std::move(items)) {}
    bool init() override;
    void show(Ended shown);  // lets the summary appear, then calls `shown`

    std::function<void(const MakeOverItemDTO&)> onSelect;  // called when the player taps an item

private:
    void shrinkWindowTo(float height);  // makes the window only as high as the items need
    // Adds a row with the items from `firstItem` to `endItem` - 1. `rowsAboveMiddle`: how many rows it is above the
    // grid's middle.
    void addItemRow(int firstItem, int endItem, float rowsAboveMiddle, float scale);
    // Adds the item with this index. `cellsFromMiddle`: how many cells the item is to the right of the grid's middle,
    // and how many above it.
    void addItem(int index, engine::Vec2 cellsFromMiddle, float scale);

    std::vector<GachaItemDTO> _items;
};
