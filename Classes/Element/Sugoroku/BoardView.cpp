#include "Element/Sugoroku/BoardView.h"
#include "engine/base/Log.h"
#include "engine/draw/Sprite.h"
#include <algorithm>
#include <climits>

using namespace engine;

static constexpr int squareDepth = 2;  // the z of the squares' pictures, which lie flat on the ground

bool BoardView::init() {
    _tiles = loadTileMap(_tmxFile);
    if (!_tiles) return false;  // loadTileMap() has logged why
    _grid.emplace(*_tiles, _areaId, _design.rules);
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

// Whether this layer shows the tiles of this set. The layers of the ground show no roads, and those of the roads no
// ground.
bool BoardView::isDrawn(const TileLayer& layer, const TileSet& tiles) const {
    auto contains = [](const std::string& name, const char* part) { return name.find(part) != std::string::npos; };
    bool isGround = _design.grounds.contains(tiles.name);
    bool isRoad = contains(tiles.name, "road") || contains(tiles.name, "corner") || contains(tiles.name, "tunnel");
    if (layer.name == "ground") return tiles.name == "ground";
    if (contains(layer.name, "ground")) return isGround;
    if (contains(layer.name, "road")) return isRoad;
    return isGround || isRoad;
}

void BoardView::drawTiles() {
    for (const TileLayer& layer : _tiles->layers)
        for (const TileSet& tiles : _tiles->tileSets)
            if (isDrawn(layer, tiles)) _ground->addChild(make<TileLayerNode>(_tiles, layer, tiles));
}

int BoardView::depthOf(const Node* node, int extra) const {
    constexpr std::int64_t aboveSquares = squareDepth + 1;
    const Rect box = node->boundingBox();
    const auto width = static_cast<std::int64_t>(_ground->size().width);
    // On the same height, the node further left is nearer.
    const std::int64_t depth = INT_MAX - static_cast<std::int64_t>(box.x) - width * static_cast<std::int64_t>(box.y);
    return static_cast<int>(std::clamp<std::int64_t>(depth + width * extra, aboveSquares, INT_MAX));
}

void BoardView::addByDepth(Node* node, Vec2 position) {
    node->setPosition(position);
    _ground->addChild(node, depthOf(node));
}

void BoardView::drawSquares() {
    for (auto& [at, square] : _grid->squares()) {
        if (square.kind == GimmickGID::None) continue;
        const Vec2 place = placeOf({at.x + 2, at.y});  // a square's picture lies two tiles beside its road
        const float height = drawSquarePicture(square.kind, place);
        fillSquare(at, square, place, height);
        drawBridge(square.properties, place);
    }
}

// Returns the picture's height, or 0 without a picture.
float BoardView::drawSquarePicture(GimmickGID kind, Vec2 place) {
    if (kind == GimmickGID::Tunnel) return 0;
    auto* picture = make<Sprite>(_design.squarePicture(kind));
    if (!picture) return 0;  // a missing file has been logged; the square works without it
    picture->setAnchor({0.5f, 0});
    picture->setPosition(place);
    _ground->addChild(picture, squareDepth);
    return picture->size().height;
}

void BoardView::drawBridge(const Value& properties, Vec2 position) {
    constexpr struct {
        const char *side, *picture;
        Vec2 offset;
    } railings[] = {{"right", "bridge/1.png", {70, 42}},
                    {"right", "bridge/2.png", {-30, 162}},
                    {"left", "bridge/3.png", {-18, 44}},
                    {"left", "bridge/4.png", {80, 160}}};
    for (const auto& railing : railings) {
        if (properties["bridge"].asText() != railing.side) continue;
        if (auto* picture = make<Sprite>(railing.picture)) addByDepth(picture, position + railing.offset);
    }
}

void BoardView::drawBuildings() {
    const ObjectGroup* buildings = _tiles->group("building");
    if (!buildings) return;
    for (const MapObject& object : buildings->objects) {
        if (object.gid < _design.firstBuilding || object.gid > _design.lastBuilding) continue;
        const Vec2 place = placeOf(SugorokuGrid::tileOf(*_tiles, *buildings, object));
        const bool isDrawn = drawBuilding(object, place);
        if (isDrawn) drawBridge(object.properties, place);
    }
}

bool BoardView::drawBuilding(const MapObject& object, Vec2 place) {
    for (auto& [first, last, folder] : _design.buildings) {
        if (object.gid < first || object.gid > last) continue;
        const long number = static_cast<long>(object.gid) - first + 1;
        auto* picture = make<Sprite>(folder + "/" + std::to_string(number) + ".png");
        if (!picture) return false;
        picture->setAnchor({0.5f, 0});
        addByDepth(picture, place);
        return true;
    }
    if (object.gid >= _design.firstAd) return drawAd(object, place);
    logError("The building %d of %s has no picture", object.gid, _tmxFile.c_str());
    return false;
}

bool BoardView::drawAd(const MapObject& object, Vec2 place) {
    const int slot = object.gid - _design.firstAd + 1;
    const Ad ad = makeAd(slot, object.properties);
    if (!ad.node) return false;
    addByDepth(ad.node, place);  // sorted by where it stands, not by its raised picture
    ad.node->setY(place.y + ad.height);
    return true;
}
