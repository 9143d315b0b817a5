#pragma once
#include "Element/Sugoroku/WholeMap.h"
#include "engine/ui/ScrollView.h"

// The map of one whole board. The arrow at a tunnel shows the board to which that leads.
class CSMapDetailedScene : public BaseCsb {
public:
    CSMapDetailedScene() : BaseCsb("map_detailed_scene.csb") {}
    bool init() override;

    std::function<void()> onTapReturn, onTapWholeMap;

protected:
    virtual void initMap();
    void showMap(WholeMap* map, const std::string& name);

private:
    void updateMap(int areaId);
    void changeMap(int areaId);

    engine::ScrollView* _scroll = nullptr;
};
