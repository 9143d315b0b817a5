#pragma once
#include "Csb/SugorokuScene/Map/CSBgArrow.h"
#include "Csb/SugorokuScene/Map/CSBgDice.h"
#include "Csb/SugorokuScene/Map/CSMapScene.h"
#include "Csb/SugorokuScene/SquareEffect/CSSquareCutin.h"
#include "DataModel/Board/MysterySquareEntity.h"
#include "DataModel/News/PersonalAnnounceEntity.h"
#include "Element/Sugoroku/BoardCamera.h"
#include "Scene/Board/MissingBoardScene.h"

class DebugStrip;

// A board, where the party travels. A turn goes from the throw over junctions to the square on which it ends; between
// turns the player looks around and leaves for other screens. This is what all boards share; those of the land, of
// events and of dungeons derive from it and say what they have to themselves.
class BoardScene : public SceneWick {
public:
    // Such a board; or, when its map cannot be loaded, a screen that says so and leads on.
    template <class Board, class... Args> static engine::Scene* build(Args... args) {
        if (auto* board = engine::make<Board>(args...)) return board;
        return engine::make<MissingBoardScene>();
    }

    bool init() override;  // false without a map
    void onEnterTransitionDidFinish() override;
    void onExitTransitionDidStart() override;
    void onExit() override;
    bool isAtRest() const { return _isAtRest; }  // the player may throw, or leave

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
    // What has made the party go: its first walk to a new destination waits for the player's choice, unless AtOnce.
    enum class Start { MayWait, AtOnce };

    void initUI() override;
    void onTapMenu(MenuBtn button) override;
    void onTapEventBanner(const engine::Value& banner) override;

    // ---- What each board says ----
    virtual SugorokuMap* makeMap() = 0;  // with the party on it
    virtual int getBgEffectGroup() const = 0;
    virtual CSMapScene* makeHud() { return engine::make<CSMapScene>(); }
    virtual SceneStackInfo getMapDetailedScene() const { return SceneStackInfo(SceneType::MapDetailed); }
    virtual void showInformation() {}       // the player has arrived, and has seen the board
    virtual void updateDistanceToGoal() {}  // the party has come to another square
    virtual std::optional<CaravanDirection> getWayToGoal() const { return {}; }
    virtual void endEventEffect();  // what a square has brought was seen; the turn ends, or the walk goes on
    virtual void startVideoEffect(const engine::Value& /*square*/) { onFinishMove(); }
    virtual void warpCaravanToAnotherArea() { comeToRest(); }
    // While all is dark: stores the party's place beyond that tunnel.
    virtual void passTunnel(const TunnelInfo& tunnel);

    // ---- For them ----
    SugorokuMap* map() const { return _camera->getMap(); }
    BoardCamera* camera() const { return _camera; }
    CSMapScene* hud() const { return _hud; }
    void showMap();                                  // draws it anew, with the party where it is stored
    void moveFromRest(const SceneStackInfo& entry);  // nothing happens while the party is on its way
    // A square leads there, which ends the turn.
    void leaveFor(SceneType type, TransitionPW::Type transition = TransitionPW::Type::White);
    void showNews(std::function<void()> then);  // one after the other
    template <class Popup> Popup* showPopup(Popup* popup, int layer = Popups) {
        addChild(popup, layer);
        popup->show();
        return popup;
    }

    // ---- Ads that fill the screen ----
    bool isInterstitialEnabled = true;
    void showPopupInterstitialIfNeed();           // every now and then
    void showPopupInterstitialIfDiceCountLeft();  // after so many turns, and this was one
    void hidePopupInterstitial();

    // ---- The turn ----
    void setAtRest(bool isAtRest);
    virtual void onTapThrowDice();
    CSBgDice* dice() const { return _dice; }  // null when no throw is under way
    virtual void startMoveCaravan(int steps, Start start = Start::MayWait);
    void resumeWalking();       // with the steps that are left
    virtual void comeToRest();  // the turn is over, and stored
    void onFinishMove();        // the same, and it counts towards an ad

    // ---- Squares ----
    // endEventEffect() follows when it has closed.
    CSSquareCutin* showCutin(CSSquareCutin::SquareType type, const SquareReport& report, int eventId = 0);
    void warpCaravan(std::function<void()> then);

    // ---- For developers ----
    virtual DebugStrip* addDebugBtn();  // its entry at the lower right moves the party without a throw

private:
    bool canLeave() const { return _isAtRest && !_dice; }
    void initHud();
    void listenToBoard();
    void showDollNotice(std::function<void()> then);
    void showPopupInterstitial();
    void showPopupRecoverDiceCount();
    void showPersonalAnnouncePopup(std::vector<PersonalAnnounceEntity> news, std::function<void()> then);

    void showDiceLayer(bool automatic);
    void throwAutomatically();
    void spendDice();
    void onDecideDiceSteps(int steps);
    void afterFindingCaravan(std::function<void()> then);
    void onCaravanStop();
    void showArrows();
    void onReachedDestination();
    void save();

    void startLuckyEffect(const engine::Value& square);
    void startDiceEffect();
    void startMysteryEffect(GimmickGID square, const engine::Value::Map& weights);
    void doMysteryEffect(const MysterySquareEntity& effect);
    void doMysteryEffectAndMove(const MysterySquareEntity& effect);
    void startGoalEffect(int destinationId);
    void onReachedTunnel();

    BoardCamera* _camera = nullptr;
    CSMapScene* _hud = nullptr;
    CSBgDice* _dice = nullptr;     // while a throw is under way
    CSBgArrow* _arrows = nullptr;  // while the player chooses
    engine::Panel* _background = nullptr;
    bool _isAtRest = true, _isThrowing = false;
};
