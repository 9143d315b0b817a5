#pragma once
#include "Element/Sugoroku/CharaCaravan.h"
#include "Element/Sugoroku/SGGimmick.h"

// A way that the party can take from where it stands, and where its arrow belongs beside the party.
struct CaravanArrowInfo {
    Indication choice;
    CaravanDirection direction;
    engine::Vec2 offset;
};

// The board of one land as the player sees it: ground and roads, squares, houses that hide who walks behind them, and
// the party. It carries out one throw at a time and tells its screen when the party moves and stops.
class SugorokuMap : public engine::Node {
public:
    SugorokuMap(int areaId, std::string tmxFile) : _areaId(areaId), _tmxFile(std::move(tmxFile)) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void update(float seconds) override;  // who stands behind what

    int getAreaId() const { return _areaId; }
    const SugorokuGrid& grid() const { return *_grid; }
    CharaCaravan* getCaravan() const { return _caravan; }
    void initCaravanPos();  // puts the party where the player's record says
    IntVec2 getCaravanPos() const;
    GimmickGID getCurrSquareGID() const;
    engine::Vec2 getCaravanPosFromCenter() const;
    // With the map's middle at `center`.
    bool isCaravanOutOfScreen(engine::Vec2 center, float scale) const;

    // ---- The throw ----
    std::function<void(const std::vector<CameraMoveInfo>&)> onCaravanMove;
    std::function<void()> onCaravanStop;  // at the end, or where the player or a square has a say
    // On the first throw to a new destination the party waits for the player's choice before it goes, unless `atOnce`.
    void startWalk(int steps, bool atOnce = false);
    void walkOn(Indication choice = Indication::None);
    void addStepCount(int steps) { _walk.stepsLeft += steps; }
    void clearStepCountLeft() { _walk.stepsLeft = 0; }
    int getStepCountLeft() const { return _walk.stepsLeft; }
    bool isAtJunction() const { return Road::isJunction(_grid->roadGid(getCaravanPos())); }
    bool isFirstMoveAfterRoulette() const;
    std::vector<CaravanArrowInfo> getArrows() const;
    std::optional<int> getDistanceToGoal() const;  // from the square that the party is passing

    // ---- Squares ----
    bool showGimmickActionIfNeeded();  // false: the square does nothing
    void showGimmickActionAfterEvent();
    void moveCaravanToRandomPos();  // in the player's record; initCaravanPos() shows it

    // ---- Tunnels ----
    int getDestAreaIdFromCurrTunnel() const;
    int getCurrTunnelId() const;
    IntVec2 getTunnelPos(int areaId, int tunnelId) const;  // the one that leads there
    CaravanDirection getDirectionFromTunnel(IntVec2 tunnel) const;

private:
    void drawTiles();
    void drawSquares();
    void drawBuildings();
    void drawBridge(const engine::Value& properties, engine::Vec2 position);
    void add(engine::Node* node, engine::Vec2 position, std::optional<int> z = {});
    int depthOf(const engine::Node* node, int nearer = 0) const;
    std::optional<IntVec2> getNearestTunnel(IntVec2 at) const;
    SGGimmick* gimmickAtCaravan() const;

    int _areaId;
    std::string _tmxFile;
    std::shared_ptr<const engine::TileMap> _tiles;
    std::optional<SugorokuGrid> _grid;
    engine::Node* _ground = nullptr;  // holds all that is drawn, in the order of its depth
    std::map<IntVec2, SGGimmick*> _gimmicks;
    CharaCaravan* _caravan = nullptr;
    SugorokuGrid::Walk _walk{};
    IntVec2 _passing{};  // the square that the leader has reached
};
