#pragma once
#include "Csb/SlotScene/CSMedalCount.h"
#include "Csb/SlotScene/CSSlotReel.h"
#include "Module/UI/SimpleCsb.h"

class CSSlotCoinText;
class CSSlotCount;
class CSSlotFever;
class CSSlotFeverCount;

// The slot machine. A tap on a reel starts all three; then each tap stops the reel that it hits. After the last one the
// machine shows the result. CasinoService plays the game; this only shows it.
class CSSlotBody : public BaseCsb {
public:
    using Result = SlotLotteryService::Result;

    explicit CSSlotBody(engine::Node* drawn) : BaseCsb("slot_body.csb", drawn) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;
    void update(float seconds) override;

    void show();            // accepts taps once its entrance has ended
    void autoStopSlot();    // taps every reel, unless the machine asks the player to begin
    void releaseSlotUse();  // enables the machine again after games were bought
    bool isPlayingByItself() const;
    CSAutoStopSwitch* getAutoStopSwitch() const { return _medals->getAutoStopSwitch(); }

    std::function<void(Result, ReelStop)> onShowResult;
    std::function<void()> onStart;
    std::function<void()> onOutOfGames;  // once the last game's result has been seen

    // ---- Showing changes in the casino's state ----
    void onStartFever(SlotLotteryService::FeverType type);
    void onFinishFever();

private:
    enum class Phase {
        Entering,
        Asking,     // waits for a tap, with "touch to start" before the reels
        Ready,      // the next game may begin, by a tap or by itself
        Turning,    // the reels turn
        Finishing,  // no games are left, and the last result is still being shown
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

    void showTouchToStartPanel();
    void stopAsking();
    void finish();

    engine::Node* _machine = nullptr;
    std::array<CSSlotReel*, 3> _reels{};
    SimpleCsb *_effect = nullptr, *_reelEffect = nullptr, *_touchToStart = nullptr;
    CSSlotCount* _games = nullptr;
    CSSlotFeverCount* _feverTurns = nullptr;
    CSMedalCount* _medals = nullptr;
    CSSlotCoinText* _won = nullptr;
    CSSlotFever* _burst = nullptr;  // while a fever's word is on the machine
    Phase _phase = Phase::Entering;
    float _untilNextTap = 0, _idle = 0;  // seconds
    int _sound = 0;
};
