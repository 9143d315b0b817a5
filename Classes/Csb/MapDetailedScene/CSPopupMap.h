#pragma once
#include "Module/UI/BasePopup.h"

// The map of the world. The map shows where the party is, which town is the party's destination, and the distance to
// this town.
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
