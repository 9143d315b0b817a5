#pragma once
#include "Csb/SugorokuScene/Map/CSMapArrow.h"
#include "Element/Sugoroku/BoardView.h"

// A map that shows a whole board on one screen, with the names of the towns, an arrow at each tunnel, and the party's
// leader. However small the map is, these always have a readable size.
class WholeMap : public BoardView {
public:
    explicit WholeMap(int areaId);
    bool init() override;

    virtual float getScaleToFitScreen() const;    // returns the scale at which the whole board fits on the screen
    std::function<void(int areaId)> onTapTunnel;  // called with the area to which the tapped tunnel leads

protected:
    WholeMap(int areaId, std::string tmxFile, BoardDesign design)
        : BoardView(areaId, std::move(tmxFile), std::move(design)) {}
    void addObjectToSquare(IntVec2 at, const SquareInfo& square, engine::Vec2 place, float height) override;
    // Adds a node that looks equally large on all maps, however small the map is drawn.
    void addChildToMap(engine::Node* node, engine::Vec2 position, float scale = 1);
    virtual void initCaravan();                              // shows the party's leader, if the party is on this board
    void addLeader(IntVec2 at, CaravanDirection direction);  // shows the party's leader on this tile

private:
    void highlightWayToDestination();  // colours the arrow at the tunnel that leads to the destination
    void drawDiamond(engine::Color color, float y, int z);          // draws a diamond as large as the board
    void deployMapPoint(int destinationId, engine::Vec2 position);  // shows a town's name
    // Adds an arrow at a tunnel, with the name of the area to which the tunnel leads.
    void addTunnelArrow(const TunnelInfo& tunnel, engine::Vec2 position);

    std::map<IntVec2, CSMapArrow*> _tunnelArrows;  // by the tile of their tunnel
};
