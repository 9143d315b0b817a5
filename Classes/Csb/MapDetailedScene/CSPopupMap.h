#pragma once
#include "Module/UI/BasePopup.h"

// The map of the world. It shows where the party is, which town is its destination, and the distance to that town.
class CSPopupMap : public BasePopup {
public:
    CSPopupMap() : BasePopup("popup_map.csb") {}
    bool init() override;
    void setDistanceToGoal(std::optional<int> squares);  // shows "-" if the distance is unknown

protected:
    void addBtnEvent() override;

private:
    void initAreas(engine::Node* window);  // marks where the party and its destination are
};
