#pragma once
#include "Csb/SlotScene/CSSlotReel.h"
#include "Csb/SlotScene/SlotCounters.h"

// The slot machine. A tap on a reel starts all three; then each tap stops the reel that it hits. The first stop draws
// the result, and after the last one the machine shows what it brought.
class CSSlotBody : public BaseCsb {
public:
    using Result = SlotLotteryService::Result;

    explicit CSSlotBody(engine::Node* drawn) : BaseCsb("slot_body.csb", drawn) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;

    void tapReel(int reel);
    void autoStopSlot();    // a tap on each reel, unless the last win is still being shown
    void releaseSlotUse();  // games were bought
    bool isSlotWorking() const;
    bool isPlayingByItself() const;
    CSMedalCount* getMedalCount() const { return _medals; }

    std::function<void(Result)> onShowResult;
    std::function<void()> onStart;
    std::function<void()> onOutOfGames;

    void onStartFever(SlotLotteryService::FeverType type);
    void onFinishFever();

private:
    void initReels();
    void startSlot();
    void stopReel(int reel);
    void showPictures();
    void showResult();
    void showTouchToStart();
    void hideTouchToStart();
    void updateEarnMedalCount();
    void playReelSound();

    engine::Node* _machine = nullptr;
    std::array<CSSlotReel*, 3> _reels{};
    SimpleCsb *_effect = nullptr, *_reelEffect = nullptr, *_touchToStart = nullptr;
    CSSlotCount* _games = nullptr;
    CSSlotFeverCount* _feverTurns = nullptr;
    CSMedalCount* _medals = nullptr;
    bool _isUsable = false, _isCelebrating = false;
    int _sound = 0;
};
