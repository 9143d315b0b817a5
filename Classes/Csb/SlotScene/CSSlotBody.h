#pragma once
#include "Csb/SlotScene/CSMedalCount.h"
#include "Csb/SlotScene/CSSlotReel.h"
#include "Module/UI/SimpleCsb.h"

class CSSlotCoinText;
class CSSlotCount;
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
    void autoStopSlot();    // taps every reel, unless "touch to start" is showing
    void releaseSlotUse();  // enables the machine again after games were bought
    bool isPlayingByItself() const;
    CSAutoStopSwitch* getAutoStopSwitch() const { return _medals->getAutoStopSwitch(); }

    std::function<void(Result)> onShowResult;
    std::function<void()> onStart;
    std::function<void()> onOutOfGames;

    // ---- Showing changes in the casino's state ----
    void onStartFever(SlotLotteryService::FeverType type);
    void onFinishFever();

private:
    void initReels();
    void showPictures();
    void updateEarnMedalCount();
    void updateGames();

    void onTapReel(int reel);
    void startSlot();
    void stopReel(int reel);
    void restFor(const char* timer, float seconds);
    void playReelSound();
    void showResult();
    void playResultEffect(Result result);

    bool canShowTouchToStartPanel() const;
    void showTouchToStartPanel();
    void hideTouchToStartPanel();

    engine::Node* _machine = nullptr;
    std::array<CSSlotReel*, 3> _reels{};
    SimpleCsb *_effect = nullptr, *_reelEffect = nullptr, *_touchToStart = nullptr;
    CSSlotCount* _games = nullptr;
    CSSlotFeverCount* _feverTurns = nullptr;
    CSMedalCount* _medals = nullptr;
    CSSlotCoinText* _won = nullptr;
    bool _isUsable = false;
    int _sound = 0;
};
