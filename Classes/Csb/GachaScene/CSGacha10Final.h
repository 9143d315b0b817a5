#pragma once
#include "DataModel/Shop/GachaItemDTO.h"
#include "Module/UI/BaseCsb.h"

// The summary of a draw, with all its items side by side. A tap on one shows it in detail.
class CSGacha10Final : public BaseCsb {
public:
    explicit CSGacha10Final(std::vector<GachaItemDTO> items)
        : BaseCsb("gacha3_10ren_final.csb"), _items(std::move(items)) {}
    bool init() override;
    void show(Ended shown);

    std::function<void(const MakeOverItemDTO&)> onSelect;

private:
    void fitWindow(float rowsHeight);
    void addItem(int index, engine::Vec2 cell, float scale);

    std::vector<GachaItemDTO> _items;
};
