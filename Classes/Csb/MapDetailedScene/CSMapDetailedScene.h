#pragma once
#include "Element/Sugoroku/WholeMap.h"
#include "engine/ui/ScrollView.h"

// The map of one whole board. A tap on the arrow at a tunnel shows the board to which the tunnel leads.
class CSMapDetailedScene : public BaseCsb {
public:
    CSMapDetailedScene() : BaseCsb("map_detailed_scene.csb") {}
    bool init() override;

    std::function<void()> onTapReturn, onTapWholeMap;  // called for the buttons "back" and "world map"

protected:
    virtual void initMap();                                // shows the map of the board on which the party is
    void showMap(WholeMap* map, const std::string& name);  // replaces the map that is shown

private:
    void updateMap(int areaId);  // shows the board of this area
    void changeMap(int areaId);  // shows the board of this area, after an animation

    engine::ScrollView* _scroll = nullptr;
};
