#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"

// Normal: by chance alone. Guaranteed: the one that ten draws guarantee. Bonus: guaranteed by a campaign. StepTarget:
// by the step of a step-up gacha.
enum class GachaSelectedType { Normal, Guaranteed, Bonus, StepTarget };

struct GachaItemDTO : MakeOverItemDTO {
    int gachaItemId = 0;
    float percent = 0;           // the chance to be drawn
    float guaranteePercent = 0;  // to be the guaranteed one of ten draws
    bool isGacha10Target = false;
    bool isEventItem = false;
    bool isNewItem = false;  // not owned before the draw
    GachaSelectedType selectedType = GachaSelectedType::Normal;

    explicit GachaItemDTO(const MakeOverItemDTO& item) : MakeOverItemDTO(item) {}

    // Keeps the odds and the kind of draw.
    void setRoomItem(const MakeOverItemDTO& item) { static_cast<MakeOverItemDTO&>(*this) = item; }
};
