#pragma once
#include "Element/Ad/CSNativeAd.h"
#include "Element/Sugoroku/BoardView.h"
#include "Element/Sugoroku/CharaCaravan.h"
#include "Element/Sugoroku/SGGimmick.h"

// An arrow that the player can tap to choose a direction. `offset` is the arrow's distance from the party.
struct CaravanArrowInfo {
    Indication choice;
    CaravanDirection direction;
    engine::Vec2 offset;
};

// A board on which the party travels: this class draws the party's figures and the objects on the squares, and lets the
// party walk after each throw. In names, the party is also called a caravan, and an object on a square a gimmick.
class SugorokuMap : public BoardView {
public:
    SugorokuMap(int areaId, std::string tmxFile)
        : SugorokuMap(areaId, std::move(tmxFile), BoardDesign::ofMainBoard(areaId)) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void update(float seconds) override;  // decides which buildings cover the figures

    CharaCaravan* getCaravan() const { return _caravan; }  // returns the party's figures
    void initCaravanPos();                                 // shows the party at its stored position
    // Returns whether the party had to move to another square, because a new version of the board no longer has the
    // square where the party was.
    bool getIsErrorPos() const { return _isErrorPos; }
    GimmickGID getCurrSquareGID() const;           // returns the kind of the party's square
    engine::Vec2 getCaravanPosFromCenter() const;  // returns the distance from the board's middle to the party
    // `center` is the position of the board's middle on the screen, and `scale` the scale of the board.
    bool isCaravanOutOfScreen(engine::Vec2 center, float scale) const;  // returns whether the party cannot be seen
    void sendNativeAdIvwIfNeeded();  // tells the ad network which ads the player can read now

    // ---- The party's position in the player's data ----
    virtual IntVec2 getCaravanPos() const;           // returns the party's square
    virtual CaravanDirection getCaravanDir() const;  // returns the direction in which the party looks
    // Only changes the player's data, and does not move the figures.
    virtual void saveCaravanInfo(IntVec2 position, CaravanDirection direction);  // saves the party's position

    // ---- Walking ----
    // Called when the party begins to walk, with the movements of the board that keep the party on the screen.
    std::function<void(const std::vector<CameraMoveInfo>&)> onCaravanMove;
    // Called when the party stops: at the end of its walk, at a junction, or on a square that stops it.
    std::function<void()> onCaravanStop;
    // Before its first steps to a new destination, the party waits until the player has chosen a direction, unless
    // `atOnce` is true.
    void moveCaravan(int steps, bool atOnce = false);  // lets the party walk so many squares
    // At a junction, `choice` is the direction that the player has chosen.
    void continueWalk(Indication choice = Indication::None);    // lets the party walk on after a stop
    void addStepCount(int steps) { _walk.stepsLeft += steps; }  // lets the party walk `steps` more squares
    void clearStepCountLeft() { _walk.stepsLeft = 0; }          // takes the party's remaining steps away
    int getStepCountLeft() const { return _walk.stepsLeft; }
    // Returns whether the player has to choose a road.
    bool isAtJunction() const { return Road::isJunction(grid().roadTile(getCaravanPos())); }
    // Returns whether the party's square has stopped the party, even if there are steps left.
    bool isStoppedBySquare() const { return _walk.isStopped; }
    // Returns whether the party waits for the player to choose a direction, before its first steps to a new
    // destination.
    bool isFirstMoveAfterRoulette() const { return _isFirstDirectionDue; }
    virtual std::vector<CaravanArrowInfo> getArrows() const;  // returns an arrow for each possible direction
    // Returns how many squares are left to the destination, or nullopt if no way leads there.
    std::optional<int> getDistanceToGoal() const;

    // ---- Squares ----
    bool showGimmickActionIfNeeded();    // starts the effect of the party's square; returns false if there is none
    void showGimmickActionAfterEvent();  // plays the last animation of the object on the party's square
    // Chooses another square at random, and saves it as the party's position. Call initCaravanPos() to show the party
    // there.
    void moveCaravanToRandomPos();

protected:
    SugorokuMap(int areaId, std::string tmxFile, BoardDesign design)
        : BoardView(areaId, std::move(tmxFile), std::move(design)) {}
    // Called when an update has removed the party's square. Saves another square as the party's position.
    virtual void setStartPos();
    Ad createAd(int adNumber, const engine::Value& properties) override;
    void addObjectToSquare(IntVec2 at, const SquareInfo& square, engine::Vec2 place, float height) override;
    // Returns the sum of all throws since the party got its present destination; nullopt on boards without
    // destinations.
    virtual std::optional<int> getTotalSteps() const;

private:
    Ad createAdBuilding(int adNumber);  // creates a building with an ad from the master data
    Ad createBillboard(int adNumber, const engine::Value& spotId);  // creates a billboard for the ad network
    void onSquareReached();                                         // called for each square that the leader reaches
    void onWalkEnded(bool isInTunnel);                              // called when the leader has arrived
    std::vector<IntVec2> getWarpTargets() const;  // returns the squares to which a mystery square can take the party
    void turnPartyAlongRoad();               // if the party looks in a direction without a road, turns it to a road
    SGGimmick* getGimmickAtCaravan() const;  // returns the object on the party's square, or null
    void showGimmickAfterDeparture();        // shows the object on the party's square when the party has left it
    void askForFirstDirection();             // lets the player choose the direction in which the trip begins
    void showWalk(const std::vector<MoveActionInfo>& legs);  // shows the party's walk, and moves the view along
    // Lets the next board replace this board when the party has walked into a tunnel.
    void scheduleNextBoard(float secondsUntilArrival);

    std::map<IntVec2, SGGimmick*> _gimmicks;
    std::vector<CSNativeAd*> _ads;
    CharaCaravan* _caravan = nullptr;
    SugorokuGrid::Walk _walk{};         // the party's current walk: the steps that are left, and the next stop
    bool _isFirstDirectionDue = false;  // whether the player has yet to choose the direction in which the trip begins
    IntVec2 _squareOfLeader{};          // during a walk, the square that the leader has reached
    bool _isErrorPos = false;
};
