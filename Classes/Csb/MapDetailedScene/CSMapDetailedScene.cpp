#include "Csb/MapDetailedScene/CSMapDetailedScene.h"
#include "Csb/SugorokuScene/Map/CSCutinTandy.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "engine/draw/View.h"
#include "engine/ui/Text.h"

using namespace engine;

// The map shows one whole board. A button opens the map of the world.
bool CSMapDetailedScene::init() {
    BaseCsb::init();
    _scroll = make<ScrollView>();
    _scroll->setSize(viewSize());
    _scroll->setAxis(Axis::Horizontal);
    auto* mapArea = need<Panel>(getCsb(), "collision");
    mapArea->setTouchEnabled(false);  // else the scroll view inside would get no touches
    mapArea->addChild(_scroll);

    addButton("//btn_Return", [this] { notify(onTapReturn); });
    addButton("//btn_map", [this] { notify(onTapWholeMap); });
    initMap();
    return true;
}

void CSMapDetailedScene::initMap() { updateMap(player().area_id); }

void CSMapDetailedScene::updateMap(int areaId) {
    auto* map = make<WholeMap>(areaId);
    if (!map) return;
    map->onTapTunnel = [this](int area) { changeMap(area); };
    showMap(map, sugoroku()->getAreaName(areaId));
}

void CSMapDetailedScene::showMap(WholeMap* map, const std::string& name) {
    constexpr float bothMargins = 160, middleInPercent = 50;
    const float scale = map->getScaleToFitScreen();
    const float width = map->size().width * scale + bothMargins;
    _scroll->removeAllChildren();
    _scroll->setInnerSize({width, viewSize().height});
    _scroll->jumpTo(middleInPercent);
    map->setAnchor({0.5f, 0.5f});
    map->setPosition({width / 2, viewSize().height / 2});
    map->setScale(scale);
    _scroll->addChild(map);
    need<Text>(getCsb(), "header/Text_01")->setText(name);
}

// The animation covers the screen while the map is replaced.
void CSMapDetailedScene::changeMap(int areaId) {
    auto* cutin = make<CSCutinTandy>();
    addChild(cutin);
    cutin->doChangeMapAnimation([this, areaId] { updateMap(areaId); });
}
