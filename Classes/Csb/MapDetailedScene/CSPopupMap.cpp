#include "Csb/MapDetailedScene/CSPopupMap.h"
#include "Csb/MapDetailedScene/CSMapPoint.h"
#include "DataModel/Game/PlayerEntity.h"
#include "Element/Sugoroku/SGChara.h"
#include "Service/Board/SugorokuService.h"
#include "Utils/StringUtil.h"

using namespace engine;
using PWUtils::StringUtil::padded;

// One area of the world map. A pin with the town's name marks the area of the party's destination.
class CSMapArea : public BaseCsb {
public:
    CSMapArea(int areaId, Node* layoutNode) : BaseCsb("map_" + padded(areaId, /*digits=*/2) + ".csb", layoutNode) {}
    bool init() override {
        BaseCsb::init();
        _destinationPin = addPart<CSMapPoint>(this, need(getCsb(), "node_map_point"));
        _destinationPin->getCsb()->setVisible(false);
        playAnimation("default");
        return true;
    }
    void activateMapPoint(const std::string& name) {
        _destinationPin->getCsb()->setVisible(true);
        _destinationPin->loopAnimation("wait_2");
        _destinationPin->setDestName(name);
    }

private:
    CSMapPoint* _destinationPin = nullptr;
};

// Shows the map of the world, the party's destination, and how many destinations it has reached so far.
bool CSPopupMap::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    addAreas(window);
    auto* destination = need<Text>(window, "map_BG2/Text_02");
    auto* reachedCount = need<Text>(window, "Text_01");
    destination->setText(sugoroku()->getDestName());
    reachedCount->setText(std::to_string(sugoroku()->getReachedDestCount()));

    auto* leader = make<SGChara>(sugoroku()->getLeadCharaType());
    leader->setScale(0.6f);
    leader->setFace(BaseChara::FaceType::Walk);
    need(window, "charaIMG")->addChild(leader);
    return true;
}

void CSPopupMap::addAreas(Node* window) {
    constexpr int areaCount = 10, aboveOthers = 1, aboveAll = 2;
    for (int id = 1; id <= areaCount; ++id) {
        auto* area = addPart<CSMapArea>(this, need(window, "node_map_" + padded(id, /*digits=*/2)), id);
        const bool isPartyHere = id == player().area_id;
        const bool isDestinationHere = id == sugoroku()->getGoalAreaId();
        if (isPartyHere) {
            area->loopAnimation("wait");  // shows the label "you are here"
            area->getCsb()->setZ(aboveOthers);
        }
        if (isDestinationHere) {
            area->activateMapPoint(sugoroku()->getDestName());  // shows a pin with the town's name
            area->getCsb()->setZ(aboveAll);
        }
    }
}

void CSPopupMap::setDistanceToGoal(std::optional<int> squares) {
    need<Text>(getCsb(), "Goal_popup_BG/map_BG2/Text_03")->setText(squares ? std::to_string(*squares) : "-");
}

void CSPopupMap::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
}
