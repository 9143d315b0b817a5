#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"

// The slot of a draw that an item fills: an ordinary one, the guaranteed one among ten, one that a campaign adds to
// ten, or one that a step guarantees.
enum class GachaSelectedType { Normal, Guaranteed, Bonus, StepTarget };

// A thing that a gacha gives, with its chances in percent.
struct GachaItemDTO : MakeOverItemDTO {
    int gachaItemId = 0;
    float percent = 0;
    float guaranteePercent = 0;  // its weight for the guaranteed slot, on the same scale
    bool isGacha10Target = false;
    bool isEventItem = false;
    bool isNewItem = false;  // the player has never had it
    GachaSelectedType selectedType = GachaSelectedType::Normal;

    explicit GachaItemDTO(const MakeOverItemDTO& item) : MakeOverItemDTO(item) {}
};
