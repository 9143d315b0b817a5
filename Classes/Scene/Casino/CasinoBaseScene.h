#pragma once
#include "Csb/SugorokuScene/Recovery/CSPopupMapMireen.h"
#include "Scene/SceneWick.h"

// The base of the casino's lobby and the slot machine's screen. On both, the player can get more tickets: for watching
// a video, or for coins.
class CasinoBaseScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void onVideoAdRewarded() override;
    void onVideoAdFinished() override;
    void showPopupRecoverTickets(StageId stage);  // shown when the player has too few tickets for a game

private:
    void onTapTV();                                            // asks whether to watch a video for tickets
    void playVideo();                                          // plays an ad video, for which the player gets tickets
    void hideVideoConfirmPopup(std::function<void()> hidden);  // calls `hidden` also when that popup is not open
    void showVideoAdFinishedUI();                              // thanks the player for watching

    int _videoTries = 0;  // how often the player has asked for a video, also while none was available
};
