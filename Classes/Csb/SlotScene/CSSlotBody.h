#pragma once
#include "Csb/SlotScene/CSMedalCount.h"
#include "Csb/SlotScene/CSSlotReel.h"
#include "Module/UI/SimpleCsb.h"

class CSSlotCoinText;
class CSSlotCount;
class CSSlotFever;
class CSSlotFeverCount;

// The slot machine. A tap on any reel starts all three. Then a tap on a reel stops that one, and after the last one the
// machine shows the result. CasinoService plays the game; this class only shows it.
class CSSlotBody : public BaseCsb {
public:
    using Result = SlotLotteryService::Result;

    explicit CSSlotBody(engine::Node* drawn) : BaseCsb("slot_body.csb", drawn) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;
    void update(float seconds) override;

    void show();            // after its animation, the machine reacts to taps
    void autoStopSlot();    // for automatic play: taps every reel, unless "touch to start" is shown
    void releaseSlotUse();  // call after the player has bought more games
    bool isInAutoPlay() const;
    CSAutoStopSwitch* getAutoStopSwitch() const { return _medals->getAutoStopSwitch(); }

    std::function<void(Result, ReelStop)> onShowResult;
    std::function<void()> onStart;
    std::function<void()> onOutOfGames;  // called when the last game's result has been shown

    // ---- Showing changes in the casino's state ----
    void onStartFever(SlotLotteryService::FeverType type);
    void onFinishFever();

private:
    enum class Phase {
        Entering,
        TouchToStart,  // waits for a tap, with this text in front of the reels
        Ready,         // the next game may begin, by a tap or by automatic play
        Turning,       // at least one reel turns
        Finishing,     // no games are left, and the last result is still being shown
        OutOfGames
    };

    void initReels();
    void showPictures();
    void updateEarnMedalCount();

    void onTapReel(int reel);
    void startSlot();
    void stopReel(int reel);
    void playReelSound();
    void showResult(ReelStop end);
    void playResultEffect(Result result);
    void showFeverTitle(SlotLotteryService::FeverType type);

    Phase getPhaseOnEntering() const;
    void showTouchToStartPanel();
    void hideTouchToStartPanel();
    void endIfFinished();

    engine::Node* _machine = nullptr;
    std::array<CSSlotReel*, 3> _reels{};
    SimpleCsb *_effect = nullptr, *_reelEffect = nullptr, *_touchToStart = nullptr;
    CSSlotCount* _games = nullptr;
    CSSlotFeverCount* _feverTurns = nullptr;
    CSMedalCount* _medals = nullptr;
    CSSlotCoinText* _won = nullptr;
    CSSlotFever* _feverTitle = nullptr;  // null unless the beginning of a fever is being shown
    Phase _phase = Phase::Entering;
    float _secondsUntilNextTap = 0, _idleSeconds = 0;
    int _reelSound = 0;
};
