#pragma once
#include "Element/Ad/CSNativeAd.h"
#include "Element/Sugoroku/BoardView.h"
#include "Element/Sugoroku/CharaCaravan.h"
#include "Element/Sugoroku/SGGimmick.h"

// An arrow for a direction that the player can choose. `offset` is the arrow's distance from the party.
struct CaravanArrowInfo {
    Indication choice;
    CaravanDirection direction;
    engine::Vec2 offset;
};

// A board on which the party travels. It has the party's figures and the objects on the squares, and lets the party
// walk after each throw.
class SugorokuMap : public BoardView {
public:
    SugorokuMap(int areaId, std::string tmxFile)
        : SugorokuMap(areaId, std::move(tmxFile), BoardDesign::ofLand(areaId)) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void update(float seconds) override;  // sorts the figures by depth

    CharaCaravan* getCaravan() const { return _caravan; }
    void initCaravanPos();  // shows the party at its stored position
    // Whether the party had to move to another square, because a new version of the board lacks the stored one.
    bool getIsErrorPos() const { return _isErrorPos; }
    GimmickGID getCurrSquareGID() const;           // the kind of the party's square
    engine::Vec2 getCaravanPosFromCenter() const;  // the distance from the board's middle to the party
    // Whether the party is out of view when the board has this scale, and its middle is at `center` on the screen.
    bool isCaravanOutOfScreen(engine::Vec2 center, float scale) const;
    void sendNativeAdIvwIfNeeded();  // counts each ad as seen that is on the screen and large enough to read

    // ---- The party's position in the player's data ----
    virtual IntVec2 getCaravanPos() const;           // the party's square
    virtual CaravanDirection getCaravanDir() const;  // the direction in which the party looks
    virtual void saveCaravanInfo(IntVec2 position, CaravanDirection direction);  // does not move the figures

    // ---- The throw ----
    std::function<void(const std::vector<CameraMoveInfo>&)> onCaravanMove;
    // Called at the end of the walk, at a junction, or on a square that stops the party.
    std::function<void()> onCaravanStop;
    // Lets the party walk. Before its first steps to a new destination, it waits until the player has chosen a
    // direction, unless `atOnce` is true.
    void moveCaravan(int steps, bool atOnce = false);  // lets the party walk after a throw
    // Lets the party walk on after onCaravanStop. At a junction, `choice` is the direction that the player has chosen.
    void continueWalk(Indication choice = Indication::None);    // called after each stop
    void addStepCount(int steps) { _walk.stepsLeft += steps; }  // lets the party walk further
    void clearStepCountLeft() { _walk.stepsLeft = 0; }          // the walk ends on this square
    int getStepCountLeft() const { return _walk.stepsLeft; }
    bool isAtJunction() const { return Road::isJunction(grid().roadTile(getCaravanPos())); }
    bool isStoppedBySquare() const { return _walk.isStopped; }  // the party may still have steps left
    bool isFirstMoveAfterRoulette() const { return _walk.opensTrip; }
    virtual std::vector<CaravanArrowInfo> getArrows() const;  // the directions in which the party can go
    std::optional<int> getDistanceToGoal() const;             // counts from the square that the leader has reached

    // ---- Squares ----
    bool showGimmickActionIfNeeded();    // starts the effect of the party's square; returns false if there is none
    void showGimmickActionAfterEvent();  // called when the effect is over, for a last animation
    void moveCaravanToRandomPos();       // stores the new position; the party is not moved yet

protected:
    SugorokuMap(int areaId, std::string tmxFile, BoardDesign design)
        : BoardView(areaId, std::move(tmxFile), std::move(design)) {}
    virtual void setStartPos();  // moves the party to a valid square, when its position is none any more
    Ad createAd(int adNumber, const engine::Value& properties) override;
    void fillSquare(IntVec2 at, const SquareInfo& square, engine::Vec2 place, float height) override;
    // The sum of all throws on the way to the current destination, including the last throw. Empty on boards without
    // destinations.
    virtual std::optional<int> getTotalSteps() const;  // the steps of all throws on this trip

private:
    Ad createAdBuilding(int adNumber);                              // from the master data
    Ad createBillboard(int adNumber, const engine::Value& spotId);  // with an ad from the ad network
    void onSquareReached();                                         // called for each square during a walk
    void onWalkEnded(bool isInTunnel);                              // called when the leader has arrived
    std::vector<IntVec2> getWarpTargets() const;                    // where a mystery square can take the party
    void turnPartyToRoad();                                         // lets the party look along the road
    SGGimmick* getGimmickAtCaravan() const;                         // the object on the party's square, or null
    void showGimmickAgainSoon();                                    // called when the party leaves the square
    void changeMapBeforeArrival();                                  // called when the party walks into a tunnel

    std::map<IntVec2, SGGimmick*> _gimmicks;
    std::vector<CSNativeAd*> _ads;
    CharaCaravan* _caravan = nullptr;
    SugorokuGrid::Walk _walk{};
    IntVec2 _squareOfLeader{};  // during a walk, the square that the leader has reached
    bool _isErrorPos = false;
};
