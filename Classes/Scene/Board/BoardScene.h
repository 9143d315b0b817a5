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

// The base of the screens for all boards: those of the land, of events and of dungeons. In a turn, the player throws a
// die, the party (in names, the "caravan") walks, and the square on which it stops has an effect. Between turns, the
// player can look around, or leave for another screen.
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
    enum Layer {  // a higher layer covers a lower one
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
    // Returns nullopt if the board has no destination.
    virtual std::optional<CaravanDirection> getDirectionToGoal() const { return {}; }
    // Starts the effect of the square on which the party has stopped. The effect must end with a call of
    // endEventEffect() or leaveBoardFor(), else the turn never ends. showCutin() calls endEventEffect() by itself, when
    // the player has closed the cut-in.
    virtual void startEffect(GimmickGID gid, const engine::Value& square);
    virtual void endEventEffect();  // ends the turn, or lets the party walk its remaining steps
    // Only events have squares with videos.
    virtual void startVideoEffect(const engine::Value& /*square*/) { onFinishMove(); }
    virtual void warpCaravanToAnotherArea() { endTurn(); }  // dungeons override this effect of a mystery square
    virtual void passTunnel(const TunnelInfo& tunnel);      // saves the tunnel's other end as the party's position

    // ---- Helpers for subclasses ----
    SugorokuMap* map() const { return _camera->getMap(); }
    BoardCamera* camera() const { return _camera; }
    CSMapScene* hud() const { return _hud; }
    void showMap();  // builds the board anew, with the party at its saved position
    void moveIfBetweenTurns(const SceneStackInfo& entry);  // does nothing during a turn
    // Ends the turn, and moves to the screen that the party's square opens, such as a quiz. Waits until the player has
    // closed all popups.
    void leaveBoardFor(SceneType type, TransitionPW::Type transition = TransitionPW::Type::White);
    void showNews(std::function<void()> done);        // shows the new announcements, one after the other
    void showPublicNews(std::function<void()> done);  // shows only the announcements to all players
    template <class Popup> Popup* showPopup(Popup* popup, int layer = Popups) {
        addChild(popup, layer);
        popup->show();
        return popup;
    }

    // ---- Interstitial ads ----
    bool isInterstitialEnabled = true;            // false: this board shows no more ads, as a battle comes next
    void showPopupInterstitialIfNeed();           // shows an ad if one is due, by the time or by the number of turns
    void showPopupInterstitialIfDiceCountLeft();  // shows an ad if one is due by the number of turns
    void hidePopupInterstitial();                 // closes the ad, if one is open

    // ---- The turn ----
    // Aiming: the player sees the die, and can throw it. Choosing: the party waits at a junction until the player has
    // chosen a direction. OnSquare: the square's effect is under way.
    enum class TurnPhase { BetweenTurns, Aiming, Throwing, Walking, Choosing, OnSquare };
    void enterPhase(TurnPhase phase);  // begins a phase, and changes which buttons the player can use
    virtual void onTapThrowDice();  // shows the die or, if the party waits for a direction, scrolls back to the party
    // Called when the player wants to throw, and again when they throw. If the event of this board has closed, moves to
    // another screen and returns true.
    virtual bool leaveIfEventClosed() { return false; }
    CSBgDice* dice() const { return _dice; }  // returns the layer with the die, or null if no throw is under way
    virtual void startMoveCaravan(int steps, Start start = Start::MayWait);  // lets the party walk after a throw
    void resumeWalking(Indication direction = Indication::None);             // lets the party walk its remaining steps
    virtual void endTurn();  // saves the turn, after which the player can throw again
    void onFinishMove();     // ends the turn, and may show an ad

    // ---- Squares ----
    // Shows the large picture ("cut-in") that tells what a square has brought. Calls endEventEffect() when the player
    // has closed it.
    CSSquareCutin* showCutin(CSSquareCutin::SquareType type, const SquareReport& report, int eventId = 0);
    // Shows a whale that carries the party to its new position, and then calls `then`.
    void warpCaravan(std::function<void()> then);

    // ---- For developers ----
    virtual DebugStrip* addDebugBtn();  // adds buttons for developers, who can move the party without a throw

private:
    void initCamera();
    void initHud();
    void listenToBoard();  // connects the events that the squares and dice send
    // Tells the player that their doll tickets were counted again.
    void showDollRecountNotice(std::function<void()> done);
    void showPopupInterstitial();      // shows a full-screen ad at once
    void showPopupRecoverDiceCount();  // offers new dice when the player has none left
    void showPersonalAnnouncePopup(std::vector<PersonalAnnounceEntity> queue, std::function<void()> done);
    bool canLookAround() const;  // returns whether the player can scroll and zoom the board now

    void showDiceLayer(bool isAutomatic);  // true: the game throws the die, not the player
    void onTapAutoSwitch(bool isOn);       // called when the player switches automatic throws on or off
    void onTapCancelThrow();               // puts the die away, as the player does not want to throw yet
    void throwAutomatically();             // throws the die without the player's help
    void spendDice();                      // uses up one of the player's dice for this throw
    void onDecideDiceSteps(int steps);     // called when the die lies still
    void closeDiceLayerAndWalk(int steps);
    void scrollToPartyAndWalk(std::function<void()> walk);  // scrolls back to the party, and then calls `walk`
    void onCaravanStop();                          // called when the party has no steps left, or is at a junction
    void askForDirection();                        // shows an arrow for each direction in which the party can go
    void onChooseDirection(Indication direction);  // called when the player has tapped an arrow
    void onReachedDestination();                   // called when the walk is over; starts the square's effect

    void startLuckyEffect(const engine::Value& square);  // gives the player money
    void startDiceEffect();                              // gives the player more dice
    // Chooses one of several effects at random.
    void startMysteryEffect(GimmickGID square, const engine::Value::Map& ownWeights);
    // Makes changes that the player must not see, behind the cut-in.
    void applyMysteryEffectWhileCovered(const MysterySquareEntity& effect);
    // Calls doMysteryEffect() or doMysteryEffectAndMove().
    void onMysteryCutinClosed(const MysterySquareEntity& effect);
    void doMysteryEffect(const MysterySquareEntity& effect);  // ends the effect for a party that has no steps left
    // Ends the effect for a party that still has steps left.
    void doMysteryEffectAndMove(const MysterySquareEntity& effect);
    void startGoalEffect(int destinationId);      // starts the effect of a town
    void onReachedTunnel();                       // leads the party to the other end of the tunnel
    void showOtherEnd(const TunnelInfo& tunnel);  // shows the party at the other end of the tunnel, behind a cut-in

    BoardCamera* _camera = nullptr;
    CSMapScene* _hud = nullptr;
    CSBgDice* _dice = nullptr;     // the layer with the die; null when no throw is under way
    CSBgArrow* _arrows = nullptr;  // the arrows for choosing a direction; null when there is nothing to choose
    engine::Panel* _background = nullptr;
    BgEffect* _weather = nullptr;
    TurnPhase _phase = TurnPhase::BetweenTurns;
};
