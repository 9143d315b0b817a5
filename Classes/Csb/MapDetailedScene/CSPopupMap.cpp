#include "Csb/MapDetailedScene/CSPopupMap.h"
#include "Csb/MapDetailedScene/CSMapPoint.h"
#include "DataModel/Game/PlayerEntity.h"
#include "Element/Sugoroku/SGChara.h"
#include "Service/Board/SugorokuService.h"
#include "Utils/StringUtil.h"

using namespace engine;
using PWUtils::StringUtil::padded;

// One area of the world map, with a pin that is shown while the party travels there.
class CSMapArea : public BaseCsb {
public:
    CSMapArea(int areaId, Node* drawn) : BaseCsb("map_" + padded(areaId, 2) + ".csb", drawn) {}
    bool init() override {
        BaseCsb::init();
        _point = addPart<CSMapPoint>(this, need(getCsb(), "node_map_point"));
        _point->getCsb()->setVisible(false);
        playAnimation("default");
        return true;
    }
    void activateMapPoint(const std::string& name) {
        _point->getCsb()->setVisible(true);
        _point->playAnimation("wait_2", true);
        _point->setDestName(name);
    }

private:
    CSMapPoint* _point = nullptr;
};

bool CSPopupMap::init() {
    BasePopup::init();
    constexpr int lands = 10;
    auto* rules = sugoroku();
    Node* window = need(getCsb(), "Goal_popup_BG");
    for (int id = 1; id <= lands; ++id) {
        std::string place = "node_map_" + padded(id, 2);
        auto* land = addPart<CSMapArea>(this, need(window, place), id);
        if (id == player().area_id) {
            land->playAnimation("wait", true);
            land->getCsb()->setZ(1);
        }
        if (id == rules->getGoalAreaId()) {
            land->activateMapPoint(rules->getDestName());
            land->getCsb()->setZ(2);
        }
    }
    need<Text>(window, "map_BG2/Text_02")->setText(rules->getDestName());
    need<Text>(window, "Text_01")->setText(std::to_string(rules->getReachedDestCount()));

    auto* leader = make<SGChara>(rules->getLeadCharaType());
    leader->setScale(0.6f);
    leader->setFace(BaseChara::FaceType::Walk);
    need(window, "charaIMG")->addChild(leader);
    return true;
}

void CSPopupMap::setDistanceToGoal(std::optional<int> squares) {
    need<Text>(getCsb(), "Goal_popup_BG/map_BG2/Text_03")->setText(squares ? std::to_string(*squares) : "-");
}

void CSPopupMap::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
}
