#pragma once
#include "Element/Ad/CSNativeAd.h"
#include "Element/Sugoroku/BoardView.h"
#include "Element/Sugoroku/CharaCaravan.h"
#include "Element/Sugoroku/SGGimmick.h"

// An arrow to tap. `offset`: from the party.
struct CaravanArrowInfo {
    Indication choice;
    CaravanDirection direction;
    engine::Vec2 offset;
};

// A board with the party, which walks after each throw, and with the objects on the squares. In names, the party is
// also a caravan, and an object a gimmick.
class SugorokuMap : public BoardView {
public:
    SugorokuMap(int areaId, std::string tmxFile)
        : SugorokuMap(areaId, std::move(tmxFile), BoardDesign::ofMainBoard(areaId)) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void update(float seconds) override;  // updates which buildings cover the figures

    CharaCaravan* getCaravan() const { return _caravan; }
    void initCaravanPos();
    // Whether an update has removed the party's square, so that the party had to move.
    bool getIsErrorPos() const { return _isErrorPos; }
    GimmickGID getCurrSquareGID() const;
    engine::Vec2 getCaravanPosFromCenter() const;
    // `center`: the board's middle on the screen
    bool isCaravanOutOfScreen(engine::Vec2 center, float scale) const;
    // Call this after moving or zooming the board: taps only open ads that are on the screen and large enough to read.
    void sendNativeAdIvwIfNeeded();

    // ---- The party's position in the player's data ----
    virtual IntVec2 getCaravanPos() const;
    virtual CaravanDirection getCaravanDir() const;
    virtual void saveCaravanInfo(IntVec2 position, CaravanDirection direction);  // without moving the figures

    // ---- Walking ----
    std::function<void(const std::vector<CameraMoveInfo>&)> onCaravanMove;  // when a walk begins
    // Also called at a junction, and on a square that stops the party.
    std::function<void()> onCaravanStop;
    // `atOnce`: does not ask for a direction first, as the party only walks on, out of a tunnel or after a square's
    // effect.
    void moveCaravan(int steps, bool atOnce = false);
    void continueWalk(Indication choice = Indication::None);
    void addStepCount(int steps) { _walk.stepsLeft += steps; }
    void clearStepCountLeft() { _walk.stepsLeft = 0; }
    int getStepCountLeft() const { return _walk.stepsLeft; }
    bool isAtJunction() const { return Road::isJunction(grid().roadTile(getCaravanPos())); }
    bool isStoppedBySquare() const { return _walk.isStopped; }  // even with steps left
    bool isFirstMoveAfterRoulette() const { return _isFirstDirectionDue; }
    virtual std::vector<CaravanArrowInfo> getArrows() const;
    std::optional<int> getDistanceToGoal() const;  // in squares; nullopt: no way there

    // ---- Squares ----
    bool showGimmickActionIfNeeded();  // false: the square has no effect
    void showGimmickActionAfterEvent();
    // Only saves the new position: initCaravanPos() shows the party there.
    void moveCaravanToRandomPos();

protected:
    SugorokuMap(int areaId, std::string tmxFile, BoardDesign design)
        : BoardView(areaId, std::move(tmxFile), std::move(design)) {}
    virtual void setStartPos();
    Ad createAd(int adNumber, const engine::Value& properties) override;
    void addObjectToSquare(IntVec2 at, const SquareInfo& square, engine::Vec2 place, float height) override;
    // The steps since the party got its destination; nullopt on boards without destinations.
    virtual std::optional<int> getTotalSteps() const;

private:
    Ad createAdBuilding(int adNumber);
    Ad createBillboard(int adNumber, const engine::Value& spotId);
    void onSquareReached();
    void onWalkEnded(bool isInTunnel);
    std::vector<IntVec2> getWarpTargets() const;
    void turnPartyAlongRoad();
    SGGimmick* getGimmickAtCaravan() const;
    void showGimmickAfterDeparture();
    void askForFirstDirection();
    void showWalk(const std::vector<MoveActionInfo>& legs);
    void scheduleNextBoard(float secondsUntilArrival);

    std::map<IntVec2, SGGimmick*> _gimmicks;
    std::vector<CSNativeAd*> _ads;
    CharaCaravan* _caravan = nullptr;
    SugorokuGrid::Walk _walk{};
    bool _isFirstDirectionDue = false;
    IntVec2 _squareOfLeader{};  // during a walk, the last one that the leader has reached
    bool _isErrorPos = false;
};
