#pragma once
#include "Csb/SlotScene/CSMedalCount.h"
#include "Csb/SlotScene/CSSlotReel.h"
#include "Module/UI/SimpleCsb.h"

class CSSlotCoinText;
class CSSlotCount;
class CSSlotFever;
class CSSlotFeverCount;

// The slot machine. A tap on any reel starts all three; then each is stopped by a tap. CasinoService has the rules.
class CSSlotBody : public BaseCsb {
public:
    using Result = SlotLotteryService::Result;

    explicit CSSlotBody(engine::Node* layoutNode) : BaseCsb("slot_body.csb", layoutNode) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;
    void update(float seconds) override;

    void show();            // in the state in which the player left the machine
    void autoStopSlot();    // called again and again during automatic play
    void releaseSlotUse();  // reacts to taps again, as the player has bought more games
    bool isInAutoPlay() const;
    CSAutoStopSwitch* getAutoStopSwitch() const { return _medalCounter->getAutoStopSwitch(); }

    std::function<void(Result, ReelStop)> onShowResult;
    std::function<void()> onStart;
    std::function<void()> onOutOfGames;  // when the last game's result has been shown

    // ---- Fevers, in which the machine pays more ----
    void onStartFever(SlotLotteryService::FeverType type);
    void onFinishFever();

private:
    enum class Phase {
        Entering,
        TouchToStart,
        Ready,      // the next game may begin, by a tap or by automatic play
        Turning,    // at least one reel turns
        Finishing,  // no games are left, and the last result is still being shown
        OutOfGames
    };

    void addLights();
    void addCounters();
    void initReels();
    void showReelPictures();
    void updateEarnMedalCount();

    void onTapReel(int reel);
    void startSlot();
    void stopReel(int reel);
    void showStop(int reel, ReelStop stop);
    void playReelSound();
    void showResult(ReelStop lastStop);
    void playResultEffect(Result result);
    void showFeverTitle(SlotLotteryService::FeverType type);

    Phase getFirstPhase() const;  // the phase in which the player left the machine
    void onShown(Phase phase);
    void showTouchToStartIfIdle(float secondsSinceLastCall);
    void showTouchToStartPanel();
    void hideTouchToStartPanel();
    void offerMoreGamesIfNoneLeft();

    engine::Node* _machine = nullptr;
    std::array<CSSlotReel*, 3> _reels{};
    SimpleCsb *_lamps = nullptr, *_payLineLight = nullptr, *_touchToStart = nullptr;
    CSSlotCount* _gameCounter = nullptr;
    CSSlotFeverCount* _feverGameCounter = nullptr;
    CSMedalCount* _medalCounter = nullptr;
    CSSlotCoinText* _winText = nullptr;
    CSSlotFever* _feverTitle = nullptr;  // only at the beginning of a fever
    Phase _phase = Phase::Entering;
    float _secondsUntilNextTap = 0;
    float _idleSeconds = 0;
    int _reelSound = 0;
};
