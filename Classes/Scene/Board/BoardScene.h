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

// The base class for the screens of all boards: the main boards, events and dungeons. In a turn, the player throws a
// die, the party (in names, the "caravan") walks, and the square on which it stops has an effect. Between turns, the
// player can scroll the board, or leave for another screen.
class BoardScene : public SceneWick {
public:
    template <class Board, class... Args> static engine::Scene* build(Args... args) {
        if (auto* board = engine::make<Board>(args...)) return board;
        return engine::make<MissingBoardScene>();
    }

    bool init() override;  // returns false when the map cannot be loaded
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
    virtual SugorokuMap* makeMap() = 0;        // returns null if its file cannot be loaded
    virtual int getBgEffectGroup() const = 0;  // the id of the board's weather in the master data
    // The buttons and counters in front of the board.
    virtual CSMapScene* makeHud() { return engine::make<CSMapScene>(); }
    virtual SceneStackInfo getMapDetailedScene() const { return SceneStackInfo(SceneType::MapDetailed); }
    virtual void showInformation() {}       // shows news and ads; called when the board has appeared
    virtual void updateDistanceToGoal() {}  // called for each square that the party reaches
    // Returns nullopt if the board has no destination.
    virtual std::optional<CaravanDirection> getDirectionToGoal() const { return {}; }
    // `square`: what the board's map says about this one square, such as how much money it gives. The effect must end
    // with a call of endEventEffect() or leaveBoardFor(), else the turn never ends.
    virtual void startEffect(GimmickGID gid, const engine::Value& square);
    virtual void endEventEffect();  // ends the turn, or lets the party walk its remaining steps
    // Only the boards of events have squares with videos.
    virtual void startVideoEffect(const engine::Value& /*square*/) { onFinishMove(); }
    virtual void warpCaravanToAnotherArea() { endTurn(); }  // a mystery square's effect, which only dungeons have
    virtual void passTunnel(const TunnelInfo& tunnel);      // saves the tunnel's other end as the party's position

    // ---- Helpers for subclasses ----
    SugorokuMap* map() const { return _camera->getMap(); }
    BoardCamera* camera() const { return _camera; }
    CSMapScene* hud() const { return _hud; }
    void showMap();  // builds the board anew, with the party at its saved position
    void moveToScreenIfBetweenTurns(const SceneStackInfo& entry);
    // Ends the turn, and moves to the screen that the party's square opens, such as a quiz. Waits until the player has
    // closed all popups.
    void leaveBoardFor(SceneType type, TransitionPW::Type transition = TransitionPW::Type::White);
    // Both functions show the new announcements one after the other, and then call `done`.
    void showNews(std::function<void()> done);        // those for everybody, then those for this player
    void showPublicNews(std::function<void()> done);  // only those for everybody
    template <class Popup> Popup* showPopup(Popup* popup, int layer = Popups) {
        addChild(popup, layer);
        popup->show();
        return popup;
    }

    // ---- Interstitial ads, which cover the whole screen ----
    bool isInterstitialEnabled = true;            // false: this board shows no more ads, as a battle comes next
    void showPopupInterstitialIfNeed();           // sometimes shows an ad: at random, or after a number of throws
    void showPopupInterstitialIfDiceCountLeft();  // counts the throws, and shows an ad when there were enough
    void hidePopupInterstitial();

    // ---- The turn ----
    // Aiming: the player sees the die, and can throw it. Choosing: the party waits until the player has chosen a
    // direction. OnSquare: the square's effect is under way.
    enum class TurnPhase { BetweenTurns, Aiming, Throwing, Walking, Choosing, OnSquare };
    void enterPhase(TurnPhase phase);
    virtual void onTapThrowDice();
    // Called when the player wants to throw, and again when they throw. Returns true if it moves to another screen.
    virtual bool leaveIfEventClosed() { return false; }
    CSBgDice* dice() const { return _dice; }  // the layer with the die; null if no throw is under way
    virtual void startMoveCaravan(int steps, Start start = Start::MayWait);
    void resumeWalking(Indication direction = Indication::None);  // `direction`: the way to take at a junction
    virtual void endTurn();  // saves the turn, after which the player can throw again
    void onFinishMove();     // calls endTurn(), and then may show an ad

    // ---- Squares ----
    // Shows the large picture ("cut-in") that tells what the player has got on a square. Calls endEventEffect() when
    // the player has closed it.
    CSSquareCutin* showCutin(CSSquareCutin::SquareType type, const SquareReport& report, int eventId = 0);
    void warpCaravan(std::function<void()> then);  // a whale carries the party to its saved position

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
    void onReachedDestination();  // called when the walk is over, on any square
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
    CSBgArrow* _arrows = nullptr;  // null when there is nothing to choose
    engine::Panel* _background = nullptr;
    BgEffect* _weather = nullptr;
    TurnPhase _phase = TurnPhase::BetweenTurns;
};
