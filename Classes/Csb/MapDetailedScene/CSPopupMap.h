#pragma once
#include "Module/UI/BasePopup.h"

// The map of the world: where the party is, where it travels, and how far it still has to go.
class CSPopupMap : public BasePopup {
public:
    CSPopupMap() : BasePopup("popup_map.csb") {}
    bool init() override;
    void setDistanceToGoal(std::optional<int> squares);

protected:
    void addBtnEvent() override;
};
