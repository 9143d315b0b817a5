#include "Element/Sugoroku/WholeMap.h"
#include "Csb/MapDetailedScene/CSMapPoint.h"
#include "Csb/MapDetailedScene/CSMapText.h"
#include "DataModel/Game/PlayerEntity.h"
#include "Element/Sugoroku/SGChara.h"
#include "Module/UI/TapGuard.h"
#include "Service/Board/SugorokuMapService.h"
#include "Service/Board/SugorokuService.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/View.h"

using namespace engine;

WholeMap::WholeMap(int areaId)
    : WholeMap(areaId, sugoroku()->getTmxFileName(areaId), BoardDesign::ofMainBoard(areaId)) {}

// An overview of the board. If the trip leads to another one, pink arrows show the way there.
bool WholeMap::init() {
    if (!BoardView::init()) return false;  // calls addObjectToSquare(), which adds names and arrows
    constexpr Color rim{224, 253, 255};
    // The ground is a diamond. A second one lies behind it and a little lower, and looks out below it as a rim. This is
    // equally thick on the screen for all boards, although large ones are shown smaller.
    constexpr float rimThickness = 20;
    drawDiamond(rim, /*y=*/-rimThickness / getScaleToFitScreen(), /*z=*/-2);
    drawDiamond(getBackground(), /*y=*/0, /*z=*/-1);

    const bool isDestinationHere = grid().getGoalPos(player().dest_id).has_value();
    if (!isDestinationHere) highlightWayToDestination();
    initCaravan();  // shows where the party is
    return true;
}

void WholeMap::highlightWayToDestination() {
    for (auto& [at, arrow] : _tunnelArrows)
        if (game()->getSugorokuMapSvc()->isTunnelOnShortestPath(getAreaId(), at)) arrow->setPinkImage();
}

void WholeMap::initCaravan() {
    if (getAreaId() == player().area_id) addLeader(sugoroku()->getCaravanPos(), sugoroku()->getCaravanDir());
}

float WholeMap::getScaleToFitScreen() const {
    constexpr float headerAndFooter = 420;
    return (viewSize().height - headerAndFooter) / size().height;
}

void WholeMap::drawDiamond(Color color, float y, int z) {
    auto* diamond = make<Drawing>();
    float width = size().width, height = size().height;
    diamond->addPolygon({{width / 2, height}, {width, height / 2}, {width / 2, 0}, {0, height / 2}}, color, 1, color);
    diamond->setY(y);
    addChild(diamond, z);
}

void WholeMap::addChildToMap(Node* node, Vec2 position, float scale) {
    node->setPosition(position);
    node->setScale(scale / getScaleToFitScreen());
    ground()->addChild(node, topmost);
}

// ---- Markers on the map ----

void WholeMap::addObjectToSquare(IntVec2 at, const SquareInfo& square, Vec2 place, float) {
    if (square.kind == GimmickGID::Goal)
        deployMapPoint(Value(square.properties)["dest_id"].asInt(), place + Vec2{0, 100});
    else if (square.kind == GimmickGID::Tunnel)
        addTunnelArrow(*grid().tunnelAt(at), place);
}

void WholeMap::deployMapPoint(int destinationId, Vec2 position) {
    auto* point = make<CSMapPoint>();
    point->setDestName(sugoroku()->getDestInfo(destinationId).name);
    const bool isDestination = sugoroku()->isGoal(destinationId);
    point->playAnimation(isDestination ? "wait_2" : "wait_1", true);
    addChildToMap(point, position);
}

static CSMapText* createAreaName(int areaId, Vec2 position) {
    auto* name = make<CSMapText>();
    name->setDestName(sugoroku()->getAreaName(areaId));
    name->setPosition(position);
    return name;
}

// Measured from the square in front of the tunnel.
struct TunnelArrowPlaces {
    Vec2 arrow, name;
};

static TunnelArrowPlaces getTunnelArrowPlaces(CaravanDirection direction) {
    switch (direction) {
    case CaravanDirection::UpperLeft: return {.arrow = {-60, 40}, .name = {-30, 92}};
    case CaravanDirection::UpperRight: return {.arrow = {60, 40}, .name = {30, 92}};
    case CaravanDirection::LowerLeft: return {.arrow = {-60, -40}, .name = {-30, -92}};
    case CaravanDirection::LowerRight: return {.arrow = {60, -40}, .name = {30, -92}};
    }
    return {};
}

// A tunnel leads to another board. By a tap on its arrow, the player sees the map of that board.
void WholeMap::addTunnelArrow(const TunnelInfo& tunnel, Vec2 position) {
    const CaravanDirection direction = tunnel.arrowDirection();
    const TunnelArrowPlaces places = getTunnelArrowPlaces(direction);
    auto* arrow = make<CSMapArrow>(direction);
    Node* picture = arrow->getCsb();
    picture->setPosition(places.arrow);
    picture->setScale(0.6f);
    arrow->playAnimation("wait", /*loop=*/true);
    arrow->addChild(createAreaName(tunnel.otherAreaId, places.name));
    onTapInList(arrow->getCollision(), [this, area = tunnel.otherAreaId] { notify(onTapTunnel, area); });
    addChildToMap(arrow, position);
    _tunnelArrows[tunnel.at] = arrow;
}

void WholeMap::addLeader(IntVec2 at, CaravanDirection direction) {
    auto* leader = make<SGChara>(sugoroku()->getLeadCharaType());
    leader->setFace(BaseChara::FaceType::Wait);
    addChildToMap(leader, placeOf(at) + Vec2{100, -50}, 0.3f);
    leader->putAt(leader->position(), direction);
}
