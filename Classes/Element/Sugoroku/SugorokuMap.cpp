#include "Element/Sugoroku/SugorokuMap.h"
#include "Service/EventService.h"
#include "Service/SugorokuMapService.h"
#include "Service/SugorokuService.h"
#include "Utils/Draw.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/View.h"
#include <algorithm>
#include <climits>

using namespace engine;

static GameManager* game() { return GameManager::getInstance(); }
static SugorokuService* rules() { return game()->getSugorokuSvc(); }

// ---- Building ----

bool SugorokuMap::init() {
    _tiles = loadTileMap(_tmxFile);
    if (!_tiles) return false;  // logged
    _grid.emplace(*_tiles, _areaId);
    setSize(_tiles->size());
    _ground = make<Node>();
    _ground->setSize(_tiles->size());
    addChild(_ground);

    for (const char* sheet : {"mapchip_01.plist", "mapchip_02.plist", "mapchip_03.plist", "mapchip_04.plist"})
        loadSpriteSheet(sheet);
    drawTiles();
    drawSquares();
    drawBuildings();

    _caravan = make<CharaCaravan>();
    addChild(_caravan);
    for (auto& figure : _caravan->getCharaList()) _ground->addChild(figure);
    initCaravanPos();
    return true;
}

// Which tile sets belong on which layer. The file names them for all boards alike, also those that only events show.
static bool isDrawn(const TileLayer& layer, const TileSet& tiles) {
    auto contains = [](const std::string& name, const char* part) { return name.find(part) != std::string::npos; };
    bool isGround = tiles.name == "ground" || (tiles.name == "ground3" && game()->getEventSvc()->getIsEventMapMode());
    bool isRoad = contains(tiles.name, "road") || contains(tiles.name, "corner") || contains(tiles.name, "tunnel");
    if (layer.name == "ground") return tiles.name == "ground";
    if (contains(layer.name, "ground")) return isGround;
    if (contains(layer.name, "road")) return isRoad;
    return isGround || isRoad;
}

void SugorokuMap::drawTiles() {
    for (const TileLayer& layer : _tiles->layers)
        for (const TileSet& tiles : _tiles->tileSets)
            if (isDrawn(layer, tiles)) _ground->addChild(make<TileLayerNode>(_tiles, layer, tiles));
}

// The further down something stands, the nearer it is.
int SugorokuMap::depthOf(const Node* node, int nearer) const {
    Rect box = node->boundingBox();
    auto width = static_cast<std::int64_t>(_ground->size().width);
    std::int64_t depth = INT_MAX - static_cast<std::int64_t>(box.x) - width * static_cast<std::int64_t>(box.y);
    return static_cast<int>(std::clamp<std::int64_t>(depth + width * nearer, 3, INT_MAX));
}

void SugorokuMap::add(Node* node, Vec2 position, std::optional<int> z) {
    node->setPosition(position);
    _ground->addChild(node, z ? *z : depthOf(node));
}

static constexpr int flatOnTheGround = 2, beforeItsSquare = 100, beforeTheTown = 200;

void SugorokuMap::drawSquares() {
    const std::string folder = game()->_playerEntity.quality == 0 ? "Dice_Squares/" : "Dice_Squares_s/";
    for (auto& [at, square] : _grid->squares()) {
        if (square.kind == GimmickGID::None) continue;
        Vec2 place = _tiles->tilePosition(at.x + 2, at.y);
        float height = 0;
        if (square.kind != GimmickGID::Tunnel) {
            auto* picture = make<Sprite>(folder + std::to_string(static_cast<int>(square.kind) - 7) + ".png");
            if (!picture) continue;
            picture->setAnchor({0.5f, 0});
            add(picture, place, flatOnTheGround);
            height = picture->size().height;
        }
        if (auto* gimmick = SGGimmick::create(square.kind, square.properties)) {
            gimmick->setPosition(place + Vec2{0, height / 2});
            gimmick->startWaitAnimation();
            int nearer = square.kind == GimmickGID::Goal     ? beforeTheTown
                         : square.kind == GimmickGID::Tunnel ? 0
                                                             : beforeItsSquare;
            _ground->addChild(gimmick, depthOf(gimmick, nearer));
            _gimmicks[at] = gimmick;
        }
        drawBridge(square.properties, place);
    }
}

void SugorokuMap::drawBridge(const Value& properties, Vec2 position) {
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

void SugorokuMap::drawBuildings() {
    constexpr struct {
        int first, last;
        const char* folder;
    } folders[] = {{22, 46, "building"},    {47, 49, "facility"}, {50, 89, "label"},        {90, 107, "house"},
                   {108, 122, "plant"},     {123, 127, "shop"},   {128, 143, "house_snow"}, {144, 150, "plant_snow"},
                   {151, 155, "shop_snow"}, {156, 190, "symbol"}};
    const ObjectGroup* buildings = _tiles->group("building");
    if (!buildings) return;
    for (const MapObject& object : buildings->objects) {
        auto* folder = std::ranges::find_if(
            folders, [&](auto& range) { return object.gid >= range.first && object.gid <= range.last; });
        if (folder == std::end(folders)) continue;
        auto* picture =
            make<Sprite>(std::string(folder->folder) + "/" + std::to_string(object.gid - folder->first + 1) + ".png");
        if (!picture) continue;
        IntVec2 tile = SugorokuGrid::tileOf(*_tiles, *buildings, object);
        picture->setAnchor({0.5f, 0});
        add(picture, _tiles->tilePosition(tile.x, tile.y));
        drawBridge(object.properties, picture->position());
    }
}

void SugorokuMap::onEnterTransitionDidFinish() {
    Node::onEnterTransitionDidFinish();
    setUpdating(true);
}

void SugorokuMap::update(float) {
    for (auto& figure : _caravan->getCharaList()) figure->setZ(depthOf(figure, beforeItsSquare));
}

// ---- The party ----

IntVec2 SugorokuMap::getCaravanPos() const { return rules()->getCaravanPos(); }

void SugorokuMap::initCaravanPos() {
    const SquareInfo* here = _grid->square(getCaravanPos());
    if (!here || here->kind == GimmickGID::None) {
        // A board that was changed has no square there any more.
        auto refuge = getNearestTunnel(getCaravanPos());
        if (!refuge && !_grid->squares().empty()) refuge = _grid->squares().begin()->first;
        if (refuge) rules()->setCaravanPos(*refuge);
    }
    _passing = getCaravanPos();
    _caravan->place(_tiles->tilePosition(_passing.x, _passing.y),
                    static_cast<CaravanDirection>(game()->_playerEntity.caravan_direction));
    update(0);
}

GimmickGID SugorokuMap::getCurrSquareGID() const {
    const SquareInfo* here = _grid->square(getCaravanPos());
    return here ? here->kind : GimmickGID::None;
}

Vec2 SugorokuMap::getCaravanPosFromCenter() const {
    return _caravan->getRealPosition() - Vec2{size().width / 2, size().height / 2};
}

bool SugorokuMap::isCaravanOutOfScreen(Vec2 center, float scale) const {
    constexpr float header = 180, footer = 300;
    Vec2 place = center + getCaravanPosFromCenter() * scale;
    return place.x < 0 || place.x > viewSize().width || place.y < footer || place.y > viewSize().height - header;
}

// ---- The throw ----

bool SugorokuMap::isFirstMoveAfterRoulette() const {
    return _walk.stepsTaken == 0 && game()->_playerEntity.curr_steps == _walk.stepsLeft && !isAtJunction();
}

void SugorokuMap::startWalk(int steps, bool atOnce) {
    _walk = {getCaravanPos(), static_cast<CaravanDirection>(game()->_playerEntity.caravan_direction), steps};
    if (isFirstMoveAfterRoulette() && !atOnce)
        onCaravanStop();
    else
        walkOn();
}

void SugorokuMap::walkOn(Indication choice) {
    if (auto* gimmick = gimmickAtCaravan())
        scheduleOnce(
            gimmick, "gimmickShowDelay", [=] { gimmick->show(); }, 1);
    // As stored: a square may have put the party somewhere else meanwhile.
    _walk.at = _passing = getCaravanPos();
    _walk.direction = static_cast<CaravanDirection>(game()->_playerEntity.caravan_direction);
    _walk.choice = choice;
    auto legs = _grid->walkOn(_walk);
    rules()->saveCaravanInfo(_walk.at, _walk.direction);

    bool entersTunnel = !legs.empty() && Road::isTunnelMouth(legs.back().endGid);
    _caravan->moveSquare(
        legs,
        [this] {
            _passing = _passing + Road::stepOf(_caravan->getDirection());
            dispatchEvent("EVENT_CUSTOM_UPDATE_DISTANCE_TO_GOAL");
        },
        [this, entersTunnel] {
            _passing = getCaravanPos();
            // Beyond the tunnel the walk goes on by itself.
            if (entersTunnel)
                dispatchEvent("EVENT_CUSTOM_CHANGE_MAP");
            else
                onCaravanStop();
        });
    onCaravanMove(_caravan->getCameraMoves());
}

std::vector<CaravanArrowInfo> SugorokuMap::getArrows() const {
    constexpr Vec2 offsets[] = {{-180, 72}, {150, 80}, {-190, -122}, {135, -124}};
    int gid = _grid->roadGid(getCaravanPos());
    auto choices =
        Road::isJunction(gid) ? Road::getIndicationList(gid) : std::vector{Indication::Left, Indication::Right};
    std::vector<CaravanArrowInfo> arrows;
    for (Indication choice : choices) {
        CaravanDirection way = Road::getNextDirection(gid, _walk.direction, choice);
        arrows.push_back({choice, way, offsets[static_cast<int>(way)]});
    }
    return arrows;
}

std::optional<int> SugorokuMap::getDistanceToGoal() const {
    return game()->getSugorokuMapSvc()->getDistanceToGoal(_areaId, _passing, _caravan->getDirection());
}

// ---- Squares ----

SGGimmick* SugorokuMap::gimmickAtCaravan() const {
    auto found = _gimmicks.find(getCaravanPos());
    return found == _gimmicks.end() ? nullptr : found->second;
}

bool SugorokuMap::showGimmickActionIfNeeded() {
    SGGimmick* gimmick = gimmickAtCaravan();
    if (!gimmick || gimmick->getType() == GimmickGID::Tunnel) return false;
    gimmick->startEffect();
    return true;
}

void SugorokuMap::showGimmickActionAfterEvent() {
    if (SGGimmick* gimmick = gimmickAtCaravan()) gimmick->startEffectAfterEvent();
    dispatchEvent("EVENT_CUSTOM_UPDATE_YEN");
}

void SugorokuMap::moveCaravanToRandomPos() {
    std::vector<IntVec2> places;
    for (auto& [at, gimmick] : _gimmicks)
        if (gimmick->getType() != GimmickGID::Tunnel && !Road::getEntries(_grid->roadGid(at)).empty())
            places.push_back(at);
    const IntVec2* place = Draw::any(places);
    if (!place) return;
    rules()->saveCaravanInfo(*place, *Draw::any(Road::getEntries(_grid->roadGid(*place))));
    game()->savePlayerData();
}

// ---- Tunnels ----

static int tunnelValue(const SugorokuGrid& grid, IntVec2 at, const char* name) {
    const SquareInfo* square = grid.square(at);
    return square ? Value(square->properties)[name].asInt() : 0;
}

std::optional<IntVec2> SugorokuMap::getNearestTunnel(IntVec2 at) const {
    std::optional<IntVec2> nearest;
    auto distance = [&](IntVec2 tunnel) { return std::abs(tunnel.x - at.x) + std::abs(tunnel.y - at.y); };
    for (auto& [tunnel, square] : _grid->squares())
        if (square.kind == GimmickGID::Tunnel && (!nearest || distance(tunnel) < distance(*nearest))) nearest = tunnel;
    return nearest;
}

int SugorokuMap::getDestAreaIdFromCurrTunnel() const {
    return tunnelValue(*_grid, getNearestTunnel(getCaravanPos()).value_or(IntVec2{}), "area_id");
}

int SugorokuMap::getCurrTunnelId() const {
    return tunnelValue(*_grid, getNearestTunnel(getCaravanPos()).value_or(IntVec2{}), "tunnel_id");
}

IntVec2 SugorokuMap::getTunnelPos(int areaId, int tunnelId) const {
    for (auto& [at, square] : _grid->squares())
        if (square.kind == GimmickGID::Tunnel && tunnelValue(*_grid, at, "area_id") == areaId &&
            tunnelValue(*_grid, at, "tunnel_id") == tunnelId)
            return at;
    logError("The board of area %d has no tunnel %d to area %d", _areaId, tunnelId, areaId);
    return getNearestTunnel({}).value_or(IntVec2{});
}

CaravanDirection SugorokuMap::getDirectionFromTunnel(IntVec2 tunnel) const {
    using enum CaravanDirection;
    const SquareInfo* square = _grid->square(tunnel);
    std::string side = square ? Value(square->properties)["direction"].asText() : "";
    // The party comes out on the other side.
    return side == "右上" ? LowerLeft : side == "右下" ? UpperLeft : side == "左下" ? UpperRight : LowerRight;
}
