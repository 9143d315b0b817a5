#pragma once
#include "Csb/SugorokuScene/Map/CSMapArrow.h"
#include "Element/Sugoroku/BoardView.h"

// A whole board, to be looked at from far away: its towns by name, an arrow at each tunnel, and the party's leader
// where the party is. Names, arrows and figures are as large on the screen as anywhere else.
class WholeMap : public BoardView {
public:
    explicit WholeMap(int areaId);
    bool init() override;

    virtual float getScaleToFitScreen() const;
    std::function<void(int areaId)> onTapTunnel;  // to look at the board behind it

protected:
    WholeMap(int areaId, std::string tmxFile, BoardDesign design)
        : BoardView(areaId, std::move(tmxFile), std::move(design)) {}
    void fillSquare(IntVec2 at, const SquareInfo& square, engine::Vec2 place, float height) override;
    void addChildToMap(engine::Node* node, engine::Vec2 position, float scale = 1);  // as it is on the screen
    virtual void initCaravan();  // where the party is, if it is here
    void placeLeader(IntVec2 at, CaravanDirection direction);

private:
    void drawDiamond(engine::Color color, float lower, int z);
    void deployMapPoint(int destinationId, engine::Vec2 position);
    void deployTunnelArrow(const TunnelInfo& tunnel, engine::Vec2 position);

    std::map<IntVec2, CSMapArrow*> _tunnels;
    bool _showsDestination = false;
};
