#pragma once
#include "Element/Ad/CSNativeAd.h"
#include "Element/Sugoroku/BoardView.h"
#include "Element/Sugoroku/CharaCaravan.h"
#include "Element/Sugoroku/SGGimmick.h"

// A direction that the player can choose. It is shown as an arrow at this offset from the party.
struct CaravanArrowInfo {
    Indication choice;
    CaravanDirection direction;
    engine::Vec2 offset;
};

// A playable board, with the objects on its squares and the party. It carries out the walk after each throw, and calls
// back when the party moves and stops.
class SugorokuMap : public BoardView {
public:
    SugorokuMap(int areaId, std::string tmxFile)
        : SugorokuMap(areaId, std::move(tmxFile), BoardDesign::ofLand(areaId)) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void update(float seconds) override;  // sorts the figures by depth

    CharaCaravan* getCaravan() const { return _caravan; }
    void initCaravanPos();  // puts the party where the player's record says
    // Whether the stored position was no longer a square, because the board has changed, and the party was moved.
    bool getIsErrorPos() const { return _isErrorPos; }
    GimmickGID getCurrSquareGID() const;
    engine::Vec2 getCaravanPosFromCenter() const;
    // Whether the party would be out of view with the map's middle at `center`.
    bool isCaravanOutOfScreen(engine::Vec2 center, float scale) const;
    void sendNativeAdIvwIfNeeded();  // reports the ads as seen that are on the screen and large enough to read

    // ---- The party's position in the player's record ----
    virtual IntVec2 getCaravanPos() const;
    virtual CaravanDirection getCaravanDir() const;
    virtual void saveCaravanInfo(IntVec2 position, CaravanDirection direction);

    // ---- The throw ----
    std::function<void(const std::vector<CameraMoveInfo>&)> onCaravanMove;
    std::function<void()> onCaravanStop;  // at the end of the walk, at a junction, or on a square that stops the party
    // On the first throw to a new destination the party waits for the player's choice before it goes, unless `atOnce`.
    void moveCaravan(int steps, bool atOnce = false);
    // Call this after onCaravanStop to go on with the walk, in the direction that the player has chosen, if any.
    void continueWalk(Indication choice = Indication::None);
    void addStepCount(int steps) { _walk.stepsLeft += steps; }
    void clearStepCountLeft() { _walk.stepsLeft = 0; }
    int getStepCountLeft() const { return _walk.stepsLeft; }
    bool isAtJunction() const { return Road::isJunction(grid().roadTile(getCaravanPos())); }
    bool isStoppedBySquare() const { return _walk.isStopped; }  // steps may be left
    bool isFirstMoveAfterRoulette() const { return _walk.opensTrip; }
    virtual std::vector<CaravanArrowInfo> getArrows() const;
    std::optional<int> getDistanceToGoal() const;  // during a walk, from the square that the party is passing

    // ---- Squares ----
    bool showGimmickActionIfNeeded();  // false: the square does nothing
    void showGimmickActionAfterEvent();
    void moveCaravanToRandomPos();  // only stores the position; initCaravanPos() shows it

protected:
    SugorokuMap(int areaId, std::string tmxFile, BoardDesign design)
        : BoardView(areaId, std::move(tmxFile), std::move(design)) {}
    virtual void setStartPos();  // finds a square for a party whose position is invalid
    Ad makeAd(int slot, const engine::Value& properties) override;
    void fillSquare(IntVec2 at, const SquareInfo& square, engine::Vec2 place, float height) override;
    // The sum of all throws since the trip to the current destination began, with this one; empty on a board without
    // destinations.
    virtual std::optional<int> getStepsOfTrip() const;

private:
    void faceAlongRoad();
    SGGimmick* gimmickAtCaravan() const;

    std::map<IntVec2, SGGimmick*> _gimmicks;
    std::vector<CSNativeAd*> _ads;
    CharaCaravan* _caravan = nullptr;
    SugorokuGrid::Walk _walk{};
    IntVec2 _passing{};  // the square that the leader has reached
    bool _isErrorPos = false;
};
