#pragma once
#include "Csb/SlotScene/CSMedalCount.h"
#include "Csb/SlotScene/CSSlotReel.h"
#include "Module/UI/SimpleCsb.h"

class CSSlotCoinText;
class CSSlotCount;
class CSSlotFever;
class CSSlotFeverCount;

// The slot machine. A tap on any reel starts all three. Then a tap on a turning reel stops that reel. When all have
// stopped, the machine shows the result. CasinoService has the rules; this class only shows the game.
class CSSlotBody : public BaseCsb {
public:
    using Result = SlotLotteryService::Result;

    explicit CSSlotBody(engine::Node* layoutNode) : BaseCsb("slot_body.csb", layoutNode) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;
    void update(float seconds) override;

    void show();                // after its animation, the machine reacts to taps
    void autoStopSlot();        // for automatic play: taps every reel, unless "touch to start" is shown
    void releaseSlotUse();      // call after the player has bought more games
    bool isInAutoPlay() const;  // whether the machine plays by itself now
    CSAutoStopSwitch* getAutoStopSwitch() const { return _medals->getAutoStopSwitch(); }

    std::function<void(Result, ReelStop)> onShowResult;  // called when the last reel has stopped
    std::function<void()> onStart;                       // called when the reels begin to turn
    std::function<void()> onOutOfGames;                  // called when the last game's result has been shown

    // ---- Showing changes in the casino's state ----
    void onStartFever(SlotLotteryService::FeverType type);  // call when a fever has begun
    void onFinishFever();                                   // call when a fever has ended

private:
    enum class Phase {
        Entering,
        TouchToStart,  // waits for a tap, with this text in front of the reels
        Ready,         // the next game may begin, by a tap or by automatic play
        Turning,       // at least one reel turns
        Finishing,     // no games are left, and the last result is still being shown
        OutOfGames
    };

    void addLights();
    void addCounters();
    void initReels();             // adds the reels, some of which may still turn
    void showReelPictures();      // sets what each reel shows when it stands still
    void updateEarnMedalCount();  // updates the table of prizes

    void onTapReel(int reel);
    void startSlot();  // starts all reels
    void stopReel(int reel);
    void showStop(int reel, ReelStop stop);
    void playReelSound();
    void showResult(ReelStop lastStop);    // called when the last reel has stopped
    void playResultEffect(Result result);  // lights and sounds for the result
    void showFeverTitle(SlotLotteryService::FeverType type);

    Phase getFirstPhase() const;  // the phase in which the machine was left
    void onShown(Phase phase);
    void showTouchToStartIfIdle(float seconds);  // `seconds`: since the last call
    void showTouchToStartPanel();
    void hideTouchToStartPanel();
    void onLastAnimationEnded();  // offers more games after the last one

    engine::Node* _machine = nullptr;
    std::array<CSSlotReel*, 3> _reels{};
    SimpleCsb *_lamps = nullptr, *_payLineLight = nullptr, *_touchToStart = nullptr;
    CSSlotCount* _gamesLeft = nullptr;
    CSSlotFeverCount* _feverTurns = nullptr;
    CSMedalCount* _medals = nullptr;
    CSSlotCoinText* _won = nullptr;
    CSSlotFever* _feverTitle = nullptr;  // null unless the beginning of a fever is being shown
    Phase _phase = Phase::Entering;
    float _secondsUntilNextTap = 0;  // onTapReel() ignores taps until this time has passed
    float _idleSeconds = 0;          // for how long the player could have started a game
    int _reelSound = 0;              // identifies the sound of the turning reels
};
