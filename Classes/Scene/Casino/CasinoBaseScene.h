#pragma once
#include "Csb/SugorokuScene/Recovery/CSPopupMapMireen.h"
#include "Scene/SceneWick.h"

// The base of the casino's lobby and the slot machine's screen. On both, the player gets tickets for watching videos,
// or buys them for coins.
class CasinoBaseScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void onVideoAdRewarded() override;
    void onVideoAdFinished() override;
    void showPopupRecoverTickets(StageId stage);

private:
    void onTapTV();
    void playVideo();
    void hideVideoConfirmPopup(std::function<void()> hidden);  // calls `hidden` at once when it is not open
    void showVideoAdFinishedUI();

    int _videoTries = 0;
};
