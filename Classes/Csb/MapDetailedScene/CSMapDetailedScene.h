#pragma once
#include "Element/Sugoroku/WholeMap.h"
#include "engine/ui/ScrollView.h"

// The map of one whole board. A tap on the arrow at a tunnel shows the board to which the tunnel leads.
class CSMapDetailedScene : public BaseCsb {
public:
    CSMapDetailedScene() : BaseCsb("map_detailed_scene.csb") {}
    bool init() override;

    std::function<void()> onTapReturn, onTapWholeMap;  // called for the buttons that go back and show the world

protected:
    virtual void initMap();                                // shows the map of the board on which the party is
    void showMap(WholeMap* map, const std::string& name);  // shows this map instead of the previous one

private:
    void updateMap(int areaId);  // shows the board of this area
    void changeMap(int areaId);  // calls updateMap() while an animation covers the screen

    engine::ScrollView* _scroll = nullptr;
};
