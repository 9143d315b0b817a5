#pragma once
#include "Element/Sugoroku/WholeMap.h"
#include "engine/ui/ScrollView.h"

// The overview map. It shows one whole board at a time; an arrow at a tunnel leads to the board behind it.
class CSMapDetailedScene : public BaseCsb {
public:
    CSMapDetailedScene() : BaseCsb("map_detailed_scene.csb") {}
    bool init() override;

    std::function<void()> onTapReturn, onTapWholeMap;

protected:
    virtual void initMap();
    void showMap(WholeMap* map, const std::string& name);  // replaces the previous map

private:
    void updateMap(int areaId);
    void changeMap(int areaId);

    engine::ScrollView* _scroll = nullptr;
};
