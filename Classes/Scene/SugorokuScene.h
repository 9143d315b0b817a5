#pragma once
#include "Csb/SugorokuScene/Map/CSBgArrow.h"
#include "Csb/SugorokuScene/Map/CSBgDice.h"
#include "Csb/SugorokuScene/Map/CSMapScene.h"
#include "Csb/SugorokuScene/SquareEffect/CSSquareCutin.h"
#include "DataModel/MysterySquareEntity.h"
#include "Element/Sugoroku/BoardCamera.h"
#include "Scene/SceneWick.h"

// The board, where the party travels. A turn goes from the throw over junctions to the square on which it ends; between
// turns the player looks around and leaves for other screens.
class SugorokuScene : public SceneWick {
public:
    void onEnter() override;
    void onEnterTransitionDidFinish() override;
    void onExitTransitionDidStart() override;
    bool isAtRest() const { return _isAtRest; }  // the player may throw, or leave

protected:
    void initUI() override;
    void onTapMenu(MenuBtn button) override;
    void onTapEventBanner(const engine::Value& banner) override;

private:
    // ---- The board ----
    SugorokuMap* map() const { return _camera->getMap(); }
    void initSugorokuMap(int areaId);
    void initHud();
    void updateDistanceToGoal();
    void listenToBoard();
    void moveFromRest(const SceneStackInfo& entry);  // nothing happens while the party is on its way
    void leaveFor(SceneType type, TransitionPW::Type transition = TransitionPW::Type::White);

    // ---- The turn ----
    void setAtRest(bool isAtRest);
    void onTapThrowDice();
    void showDiceLayer(bool automatic);
    void throwAutomatically();
    void spendDice();
    void onDecideDiceSteps(int steps);
    void startMoveCaravan(int steps, bool atOnce = false);
    void resumeWalking(Indication choice = Indication::None);
    void onCaravanStop();
    void showArrows();
    void onReachedDestination();
    void onFinishMove();
    void save();

    // ---- Squares ----
    CSSquareCutin* showCutin(CSSquareCutin::SquareType type);
    void startLuckyEffect(const engine::Value& square);
    void startDiceEffect();
    void startGoalEffect(int destinationId);
    void startMysteryEffect(GimmickGID square, const engine::Value::Map& weights);
    void doMysteryEffect(const MysterySquareEntity& effect);
    void warpCaravan(std::function<void()> then);
    void onReachedTunnel();
    void changeMap();

    BoardCamera* _camera = nullptr;
    CSMapScene* _hud = nullptr;
    CSBgDice* _dice = nullptr;     // while a throw is under way
    CSBgArrow* _arrows = nullptr;  // while the player chooses
    engine::Panel* _background = nullptr;
    bool _isAtRest = true, _isThrowing = false;
};
