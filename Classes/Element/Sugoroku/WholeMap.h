#pragma once
#include "Csb/SugorokuScene/Map/CSMapArrow.h"
#include "Element/Sugoroku/BoardView.h"

// A small map of a whole board. It shows the names of the towns, an arrow at each tunnel, and the party's leader where
// the party is. However small the map is, these have a readable size.
class WholeMap : public BoardView {
public:
    explicit WholeMap(int areaId);
    bool init() override;

    virtual float getScaleToFitScreen() const;
    std::function<void(int areaId)> onTapTunnel;  // the area to which the tapped tunnel leads

protected:
    WholeMap(int areaId, std::string tmxFile, BoardDesign design)
        : BoardView(areaId, std::move(tmxFile), std::move(design)) {}
    void fillSquare(IntVec2 at, const SquareInfo& square, engine::Vec2 place, float height) override;
    // `scale` is the size on the screen, whatever the scale of the map.
    void addChildToMap(engine::Node* node, engine::Vec2 position, float scale = 1);
    virtual void initCaravan();  // shows the leader, if the party is on this board
    void placeLeader(IntVec2 at, CaravanDirection direction);

private:
    void drawDiamond(engine::Color color, float y, int z);
    void deployMapPoint(int destinationId, engine::Vec2 position);
    void deployTunnelArrow(const TunnelInfo& tunnel, engine::Vec2 position);

    std::map<IntVec2, CSMapArrow*> _tunnels;
    bool _showsDestination = false;
};
