#pragma once
#include "Csb/SugorokuScene/Map/CSMapArrow.h"
#include "Element/Sugoroku/BoardView.h"

// A small map of a whole board. It shows the names of the towns, an arrow at each tunnel, and the party's leader.
// However small the map is, these always have a readable size.
class WholeMap : public BoardView {
public:
    explicit WholeMap(int areaId);
    bool init() override;

    virtual float getScaleToFitScreen() const;    // the scale at which the whole board fits on the screen
    std::function<void(int areaId)> onTapTunnel;  // `areaId` is the area to which the tapped tunnel leads

protected:
    WholeMap(int areaId, std::string tmxFile, BoardDesign design)
        : BoardView(areaId, std::move(tmxFile), std::move(design)) {}
    void fillSquare(IntVec2 at, const SquareInfo& square, engine::Vec2 place, float height) override;
    void addChildToMap(engine::Node* node, engine::Vec2 position, float scale = 1);  // the same size on all maps
    virtual void initCaravan();                              // shows the party's leader, if the party is on this board
    void addLeader(IntVec2 at, CaravanDirection direction);  // shows the party's first figure there

private:
    void highlightWayToDestination();
    void drawDiamond(engine::Color color, float y, int z);                    // draws the shape of the whole board
    void deployMapPoint(int destinationId, engine::Vec2 position);            // shows a town's name
    void deployTunnelArrow(const TunnelInfo& tunnel, engine::Vec2 position);  // shows where a tunnel leads

    std::map<IntVec2, CSMapArrow*> _tunnels;
    bool _showsDestination = false;
};
