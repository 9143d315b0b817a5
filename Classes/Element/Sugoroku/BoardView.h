#pragma once
#include "Element/Sugoroku/BoardDesign.h"
#include "engine/scene/Node.h"
#include <memory>

// Draws a board: ground, roads, squares and buildings. What is nearer to the player covers what is further away.
// Subclasses add the objects on the squares, and the party.
class BoardView : public engine::Node {
public:
    BoardView(int areaId, std::string tmxFile, BoardDesign design)
        : _areaId(areaId), _tmxFile(std::move(tmxFile)), _design(std::move(design)) {}
    bool init() override;

    int getAreaId() const { return _areaId; }
    const SugorokuGrid& grid() const { return *_grid; }
    engine::Color getBackground() const { return _design.background; }

protected:
    // An ad beside the roads.
    struct Ad {
        engine::Node* node = nullptr;  // null when there is no ad
        float height = 0;              // the distance of the node from the ground
    };
    virtual Ad createAd(int /*adNumber, from 1*/, const engine::Value& /*properties*/) { return {}; }
    // Called for each square, to put something on it. `place` is the position of the square's picture, and `height` the
    // height of that picture.
    virtual void fillSquare(IntVec2 at, const SquareInfo& square, engine::Vec2 place, float height) = 0;

    BoardType type() const { return _design.type; }
    engine::Vec2 placeOf(IntVec2 tile) const { return _tiles->tilePosition(tile.x, tile.y); }
    engine::Node* ground() const { return _ground; }  // the parent of all that is drawn; depthOf() is the child's z
    // A node with a higher depth covers one with a lower depth. The further down a node is on the board, the higher its
    // depth. `extra` lets the node count as so many points further down.
    int depthOf(const engine::Node* node, int extra = 0) const;  // the drawing order

private:
    bool isDrawn(const engine::TileLayer& layer, const engine::TileSet& tiles) const;  // whether the layer shows them
    void drawTiles();                                                                  // draws the ground and the roads
    void drawSquares();                                                      // draws the squares, and what is on them
    float drawSquarePicture(GimmickGID kind, engine::Vec2 place);            // returns the picture's height
    void drawBuildings();                                                    // draws buildings and ads beside the roads
    bool drawBuilding(const engine::MapObject& object, engine::Vec2 place);  // returns false without a picture
    bool drawAd(const engine::MapObject& object, engine::Vec2 place);        // returns false without an ad
    void drawBridge(const engine::Value& properties, engine::Vec2 position);  // where the road crosses one
    void addSortedByDepth(engine::Node* node, engine::Vec2 position);         // behind what is nearer to the player

    int _areaId;
    std::string _tmxFile;
    BoardDesign _design;
    std::shared_ptr<const engine::TileMap> _tiles;
    std::optional<SugorokuGrid> _grid;
    engine::Node* _ground = nullptr;
};
