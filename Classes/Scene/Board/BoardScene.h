#pragma once
#include "Csb/SugorokuScene/Map/CSBgArrow.h"
#include "Csb/SugorokuScene/Map/CSBgDice.h"
#include "Csb/SugorokuScene/Map/CSMapScene.h"
#include "Csb/SugorokuScene/SquareEffect/CSSquareCutin.h"
#include "DataModel/Board/MysterySquareEntity.h"
#include "DataModel/News/PersonalAnnounceEntity.h"
#include "Element/Sugoroku/BoardCamera.h"
#include "Scene/Board/MissingBoardScene.h"

class BgEffect;
class DebugStrip;

// The base of all boards: the main boards, events and dungeons. In a turn, the player throws a die, the party (in
// names, the "caravan") walks, and the square on which it stops has an effect. Between turns, the player can scroll the
// board, or leave.
class BoardScene : public SceneWick {
public:
    template <class Board, class... Args> static engine::Scene* build(Args... args) {
        if (auto* board = engine::make<Board>(args...)) return board;
        return engine::make<MissingBoardScene>();
    }

    bool init() override;  // false if the map cannot be loaded
    void onEnterTransitionDidFinish() override;
    void onExitTransitionDidStart() override;
    void onExit() override;
    bool isBetweenTurns() const { return _phase == TurnPhase::BetweenTurns; }

protected:
    enum Layer {  // a layer with a higher number covers the lower ones
        Ground = 0,
        Board = 1,
        Hud = 2,
        Menu = 3,
        DiceLayer = 4,
        Arrows = 6,
        Effects = 7,
        Popups = 8,
        Ads = 10
    };
    // `MayWait`: before the first steps to a new destination, the player chooses a direction.
    enum class Start { MayWait, AtOnce };

    void initUI() override;
    void onTapMenu(MenuBtn button) override;
    void onTapEventBanner(const engine::Value& banner) override;
    void onExecSceneTransition() override;

    // ---- Each kind of board overrides these ----
    virtual SugorokuMap* makeMap() = 0;        // null if its file cannot be loaded
    virtual int getBgEffectGroup() const = 0;  // the id of the board's weather in the master data
    virtual CSMapScene* makeHud() { return engine::make<CSMapScene>(); }
    virtual SceneStackInfo getMapDetailedScene() const { return SceneStackInfo(SceneType::MapDetailed); }
    virtual void showInformation() {}       // news and ads, when the board has appeared
    virtual void updateDistanceToGoal() {}  // at each square that the party reaches
    // nullopt if the board has no destination.
    virtual std::optional<CaravanDirection> getDirectionToGoal() const { return {}; }
    // `square`: what the map says about this square, such as how much money it gives. The effect must end with
    // endEventEffect() or leaveBoardFor(), else the turn never ends.
    virtual void startEffect(GimmickGID gid, const engine::Value& square);
    virtual void endEventEffect();  // ends the turn, or lets the party walk its remaining steps
    // Only the boards of events have squares with videos.
    virtual void startVideoEffect(const engine::Value& /*square*/) { onFinishMove(); }
    virtual void warpCaravanToAnotherArea() { endTurn(); }  // a mystery square's effect, which only dungeons have
    virtual void passTunnel(const TunnelInfo& tunnel);

    // ---- Helpers for subclasses ----
    SugorokuMap* map() const { return _camera->getMap(); }
    BoardCamera* camera() const { return _camera; }
    CSMapScene* hud() const { return _hud; }
    void showMap();  // builds the board anew, with the party at its saved position
    void moveToScreenIfBetweenTurns(const SceneStackInfo& entry);
    // Ends the turn, and moves to the screen that the square opens, such as a quiz. Waits until all popups have closed.
    void leaveBoardFor(SceneType type, TransitionPW::Type transition = TransitionPW::Type::White);
    void showNews(std::function<void()> done);  // for everybody, then for this player
    void showPublicNews(std::function<void()> done);
    template <class Popup> Popup* showPopup(Popup* popup, int layer = Popups) {
        addChild(popup, layer);
        popup->show();
        return popup;
    }

    // ---- Interstitial ads, which cover the whole screen ----
    bool isInterstitialEnabled = true;            // false before a battle
    void showPopupInterstitialIfNeed();           // at random, or after a number of throws
    void showPopupInterstitialIfDiceCountLeft();  // after a number of throws; each call counts as one
    void hidePopupInterstitial();

    // ---- The turn ----
    // Aiming: the player can throw the die. Choosing: a direction. OnSquare: the square's effect is under way.
    enum class TurnPhase { BetweenTurns, Aiming, Throwing, Walking, Choosing, OnSquare };
    void enterPhase(TurnPhase phase);
    virtual void onTapThrowDice();
    // Called before the die appears, and again when the player throws it, as the board's event may close in between.
    virtual bool leaveIfEventClosed() { return false; }
    CSBgDice* dice() const { return _dice; }  // null if no throw is under way
    virtual void startMoveCaravan(int steps, Start start = Start::MayWait);
    void resumeWalking(Indication direction = Indication::None);  // `direction`: the way to take at a junction
    virtual void endTurn();                                       // also stores the turn
    void onFinishMove();                                          // ends the turn, and may show an ad

    // ---- Squares ----
    // A large picture that tells what the player has got on a square. When it closes, calls endEventEffect().
    CSSquareCutin* showCutin(CSSquareCutin::SquareType type, const SquareReport& report, int eventId = 0);
    void warpCaravan(std::function<void()> then);

    // ---- For developers ----
    virtual DebugStrip* addDebugBtn();

private:
    void initCamera();
    void initHud();
    void listenToBoard();
    void listenToSquares();
    void repeatArrival();
    void showTicketCorrectionAndNews();
    void showPopupInterstitial();
    void showPopupRecoverDiceCount();
    void showPersonalAnnouncePopup(std::vector<PersonalAnnounceEntity> queue, std::function<void()> done);
    bool canLookAround() const;

    void showDiceLayer(bool isAutomatic);
    void onTapAutoSwitch(bool isOn);
    void onTapCancelThrow();
    void throwAutomatically();
    void spendDice();
    void onDecideDiceSteps(int steps);
    void closeDiceLayerAndWalk(int steps);
    void scrollToPartyAndWalk(std::function<void()> walk);
    void onCaravanStop();
    void askForDirection();
    void onChooseDirection(Indication direction);
    void onReachedDestination();
    bool canStoreDuringEffect(GimmickGID square) const;

    void startLuckyEffect(const engine::Value& square);
    void startDiceEffect();
    void startMysteryEffect(GimmickGID square, const engine::Value::Map& ownWeights);
    void applyMysteryEffectBehindCutin(const MysterySquareEntity& effect);
    void onMysteryCutinClosed(const MysterySquareEntity& effect);
    void doMysteryEffect(const MysterySquareEntity& effect);
    void doMysteryEffectAndMove(const MysterySquareEntity& effect);
    void startGoalEffect(int destinationId);
    void onReachedTunnel();
    void movePartyThroughTunnel(const TunnelInfo& tunnel);

    BoardCamera* _camera = nullptr;
    CSMapScene* _hud = nullptr;
    CSBgDice* _dice = nullptr;
    CSBgArrow* _arrows = nullptr;
    engine::Panel* _background = nullptr;
    BgEffect* _weather = nullptr;
    TurnPhase _phase = TurnPhase::BetweenTurns;
};
