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

// The base of the screens for all boards: the land's, the events' and the dungeons'. In a turn, the player throws a
// die, the party ("caravan") walks, and the square on which it stops has an effect. Between turns, the player looks
// around or leaves for other screens.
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
    bool isBetweenTurns() const { return _phase == TurnPhase::BetweenTurns; }  // the player may throw, or leave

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
    // Before its first steps to a new destination, the party waits until the player has chosen a direction. `AtOnce`
    // prevents that.
    enum class Start { MayWait, AtOnce };

    void initUI() override;
    void onTapMenu(MenuBtn button) override;
    void onTapEventBanner(const engine::Value& banner) override;
    void onExecSceneTransition() override;

    // ---- Hooks for each kind of board ----
    virtual SugorokuMap* makeMap() = 0;        // creates the board with the party; null when its file cannot be loaded
    virtual int getBgEffectGroup() const = 0;  // the weather on this board: a group of effects in the master data
    virtual CSMapScene* makeHud() { return engine::make<CSMapScene>(); }
    virtual SceneStackInfo getMapDetailedScene() const { return SceneStackInfo(SceneType::MapDetailed); }
    virtual void showInformation() {}       // called when the board has appeared, to show news and ads
    virtual void updateDistanceToGoal() {}  // called for each square that the party reaches
    virtual std::optional<CaravanDirection> getDirectionToGoal() const { return {}; }
    // Each effect must end with a call of endEventEffect() or leaveBoardFor(), else the turn never ends. showCutin()
    // calls endEventEffect() when the player has closed it.
    virtual void startEffect(GimmickGID gid, const engine::Value& square);  // the party has stopped on this square
    virtual void endEventEffect();  // ends the turn, or lets the party walk its remaining steps
    virtual void startVideoEffect(const engine::Value& /*square*/) { onFinishMove(); }  // only events offer videos
    virtual void warpCaravanToAnotherArea() { endTurn(); }  // the effect of a mystery square, in dungeons only
    virtual void passTunnel(const TunnelInfo& tunnel);      // stores the party's position at the tunnel's other end

    // ---- Helpers for subclasses ----
    SugorokuMap* map() const { return _camera->getMap(); }
    BoardCamera* camera() const { return _camera; }
    CSMapScene* hud() const { return _hud; }
    void showMap();  // builds the board anew, with the party at its stored position
    void moveIfBetweenTurns(const SceneStackInfo& entry);  // does nothing during a turn
    // Moves to the screen that the party's square opens, such as a quiz. Waits until the player has closed all popups.
    void leaveBoardFor(SceneType type, TransitionPW::Type transition = TransitionPW::Type::White);  // ends the turn
    void showNews(std::function<void()> done);        // shows the new announcements, one after the other
    void showPublicNews(std::function<void()> done);  // shows only the announcements to all players
    template <class Popup> Popup* showPopup(Popup* popup, int layer = Popups) {
        addChild(popup, layer);
        popup->show();
        return popup;
    }

    // ---- Interstitial ads ----
    bool isInterstitialEnabled = true;            // false: a battle comes next, so this board shows no more ads
    void showPopupInterstitialIfNeed();           // shows an ad, if enough time has passed and chance wants one
    void showPopupInterstitialIfDiceCountLeft();  // called after each turn; shows an ad every few turns
    void hidePopupInterstitial();                 // closes the ad, if one is open

    // ---- The turn ----
    // Aiming: the player holds the die. Choosing: the party waits at a junction for a direction.
    enum class TurnPhase { BetweenTurns, Aiming, Throwing, Walking, Choosing, OnSquare };
    void enterPhase(TurnPhase phase);  // also sets which buttons the player can use now
    virtual void onTapThrowDice();     // also scrolls back to the party, when it waits for a direction
    // Called when the player picks up the die, and when they throw it. If the board's event has closed, moves to
    // another screen and returns true.
    virtual bool leaveIfEventClosed() { return false; }
    CSBgDice* dice() const { return _dice; }                                 // null when no throw is under way
    virtual void startMoveCaravan(int steps, Start start = Start::MayWait);  // lets the party walk
    void resumeWalking(Indication direction = Indication::None);             // lets the party walk its remaining steps
    virtual void endTurn();  // stores the turn; the player may throw again
    void onFinishMove();     // calls endTurn(), and may show an ad

    // ---- Squares ----
    // Shows a square's cut-in, and calls endEventEffect() when it has closed.
    CSSquareCutin* showCutin(CSSquareCutin::SquareType type, const SquareReport& report, int eventId = 0);
    void warpCaravan(std::function<void()> then);  // shows how a whale carries the party to its new position

    // ---- For developers ----
    virtual DebugStrip* addDebugBtn();  // adds a button that moves the party without a throw

private:
    void initCamera();
    void initHud();
    void listenToBoard();                                    // connects the events that the squares and dice send
    void showDollRecountNotice(std::function<void()> done);  // tells of doll tickets that were corrected
    void showPopupInterstitial();                            // shows a full-screen ad at once
    void showPopupRecoverDiceCount();                        // offers new dice when there are none left
    void showPersonalAnnouncePopup(std::vector<PersonalAnnounceEntity> queue, std::function<void()> done);
    bool canLookAround() const;  // whether the player can scroll and zoom the board now

    void showDiceLayer(bool isAutomatic);  // shows a die to throw, or throws one itself
    void onTapAutoSwitch(bool isOn);       // the player switches automatic throws on or off
    void onTapCancelThrow();               // closes the layer of the die
    void throwAutomatically();             // throws without the player's help
    void spendDice();                      // uses up one of the player's dice for this throw
    void onDecideDiceSteps(int steps);     // called when the die lies still
    void closeDiceLayerAndWalk(int steps);
    void walkWhenPartyIsVisible(std::function<void()> walk);  // scrolls back to the party first
    void onCaravanStop();                                     // at the end of the steps, or at a junction
    void askForDirection();                                   // shows arrows around the party
    void onChooseDirection(Indication direction);             // called when the player has tapped an arrow
    void onReachedDestination();  // called when the walk is over; starts the square's effect

    void startLuckyEffect(const engine::Value& square);                                // gives the player money
    void startDiceEffect();                                                            // gives the player more dice
    void startMysteryEffect(GimmickGID square, const engine::Value::Map& ownWeights);  // draws one of several effects
    void applyMysteryEffectWhileCovered(const MysterySquareEntity& effect);  // does what the player must not see
    void onMysteryCutinClosed(const MysterySquareEntity& effect);            // calls one of the next two functions
    void doMysteryEffect(const MysterySquareEntity& effect);                 // for a party that has no steps left
    void doMysteryEffectAndMove(const MysterySquareEntity& effect);          // for a party that still has steps to walk
    void startGoalEffect(int destinationId);                                 // called when the party stops in a town
    void onReachedTunnel();                       // leads the party to the tunnel's other end
    void showOtherEnd(const TunnelInfo& tunnel);  // called while a cut-in covers the screen

    BoardCamera* _camera = nullptr;
    CSMapScene* _hud = nullptr;
    CSBgDice* _dice = nullptr;     // null when no throw is under way
    CSBgArrow* _arrows = nullptr;  // null when the player has no direction to choose
    engine::Panel* _background = nullptr;
    BgEffect* _weather = nullptr;
    TurnPhase _phase = TurnPhase::BetweenTurns;
};
