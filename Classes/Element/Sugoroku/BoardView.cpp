#include "Element/Sugoroku/BoardView.h"
#include "engine/base/Log.h"
#include "engine/draw/Sprite.h"
#include <algorithm>
#include <climits>

using namespace engine;

static constexpr int squareDepth = 2;  // the z of the squares' pictures, flat on the ground

bool BoardView::init() {
    _tiles = loadTileMap(_tmxFile);
    if (!_tiles) return false;                       // loadTileMap() has logged why
    _grid.emplace(*_tiles, _areaId, _design.rules);  // finds the roads and squares
    setSize(_tiles->size());
    _ground = make<Node>();
    _ground->setSize(_tiles->size());
    addChild(_ground);

    for (const std::string& sheet : _design.sheets) loadSpriteSheet(sheet);
    drawTiles();
    drawSquares();
    drawBuildings();
    return true;
}

// Whether this layer of the board's file shows the tiles of this set. The layer's name decides:
// - "ground": shows only the set "ground"
// - another name with "ground" in it: shows all sets for the ground; event boards have a second one, "ground3"
// - a name with "road" in it: shows all sets for roads
// - any other name: shows the sets for the ground and for roads
bool BoardView::isDrawn(const TileLayer& layer, const TileSet& tiles) const {
    auto contains = [](const std::string& name, const char* part) { return name.find(part) != std::string::npos; };
    const bool isGround = _design.grounds.contains(tiles.name);
    const bool isRoad =
        contains(tiles.name, "road") || contains(tiles.name, "corner") || contains(tiles.name, "tunnel");
    if (layer.name == "ground") return tiles.name == "ground";
    if (contains(layer.name, "ground")) return isGround;
    if (contains(layer.name, "road")) return isRoad;
    return isGround || isRoad;  // squares and buildings are drawn one by one instead
}

void BoardView::drawTiles() {
    for (const TileLayer& layer : _tiles->layers)
        for (const TileSet& tiles : _tiles->tileSets)
            if (isDrawn(layer, tiles)) _ground->addChild(make<TileLayerNode>(_tiles, layer, tiles));
}

// The board is seen from the front: what stands further down is nearer to the player, and covers what is behind it.
// Returns the node's z, which is higher for nearer nodes. `extra`: by how many points the node counts as further down
// than it is, as the party has to cover the houses on its square.
int BoardView::drawingOrderOf(const Node* node, int extra) const {
    const Rect box = node->boundingBox();
    const auto left = static_cast<std::int64_t>(box.x), bottom = static_cast<std::int64_t>(box.y) - extra;
    // The board's points are numbered row by row, from its lower left corner. So the nearest node has the lowest
    // number, but needs the highest z: the number is subtracted from `highest`.
    const auto pointsInRow = static_cast<std::int64_t>(_ground->size().width);
    const std::int64_t pointNumber = bottom * pointsInRow + left;
    // Even the furthest node covers the squares' pictures, which lie flat on the ground.
    constexpr std::int64_t lowest = squareDepth + 1, highest = INT_MAX;
    return static_cast<int>(std::clamp(highest - pointNumber, lowest, highest));
}

void BoardView::addSortedByDepth(Node* node, Vec2 position) {
    node->setPosition(position);
    _ground->addChild(node, drawingOrderOf(node));
}

void BoardView::drawSquares() {
    for (auto& [at, square] : _grid->squares()) {
        if (square.kind == GimmickGID::None) continue;  // only a road
        // A piece of road covers several tiles, and the square's picture lies in its middle.
        const Vec2 place = placeOf(at + SugorokuGrid::roadToPicture);
        const float pictureHeight = drawSquarePicture(square.kind, place);
        addObjectToSquare(at, square, place, pictureHeight);  // in the middle of the picture, such as a town
        drawRailings(square.properties, place);
    }
}

// Returns the picture's height, from which addObjectToSquare() finds its middle; 0: no picture.
float BoardView::drawSquarePicture(GimmickGID kind, Vec2 place) {
    if (kind == GimmickGID::Tunnel) return 0;  // the road's tiles show the tunnel
    auto* picture = make<Sprite>(_design.squarePicture(kind));
    if (!picture) return 0;  // the square works without its picture
    picture->setAnchor({0.5f, 0});
    picture->setPosition(place);
    _ground->addChild(picture, squareDepth);
    return picture->size().height;
}

// Beside squares and buildings on a bridge, there are railings. In the board's file, these squares and buildings have
// the property "bridge", which names the side.
void BoardView::drawRailings(const Value& properties, Vec2 position) {
    constexpr struct {
        const char *side, *picture;
        Vec2 offset;
    } railings[] = {{"right", "bridge/1.png", {70, 42}},
                    {"right", "bridge/2.png", {-30, 162}},
                    {"left", "bridge/3.png", {-18, 44}},
                    {"left", "bridge/4.png", {80, 160}}};
    for (const auto& railing : railings) {
        if (properties["bridge"].asText() != railing.side) continue;
        if (auto* picture = make<Sprite>(railing.picture)) addSortedByDepth(picture, position + railing.offset);
    }
}

// All that stands beside the roads: houses, trees and ads.
void BoardView::drawBuildings() {
    const ObjectGroup* buildings = _tiles->group("building");
    if (!buildings) return;
    for (const MapObject& object : buildings->objects) {
        // `gid`, the tile's number, tells what the object is.
        const bool isBuilding = _design.firstBuilding <= object.gid && object.gid <= _design.lastBuilding;
        if (!isBuilding) continue;
        const Vec2 place = placeOf(SugorokuGrid::tileOf(*_tiles, *buildings, object));
        const bool isDrawn = drawBuilding(object, place);
        if (isDrawn) drawRailings(object.properties, place);  // if its properties say that it stands on a bridge
    }
}

// `object.gid` tells which building, tree or ad stands here. false: nothing was drawn.
bool BoardView::drawBuilding(const MapObject& object, Vec2 place) {
    for (auto& [first, last, folder] : _design.buildings) {
        const bool isInFolder = first <= object.gid && object.gid <= last;
        if (!isInFolder) continue;
        const long number = static_cast<long>(object.gid) - first + 1;
        auto* picture = make<Sprite>(folder + "/" + std::to_string(number) + ".png");
        if (!picture) return false;
        picture->setAnchor({0.5f, 0});
        addSortedByDepth(picture, place);
        return true;
    }
    if (object.gid >= _design.firstAd) return drawAd(object, place);  // the highest numbers are ads
    logError("The building %d of %s has no picture", object.gid, _tmxFile.c_str());
    return false;
}

// Some billboards and houses beside the roads are ads. Returns false if there is none for this place now.
bool BoardView::drawAd(const MapObject& object, Vec2 place) {
    const int adNumber = object.gid - _design.firstAd + 1;
    const Ad ad = createAd(adNumber, object.properties);
    if (!ad.node) return false;
    addSortedByDepth(ad.node, place);  // before setY(), as the place on the ground decides what the ad covers
    ad.node->setY(place.y + ad.height);
    return true;
}
