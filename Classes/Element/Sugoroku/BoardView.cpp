#include "Element/Sugoroku/BoardView.h"
#include "engine/base/Log.h"
#include "engine/draw/Sprite.h"
#include <algorithm>
#include <climits>

using namespace engine;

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

// Which tile sets belong on which layer.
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

// The z order: the lower a node stands on the screen, the further in front it is.
int BoardView::depthOf(const Node* node, int nearer) const {
    Rect box = node->boundingBox();
    auto width = static_cast<std::int64_t>(_ground->size().width);
    std::int64_t depth = INT_MAX - static_cast<std::int64_t>(box.x) - width * static_cast<std::int64_t>(box.y);
    return static_cast<int>(std::clamp<std::int64_t>(depth + width * nearer, 3, INT_MAX));
}

void BoardView::add(Node* node, Vec2 position) {
    node->setPosition(position);
    _ground->addChild(node, depthOf(node));
}

void BoardView::drawSquares() {
    constexpr int flatOnTheGround = 2;
    for (auto& [at, square] : _grid->squares()) {
        if (square.kind == GimmickGID::None) continue;
        Vec2 place = placeOf({at.x + 2, at.y});
        float height = 0;
        // A picture that is missing is logged; its square works all the same.
        if (auto* picture =
                square.kind == GimmickGID::Tunnel ? nullptr : make<Sprite>(_design.squarePicture(square.kind))) {
            picture->setAnchor({0.5f, 0});
            picture->setPosition(place);
            _ground->addChild(picture, flatOnTheGround);
            height = picture->size().height;
        }
        fillSquare(at, square, place, height);
        drawBridge(square.properties, place);
    }
}

void BoardView::drawBridge(const Value& properties, Vec2 position) {
    constexpr struct {
        const char *side, *picture;
        Vec2 offset;
    } railings[] = {{"right", "bridge/1.png", {70, 42}},
                    {"right", "bridge/2.png", {-30, 162}},
                    {"left", "bridge/3.png", {-18, 44}},
                    {"left", "bridge/4.png", {80, 160}}};
    for (auto& railing : railings)
        if (properties["bridge"].asText() == railing.side)
            if (auto* picture = make<Sprite>(railing.picture)) add(picture, position + railing.offset);
}

void BoardView::drawBuildings() {
    const ObjectGroup* buildings = _tiles->group("building");
    if (!buildings) return;
    for (const MapObject& object : buildings->objects) {
        if (object.gid < _design.firstBuilding || object.gid > _design.lastBuilding) continue;
        Vec2 place = placeOf(SugorokuGrid::tileOf(*_tiles, *buildings, object));
        if (drawBuilding(object, place)) drawBridge(object.properties, place);
    }
}

bool BoardView::drawBuilding(const MapObject& object, Vec2 place) {
    for (auto& [first, last, folder] : _design.buildings) {
        if (object.gid < first || object.gid > last) continue;
        auto* picture = make<Sprite>(folder + "/" + std::to_string(static_cast<long>(object.gid) - first + 1) + ".png");
        if (!picture) return false;
        picture->setAnchor({0.5f, 0});
        add(picture, place);
        return true;
    }
    if (object.gid < _design.firstAd) {
        logError("The building %d of %s has no picture", object.gid, _tmxFile.c_str());
        return false;
    }
    auto [ad, raised] = makeAd(object.gid - _design.firstAd + 1, object.properties);
    if (!ad) return false;
    add(ad, place);
    ad->setY(place.y + raised);
    return true;
}
