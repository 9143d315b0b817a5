#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"

// Why the player has drawn an item. Normal: by chance alone. Guaranteed: ten draws guarantee one such item. Bonus: a
// campaign guarantees the item. StepTarget: the step of a step-up gacha guarantees the item.
enum class GachaSelectedType { Normal, Guaranteed, Bonus, StepTarget };

// An item that a gacha can give, with its odds in per cent.
struct GachaItemDTO : MakeOverItemDTO {
    int gachaItemId = 0;
    float percent = 0;
    float guaranteePercent = 0;  // to be the guaranteed one of ten draws
    bool isGacha10Target = false;
    bool isEventItem = false;
    bool isNewItem = false;  // whether the player did not own it before the draw
    GachaSelectedType selectedType = GachaSelectedType::Normal;

    explicit GachaItemDTO(const MakeOverItemDTO& item) : MakeOverItemDTO(item) {}

    // Keeps the odds and the kind of draw.
    void setRoomItem(const MakeOverItemDTO& item) { static_cast<MakeOverItemDTO&>(*this) = item; }
};
