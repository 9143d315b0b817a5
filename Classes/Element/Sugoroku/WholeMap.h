#pragma once
#include "Csb/SugorokuScene/Map/CSMapArrow.h"
#include "Element/Sugoroku/BoardView.h"

// A whole board on one screen, with the towns' names, an arrow at each tunnel, and the party's leader.
class WholeMap : public BoardView {
public:
    explicit WholeMap(int areaId);
    bool init() override;

    virtual float getScaleToFitScreen() const;
    std::function<void(int areaId)> onTapTunnel;  // `areaId`: the area behind the tunnel

protected:
    WholeMap(int areaId, std::string tmxFile, BoardDesign design)
        : BoardView(areaId, std::move(tmxFile), std::move(design)) {}
    void addObjectToSquare(IntVec2 at, const SquareInfo& square, engine::Vec2 place, float height) override;
    // The node looks equally large on all maps.
    void addChildToMap(engine::Node* node, engine::Vec2 position, float scale = 1);
    virtual void initCaravan();
    void addLeader(IntVec2 at, CaravanDirection direction);

private:
    void highlightWayToDestination();
    void drawDiamond(engine::Color color, float y, int z);
    void deployMapPoint(int destinationId, engine::Vec2 position);
    void addTunnelArrow(const TunnelInfo& tunnel, engine::Vec2 position);

    std::map<IntVec2, CSMapArrow*> _tunnelArrows;  // by the tunnel's tile
};
