#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"

// Why an item is part of a draw: by chance alone, or since the draw guarantees one such item (Guaranteed), a campaign
// does (Bonus), or a step of a step-up gacha does (StepTarget).
enum class GachaSelectedType { Normal, Guaranteed, Bonus, StepTarget };

// An item that a gacha can give, with its odds in per cent.
struct GachaItemDTO : MakeOverItemDTO {
    int gachaItemId = 0;
    float percent = 0;
    float guaranteePercent = 0;  // the odds for the item that ten draws guarantee
    bool isGacha10Target = false;
    bool isEventItem = false;
    bool isNewItem = false;  // whether the player did not own it before the draw
    GachaSelectedType selectedType = GachaSelectedType::Normal;

    explicit GachaItemDTO(const MakeOverItemDTO& item) : MakeOverItemDTO(item) {}
};
