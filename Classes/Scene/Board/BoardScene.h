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
    // Creates a screen of the class Board or, when the board's map cannot be loaded, a MissingBoardScene.
    template <class Board, class... Args> static engine::Scene* build(Args... args) {
        if (auto* board = engine::make<Board>(args...)) return board;
        return engine::make<MissingBoardScene>();
    }

    bool init() override;  // returns false when the map cannot be loaded
    void onEnterTransitionDidFinish() override;
    void onExitTransitionDidStart() override;
    void onExit() override;
    // Returns whether the player can throw, or leave the board.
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
    // `MayWait`: before its first steps to a new destination, the party waits until the player has chosen a direction.
    // `AtOnce`: the party never waits.
    enum class Start { MayWait, AtOnce };

    void initUI() override;
    void onTapMenu(MenuBtn button) override;
    void onTapEventBanner(const engine::Value& banner) override;
    void onExecSceneTransition() override;

    // ---- Each kind of board overrides these ----
    virtual SugorokuMap* makeMap() = 0;  // creates the board with the party; returns null if its file cannot be loaded
    virtual int getBgEffectGroup() const = 0;  // returns the id of this board's weather in the master data
    // Creates the buttons and counters in front of the board.
    virtual CSMapScene* makeHud() { return engine::make<CSMapScene>(); }
    // Returns the screen with the overview map.
    virtual SceneStackInfo getMapDetailedScene() const { return SceneStackInfo(SceneType::MapDetailed); }
    virtual void showInformation() {}       // called when the board has appeared, to show news and ads
    virtual void updateDistanceToGoal() {}  // called for each square that the party reaches
    // Returns in which direction the party has to go to its destination, or nullopt if the board has no destination.
    virtual std::optional<CaravanDirection> getDirectionToGoal() const { return {}; }
    // Starts the effect of the square on which the party has stopped. The effect must end with a call of
    // endEventEffect() or leaveBoardFor(), else the turn never ends. showCutin() calls endEventEffect() by itself, when
    // the player has closed the cut-in.
    virtual void startEffect(GimmickGID gid, const engine::Value& square);
    virtual void endEventEffect();  // ends the turn, or lets the party walk its remaining steps
    // Starts the effect of a square on which the player can watch a video. Only the boards of events have such squares.
    virtual void startVideoEffect(const engine::Value& /*square*/) { onFinishMove(); }
    virtual void warpCaravanToAnotherArea() { endTurn(); }  // a mystery square's effect, which only dungeons have
    virtual void passTunnel(const TunnelInfo& tunnel);      // saves the tunnel's other end as the party's position

    // ---- Helpers for subclasses ----
    SugorokuMap* map() const { return _camera->getMap(); }
    BoardCamera* camera() const { return _camera; }
    CSMapScene* hud() const { return _hud; }
    void showMap();  // builds the board anew, with the party at its saved position
    void moveToScreenIfBetweenTurns(const SceneStackInfo& entry);  // does nothing during a turn
    // Ends the turn, and moves to the screen that the party's square opens, such as a quiz. Waits until the player has
    // closed all popups.
    void leaveBoardFor(SceneType type, TransitionPW::Type transition = TransitionPW::Type::White);
    // Both functions show the new announcements one after the other, and then call `done`.
    void showNews(std::function<void()> done);  // shows the announcements for everybody, then those for this player
    void showPublicNews(std::function<void()> done);  // shows only the announcements for everybody
    template <class Popup> Popup* showPopup(Popup* popup, int layer = Popups) {
        addChild(popup, layer);
        popup->show();
        return popup;
    }

    // ---- Interstitial ads, which cover the whole screen ----
    bool isInterstitialEnabled = true;            // false: this board shows no more ads, as a battle comes next
    void showPopupInterstitialIfNeed();           // sometimes shows an ad: at random, or after a number of throws
    void showPopupInterstitialIfDiceCountLeft();  // counts the throws, and shows an ad when there were enough
    void hidePopupInterstitial();                 // closes the ad, if an ad is open

    // ---- The turn ----
    // Aiming: the player sees the die, and can throw it. Choosing: the party waits at a junction until the player has
    // chosen a direction. OnSquare: the square's effect is under way.
    enum class TurnPhase { BetweenTurns, Aiming, Throwing, Walking, Choosing, OnSquare };
    void enterPhase(TurnPhase phase);  // begins a phase, and changes which buttons the player can use
    // Called when the player taps the button for the dice. Shows the die, so that the player can throw it. But while
    // the player has to choose a direction, only scrolls back to the party.
    virtual void onTapThrowDice();
    // Called when the player wants to throw, and again when they throw. If the event of this board has closed, moves to
    // another screen and returns true.
    virtual bool leaveIfEventClosed() { return false; }
    CSBgDice* dice() const { return _dice; }  // returns the layer with the die, or null if no throw is under way
    virtual void startMoveCaravan(int steps, Start start = Start::MayWait);  // lets the party walk `steps` squares
    // Lets the party walk its remaining steps. At a junction, `direction` is the way that the party takes.
    void resumeWalking(Indication direction = Indication::None);
    virtual void endTurn();  // saves the turn, after which the player can throw again
    void onFinishMove();     // calls endTurn(), and then may show an ad

    // ---- Squares ----
    // Shows the large picture ("cut-in") that tells what the player has got on a square. Calls endEventEffect() when
    // the player has closed the picture.
    CSSquareCutin* showCutin(CSSquareCutin::SquareType type, const SquareReport& report, int eventId = 0);
    // Shows a whale that carries the party to its new position, and then calls `then`.
    void warpCaravan(std::function<void()> then);

    // ---- For developers ----
    virtual DebugStrip* addDebugBtn();  // adds buttons for developers, who can move the party without a throw

private:
    void initCamera();       // adds the BoardCamera, through which the player sees the board
    void initHud();          // adds the buttons and texts in front of the board
    void listenToBoard();    // subscribes to the board's GameEvents, and calls listenToSquares()
    void listenToSquares();  // subscribes to the GameEvents that start the effects of squares
    void repeatArrival();    // repeats the arrival at the trip's destination, after the game was closed during it
    // If the number of the player's doll tickets was corrected, first says so. Then shows news and ads. Doll tickets
    // are the currency for the prizes of an event's ranking.
    void showTicketCorrectionAndNews();
    void showPopupInterstitial();      // shows a full-screen ad at once
    void showPopupRecoverDiceCount();  // offers new dice when the player has none left
    // Shows the announcements for this player one after the other, and then calls `done`.
    void showPersonalAnnouncePopup(std::vector<PersonalAnnounceEntity> queue, std::function<void()> done);
    bool canLookAround() const;  // returns whether the player can scroll and zoom the board now

    void showDiceLayer(bool isAutomatic);   // shows the die; `isAutomatic`: the game throws it, not the player
    void onTapAutoSwitch(bool isOn);        // called when the player switches automatic throws on or off
    void onTapCancelThrow();                // puts the die away, as the player does not want to throw yet
    void throwAutomatically();              // throws the die without the player's help
    void spendDice();                       // uses up one of the player's dice for this throw
    void onDecideDiceSteps(int steps);      // called when the die lies still
    void closeDiceLayerAndWalk(int steps);  // removes the die, and lets the party walk `steps` squares
    void scrollToPartyAndWalk(std::function<void()> walk);
    void onCaravanStop();                                // called when the party has no steps left, or is at a junction
    void askForDirection();                              // shows an arrow for each direction in which the party can go
    void onChooseDirection(Indication direction);        // called when the player has tapped an arrow
    void onReachedDestination();                         // called when the walk is over; starts the square's effect
    bool canStoreDuringEffect(GimmickGID square) const;  // whether the turn can be saved before the effect has ended

    void startLuckyEffect(const engine::Value& square);  // gives the player money
    void startDiceEffect();                              // gives the player more dice
    // Starts one of several effects, which is chosen at random. `ownWeights` says which effects are more or less likely
    // on this square.
    void startMysteryEffect(GimmickGID square, const engine::Value::Map& ownWeights);
    // While the cut-in covers the board, changes the party's position, its steps or the player's money.
    void applyMysteryEffectBehindCutin(const MysterySquareEntity& effect);
    // Carries out the rest of the effect. The party walks on if it has steps left.
    void onMysteryCutinClosed(const MysterySquareEntity& effect);
    // Called if the party has no steps left, or loses them by this effect. Carries out an effect that moves the party,
    // or else ends the turn.
    void doMysteryEffect(const MysterySquareEntity& effect);
    // Called if the party has steps left. Carries out the effect, and then lets the party walk these steps.
    void doMysteryEffectAndMove(const MysterySquareEntity& effect);
    void startGoalEffect(int destinationId);  // ends the trip or, in a town on the way, offers a fortune slip
    void onReachedTunnel();                   // leads the party to the other end of the tunnel
    void movePartyThroughTunnel(const TunnelInfo& tunnel);  // called while a cut-in covers the screen

    BoardCamera* _camera = nullptr;
    CSMapScene* _hud = nullptr;
    CSBgDice* _dice = nullptr;     // the layer with the die; null when no throw is under way
    CSBgArrow* _arrows = nullptr;  // the arrows for choosing a direction; null when there is nothing to choose
    engine::Panel* _background = nullptr;
    BgEffect* _weather = nullptr;
    TurnPhase _phase = TurnPhase::BetweenTurns;
};
