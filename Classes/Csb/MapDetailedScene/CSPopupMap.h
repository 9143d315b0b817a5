#pragma once
#include "Module/UI/BasePopup.h"

// The map of the world, with the party, its destination, and the distance to it.
class CSPopupMap : public BasePopup {
public:
    CSPopupMap() : BasePopup("popup_map.csb") {}
    bool init() override;
    void setDistanceToGoal(std::optional<int> squares);

protected:
    void addBtnEvent() override;

private:
    void addAreas(engine::Node* window);
};
