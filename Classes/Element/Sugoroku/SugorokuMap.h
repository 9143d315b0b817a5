#pragma once
#include "Element/Ad/CSNativeAd.h"
#include "Element/Sugoroku/BoardView.h"
#include "Element/Sugoroku/CharaCaravan.h"
#include "Element/Sugoroku/SGGimmick.h"

// An arrow with which the player chooses a direction. `offset`: from the party.
struct CaravanArrowInfo {
    Indication choice;
    CaravanDirection direction;
    engine::Vec2 offset;
};

// A board on which the party travels: draws the party's figures and the objects on the squares, and lets the party walk
// after each throw. In names, the party is also called a caravan, and an object on a square a gimmick.
class SugorokuMap : public BoardView {
public:
    SugorokuMap(int areaId, std::string tmxFile)
        : SugorokuMap(areaId, std::move(tmxFile), BoardDesign::ofMainBoard(areaId)) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void update(float seconds) override;  // decides which buildings cover the figures

    CharaCaravan* getCaravan() const { return _caravan; }
    void initCaravanPos();  // shows the party at its stored position
    // Whether the party had to move, because a new version of the board no longer has its square.
    bool getIsErrorPos() const { return _isErrorPos; }
    GimmickGID getCurrSquareGID() const;
    engine::Vec2 getCaravanPosFromCenter() const;
    // `center`: the position of the board's middle on the screen
    bool isCaravanOutOfScreen(engine::Vec2 center, float scale) const;
    void sendNativeAdIvwIfNeeded();  // tells the ad network which ads the player can read now

    // ---- The party's position in the player's data ----
    virtual IntVec2 getCaravanPos() const;
    virtual CaravanDirection getCaravanDir() const;
    virtual void saveCaravanInfo(IntVec2 position, CaravanDirection direction);  // does not move the figures

    // ---- Walking ----
    std::function<void(const std::vector<CameraMoveInfo>&)> onCaravanMove;  // called when the party begins to walk
    // Called at the end of the walk, at a junction, and on a square that stops the party.
    std::function<void()> onCaravanStop;
    // Before the first steps to a new destination, the player chooses a direction, unless `atOnce` is true.
    void moveCaravan(int steps, bool atOnce = false);
    // `choice`: the direction that the player has just chosen, if any
    void continueWalk(Indication choice = Indication::None);
    void addStepCount(int steps) { _walk.stepsLeft += steps; }
    void clearStepCountLeft() { _walk.stepsLeft = 0; }
    int getStepCountLeft() const { return _walk.stepsLeft; }
    bool isAtJunction() const { return Road::isJunction(grid().roadTile(getCaravanPos())); }
    bool isStoppedBySquare() const { return _walk.isStopped; }  // even with steps left
    // Whether the player has yet to choose the direction in which the trip begins.
    bool isFirstMoveAfterRoulette() const { return _isFirstDirectionDue; }
    virtual std::vector<CaravanArrowInfo> getArrows() const;
    std::optional<int> getDistanceToGoal() const;  // in squares; nullopt if no way leads there

    // ---- Squares ----
    bool showGimmickActionIfNeeded();  // starts the effect of the party's square; returns false if there is none
    void showGimmickActionAfterEvent();
    // Only saves the new position. Call initCaravanPos() to show the party there.
    void moveCaravanToRandomPos();

protected:
    SugorokuMap(int areaId, std::string tmxFile, BoardDesign design)
        : BoardView(areaId, std::move(tmxFile), std::move(design)) {}
    // Called when an update has removed the party's square. Saves another square as the party's position.
    virtual void setStartPos();
    Ad createAd(int adNumber, const engine::Value& properties) override;
    void addObjectToSquare(IntVec2 at, const SquareInfo& square, engine::Vec2 place, float height) override;
    // The sum of all throws since the party got its present destination; nullopt on boards without destinations.
    virtual std::optional<int> getTotalSteps() const;

private:
    Ad createAdBuilding(int adNumber);
    Ad createBillboard(int adNumber, const engine::Value& spotId);
    void onSquareReached();
    void onWalkEnded(bool isInTunnel);
    std::vector<IntVec2> getWarpTargets() const;
    void turnPartyAlongRoad();
    SGGimmick* getGimmickAtCaravan() const;  // null if there is none
    void showGimmickAfterDeparture();
    void askForFirstDirection();
    void showWalk(const std::vector<MoveActionInfo>& legs);
    void scheduleNextBoard(float secondsUntilArrival);

    std::map<IntVec2, SGGimmick*> _gimmicks;
    std::vector<CSNativeAd*> _ads;
    CharaCaravan* _caravan = nullptr;
    SugorokuGrid::Walk _walk{};
    bool _isFirstDirectionDue = false;
    IntVec2 _squareOfLeader{};  // during a walk, the square that the leader has reached
    bool _isErrorPos = false;
};
