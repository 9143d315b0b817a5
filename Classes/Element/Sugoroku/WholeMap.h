#pragma once
#include "Csb/SugorokuScene/Map/CSMapArrow.h"
#include "Element/Sugoroku/BoardView.h"

// The overview of a whole board: its towns by name, an arrow at each tunnel, and the party's leader at the party's
// position. Names, arrows and figures keep their normal size on the screen.
class WholeMap : public BoardView {
public:
    explicit WholeMap(int areaId);
    bool init() override;

    virtual float getScaleToFitScreen() const;
    std::function<void(int areaId)> onTapTunnel;  // asks to show the board behind the tunnel

protected:
    WholeMap(int areaId, std::string tmxFile, BoardDesign design)
        : BoardView(areaId, std::move(tmxFile), std::move(design)) {}
    void fillSquare(IntVec2 at, const SquareInfo& square, engine::Vec2 place, float height) override;
    // `scale` is the scale on the screen.
    void addChildToMap(engine::Node* node, engine::Vec2 position, float scale = 1);
    virtual void initCaravan();  // shows the leader, if the party is on this board
    void placeLeader(IntVec2 at, CaravanDirection direction);

private:
    void drawDiamond(engine::Color color, float lower, int z);
    void deployMapPoint(int destinationId, engine::Vec2 position);
    void deployTunnelArrow(const TunnelInfo& tunnel, engine::Vec2 position);

    std::map<IntVec2, CSMapArrow*> _tunnels;
    bool _showsDestination = false;
};
