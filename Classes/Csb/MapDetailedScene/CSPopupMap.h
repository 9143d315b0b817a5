#pragma once
#include "Module/UI/BasePopup.h"

// The map of the world. The map shows where the party is, which town is the party's destination, and the distance to
// this town.
class CSPopupMap : public BasePopup {
public:
    CSPopupMap() : BasePopup("popup_map.csb") {}
    bool init() override;
    // Shows how many squares the party is away from its destination, or "-" if that is unknown.
    void setDistanceToGoal(std::optional<int> squares);

protected:
    void addBtnEvent() override;

private:
    void addAreas(engine::Node* window);  // adds the areas, and marks those of the party and its destination
};
