#pragma once
#include "Element/Sugoroku/BoardDesign.h"
#include "engine/scene/Node.h"
#include <memory>

// Draws a board: the ground, the roads, the squares and the buildings. What is nearer to the player covers what is
// further away. Subclasses add the objects on the squares, and the party.
class BoardView : public engine::Node {
public:
    BoardView(int areaId, std::string tmxFile, BoardDesign design)
        : _areaId(areaId), _tmxFile(std::move(tmxFile)), _design(std::move(design)) {}
    bool init() override;

    int getAreaId() const { return _areaId; }
    const SugorokuGrid& grid() const { return *_grid; }
    engine::Color getBackground() const { return _design.background; }

protected:
    // An ad that is drawn beside the roads.
    struct Ad {
        engine::Node* node = nullptr;  // null when the place is empty
        float height = 0;              // how high the node is drawn above the ground
    };
    // Creates the ad for one of the board's places for ads, which are numbered from 1. `properties` are those of the
    // place in the board's file.
    virtual Ad createAd(int /*adNumber*/, const engine::Value& /*properties*/) { return {}; }
    // Called for each square. `place` is the middle of the lower edge of the square's picture, and `height` the height
    // of that picture.
    virtual void addObjectToSquare(IntVec2 at, const SquareInfo& square, engine::Vec2 place, float height) = 0;

    BoardType type() const { return _design.type; }
    // Returns the tile's position on the board.
    engine::Vec2 placeOf(IntVec2 tile) const { return _tiles->tilePosition(tile.x, tile.y); }
    engine::Node* ground() const { return _ground; }  // the parent of everything that is drawn on the board
    // Returns the node's z-order: nodes that are further down on the board cover the others. `extra` is added to the
    // node's depth, as if the node were that many points further down.
    int drawingOrderOf(const engine::Node* node, int extra = 0) const;

private:
    bool isDrawn(const engine::TileLayer& layer, const engine::TileSet& tiles) const;
    void drawTiles();                                              // draws the ground and the roads
    void drawSquares();                                            // draws the squares, and the objects on them
    float drawSquarePicture(GimmickGID kind, engine::Vec2 place);  // returns the height of the picture
    void drawBuildings();                                          // draws buildings and ads beside the roads
    bool drawBuilding(const engine::MapObject& object, engine::Vec2 place);  // returns false if there is no picture
    bool drawAd(const engine::MapObject& object, engine::Vec2 place);  // returns false if there is no ad at this place
    // Draws the railings of a bridge at `position`, if `properties` say that the road crosses a bridge there.
    void drawRailings(const engine::Value& properties, engine::Vec2 position);
    void addSortedByDepth(engine::Node* node, engine::Vec2 position);  // adds a node in front of those further up

    int _areaId;
    std::string _tmxFile;
    BoardDesign _design;
    std::shared_ptr<const engine::TileMap> _tiles;
    std::optional<SugorokuGrid> _grid;
    engine::Node* _ground = nullptr;
};
