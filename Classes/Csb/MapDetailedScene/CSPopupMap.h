#pragma once
#include "Module/UI/BasePopup.h"

// The map of the world. It shows where the party is, its destination, and how far away that is.
class CSPopupMap : public BasePopup {
public:
    CSPopupMap() : BasePopup("popup_map.csb") {}
    bool init() override;
    void setDistanceToGoal(std::optional<int> squares);  // empty: unknown

protected:
    void addBtnEvent() override;
};
