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

// The base of all board screens: of the land's, the events' and the dungeons'. In a turn, the player throws a die, the
// party ("caravan") walks, and the square on which it stops has an effect. Between turns, the player looks around or
// leaves for other screens.
class BoardScene : public SceneWick {
public:
    // Creates a Board; or, when its map cannot be loaded, a MissingBoardScene.
    template <class Board, class... Args> static engine::Scene* build(Args... args) {
        if (auto* board = engine::make<Board>(args...)) return board;
        return engine::make<MissingBoardScene>();
    }

    bool init() override;  // returns false when the map cannot be loaded
    void onEnterTransitionDidFinish() override;
    void onExitTransitionDidStart() override;
    void onExit() override;
    bool isAtRest() const {
        return _phase == TurnPhase::Resting;
    }  // no turn is under way: the player may throw, or leave

protected:
    enum Layer {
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
    // Whether the party waits for the player to choose a direction before its first steps to a new destination.
    enum class Start { MayWait, AtOnce };

    void initUI() override;
    void onTapMenu(MenuBtn button) override;
    void onTapEventBanner(const engine::Value& banner) override;
    void onExecSceneTransition() override;

    // ---- Hooks for each kind of board ----
    virtual SugorokuMap* makeMap() = 0;  // with the party on it; null when it cannot be loaded
    virtual int getBgEffectGroup() const = 0;
    virtual CSMapScene* makeHud() { return engine::make<CSMapScene>(); }
    virtual SceneStackInfo getMapDetailedScene() const { return SceneStackInfo(SceneType::MapDetailed); }
    virtual void showInformation() {}       // news, ads and the like; called once the board has appeared
    virtual void updateDistanceToGoal() {}  // called for each square that the party reaches
    virtual std::optional<CaravanDirection> getDirectionToGoal() const { return {}; }
    // Called when the party has stopped on a square with an effect. Each effect must end with endEventEffect(), with
    // showCutin(), which calls that when it closes, or with leaveFor(). Otherwise the turn never ends.
    virtual void startEffect(GimmickGID gid, const engine::Value& square);
    virtual void endEventEffect();  // ends the turn, or lets the party walk the steps that are left
    virtual void startVideoEffect(const engine::Value& /*square*/) { onFinishMove(); }
    virtual void warpCaravanToAnotherArea() { endTurn(); }
    // Called while the cut-in covers the board. Stores the party's position at the tunnel's other end.
    virtual void passTunnel(const TunnelInfo& tunnel);

    // ---- Helpers for subclasses ----
    SugorokuMap* map() const { return _camera->getMap(); }
    BoardCamera* camera() const { return _camera; }
    CSMapScene* hud() const { return _hud; }
    void showMap();  // rebuilds the map and its weather, with the party at its stored position
    void moveIfAtRest(const SceneStackInfo& entry);  // to another screen, unless a turn is under way
    // Ends the turn and moves to the screen that the square opens. Waits until no popup covers the board.
    void leaveFor(SceneType type, TransitionPW::Type transition = TransitionPW::Type::White);
    void showNews(std::function<void()> then);  // shows the pending announcements in turn
    template <class Popup> Popup* showPopup(Popup* popup, int layer = Popups) {
        addChild(popup, layer);
        popup->show();
        return popup;
    }

    // ---- Interstitial ads ----
    bool isInterstitialEnabled = true;
    void showPopupInterstitialIfNeed();           // AdService decides by time and chance
    void showPopupInterstitialIfDiceCountLeft();  // counts the turn, and shows an ad every few turns
    void hidePopupInterstitial();

    // ---- The turn ----
    enum class TurnPhase { Resting, Aiming, Throwing, Walking, Choosing, OnSquare };
    void enterPhase(TurnPhase phase);  // enables what the player may use in it; from the throw on, nothing is saved
    virtual void onTapThrowDice();
    // Called when the player picks up the die, and when they throw it. If the board's event has closed, moves to
    // another screen and returns true.
    virtual bool leaveIfClosed() { return false; }
    CSBgDice* dice() const { return _dice; }  // null when no throw is under way
    virtual void startMoveCaravan(int steps, Start start = Start::MayWait);
    void resumeWalking(Indication direction = Indication::None);  // the steps that are left
    virtual void endTurn();                                       // also saves
    void onFinishMove();                                          // endTurn(), and counts the turn towards the next ad

    // ---- Squares ----
    // Shows a square's cut-in, and calls endEventEffect() when it has closed.
    CSSquareCutin* showCutin(CSSquareCutin::SquareType type, const SquareReport& report, int eventId = 0);
    void warpCaravan(std::function<void()> then);

    // ---- For developers ----
    virtual DebugStrip* addDebugBtn();  // its entry at the lower right moves the party without a throw

private:
    void initHud();
    void listenToBoard();
    void showDollNotice(std::function<void()> then);
    void showPopupInterstitial();
    void showPopupRecoverDiceCount();
    void showPersonalAnnouncePopup(std::vector<PersonalAnnounceEntity> news, std::function<void()> then);

    void showDiceLayer(bool isAutomatic);
    void throwAutomatically();
    void spendDice();
    void onDecideDiceSteps(int steps);
    void beginWalking(std::function<void()> walk);
    void onCaravanStop();
    void showArrows();
    void onReachedDestination();

    void startLuckyEffect(const engine::Value& square);
    void startDiceEffect();
    void startMysteryEffect(GimmickGID square, const engine::Value::Map& ownWeights);
    void applyMysteryEffect(const MysterySquareEntity& effect);
    void doMysteryEffect(const MysterySquareEntity& effect);
    void doMysteryEffectAndMove(const MysterySquareEntity& effect);
    void startGoalEffect(int destinationId);
    void onReachedTunnel();

    BoardCamera* _camera = nullptr;
    CSMapScene* _hud = nullptr;
    CSBgDice* _dice = nullptr;     // while a throw is under way
    CSBgArrow* _arrows = nullptr;  // while the player chooses a direction
    engine::Panel* _background = nullptr;
    BgEffect* _weather = nullptr;
    TurnPhase _phase = TurnPhase::Resting;
};
