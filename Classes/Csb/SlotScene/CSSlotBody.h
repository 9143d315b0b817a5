#pragma once
#include "Csb/SlotScene/CSMedalCount.h"
#include "Csb/SlotScene/CSSlotReel.h"
#include "Module/UI/SimpleCsb.h"

class CSSlotCoinText;
class CSSlotCount;
class CSSlotFever;
class CSSlotFeverCount;

// The slot machine. A tap on any reel starts all three. Then a tap on a turning reel stops that reel. When all three
// reels have stopped, the machine shows the result. CasinoService has the rules; this class only shows the game.
class CSSlotBody : public BaseCsb {
public:
    using Result = SlotLotteryService::Result;

    explicit CSSlotBody(engine::Node* layoutNode) : BaseCsb("slot_body.csb", layoutNode) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;
    void update(float seconds) override;

    void show();  // lets the machine appear, which then reacts to taps
    // Called again and again during automatic play. Starts all reels if they stand still, else stops one of them.
    // Does nothing if the last start or stop was only a moment ago.
    void autoStopSlot();
    void releaseSlotUse();  // makes the machine react to taps again; called when the player has bought more games
    bool isInAutoPlay() const;
    // Returns the switch for automatic play.
    CSAutoStopSwitch* getAutoStopSwitch() const { return _medalCounter->getAutoStopSwitch(); }

    std::function<void(Result, ReelStop)> onShowResult;  // called when the last reel has stopped
    std::function<void()> onStart;                       // called when the reels begin to turn
    std::function<void()> onOutOfGames;                  // called when the last game's result has been shown

    // ---- Fevers, in which the machine pays more ----
    void onStartFever(SlotLotteryService::FeverType type);  // shows the beginning of a fever
    void onFinishFever();                                   // shows the end of a fever

private:
    enum class Phase {
        Entering,
        TouchToStart,  // the text "touch to start" is shown
        Ready,         // the next game may begin, by a tap or by automatic play
        Turning,       // at least one reel turns
        Finishing,     // no games are left, and the last result is still being shown
        OutOfGames
    };

    void addLights();             // adds the lamps, the light of the pay line, and "touch to start"
    void addCounters();           // adds the counters of games and medals
    void initReels();             // adds the reels; after an interrupted game, some turn again
    void showReelPictures();      // sets what each reel shows when it stands still
    void updateEarnMedalCount();  // fills in the table of prizes on the machine

    void onTapReel(int reel);                // starts all reels or, if they turn, stops this reel
    void startSlot();                        // starts all reels
    void stopReel(int reel);                 // lets CasinoService stop the reel; then showStop() shows that
    void showStop(int reel, ReelStop stop);  // plays the animation in which the reel stops
    void playReelSound();                    // plays the sound of the turning reels
    void showResult(ReelStop lastStop);      // shows what the game has won; called when the last reel has stopped
    void playResultEffect(Result result);    // plays lights and sounds for the result
    void showFeverTitle(SlotLotteryService::FeverType type);  // shows the fever's title for a moment

    Phase getFirstPhase() const;  // returns the phase in which the player left the machine
    // Called when the machine has appeared; `phase`: what the machine was doing when the player left.
    void onShown(Phase phase);
    // Called in each frame. Shows "touch to start" when the player has not started a game for some seconds.
    void showTouchToStartIfIdle(float secondsSinceLastCall);
    void showTouchToStartPanel();
    void hideTouchToStartPanel();
    // Calls onOutOfGames() when no games are left, but not before the counter of games and the title of a fever have
    // disappeared.
    void offerMoreGamesIfNoneLeft();

    engine::Node* _machine = nullptr;
    std::array<CSSlotReel*, 3> _reels{};
    SimpleCsb *_lamps = nullptr, *_payLineLight = nullptr, *_touchToStart = nullptr;
    CSSlotCount* _gameCounter = nullptr;
    CSSlotFeverCount* _feverGameCounter = nullptr;
    CSMedalCount* _medalCounter = nullptr;
    CSSlotCoinText* _winText = nullptr;
    CSSlotFever* _feverTitle = nullptr;  // null unless the beginning of a fever is being shown
    Phase _phase = Phase::Entering;
    float _secondsUntilNextTap = 0;  // onTapReel() ignores taps until this time has passed
    float _idleSeconds = 0;          // for how long the player has not started a game
    int _reelSound = 0;              // identifies the sound of the turning reels
};
