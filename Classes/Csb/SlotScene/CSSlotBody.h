#pragma once
#include "Csb/SlotScene/CSMedalCount.h"
#include "Csb/SlotScene/CSSlotReel.h"
#include "Module/UI/SimpleCsb.h"

class CSSlotCoinText;
class CSSlotCount;
class CSSlotFeverCount;

// The slot machine. A tap on a reel starts all three; then each tap stops the reel that it hits. After the last one the
// machine shows what the game brought. CasinoService plays the game; this only shows it.
class CSSlotBody : public BaseCsb {
public:
    using Result = SlotLotteryService::Result;

    explicit CSSlotBody(engine::Node* drawn) : BaseCsb("slot_body.csb", drawn) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;
    void update(float seconds) override;

    void show();            // it takes taps once it stands
    void autoStopSlot();    // a tap on each reel, unless the machine asks for the player's own
    void releaseSlotUse();  // games were bought
    bool isPlayingByItself() const;
    CSAutoStopSwitch* getAutoStopSwitch() const { return _medals->getAutoStopSwitch(); }

    std::function<void(Result)> onShowResult;
    std::function<void()> onStart;
    std::function<void()> onOutOfGames;

    // ---- What the casino has just done ----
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
