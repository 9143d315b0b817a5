#pragma once
#include "Element/Sugoroku/BoardDesign.h"
#include "engine/scene/Node.h"
#include <memory>

// Draws a board's ground, roads, squares and buildings. What is nearer covers what is further away. Subclasses add the
// objects on the squares, and the party.
class BoardView : public engine::Node {
public:
    BoardView(int areaId, std::string tmxFile, BoardDesign design)
        : _areaId(areaId), _tmxFile(std::move(tmxFile)), _design(std::move(design)) {}
    bool init() override;

    int getAreaId() const { return _areaId; }
    const SugorokuGrid& grid() const { return *_grid; }
    engine::Color getBackground() const { return _design.background; }

protected:
    struct Ad {
        engine::Node* node = nullptr;  // null: the place stays empty
        float height = 0;              // above the ground
    };
    // `adNumber`: from 1. `properties`: of the place, in the board's file.
    virtual Ad createAd(int /*adNumber*/, const engine::Value& /*properties*/) { return {}; }
    // `place`: the middle of the lower edge of the square's picture; `height`: of that picture.
    virtual void addObjectToSquare(IntVec2 at, const SquareInfo& square, engine::Vec2 place, float height) = 0;

    BoardType type() const { return _design.type; }
    engine::Vec2 placeOf(IntVec2 tile) const { return _tiles->tilePosition(tile.x, tile.y); }
    engine::Node* ground() const { return _ground; }  // the parent of all that is on the board
    // The node covers those further up on the board. `extra`: by how many points it counts as further down.
    int drawingOrderOf(const engine::Node* node, int extra = 0) const;

private:
    bool isDrawn(const engine::TileLayer& layer, const engine::TileSet& tiles) const;
    void drawTiles();
    void drawSquares();
    float drawSquarePicture(GimmickGID kind, engine::Vec2 place);  // returns the picture's height; 0: no picture
    void drawBuildings();
    bool drawBuilding(const engine::MapObject& object, engine::Vec2 place);
    bool drawAd(const engine::MapObject& object, engine::Vec2 place);
    void drawRailings(const engine::Value& properties, engine::Vec2 position);
    void addSortedByDepth(engine::Node* node, engine::Vec2 position);

    int _areaId;
    std::string _tmxFile;
    BoardDesign _design;
    std::shared_ptr<const engine::TileMap> _tiles;
    std::optional<SugorokuGrid> _grid;
    engine::Node* _ground = nullptr;
};
